#pragma once

namespace Orvel::Runtime {

/// Makes objects from the ids that files store. The caller owns the object and casts the pointer
/// to exactly the type that the interface id names. Null when the pair of ids is unknown.
class IObjectFactory {
public:
    virtual ~IObjectFactory() = default;

    /// The object as its own class.
    virtual void* CreateObject(const char* classId) const = 0;
    virtual void* CreateObject(const char* classId, const char* interfaceId) const = 0;
};

}  // namespace Orvel::Runtime
