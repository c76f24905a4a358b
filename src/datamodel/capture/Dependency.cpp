#include "datamodel/capture/Dependency.h"

#include <unordered_set>

namespace Orvel::DataModel {

bool DependsOn(const Core::IConstCapture& object, const Core::IConstCapture& source,
               bool throughLinks) {
    IDependent::CSources open{&object};
    std::unordered_set<const Core::IConstCapture*> seen;
    const auto add = [&](const IDependent& dependent) {
        const IDependent::CSources sources = dependent.GetSources();
        open.insert(open.end(), sources.begin(), sources.end());
    };
    while (!open.empty()) {
        const Core::IConstCapture* const next = open.back();
        open.pop_back();
        if (next == &source) return true;
        if (!seen.insert(next).second) continue;
        if (const auto* const dependent = dynamic_cast<const IDependent*>(next)) add(*dependent);
        const auto* const linked = throughLinks ? dynamic_cast<const CLinkedValue*>(next) : nullptr;
        if (!linked) continue;
        for (const IDependent* const link : linked->GetLinks()) add(*link);
    }
    return false;
}

}  // namespace Orvel::DataModel
