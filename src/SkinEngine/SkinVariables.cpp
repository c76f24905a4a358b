/*
 * Keeps the skin's variables as text under their ids and removes local ones when their level is
 * left. Local and other variables share one set of values; `locals_` only remembers which names to
 * remove, and at which level. `DefineLocal` therefore notes the name and leaves the rest to
 * `Define`.
 */
#include "SkinEngine/SkinVariables.h"

#include "SkinEngine/AttributeReaders.h"
#include "SkinEngine/Formula/FormulaBuilder.h"
#include "SkinEngine/ParseMessages.h"
#include "core/Numbers.h"
#include "core/TextUtilities.h"

namespace Orvel::SkinEngine {

bool CSkinVariables::Define(const Containers::IConstNamedAttributes& attributes) {
    const char* const id = attributes.GetValue("id");
    if (!id || !*id) {
        LogError(log_, {"mandatory id for VARIABLE attribute empty or missing"});
        return false;
    }
    if (values_.GetValue(id) && !AttributeEquals(attributes, "override", "true")) {
        LogWarning(log_,
                   {id, " variable already in use. New definition will overwrite previous one."});
    }
    // A formula takes precedence over `value`. If it is invalid, the old value stays.
    const char* const formula = attributes.GetValue("formula");
    if (!formula) {
        values_.SetValue(id, attributes.GetValue("value"));
        return true;
    }
    const std::unique_ptr<Math::IConstant> constant = BuildConstant(formula);
    if (!constant) {
        LogError(log_, {id, ":'", formula, "' is an invalid formula."});
        return false;
    }
    const double value = Core::RemoveRoundingError(constant->GetValue());
    const int whole = Core::ToInt(value);
    Core::CCharString text;
    // A whole result that fits an int is written as an integer, others as a double.
    value == whole ? Core::ToString(whole, text, true) : Core::ToString(value, text, true);
    values_.SetValue(id, text.GetString());
    return true;
}

bool CSkinVariables::DefineLocal(const Containers::IConstNamedAttributes& attributes, int level) {
    const char* const id = attributes.GetValue("id");
    // Checked before `Define` sets the value. A name that already exists is only overwritten, and
    // keeps the lifetime it had.
    if (id && *id && !values_.GetValue(id)) locals_.push_back({level, id});
    return Define(attributes);
}

void CSkinVariables::LeaveLevels(int level) {
    // Expects levels in ascending order: with 1, 3 and 4, leaving to 2 removes 4 and 3, then stops
    // at 1.
    while (!locals_.empty() && locals_.back().level > level) {
        values_.RemoveValue(locals_.back().name.c_str());
        locals_.pop_back();
    }
}

// Both are cleared together, or a leftover name could later remove a new variable with the same
// id.
void CSkinVariables::Clear() {
    values_.Clear();
    locals_.clear();
}

}  // namespace Orvel::SkinEngine
