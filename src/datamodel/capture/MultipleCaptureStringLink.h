#pragma once

#include "core/CharString.h"
#include "datamodel/capture/MultipleCaptureObjectLink.h"

namespace Orvel::DataModel::Objects {

/// Joins the texts of the sources, including empty ones. The default separator is an empty text.
class CMultipleCaptureStringLink
    : public TMultipleCaptureObjectLink<IConstCaptureString, ICaptureString> {
public:
    /// Null counts as empty.
    void SetSeparator(const char* separator) {
        if (Core::Change(separator_, Core::CCharString(separator))) Recompute();
    }

protected:
    void TransferValue(IConstCaptureString* trigger) override;

private:
    Core::CCharString separator_;
};

}  // namespace Orvel::DataModel::Objects
