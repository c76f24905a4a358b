#pragma once

#include <span>

namespace Orvel::DataModel::Objects {

/// Makes one number of several.
using TMuxFunction = double (*)(std::span<const double> values);

/// By the name that skins use: "max", "min", "mean", these with a '-' in front for the negated
/// result, and "<", "<=", ">", ">=", "=", which give 1 when they hold between all neighbours, else
/// 0. Null and any other name give the mean.
TMuxFunction FindMuxFunction(const char* name);

}  // namespace Orvel::DataModel::Objects
