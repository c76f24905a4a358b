#pragma once

namespace Orvel::Runtime {

/// Creates objects from the ids in files. The caller owns the object, and must cast the pointer to
/// exactly the type that the interface id stands for. Returns null if the pair of ids is unknown.
class IObjectFactory {
public:
    virtual ~IObjectFactory() = default;

    /// Returns the object as its own class, not as an interface.
    virtual void* CreateObject(const char* classId) const = 0;
    virtual void* CreateObject(const char* classId, const char* interfaceId) const = 0;
};

}  // namespace Orvel::Runtime
