#pragma once

#include "core/TextUtilities.h"
#include "runtime/InterfaceIds.h"
#include "runtime/ObjectsFactory.h"

#include <new>
#include <type_traits>

namespace Orvel::Runtime {

/// Creates objects of class C and returns them as I: an interface of C, or C itself.
template <class C, class I>
class TObjectFactory : public virtual IObjectFactory {
public:
    static IObjectFactory* GetInstance() {
        static TObjectFactory instance;
        return &instance;
    }

    /// The id that stands for I.
    static constexpr const char* GetInterfaceId() {
        if constexpr (std::is_same_v<C, I>) {
            return C::kClassId;
        } else {
            return kInterfaceId<I>;
        }
    }

    void* CreateObject(const char* classId) const override {
        return CreateObject(classId, classId);
    }
    void* CreateObject(const char* classId, const char* interfaceId) const override {
        if (!CoreUtilities::StringEquals(classId, C::kClassId)) return nullptr;
        if (!CoreUtilities::StringEquals(interfaceId, GetInterfaceId())) return nullptr;
        // Convert to I before the pointer becomes a `void*`: with virtual bases, the addresses
        // differ.
        I* const object = new (std::nothrow) C();
        return object;
    }
};

/// Registers the factory for C as I during static initialisation.
template <class C, class I>
struct TStaticFactory {
    static const bool registered;
};

template <class C, class I>
const bool TStaticFactory<C, I>::registered = RegisterFactory(
    C::kClassId, TObjectFactory<C, I>::GetInterfaceId(), TObjectFactory<C, I>::GetInstance());

/// Makes class C creatable: by its own id, `C::kClassId`, and through the interfaces I. Each class
/// must instantiate this once, at the end of its source file:
///
///     template struct Orvel::Runtime::TCreatable<CConstant, IConstant>;
template <class C, class... I>
struct TCreatable {
    static constexpr const bool* kRegistered[] = {&TStaticFactory<C, C>::registered,
                                                  &TStaticFactory<C, I>::registered...};
};

}  // namespace Orvel::Runtime
