#include "core/NamedAttributes.h"

#include "core/StdIterators.h"

#include <memory>

namespace Orvel::Containers {

void CopyAttributes(const IConstNamedAttributes& from, INamedAttributes& to) {
    const std::unique_ptr<IConstValueIterator<const char*>> names(from.CreateNamesIterator());
    const std::unique_ptr<IConstValueIterator<const char*>> values(from.CreateValuesIterator());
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

IConstValueIterator<const char*>* CNamedAttributes::CreateNamesIterator() const {
    return new TStdConstValueIterator<const char*, decltype(values_), TStdPairFirstValueAccess>(
        values_);
}

IConstValueIterator<const char*>* CNamedAttributes::CreateValuesIterator() const {
    return new TStdConstValueIterator<const char*, decltype(values_), TStdPairSecondValueAccess>(
        values_);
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
