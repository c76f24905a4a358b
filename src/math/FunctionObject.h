#pragma once

#include "math/Function.h"

#include <new>

namespace Orvel::Math {

/// What every curve, surface or constant C does alike behind its interface I: it copies itself,
/// unless there is no memory for it, and names its class, by `C::kClassId`.
template <class C, class I>
class TFunctionObject : public virtual I {
public:
    std::unique_ptr<I> Clone() const override {
        return std::unique_ptr<I>(new (std::nothrow) C(static_cast<const C&>(*this)));
    }
    const char* GetClassId() const override { return C::kClassId; }
};

}  // namespace Orvel::Math
