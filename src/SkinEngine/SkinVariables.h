#pragma once

#include "core/MessageLog.h"
#include "core/NamedAttributes.h"

#include <string>
#include <vector>

namespace Orvel::SkinEngine {

/// The variables of a skin. Levels count the open elements around something.
class CSkinVariables {
public:
    explicit CSkinVariables(Core::IMessageLog* log) : log_(log) {}

    /// Takes the attributes of a VARIABLE: "id", and "value" or a constant "formula".
    bool Define(const Containers::IConstNamedAttributes& attributes);
    /// The same for a variable that belongs to a level, unless it is there already.
    bool DefineLocal(const Containers::IConstNamedAttributes& attributes, int level);
    /// Removes the variables of all levels above this one.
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
