#pragma once

#include "SkinEngine/CollectionItemFactory.h"
#include "core/Listener.h"
#include "core/MessageLog.h"
#include "datamodel/capture/Collection.h"

#include <algorithm>
#include <limits>
#include <memory>
#include <string>
#include <vector>

namespace Orvel::SkinEngine {

class CDynamicObjectsDictionary;

/// Repeats a part of a skin, once for each item. This part can use the item's name, such as
/// "presets[2]", as a variable.
class CSkinCollectionBase : public virtual DataModel::IConstCollection,
                            public virtual DataModel::IDisconnectAndPause {
public:
    /// `objects` must outlive the collection. If there are too many items, a warning is written to
    /// the log of `objects`.
    CSkinCollectionBase(const CDynamicObjectsDictionary& objects, const char* id,
                        const char* itemName);
    ~CSkinCollectionBase() override;
    CSkinCollectionBase(const CSkinCollectionBase&) = delete;
    CSkinCollectionBase& operator=(const CSkinCollectionBase&) = delete;

    /// Until this is called, no items exist, whatever the count.
    void SetItemFactory(std::unique_ptr<ISkinCollectionItemFactory> items);

    int GetCount() const override { return count_; }
    Core::TArgEventProvider<int>& GetCountChangingEventProvider() override { return changing_; }
    Core::IEventProvider& GetCountChangedEventProvider() override { return changed_; }
    /// Disconnects the items from all other objects, but does not remove them.
    void Disconnect() override { DisconnectItems(0); }
    /// Pauses or resumes the links of all items, including those that are created later.
    void Pause(bool paused) override;
    void FinishGlides() override;

protected:
    /// Sets the count. Items that are being created may call this again.
    void ChangeCount(int count);
    /// Disconnects all items from index `first` on.
    void DisconnectItems(int first);
    /// Adds further variables for the item with this index.
    virtual void AddItemAttributes(Containers::INamedAttributes& /*attributes*/,
                                   int /*index*/) const {}

    const std::string& GetItemName() const { return itemName_; }

private:
    void UpdateItems();
    void CreateItem(int index);

    const CDynamicObjectsDictionary& objects_;
    const std::string id_;
    const std::string itemName_;
    int count_ = 0;
    bool updating_ = false;
    bool paused_ = false;
    std::unique_ptr<ISkinCollectionItemFactory> items_;
    Core::TArgEventProvider<int> changing_;
    Core::CEventProvider changed_;
};

/// A collection whose count can be set, within limits.
class CSkinCollection : public CSkinCollectionBase, public virtual DataModel::ICollection {
public:
    using CSkinCollectionBase::CSkinCollectionBase;

    /// Does not change the current count: the limits only apply to later changes. If the minimum is
    /// greater than the maximum, the maximum is used.
    void SetLimits(int min, int max);
    int LimitCount(int count) const { return std::min(max_, std::max(count, min_)); }
    void SetCount(int count) override { ChangeCount(LimitCount(count)); }

private:
    int min_ = 0;
    int max_ = std::numeric_limits<int>::max();
};

/// A collection with as many items as the shortest of its source collections. Its items can also
/// use the names of the source items with the same index, as variables such as "presets_item_id".
class CForEachSkinCollection : public CSkinCollectionBase {
public:
    using CSkinCollectionBase::CSkinCollectionBase;

    /// Does not change the count yet. Call `UpdateCount` when all sources are added.
    void AddSource(const char* id, DataModel::IConstCollection& collection);
    void UpdateCount();
    /// Removes all sources, and with them all items. Called before a source collection is removed
    /// from the skin, because the items may use objects of that collection.
    void RemoveSources();
    void Disconnect() override;

protected:
    void AddItemAttributes(Containers::INamedAttributes& attributes, int index) const override;

private:
    struct CSource {
        std::string id;
        DataModel::IConstCollection& collection;
        Core::TListener<CForEachSkinCollection, int> changing;
        Core::TListener<CForEachSkinCollection> changed;
    };

    void OnSourceCountChanging(int count) { DisconnectItems(count); }

    std::vector<std::unique_ptr<CSource>> sources_;
};

}  // namespace Orvel::SkinEngine
