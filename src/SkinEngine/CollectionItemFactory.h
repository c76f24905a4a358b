#pragma once

#include "core/Connect.h"
#include "core/NamedAttributes.h"
#include "core/Vector.h"

namespace Orvel::SkinEngine {

/// Creates and owns the items of one collection in a skin. If the skin is too large, items are not
/// created, but `GetCount` still includes their empty places.
class ISkinCollectionItemFactory : public virtual Containers::IConstCount {
public:
    // For each change of the count, the collection calls `PrepareItems`, then `CreateItem` or
    // `DeleteItem` for each new or removed item, by ascending index, then `FinishItems`.
    // `difference` is the new count minus the old one. All removed items are disconnected before
    // the first one is deleted.
    virtual void PrepareItems(int difference) = 0;
    /// The content of the item can use the attributes as variables, such as "$item_id$".
    virtual void CreateItem(int index, const Containers::IConstNamedAttributes& attributes) = 0;
    virtual void DeleteItem(int index) = 0;
    virtual void FinishItems(int difference) = 0;

    /// Returns null if the item was not created.
    virtual DataModel::IDisconnectAndPause* GetItem(int index) = 0;
};

}  // namespace Orvel::SkinEngine
