#pragma once

#include "core/Listener.h"
#include "datamodel/capture/CaptureObjectLink.h"
#include "datamodel/objects/ParamDataToText.h"

namespace Orvel::DataModel::Objects {

/// Writes a number as text, by default with its unit.
class CCaptureParamToStringLink
    : public TBaseCaptureObjectLink<IConstCaptureParam, ICaptureString> {
public:
    /// The format of the text. Changing the format rewrites the text, even while the link is
    /// disabled. Later changes of the source's descriptor have no effect: the converter has a copy.
    CParamDataToText& GetConverter() { return converter_; }

protected:
    void TransferValue() override;
    void OnSourceChanged() override;

private:
    CParamDataToText converter_;
    Core::TListener<CCaptureParamToStringLink> converterChanged_{
        converter_.GetChangedEventProvider(), this,
        &CCaptureParamToStringLink::TransferUnlessModifyOnly};
};

}  // namespace Orvel::DataModel::Objects
