#pragma once

namespace Orvel::Core {

/// Whether something changed since it was last saved or processed.
class IDirty {
public:
    virtual ~IDirty() = default;

    virtual bool IsDirty() const = 0;
    virtual void ClearDirty() = 0;
};

}  // namespace Orvel::Core
