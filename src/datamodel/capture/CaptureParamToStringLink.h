#pragma once

#include "core/Listener.h"
#include "datamodel/capture/CaptureObjectLink.h"
#include "datamodel/objects/ParamDataToText.h"

namespace Orvel::DataModel::Objects {

/// A text that shows a number, at first with its unit.
class CCaptureParamToStringLink
    : public TBaseCaptureObjectLink<IConstCaptureParam, ICaptureString> {
public:
    /// Says how the number is written; a change rewrites the text, also while the link is disabled.
    /// Its descriptor is a copy, made when the source was set.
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
