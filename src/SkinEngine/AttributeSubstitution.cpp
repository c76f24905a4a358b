#include "SkinEngine/AttributeSubstitution.h"

#include <cstring>
#include <memory>

namespace Orvel::SkinEngine {

bool SubstituteReferences(const Containers::IConstNamedAttributes& values,
                          Core::CCharString& text) {
    // Without a limit, a skin could use up the memory: each variable can be twice as long as the
    // one before it.
    constexpr std::size_t kMaxCharacters = 1'000'000;
    std::size_t length = text.GetLength();
    Core::CCharString result, name;
    int copied = 0;  // the text before this position is in the result
    int first = text.Find('$', 0);
    while (first >= 0) {
        const int last = text.Find('$', first + 1);
        if (last < 0) break;
        text.GetSubString(first + 1, last - 1, name);
        const char* const value = values.GetValue(name.GetString());
        if (!value) {
            first = last;  // this '$' may begin the next name
            continue;
        }
        length += std::strlen(value) - (last + 1 - first);
        if (length > kMaxCharacters) break;
        result.AppendChars(text.GetString() + copied, first - copied);
        result.Append(value, false);
        copied = last + 1;
        first = text.Find('$', copied);
    }
    if (copied == 0) return false;
    result.Append(text.GetString() + copied, false);
    text = result;
    return true;
}

bool SubstituteAttributeReferences(const Containers::IConstNamedAttributes& values,
                                   Containers::INamedAttributes& attributes) {
    const std::unique_ptr<Containers::IConstValueIterator<const char*>> names(
        attributes.CreateNamesIterator());
    bool changed = false;
    for (names->MoveToBegin(); !names->IsAtEnd(); names->MoveNext()) {
        Core::CCharString value(attributes.GetValue(names->GetCurrent()));
        if (!SubstituteReferences(values, value)) continue;
        attributes.SetValue(names->GetCurrent(), value.GetString());
        changed = true;
    }
    return changed;
}

}  // namespace Orvel::SkinEngine
