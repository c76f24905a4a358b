#pragma once

#include "core/CharString.h"
#include "datamodel/capture/MultipleCaptureObjectLink.h"

namespace Orvel::DataModel::Objects {

/// Joins the texts of its sources, including empty ones, with a separator, by default none.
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
