#pragma once

namespace Orvel::Runtime {

/// An object that hands out interfaces by id. Cast the pointer to exactly the interface that the id
/// names; null when it has none.
class IDynamicObject {
public:
    virtual ~IDynamicObject() = default;

    virtual const void* GetConstInterface(const char* interfaceId) const = 0;
    virtual void* GetInterface(const char* interfaceId) = 0;
};

}  // namespace Orvel::Runtime
