/*
 * Stores the texts and the kind of a filter's product information, and notifies listeners as they
 * are replaced, one field at a time.
 */
#include "dsp/FilterProductInfo.h"

namespace Orvel::Audio::DSP {

CFilterProductInfo::CFilterProductInfo(const char* name, const char* version,
                                       const char* legalNotice, const char* comment, int kind,
                                       const char* displayName)
    : name_(name),
      displayName_(displayName),
      version_(version),
      legalNotice_(legalNotice),
      comment_(comment),
      kind_(kind) {}

const char* CFilterProductInfo::GetDisplayName() const {
    return displayName_ == "" ? GetName() : displayName_.GetString();
}

void CFilterProductInfo::Assign(const IConstFilterProductInfo& source) {
    SetComment(source.GetComment());
    SetLegalNotice(source.GetLegalNotice());
    SetName(source.GetName());
    SetDisplayName(source.GetDisplayName());
    SetVersion(source.GetVersion());
    if (kind_ != source.GetKind()) {
        kind_ = source.GetKind();
        changed_.Notify();
    }
    // If only the version and the kind differ, this is the third notification. It is the first at
    // which all fields are sure to be in place.
    changed_.Notify();
}

void CFilterProductInfo::Set(Core::CCharString& field, const char* text) {
    if (field == text) return;
    // The field changes before the notification, so that a listener that reads it gets the new
    // text.
    field.Assign(text, true);
    changed_.Notify();
}

}  // namespace Orvel::Audio::DSP
