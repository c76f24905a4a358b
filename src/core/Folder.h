#pragma once

#include "core/Vector.h"

namespace Orvel::Containers {

/// A named node with items and named sub-folders.
template <class T>
class IFolder {
public:
    virtual ~IFolder() = default;

    /// "" when it has none.
    virtual const char* GetName() const = 0;
    virtual IVector<T>& GetItems() = 0;
    virtual IVector<IFolder<T>>& GetSubFolders() = 0;
};

}  // namespace Orvel::Containers
