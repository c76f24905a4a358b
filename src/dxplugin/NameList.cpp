/*
 * Looks up names in a constant map, by number or one after another. To list them, a caller starts
 * with `GetStartPosition` and repeats `GetNext` until it returns S_FALSE. The progress is kept in
 * the caller's position, not in the object, so several callers can walk one list at once.
 */
#include "dxplugin/NameList.h"

#include <cstdint>
#include <string_view>

namespace OrvelExt::DXPlugin {

namespace {

/// Copies as much of `text` as fits, with a terminating zero.
void CopyText(std::string_view text, char* target, LONG size) {
    // `copy` returns the number of characters copied, which is where the zero belongs: "Volume"
    // with size 4 becomes "Vol".
    if (target && size > 0) target[text.copy(target, size - 1)] = '\0';
}

}  // namespace

HRESULT CNameList::NonDelegatingQueryInterface(const IID& id, void** object) {
    if (id == IMfxNameList::kId) return GetInterface<IMfxNameList>(this, object);
    if (id == IMfxNameList2::kId) return GetInterface<IMfxNameList2>(this, object);
    return CUnknown::NonDelegatingQueryInterface(id, object);
}

HRESULT CNameList::GetTitle(char* title, LONG size) {
    if (!title) return E_POINTER;
    CopyText(title_, title, size);
    return S_OK;
}

HRESULT CNameList::GetLimit(DWORD* limit) {
    if (!limit) return E_POINTER;
    *limit = limit_;
    return S_OK;
}

HRESULT CNameList::GetAt(LONG index, char* name, LONG size) {
    // A null `name` is accepted if `size` is below 1, as `CopyText` then writes nothing.
    if (!name && size >= 1) return E_POINTER;
    if (index < 0 || index >= limit_) return E_INVALIDARG;
    // A number in range that has no name still gives S_OK, whereas `Lookup` returns S_FALSE.
    const auto found = names_.find(index);
    CopyText(found != names_.end() ? found->second : "", name, size);
    return S_OK;
}

HRESULT CNameList::GetCount(LONG* count) {
    if (!count) return E_POINTER;
    *count = static_cast<LONG>(names_.size());
    return S_OK;
}

// A position is a number, stored in a pointer: `GetNext` returns the first name whose number is not
// lower.

HRESULT CNameList::GetStartPosition(void** position) {
    if (!position) return E_POINTER;
    *position = nullptr;
    return S_OK;
}

HRESULT CNameList::GetNext(void** position, LONG* index, char* name, LONG size) {
    if (!position || (!name && size >= 1)) return E_POINTER;
    const auto from = reinterpret_cast<std::intptr_t>(*position);
    // With names for 7 and 10, position 0 finds 7 and becomes 8, which finds 10 and becomes 11,
    // which finds nothing. The limit is tested before the cast, since a pointer may hold more than
    // an `int`.
    const auto next = from < limit_ ? names_.lower_bound(static_cast<int>(from)) : names_.end();
    if (next == names_.end()) return S_FALSE;
    if (index) *index = next->first;
    CopyText(next->second, name, size);
    *position = reinterpret_cast<void*>(std::intptr_t{next->first} + 1);
    return S_OK;
}

HRESULT CNameList::Lookup(LONG index, char* name, LONG size) {
    if (!name && size >= 1) return E_POINTER;
    const auto found = names_.find(index);
    if (found == names_.end()) return S_FALSE;
    CopyText(found->second, name, size);
    return S_OK;
}

}  // namespace OrvelExt::DXPlugin
