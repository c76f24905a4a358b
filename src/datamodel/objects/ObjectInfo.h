#pragma once

#include "core/CharString.h"
#include "core/EventProvider.h"

#include <optional>

namespace Orvel::DataModel {

/// Describes a value: its name and a comment, with an event for changes.
class IConstObjectInfo {
public:
    virtual ~IConstObjectInfo() = default;

    /// Both texts may be null, which means "".
    virtual const char* GetName() const = 0;
    virtual const char* GetComment() const = 0;
    /// Fires after a change, unless the function that made it says otherwise. The getter is const,
    /// so that code that only reads the descriptor can listen, too.
    virtual Core::IEventProvider& GetInfoChangedEventProvider() const = 0;
};

class IObjectInfo : public virtual IConstObjectInfo {
public:
    virtual void SetName(const char* name) = 0;
    virtual void SetComment(const char* comment) = 0;
};

/// A copy of a text. Null stays null, and does not become an empty text.
class COptionalText {
public:
    COptionalText(const char* text)
        : text_(text ? std::optional<Core::CCharString>(text) : std::nullopt) {}

    const char* Get() const { return text_ ? text_->GetString() : nullptr; }
    void Set(const char* text) {
        // `text` may point into `text_`, so copy it first.
        text_ = text ? std::optional<Core::CCharString>(text) : std::nullopt;
    }

private:
    std::optional<Core::CCharString> text_;
};

/// The common base of all descriptors. `SetName` and `SetComment` always notify. The `Store`
/// functions never do: they are for new descriptors, and for functions that change several things
/// and notify once. A copy has its own event provider.
class CInfoBase : public virtual IObjectInfo {
public:
    CInfoBase(const char* name, const char* comment) : name_(name), comment_(comment) {}

    const char* GetName() const override { return name_.Get(); }
    const char* GetComment() const override { return comment_.Get(); }
    Core::IEventProvider& GetInfoChangedEventProvider() const override { return changed_; }

    void SetName(const char* name) override;
    void SetComment(const char* comment) override;
    void StoreName(const char* name) { name_.Set(name); }
    void StoreComment(const char* comment) { comment_.Set(comment); }

protected:
    void NotifyChanged() { changed_.Notify(); }

private:
    COptionalText name_;
    COptionalText comment_;
    mutable Core::CEventProvider changed_;
};

/// A descriptor with only a name and a comment, which are never null.
class CObjectInfo : public CInfoBase {
public:
    explicit CObjectInfo(const char* name = nullptr) : CInfoBase(name, nullptr) {}
    explicit CObjectInfo(const IConstObjectInfo& source)
        : CInfoBase(source.GetName(), source.GetComment()) {}
    CObjectInfo(const CObjectInfo& other)
        : CObjectInfo(static_cast<const IConstObjectInfo&>(other)) {}
    CObjectInfo& operator=(const CObjectInfo& other) {
        CObjectInfo::Assign(other);
        return *this;
    }

    const char* GetName() const override;
    const char* GetComment() const override;

    /// Copies the name and the comment, and notifies once.
    virtual void Assign(const IConstObjectInfo& source);
};

}  // namespace Orvel::DataModel
