/*
 * Moves a viewer from one text to another and tells listeners only if the visible text differs.
 */
#include "datamodel/controls/StringViewer.h"

#include "core/CharString.h"

namespace Orvel::DataModel::Controls {

void CBaseStringViewer::Listen(IConstCaptureString& string) {
    string_ = &string;
    stringChanged_.emplace(string.GetValueChangedEventProvider(), this,
                           &CBaseStringViewer::OnValueChanged);
}

void CBaseStringViewer::Bind(IConstCaptureString& string) {
    // Copied before `Listen`, because `GetValue` reads through the pointer that `Listen` replaces.
    const Core::CCharString old(GetValue());
    Listen(string);
    if (!(old == GetValue())) valueChanged_.Notify();
}

void CStringControl::Connect(ICaptureString& string) {
    string_ = &string;
    // The callback reads `string_`, so it is set first.
    ConnectCapture(string, [&] { Bind(*string_); });
}

}  // namespace Orvel::DataModel::Controls
