#pragma once

namespace Orvel::Core {

/// Whether something changed since it was last saved or processed.
class IDirty {
public:
    virtual ~IDirty() = default;

    virtual bool IsDirty() const = 0;
    virtual void ClearDirty() = 0;
};

class CDirty : public virtual IDirty {
public:
    bool IsDirty() const override { return dirty_; }
    void ClearDirty() override { dirty_ = false; }
    virtual void SetDirty() { dirty_ = true; }

private:
    bool dirty_ = false;
};

}  // namespace Orvel::Core
