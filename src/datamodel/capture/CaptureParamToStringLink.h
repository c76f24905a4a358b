#pragma once

#include "core/Listener.h"
#include "datamodel/capture/CaptureObjectLink.h"
#include "datamodel/objects/ParamDataToText.h"

namespace Orvel::DataModel::Objects {

/// Writes a number as text, by default with its unit.
class CCaptureParamToStringLink
    : public TBaseCaptureObjectLink<IConstCaptureParam, ICaptureString> {
public:
    /// The format of the text. Changing it rewrites the text, even while the link is disabled. It
    /// has a copy of the source's descriptor, made when the source was set.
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
