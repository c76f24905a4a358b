/*
 * Helpers on top of the data streams: counts with an upper limit, names for list elements, and
 * reads that take ownership of the buffers a stream returns. `CElementsReader` combines them to
 * step through a list and to notice where it ends.
 */
#include "serialization/StreamUtilities.h"

#include "core/TextUtilities.h"
#include "serialization/Serializable.h"

#include <memory>

namespace Orvel::Serialization {

std::optional<int> ReadCount(const IReadDataStream& stream, const char* name, int max) {
    int count = 0;
    if (!stream.ReadInt(name, count)) return std::nullopt;
    // `ReadInt` leaves the 0 if the number does not fit into an int. `ParseInt` clamps such a
    // number, so that it is rejected below.
    Core::CCharString text;
    // A stored 0 also gets here and is simply parsed again. If the value cannot be read as text,
    // the 0 stands.
    if (count == 0 && ReadText(stream, name, text)) {
        CoreUtilities::ParseInt(text.GetString(), count);
    }
    // `max` itself is still accepted.
    if (count < 0 || count > max) return std::nullopt;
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
    text.Attach(std::unique_ptr<char[]>(read));
    return true;
}

bool ReadBlock(const IReadDataStream& stream, const char* name, std::vector<unsigned char>& block) {
    void* data = nullptr;
    std::uint32_t size = 0;
    if (!stream.ReadData(name, &data, &size)) return false;
    // Owns the stream's buffer, so that it is freed even if `assign` throws.
    const std::unique_ptr<unsigned char[]> bytes(static_cast<unsigned char*>(data));
    block.assign(bytes.get(), bytes.get() + size);
    return true;
}

namespace {

/// Detects whether the stream contains an object, even an incomplete one.
struct CFoundObject : public virtual IDeSerialize {
    explicit CFoundObject(IDeSerialize& object) : object(object) {}
    bool DeSerialize(const IReadDataStream& stream) override {
        // Getting here proves that the object exists, whatever its own `DeSerialize` returns.
        found = true;
        return object.DeSerialize(stream);
    }
    IDeSerialize& object;
    bool found = false;
};

}  // namespace

// An incomplete object returns false but still sets the run of missing elements back to 0. The
// index moves on in either case, so a gap does not hide the elements after it.
bool CElementsReader::ReadNext(IDeSerialize& object) {
    CFoundObject element(object);
    const bool read = stream_.ReadObject(GetItemName(item_, next_++).GetString(), element);
    NoteFound(element.found);
    return read;
}

}  // namespace Orvel::Serialization
