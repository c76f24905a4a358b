#include "datamodel/capture/MultipleCaptureStringLink.h"

namespace Orvel::DataModel::Objects {

void CMultipleCaptureStringLink::TransferValue(IConstCaptureString* /*trigger*/) {
    const std::vector<const char*> sources =
        ReadSources([](const IConstCaptureString& source) { return source.GetValue(); });
    Core::CCharString text;
    for (std::size_t i = 0; i < sources.size(); ++i) {
        if (i > 0) text.AppendString(separator_);
        text.Append(sources[i], false);
    }
    ForEachTarget([&](ICaptureString& target) { target.SetValue(text.GetString()); });
}

}  // namespace Orvel::DataModel::Objects
