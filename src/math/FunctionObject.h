#pragma once

#include "math/Function.h"

#include <new>

namespace Orvel::Math {

/// The common base of constants, curves and surfaces: implements `Clone` and `GetClassId` for class
/// C with interface I.
template <class C, class I>
class TFunctionObject : public virtual I {
public:
    std::unique_ptr<I> Clone() const override {
        return std::unique_ptr<I>(new (std::nothrow) C(static_cast<const C&>(*this)));
    }
    const char* GetClassId() const override { return C::kClassId; }
};

}  // namespace Orvel::Math
