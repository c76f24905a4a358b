#pragma once

#include "datamodel/objects/ObjectInfo.h"

namespace Orvel::DataModel::Objects {

class IConstStringInfo : public virtual IConstObjectInfo {
public:
    virtual const char* GetDefaultText() const = 0;
};

class CStringInfo : public CObjectInfo, public virtual IConstStringInfo {
public:
    CStringInfo() = default;
    /// Copies the name and the comment, but not the default text.
    explicit CStringInfo(const IConstStringInfo& source) : CObjectInfo(source) {}
    CStringInfo(const CStringInfo& other) : CObjectInfo(other), defaultText_(other.defaultText_) {}
    CStringInfo& operator=(const CStringInfo& other) {
        Assign(other);
        return *this;
    }

    const char* GetDefaultText() const override { return defaultText_.GetString(); }
    void SetDefaultText(const char* text);

    using CObjectInfo::Assign;
    /// Also copies the default text, and notifies once.
    void Assign(const IConstStringInfo& source);

private:
    Core::CCharString defaultText_;
};

}  // namespace Orvel::DataModel::Objects
