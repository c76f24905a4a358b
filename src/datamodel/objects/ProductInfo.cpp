/*
 * Holds the texts that describe a product on top of the base class's name and comment, and tells
 * listeners about changes. An empty display name counts as none, and readers then get the name.
 */
#include "datamodel/objects/ProductInfo.h"

namespace Orvel::DataModel::Objects {

CProductInfo::CProductInfo(const IConstProductInfo& source)
    : CInfoBase(source.GetName(), source.GetComment()),
      displayName_(source.GetDisplayName()),
      version_(source.GetVersion()),
      legalNotice_(source.GetLegalNotice()) {}

const char* CProductInfo::GetDisplayName() const {
    // The fallback is looked up at each call, so while no display name is stored, a later change
    // of the name shows here too.
    return displayName_ == "" ? GetName() : displayName_.GetString();
}

void CProductInfo::SetDisplayName(const char* text) {
    if (displayName_ == text) return;
    displayName_.Assign(text, true);
    NotifyChanged();
}

void CProductInfo::SetVersion(const char* text) {
    version_.Set(text);
    NotifyChanged();
}

void CProductInfo::SetLegalNotice(const char* text) {
    legalNotice_.Set(text);
    NotifyChanged();
}

void CProductInfo::Assign(const CProductInfo& source) {
    if (&source != this) {
        SetComment(source.GetComment());
        SetLegalNotice(source.GetLegalNotice());
        SetName(source.GetName());
        SetDisplayName(source.GetDisplayName());
        SetVersion(source.GetVersion());
    }
    // Lies outside the check, so even self-assignment, which sets no text, sends one notification.
    NotifyChanged();
}

}  // namespace Orvel::DataModel::Objects
