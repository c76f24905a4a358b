#pragma once

#include "core/CharString.h"
#include "core/Ownership.h"
#include "runtime/InterfaceIds.h"

#include <memory>
#include <unordered_map>

namespace Orvel::Runtime {

/// An object that hands out interfaces by id. Cast the pointer to exactly the interface that the id
/// names; null when it has none.
class IDynamicObject {
public:
    virtual ~IDynamicObject() = default;

    virtual const void* GetConstInterface(const char* interfaceId) const = 0;
    virtual void* GetInterface(const char* interfaceId) = 0;
};

/// Interface T of the object, or null.
template <class T>
T* GetInterface(IDynamicObject& object) {
    return static_cast<T*>(object.GetInterface(kInterfaceId<T>));
}

/// Publishes the interfaces of other objects, which must outlive its use. It is filled once, by
/// whoever makes it.
class CDynamicObject : public virtual IDynamicObject {
public:
    /// Name T, the interface to look up: `AddInterface<IRefreshTime>(&window)`. False when T is
    /// already there: the first object stays. Only an interface that changes nothing may be given a
    /// const object.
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
