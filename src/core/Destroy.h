#pragma once

namespace Orvel::Core {

/// The base of objects that an owner can destroy even if it does not know their type.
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
