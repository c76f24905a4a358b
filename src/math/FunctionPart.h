#pragma once

#include "core/Ownership.h"
#include "math/Function.h"
#include "serialization/TypeSerializer.h"

#include <memory>
#include <new>

namespace Orvel::Math {

/// Returns the shared function that replaces a missing one. Its value is its argument, the mean of
/// its two arguments or, for a constant, 0.
template <class I>
const I* GetDefaultFunction();
template <>
const IFunction* GetDefaultFunction();
template <>
const IBinaryFunction* GetDefaultFunction();
template <>
const IConstant* GetDefaultFunction();

/// Clones a part of a composed function. Throws if there is no memory, since no part may be
/// missing.
template <class I>
std::unique_ptr<const I> CloneFunction(const I& function) {
    std::unique_ptr<const I> clone = function.Clone();
    if (!clone) throw std::bad_alloc();
    return clone;
}

/// Implements `CountCalls` for a composed function.
template <class... TPart>
void CountCallsOf(int& left, const TPart&... parts) {
    --left;
    const auto count = [&left](const IComposed& part) {
        if (left > 0) part.CountCalls(left);
    };
    (count(*parts), ...);
}

/// A part of a composed function, owned or borrowed. It is never null, so that callers need not
/// check for that. Copies own a clone.
template <class I>
class TFunctionPart : public Core::TOwnership<const I> {
public:
    explicit TFunctionPart(const I* function = GetDefaultFunction<I>(),
                           Core::EOwnership ownership = Core::kBorrowed)
        : Core::TOwnership<const I>(function, ownership) {}
    TFunctionPart(const TFunctionPart& other) : Core::TOwnership<const I>(CloneFunction(*other)) {}
    TFunctionPart& operator=(const TFunctionPart& other) {
        this->Set(CloneFunction(*other));
        return *this;
    }

    bool Write(Serialization::IWriteDataStream& stream, const char* name) const {
        return stream.WriteObject(name, Serialization::CTypeSerializer(this->Get()));
    }
    /// Replaces the function with the stored one. If there is none, uses the default function and
    /// returns false.
    bool Read(const Serialization::IReadDataStream& stream, const char* name) {
        Serialization::TRuntimeDeSerializer<I> reader;
        stream.ReadObject(name, reader);
        const I* const function = reader.TakeObject().release();
        this->Set(function ? function : GetDefaultFunction<I>(),
                  function ? Core::kOwned : Core::kBorrowed);
        return function;
    }
};

}  // namespace Orvel::Math
