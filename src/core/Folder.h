#pragma once

#include "core/CharString.h"
#include "core/Collection.h"
#include "core/Vector.h"

namespace Orvel::Containers {

/// A named node with items and named sub-folders.
template <class T>
class IFolder {
public:
    virtual ~IFolder() = default;

    /// "" if the folder has no name.
    virtual const char* GetName() const = 0;
    virtual IVector<T>& GetItems() = 0;
    virtual IVector<IFolder<T>>& GetSubFolders() = 0;
};

/// A folder that owns its tree by value. References to items and sub-folders are valid until the
/// list that contains them is resized.
template <class T, class TItem>
class Folder : public virtual IFolder<T> {
    template <class TStored, class TInterface>
    using TList = CoreUtilities::TDynamicCollection<TStored, TInterface, IVector<TInterface>>;

public:
    explicit Folder(const char* name = nullptr) : name_(name) {}

    const char* GetName() const override { return name_.GetString(); }
    TList<TItem, T>& GetItems() override { return items_; }
    const TList<TItem, T>& GetItems() const { return items_; }
    TList<Folder, IFolder<T>>& GetSubFolders() override { return subFolders_; }

private:
    Core::CCharString name_;
    TList<Folder, IFolder<T>> subFolders_;
    TList<TItem, T> items_;
};

}  // namespace Orvel::Containers
