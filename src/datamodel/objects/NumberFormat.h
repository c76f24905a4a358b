#pragma once

namespace Orvel::DataModel::Objects {

/// Whether a text, which may come from a skin, is safe as the `printf` format of one double: it has
/// exactly one conversion, a plain one for such a number, with a width and precision below 100.
bool IsNumberFormat(const char* format);

}  // namespace Orvel::DataModel::Objects
