#pragma once

#include "core/Ownership.h"
#include "math/Function.h"
#include "serialization/TypeSerializer.h"

namespace Orvel::Math {

/// What stands in for a function that is missing: a shared one that gives its argument, the mean of
/// its two arguments, or 0.
template <class I>
const I* GetDefaultFunction();
template <>
const IFunction* GetDefaultFunction();
template <>
const IBinaryFunction* GetDefaultFunction();
template <>
const IConstant* GetDefaultFunction();

/// A function that another one is made of, owned or borrowed. It is never null, so that evaluation
/// just calls it. Copies own a clone.
template <class I>
class TFunctionPart : public Core::TOwnershipWithClone<const I> {
public:
    TFunctionPart() : TFunctionPart(GetDefaultFunction<I>(), 0) {}
    TFunctionPart(const I* function, int ownership)
        : Core::TOwnershipWithClone<const I>(function, ownership) {}

    bool Write(Serialization::IWriteDataStream& stream, const char* name) const {
        return stream.WriteObject(name, Serialization::CTypeSerializer(this->Get()));
    }
    /// When there is nothing to read, the default takes the place of the present function, too.
    bool Read(const Serialization::IReadDataStream& stream, const char* name) {
        Serialization::TRuntimeDeSerializer<I> reader;
        stream.ReadObject(name, reader);
        const I* const function = reader.GetObject();
        this->Set(function ? function : GetDefaultFunction<I>(), function ? 1 : 0);
        return function;
    }
};

}  // namespace Orvel::Math
