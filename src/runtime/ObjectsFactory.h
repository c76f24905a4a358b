#pragma once

#include "core/CharString.h"
#include "runtime/InterfaceIds.h"
#include "runtime/ObjectFactory.h"

#include <memory>
#include <unordered_map>

namespace Orvel::Runtime {

/// The registry that creates objects from ids. Each creatable class registers its factories during
/// static initialisation (see StaticFactory.h). After that, the registry is only read, on any
/// thread.
class CObjectsFactory : public virtual IObjectFactory {
public:
    static CObjectsFactory& GetInstance();

    /// The factory is not owned and must live as long as the registry. If the pair of ids is
    /// already registered, returns false and keeps the first factory.
    bool RegisterFactory(const char* classId, const char* interfaceId, IObjectFactory* factory);

    void* CreateObject(const char* classId) const override;
    void* CreateObject(const char* classId, const char* interfaceId) const override;

private:
    std::unordered_map<Core::CCharString, IObjectFactory*, CoreUtilities::CCharStringHash,
                       CoreUtilities::CCharStringEquals>
        factories_;
};

// These functions use the global instance.

bool RegisterFactory(const char* classId, const char* interfaceId, IObjectFactory* factory);

/// Returns null if the class is unknown or cannot be created as an I.
template <class I>
std::unique_ptr<I> CreateObject(const char* classId) {
    void* const object = CObjectsFactory::GetInstance().CreateObject(classId, kInterfaceId<I>);
    return std::unique_ptr<I>(static_cast<I*>(object));
}

}  // namespace Orvel::Runtime
