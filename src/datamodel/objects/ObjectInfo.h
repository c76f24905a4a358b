#pragma once

#include "core/CharString.h"
#include "core/EventProvider.h"

#include <optional>

namespace Orvel::DataModel {

/// Describes a value: what it is called, and when that changes.
class IConstObjectInfo {
public:
    virtual ~IConstObjectInfo() = default;

    /// Texts may be null, which reads as "".
    virtual const char* GetName() const = 0;
    virtual const char* GetComment() const = 0;
    /// Fires after any field changed. Const, since descriptors are handed out read-only.
    virtual Core::IEventProvider& GetInfoChangedEventProvider() const = 0;
};

class IObjectInfo : public virtual IConstObjectInfo {
public:
    virtual void SetName(const char* name) = 0;
    virtual void SetComment(const char* comment) = 0;
};

/// A text that may be missing, which is not the same as empty.
class COptionalText {
public:
    COptionalText(const char* text)
        : text_(text ? std::optional<Core::CCharString>(text) : std::nullopt) {}

    const char* Get() const { return text_ ? text_->GetString() : nullptr; }
    void Set(const char* text) {
        // The text may be our own.
        text_ = text ? std::optional<Core::CCharString>(text) : std::nullopt;
    }

private:
    std::optional<Core::CCharString> text_;
};

/// What all descriptors have. Setting a text always notifies; storing it never does, for whoever
/// fills a descriptor before anyone listens. A copy has a provider of its own.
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

/// A descriptor of name and comment alone, which are never null.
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

    /// Takes name and comment, and notifies once.
    virtual void Assign(const IConstObjectInfo& source);
};

}  // namespace Orvel::DataModel
