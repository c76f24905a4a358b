#pragma once

#include "core/CharString.h"

namespace Orvel::Audio::Plugin {

/// The product that the plug-in belongs to, after which the user's folders are named. The texts are
/// never null.
class IPackageInfo {
public:
    virtual ~IPackageInfo() = default;

    virtual const char* GetName() const = 0;
    virtual const char* GetEdition() const = 0;
};

class CPackageInfo : public virtual IPackageInfo {
public:
    CPackageInfo(const char* name, const char* edition) : name_(name), edition_(edition) {}

    const char* GetName() const override { return name_.GetString(); }
    const char* GetEdition() const override { return edition_.GetString(); }

private:
    Core::CCharString name_;
    Core::CCharString edition_;
};

}  // namespace Orvel::Audio::Plugin
