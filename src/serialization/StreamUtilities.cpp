#include "serialization/StreamUtilities.h"

#include "core/TextUtilities.h"

#include <memory>

namespace Orvel::Serialization {

std::optional<int> ReadCount(const IReadDataStream& stream, const char* name) {
    constexpr int kMost = 1 << 20;
    int count = 0;
    if (!stream.ReadInt(name, count) || count < 0 || count > kMost) return std::nullopt;
    return count;
}

Core::CCharString GetItemName(const char* item, int index) {
    Core::CCharString number;
    Core::ToString(index, number, true);
    Core::CCharString name(item);
    name.AppendString(number);
    return name;
}

bool ReadText(const IReadDataStream& stream, const char* name, Core::CCharString& text) {
    char* read = nullptr;
    if (!stream.ReadString(name, &read)) return false;
    text.Attach(read);
    return true;
}

bool ReadBlock(const IReadDataStream& stream, const char* name, std::vector<unsigned char>& block) {
    void* data = nullptr;
    std::uint32_t size = 0;
    if (!stream.ReadData(name, &data, &size)) return false;
    const std::unique_ptr<unsigned char[]> bytes(static_cast<unsigned char*>(data));
    block.assign(bytes.get(), bytes.get() + size);
    return true;
}

}  // namespace Orvel::Serialization
