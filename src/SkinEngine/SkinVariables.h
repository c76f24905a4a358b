#pragma once

#include "core/MessageLog.h"
#include "core/NamedAttributes.h"

#include <string>
#include <vector>

namespace Orvel::SkinEngine {

/// The variables of a skin. The level of an element is the number of open elements around it.
class CSkinVariables {
public:
    explicit CSkinVariables(Core::IMessageLog* log) : log_(log) {}

    /// Defines a variable by the attributes of a VARIABLE element: "id", and "value" or a constant
    /// "formula".
    bool Define(const Containers::IConstNamedAttributes& attributes);
    /// The same for a local variable, which `LeaveLevels` removes. If the variable already exists,
    /// only its value changes, not when it is removed.
    bool DefineLocal(const Containers::IConstNamedAttributes& attributes, int level);
    /// Removes the local variables whose level is higher than this one.
    void LeaveLevels(int level);
    void Clear();

    Containers::CNamedAttributes& GetValues() { return values_; }

private:
    struct CLocal {
        int level;
        std::string name;
    };

    Core::IMessageLog* const log_;
    Containers::CNamedAttributes values_;
    std::vector<CLocal> locals_;
};

}  // namespace Orvel::SkinEngine
