#pragma once

#include "core/EventProvider.h"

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

}  // namespace Orvel::DataModel
