#pragma once

namespace Orvel::Core {

/// The root of everything that can be destroyed through an interface.
class IDestroy {
public:
    virtual ~IDestroy() = default;
};

/// Access to a stored pointer without its type. Cast it to exactly the type that was stored.
class IVoid : public virtual IDestroy {
public:
    virtual const void* GetPointer() const = 0;
    virtual void* GetPointer() = 0;
};

}  // namespace Orvel::Core
