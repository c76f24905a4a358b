/*
 * Holds the functions that reduce the values of several sources to one number, and the table that
 * finds them by name.
 */
#include "datamodel/capture/MuxFunctions.h"

#include "core/TextUtilities.h"

#include <algorithm>
#include <functional>
#include <numeric>

namespace Orvel::DataModel::Objects {

namespace {

using TValues = std::span<const double>;

/// Ignores NaN, unless it is the first value.
double Max(TValues values) {
    return values.empty() ? 0.0 : *std::max_element(values.begin(), values.end());
}

/// NaN replaces the minimum so far, and the next value replaces NaN.
double Min(TValues values) {
    if (values.empty()) return 0.0;
    // For 1, NaN, 5 the result is 5: NaN fails `>=` against 1 and replaces it, then 5 fails
    // against NaN.
    const auto smaller = [](double min, double value) { return value >= min ? min : value; };
    return std::accumulate(values.begin() + 1, values.end(), values[0], smaller);
}

double Mean(TValues values) {
    // Without this check, no values would give 0.0 / 0, which is NaN.
    if (values.empty()) return 0.0;
    return std::accumulate(values.begin(), values.end(), 0.0) / values.size();
}

template <TMuxFunction F>
double Negated(TValues values) {
    return -F(values);
}

// Looks for the first neighbouring pair that breaks the order. For 1, 2, 2, "<" stops at the
// second pair and returns 0, but "<=" returns 1. Fewer than two values have no pair and give 1,
// and a pair with NaN gives 0.
template <class TCompare>
double Ordered(TValues values) {
    const auto breaks = [](double a, double b) { return !TCompare()(a, b); };
    return std::adjacent_find(values.begin(), values.end(), breaks) == values.end() ? 1.0 : 0.0;
}

}  // namespace

TMuxFunction FindMuxFunction(const char* name) {
    static constexpr struct {
        const char* name;
        TMuxFunction function;
    } kFunctions[] = {
        {"max", Max},
        {"min", Min},
        {"-max", Negated<Max>},
        {"-min", Negated<Min>},
        {"-mean", Negated<Mean>},
        {"<", Ordered<std::less<>>},
        {"<=", Ordered<std::less_equal<>>},
        {">", Ordered<std::greater<>>},
        {">=", Ordered<std::greater_equal<>>},
        {"=", Ordered<std::equal_to<>>},
    };
    for (const auto& entry : kFunctions) {
        if (CoreUtilities::StringEquals(name, entry.name)) return entry.function;
    }
    // "mean" has no entry in the table, so it is found here too.
    return Mean;
}

}  // namespace Orvel::DataModel::Objects
