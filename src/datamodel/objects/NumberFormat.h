#pragma once

namespace Orvel::DataModel::Objects {

/// Returns whether a text, which may come from a skin, is safe as the `printf` format of one
/// double. It must have exactly one conversion, for a double. If that has a width or a precision,
/// they must be below 100.
bool IsNumberFormat(const char* format);

}  // namespace Orvel::DataModel::Objects
