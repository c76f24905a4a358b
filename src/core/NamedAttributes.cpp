#include "core/NamedAttributes.h"

#include "core/StdIterators.h"

#include <memory>

namespace Orvel::Containers {

void CopyAttributes(const IConstNamedAttributes& from, INamedAttributes& to) {
    const auto names = from.CreateNamesIterator();
    const auto values = from.CreateValuesIterator();
    if (!names || !values) return;
    values->MoveToBegin();
    for (names->MoveToBegin(); !names->IsAtEnd() && !values->IsAtEnd(); names->MoveNext()) {
        to.SetValue(names->GetCurrent(), values->GetCurrent());
        values->MoveNext();
    }
}

const char* CNamedAttributes::GetValue(const char* name) const {
    if (!name) return nullptr;
    const auto found = values_.find(name);
    return found != values_.end() ? found->second.GetString() : nullptr;
}

std::unique_ptr<IConstValueIterator<const char*>> CNamedAttributes::CreateNamesIterator() const {
    using CIterator =
        TStdConstValueIterator<const char*, decltype(values_), TStdPairFirstValueAccess>;
    return std::make_unique<CIterator>(values_);
}

std::unique_ptr<IConstValueIterator<const char*>> CNamedAttributes::CreateValuesIterator() const {
    using CIterator =
        TStdConstValueIterator<const char*, decltype(values_), TStdPairSecondValueAccess>;
    return std::make_unique<CIterator>(values_);
}

void CNamedAttributes::SetValue(const char* name, const char* value) {
    if (!name) return;
    const auto found = values_.find(name);
    if (found != values_.end()) {
        found->second.Assign(value, true);
    } else {
        values_.emplace(name, value);
    }
}

void CNamedAttributes::RemoveValue(const char* name) {
    if (!name) return;
    const auto found = values_.find(name);
    if (found != values_.end()) values_.erase(found);
}

}  // namespace Orvel::Containers
