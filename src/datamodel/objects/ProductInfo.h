#pragma once

#include "datamodel/objects/ObjectInfo.h"

namespace Orvel::DataModel::Objects {

/// Describes a product or a skin for the about box.
class IConstProductInfo : public virtual IConstObjectInfo {
public:
    /// Returns the short name, or the full name if there is none.
    virtual const char* GetDisplayName() const = 0;
    virtual const char* GetVersion() const = 0;
    virtual const char* GetLegalNotice() const = 0;
};

class CProductInfo : public CInfoBase, public virtual IConstProductInfo {
public:
    CProductInfo() : CInfoBase("", ""), version_(""), legalNotice_("") {}
    explicit CProductInfo(const IConstProductInfo& source);
    CProductInfo(const CProductInfo& other)
        : CProductInfo(static_cast<const IConstProductInfo&>(other)) {}
    CProductInfo& operator=(const CProductInfo& other) {
        Assign(other);
        return *this;
    }

    const char* GetDisplayName() const override;
    const char* GetVersion() const override { return version_.Get(); }
    const char* GetLegalNotice() const override { return legalNotice_.Get(); }

    /// Unlike the other setters, notifies only if the text changes.
    void SetDisplayName(const char* text);
    void SetVersion(const char* text);
    void SetLegalNotice(const char* text);

    /// Notifies for each text that it sets, and once more at the end.
    void Assign(const CProductInfo& source);

private:
    Core::CCharString displayName_;
    COptionalText version_;
    COptionalText legalNotice_;
};

}  // namespace Orvel::DataModel::Objects
