#pragma once

#include "core/CharString.h"
#include "core/Ownership.h"
#include "runtime/InterfaceIds.h"

#include <memory>
#include <unordered_map>

namespace Orvel::Runtime {

/// An object that returns its interfaces by id, or null if it does not have the interface. Cast the
/// pointer to exactly the interface that the id stands for.
class IDynamicObject {
public:
    virtual ~IDynamicObject() = default;

    virtual const void* GetConstInterface(const char* interfaceId) const = 0;
    virtual void* GetInterface(const char* interfaceId) = 0;
};

/// Returns interface T of the object, or null.
template <class T>
T* GetInterface(IDynamicObject& object) {
    return static_cast<T*>(object.GetInterface(kInterfaceId<T>));
}

/// Publishes the interfaces of other objects, which must exist as long as this object is used. Add
/// all interfaces directly after constructing it.
class CDynamicObject : public virtual IDynamicObject {
public:
    /// Publishes an object as interface T. Name T in the call, since it selects the id:
    /// `AddInterface<IRefreshTime>(&window)`. If T was already added, returns false and keeps the
    /// first object. Pass a const object only if T has no functions that change the object.
    template <class T>
    bool AddInterface(const T* object) {
        auto borrowed = std::make_unique<Core::TOwnership<const T>>(object, Core::kBorrowed);
        return interfaces_.try_emplace(kInterfaceId<T>, std::move(borrowed)).second;
    }

    const void* GetConstInterface(const char* interfaceId) const override;
    void* GetInterface(const char* interfaceId) override;

private:
    std::unordered_map<Core::CCharString, std::unique_ptr<Core::IVoid>,
                       CoreUtilities::CCharStringHash, CoreUtilities::CCharStringEquals>
        interfaces_;
};

}  // namespace Orvel::Runtime
