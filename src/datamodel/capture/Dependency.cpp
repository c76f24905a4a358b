#include "datamodel/capture/Dependency.h"

#include <set>
#include <utility>

namespace Orvel::DataModel {

namespace {

/// Returns whether the value of `object` comes from `source`, directly or through other objects. If
/// `isMade` is false, paths on which the value is only copied do not count.
bool LeadsTo(const Core::IConstCapture& object, const Core::IConstCapture& source, bool isMade,
             bool throughLinks) {
    using CPlace = std::pair<const Core::IConstCapture*, bool>;
    std::vector<CPlace> open{{&object, isMade}};
    std::set<CPlace> seen;
    const auto add = [&](const IDependent& dependent, bool made) {
        for (const Core::IConstCapture* next : dependent.GetSources()) open.push_back({next, made});
    };
    while (!open.empty()) {
        const CPlace place = open.back();
        open.pop_back();
        const auto [value, made] = place;
        if (value == &source && made) return true;
        if (!seen.insert(place).second) continue;
        if (const auto* const dependent = dynamic_cast<const IDependent*>(value)) {
            add(*dependent, true);
        }
        const auto* const linked =
            throughLinks ? dynamic_cast<const CLinkedValue*>(value) : nullptr;
        if (!linked) continue;
        for (const IDependent* const link : linked->GetLinks()) {
            add(*link, made || !link->IsCopying());
        }
    }
    return false;
}

}  // namespace

bool DependsOn(const Core::IConstCapture& object, const Core::IConstCapture& source,
               bool throughLinks) {
    return LeadsTo(object, source, true, throughLinks);
}

bool GrowsByCopying(const Core::IConstCapture& object, const Core::IConstCapture& target) {
    return LeadsTo(object, target, !dynamic_cast<const CLinkedValue*>(&target), true);
}

}  // namespace Orvel::DataModel
