#pragma once

#include "math/Function.h"

namespace Orvel::Math {

/// What every curve, surface or constant C does alike behind its interface I: it copies itself and
/// names its class, by `C::kClassId`.
template <class C, class I>
class TFunctionObject : public virtual I {
public:
    I* Clone() const override { return new C(static_cast<const C&>(*this)); }
    const char* GetClassId() const override { return C::kClassId; }
};

}  // namespace Orvel::Math
