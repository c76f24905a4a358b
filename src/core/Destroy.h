#pragma once

namespace Orvel::Core {

/// The root of everything that can be destroyed through an interface.
class IDestroy {
public:
    virtual ~IDestroy() = default;
};

/// Type-free access to a held pointer. Cast it back to exactly the type that was held.
class IVoid : public virtual IDestroy {
public:
    virtual const void* GetPointer() const = 0;
    virtual void* GetPointer() = 0;
};

}  // namespace Orvel::Core
