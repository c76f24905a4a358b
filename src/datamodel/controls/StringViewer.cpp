#include "datamodel/controls/StringViewer.h"

#include "core/CharString.h"

namespace Orvel::DataModel::Controls {

void CBaseStringViewer::Listen(IConstCaptureString& string) {
    string_ = &string;
    stringChanged_.emplace(string.GetValueChangedEventProvider(), this,
                           &CBaseStringViewer::OnValueChanged);
}

void CBaseStringViewer::Bind(IConstCaptureString& string) {
    const Core::CCharString old(GetValue());
    Listen(string);
    if (!(old == GetValue())) valueChanged_.Notify();
}

void CStringControl::Connect(ICaptureString& string) {
    EndCapture();
    string_ = &string;
    Bind(string);
}

void CStringControl::BeginCapture() {
    if (IsCaptured()) return;
    Begin();
    string_->BeginCapture();
}

void CStringControl::EndCapture() {
    if (!IsCaptured()) return;
    End();
    string_->EndCapture();
}

}  // namespace Orvel::DataModel::Controls
