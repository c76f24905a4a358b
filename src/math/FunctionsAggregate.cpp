/*
 * Builds a function out of a list of others and manages who owns them. A change of length or of a
 * single entry goes through SetFunction, which deletes the replaced function if the list owns it.
 * Copying and reading empty the list first and then fill its null entries directly.
 */
#include "math/FunctionsAggregate.h"

#include "math/FunctionPart.h"
#include "math/FunctionsLibrary.h"
#include "runtime/StaticFactory.h"
#include "serialization/ContainerSerializer.h"
#include "serialization/TypeSerializer.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace Orvel::Math {

// The delegated constructor finishes first, so if a clone throws in the body, the destructor still
// runs and deletes the clones made so far.
template <class I>
TNFunctionsAggregate<I>::TNFunctionsAggregate(const TNFunctionsAggregate& other)
    : TNFunctionsAggregate(0, Core::kOwned) {
    *this = other;
}

template <class I>
TNFunctionsAggregate<I>::~TNFunctionsAggregate() {
    Clear();
}

template <class I>
TNFunctionsAggregate<I>& TNFunctionsAggregate<I>::operator=(const TNFunctionsAggregate& other) {
    // Clearing the list would destroy the source of a self-assignment.
    if (this == &other) return *this;
    // Clear must run under the old ownership: after the switch to owned, it would delete functions
    // that were only borrowed.
    Clear();
    ownership_ = Core::kOwned;
    SetCount(other.GetCount());
    for (int i = 0; i < GetCount(); ++i) {
        if (other.functions_[i]) functions_[i] = CloneFunction(*other.functions_[i]).release();
    }
    return *this;
}

template <class I>
void TNFunctionsAggregate<I>::SetCount(int count) {
    // Set removed entries to null, since they reappear when the list grows.
    for (int i = std::max(count, 0); i < GetCount(); ++i) SetFunction(i, nullptr);
    functions_.SetSize(count, true);
}

template <class I>
void TNFunctionsAggregate<I>::SetFunction(int index, const I* function) {
    if (index < 0 || index >= GetCount()) return;
    const I* const old = std::exchange(functions_[index], function);
    // Setting the same function again must not delete it.
    if (ownership_ == Core::kOwned && old != function) delete old;
}

template <class I>
void TNFunctionsAggregate<I>::CountCalls(int& left) const {
    // The budget is shared by the whole tree: this object uses one, and no further function is
    // visited once it reaches 0.
    --left;
    for (const I* function : functions_) {
        if (function && left > 0) function->CountCalls(left);
    }
}

template <class I>
bool TNFunctionsAggregate<I>::Serialize(Serialization::IWriteDataStream& stream) const {
    const std::vector<Serialization::CTypeSerializer> items(functions_.begin(), functions_.end());
    return stream.WriteObject("functions", Serialization::TVectorSerializer(items, "item"));
}

template <class I>
bool TNFunctionsAggregate<I>::DeSerialize(const Serialization::IReadDataStream& stream) {
    Clear();
    ownership_ = Core::kOwned;
    using CItem = Serialization::TRuntimeDeSerializer<I>;
    std::vector<CItem> items;
    Serialization::TStdContainerDeSerializer<CItem, std::vector<CItem>> reader(items, "item");
    const bool read = stream.ReadObject("functions", reader);
    SetCount(items.size());
    for (int i = 0; i < GetCount(); ++i) functions_[i] = items[i].TakeObject().release();
    // Runs after the transfer, so that it also deletes the functions that were read before the
    // failure.
    if (!read) Clear();
    return read;
}

template class TNFunctionsAggregate<IFunction>;

double CFunctionsComposition::GetValue(double x) const {
    // Null entries pass x on, and an empty list returns it unchanged. Square, null and Negate turn
    // 3 into 9 and then -9.
    for (const IFunction* function : functions_) {
        if (function) x = function->GetValue(x);
    }
    return x;
}

}  // namespace Orvel::Math

namespace Orvel {

template struct Runtime::TCreatable<Math::CFunctionsComposition, Math::IFunction>;

// The id is specialised ahead of the TCreatable instantiation, since a specialisation must be
// declared before its first use.
#define ORVEL_OPERATION(NAME)                                                                     \
    template <>                                                                                   \
    const char* const Math::TFunctionsOperation<&Math::FunctionsLibrary::NAME>::kClassId =        \
        Runtime::ClassIds::kFunctionsOperation##NAME;                                             \
    template struct Runtime::TCreatable<Math::TFunctionsOperation<&Math::FunctionsLibrary::NAME>, \
                                        Math::IFunction>;

ORVEL_OPERATION(Sum)
ORVEL_OPERATION(Difference)
ORVEL_OPERATION(Division)
ORVEL_OPERATION(Product)

}  // namespace Orvel
