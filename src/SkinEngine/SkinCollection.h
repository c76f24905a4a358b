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

/// A number of equal parts of a skin. Each item finds its own name, such as "presets[2]", as an
/// attribute.
class CSkinCollectionBase : public virtual DataModel::IConstCollection,
                            public virtual DataModel::IDisconnectAndPause {
public:
    /// The log of the dictionary, which must outlive the collection, hears of too many items.
    CSkinCollectionBase(const CDynamicObjectsDictionary& objects, const char* id,
                        const char* itemName);
    ~CSkinCollectionBase() override;
    CSkinCollectionBase(const CSkinCollectionBase&) = delete;
    CSkinCollectionBase& operator=(const CSkinCollectionBase&) = delete;

    /// Until then there are no items, whatever the count.
    void SetItemFactory(std::unique_ptr<ISkinCollectionItemFactory> items);

    int GetCount() const override { return count_; }
    Core::TArgEventProvider<int>& GetCountChangingEventProvider() override { return changing_; }
    Core::IEventProvider& GetCountChangedEventProvider() override { return changed_; }
    /// Takes the items off everything else. They stay.
    void Disconnect() override { DisconnectItems(0); }
    /// Holds back the links of all items, also of new ones.
    void Pause(bool paused) override;

protected:
    /// An item that is being made may change it again.
    void ChangeCount(int count);
    /// From the index on.
    void DisconnectItems(int first);
    /// What else the item of that index finds.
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

/// A collection whose count anybody sets, within limits.
class CSkinCollection : public CSkinCollectionBase, public virtual DataModel::ICollection {
public:
    using CSkinCollectionBase::CSkinCollectionBase;

    /// They count from the next change on. The maximum wins over a greater minimum.
    void SetLimits(int min, int max);
    int LimitCount(int count) const { return std::min(max_, std::max(count, min_)); }
    void SetCount(int count) override { ChangeCount(LimitCount(count)); }

private:
    int min_ = 0;
    int max_ = std::numeric_limits<int>::max();
};

/// A collection that has as many items as the shortest of others. Its items also find the names of
/// the other ones' items with the same index, as "presets_item_id" and the like.
class CForEachSkinCollection : public CSkinCollectionBase {
public:
    using CSkinCollectionBase::CSkinCollectionBase;

    /// Follows it from its next change or the next `UpdateCount` on.
    void AddSource(const char* id, DataModel::IConstCollection& collection);
    void UpdateCount();
    /// One of the others is about to go, and what the items are made of with it.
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
