#pragma once

#include "serialization/MemDataObject.h"
#include "serialization/TypeSerializer.h"

#include <memory>

namespace Orvel::Math {

/// Saves and loads a function. Returns null if it cannot be loaded.
template <class I>
std::unique_ptr<I> StoreAndRead(const I& function) {
    Serialization::CMemDataObject stream;
    stream.WriteObject("function", Serialization::CTypeSerializer(&function));
    Serialization::TRuntimeDeSerializer<I> reader;
    stream.ReadObject("function", reader);
    return reader.TakeObject();
}

}  // namespace Orvel::Math
