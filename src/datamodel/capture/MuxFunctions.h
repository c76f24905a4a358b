#pragma once

#include <span>

namespace Orvel::DataModel::Objects {

/// Combines the values of a link's sources into the value of its target.
using TMuxFunction = double (*)(std::span<const double> values);

/// Finds a function by the name that skins use: "max", "min" and "mean"; "-max", "-min" and "-mean"
/// for the negated results; "<", "<=", ">", ">=" and "=", which return 1 if the comparison is true
/// for all neighbouring values, else 0. For null and any other name, returns the mean function.
TMuxFunction FindMuxFunction(const char* name);

}  // namespace Orvel::DataModel::Objects
