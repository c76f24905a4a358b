#pragma once

#include "core/Connect.h"
#include "core/NamedAttributes.h"
#include "core/Vector.h"

namespace Orvel::SkinEngine {

/// Makes and keeps the items of one collection in a skin. Its count is the number of places, which
/// may be empty.
class ISkinCollectionItemFactory : public virtual Containers::IConstCount {
public:
    // One change of the count: `PrepareItems`, then each item that comes or goes, in the order of
    // the indices, then `FinishItems`. Both get how many more items there will be. Items that go
    // have been disconnected before the first of them is deleted.
    virtual void PrepareItems(int difference) = 0;
    /// The attributes are what the content finds as "$item_id$" and the like.
    virtual void CreateItem(int index, const Containers::IConstNamedAttributes& attributes) = 0;
    virtual void DeleteItem(int index) = 0;
    virtual void FinishItems(int difference) = 0;

    /// Null for an empty place.
    virtual DataModel::IDisconnectAndPause* GetItem(int index) = 0;
};

}  // namespace Orvel::SkinEngine
