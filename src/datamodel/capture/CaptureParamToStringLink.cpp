/*
 * Writes the source's number to the target as text, using a converter that holds a copy of the
 * source's descriptor.
 */
#include "datamodel/capture/CaptureParamToStringLink.h"

namespace Orvel::DataModel::Objects {

void CCaptureParamToStringLink::TransferValue() {
    if (!GetSource() || !GetTarget()) return;
    Core::CCharString text;
    converter_.ValueToText(GetSource()->GetValue(), text);
    GetTarget()->SetValue(text.GetString());
}

void CCaptureParamToStringLink::OnSourceChanged() {
    const CParamInfo none;
    // The descriptor is replaced before the transfer, which already converts with it; without a
    // source, it returns to the defaults.
    converter_.GetInfo().Assign(GetSource() ? GetSource()->GetInfo() : none);
    TransferUnlessModifyOnly();
}

}  // namespace Orvel::DataModel::Objects
