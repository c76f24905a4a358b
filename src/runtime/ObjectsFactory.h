#pragma once

#include "core/CharString.h"
#include "runtime/InterfaceIds.h"
#include "runtime/ObjectFactory.h"

#include <memory>
#include <unordered_map>

namespace Orvel::Runtime {

/// The one place where objects are made from ids. Each creatable class registers its factories as
/// the program starts (see StaticFactory.h); from then on the registry is only read, by any thread.
class CObjectsFactory : public virtual IObjectFactory {
public:
    static CObjectsFactory& GetInstance();

    /// The factory is not owned and must live as long as the registry. False when the pair of ids
    /// is taken: the first factory stays.
    bool RegisterFactory(const char* classId, const char* interfaceId, IObjectFactory* factory);

    void* CreateObject(const char* classId) const override;
    void* CreateObject(const char* classId, const char* interfaceId) const override;

private:
    std::unordered_map<Core::CCharString, IObjectFactory*, CoreUtilities::CCharStringHash,
                       CoreUtilities::CCharStringEquals>
        factories_;
};

// The same through the one instance.

bool RegisterFactory(const char* classId, const char* interfaceId, IObjectFactory* factory);

/// Null when there is no such class or when it is not to be made as an I.
template <class I>
std::unique_ptr<I> CreateObject(const char* classId) {
    void* const object = CObjectsFactory::GetInstance().CreateObject(classId, kInterfaceId<I>);
    return std::unique_ptr<I>(static_cast<I*>(object));
}

}  // namespace Orvel::Runtime
