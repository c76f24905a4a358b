/*
 * Offers the facts about a filter through a read-only interface, with an implementation that can
 * be edited and observed. Callers replace single texts with the setters, or take over everything
 * from another implementation with `Assign`. Both report through the same event, which does not
 * say what has changed, so listeners have to read the getters again.
 */
#pragma once

#include "core/CharString.h"
#include "core/EventProvider.h"
#include "datamodel/objects/ProductInfo.h"

namespace Orvel::Audio::DSP {

// The bases are virtual, so that a class that inherits one of them by several paths contains it
// only once.
class IConstFilterProductInfo : public virtual DataModel::IConstObjectInfo,
                                public virtual DataModel::Objects::IConstProductInfo {
public:
    virtual int GetKind() const = 0;
};

/// The name, the version and other facts about a filter.
class CFilterProductInfo : public virtual IConstFilterProductInfo {
public:
    CFilterProductInfo(const char* name, const char* version, const char* legalNotice,
                       const char* comment, int kind, const char* displayName);
    // `Assign` compares the old fields with the new ones, so it relies on their initial values,
    // such as 0 for `kind_`.
    explicit CFilterProductInfo(const IConstFilterProductInfo& source) { Assign(source); }
    // The cast selects the constructor above; without it, this one would delegate to itself. The
    // copy has its own event provider, so the source's listeners do not follow it.
    CFilterProductInfo(const CFilterProductInfo& source)
        : CFilterProductInfo(static_cast<const IConstFilterProductInfo&>(source)) {}

    const char* GetName() const override { return name_.GetString(); }
    const char* GetComment() const override { return comment_.GetString(); }
    Core::IEventProvider& GetInfoChangedEventProvider() const override { return changed_; }
    const char* GetDisplayName() const override;
    const char* GetVersion() const override { return version_.GetString(); }
    const char* GetLegalNotice() const override { return legalNotice_.GetString(); }
    int GetKind() const override { return kind_; }

    // These notify listeners if the text changes.
    void SetName(const char* text) { Set(name_, text); }
    void SetDisplayName(const char* text) { Set(displayName_, text); }
    void SetVersion(const char* text) { Set(version_, text); }
    void SetLegalNotice(const char* text) { Set(legalNotice_, text); }
    void SetComment(const char* text) { Set(comment_, text); }

    /// Notifies listeners of each change, and once more at the end, even if nothing has changed.
    void Assign(const IConstFilterProductInfo& source);

private:
    void Set(Core::CCharString& field, const char* text);

    Core::CCharString name_;
    Core::CCharString displayName_;
    Core::CCharString version_;
    Core::CCharString legalNotice_;
    Core::CCharString comment_;
    // Has no setter; `Assign` can replace it later.
    int kind_ = 0;
    // Mutable because a const getter returns it as a non-const reference.
    mutable Core::CEventProvider changed_;
};

}  // namespace Orvel::Audio::DSP
