#include "datamodel/capture/MultipleCaptureStringLink.h"

namespace Orvel::DataModel::Objects {

void CMultipleCaptureStringLink::TransferValue(IConstCaptureString* /*trigger*/) {
    const std::vector<const char*> sources =
        ReadSources([](const IConstCaptureString& source) { return source.GetValue(); });
    Core::CCharString text;
    // If a source is also a target, the text may double with each transfer, so its length is
    // limited.
    constexpr int kMaxCharacters = 1'000'000;
    for (std::size_t i = 0; i < sources.size(); ++i) {
        if (i > 0) text.AppendString(separator_);
        text.Append(sources[i], false);
        if (text.GetLength() > kMaxCharacters) return;
    }
    ForEachTarget([&](ICaptureString& target) { target.SetValue(text.GetString()); });
}

}  // namespace Orvel::DataModel::Objects
