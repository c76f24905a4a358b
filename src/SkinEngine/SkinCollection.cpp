/*
 * Keeps the items of a collection in step with its count. Every change of the count goes through
 * `ChangeCount` to `UpdateItems`, which creates or deletes items at the end until their number
 * matches. Listeners are told before and after each step. A for-each collection uses these events
 * to follow its sources: it disconnects its surplus items before a source shrinks and takes over
 * the new count afterwards.
 */
#include "SkinEngine/SkinCollection.h"

#include "SkinEngine/DynamicObjectsDictionary.h"
#include "SkinEngine/ParseMessages.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

namespace Orvel::SkinEngine {

namespace {

constexpr int kMaxItems = 10'000;
/// Enough to add all items one by one and remove them again during one update.
constexpr int kMaxChanges = 2 * kMaxItems;

std::string MakeItemId(const std::string& collection, int index) {
    return collection + "[" + std::to_string(index) + "]";
}

}  // namespace

CSkinCollectionBase::CSkinCollectionBase(const CDynamicObjectsDictionary& objects, const char* id,
                                         const char* itemName)
    : objects_(objects), id_(id ? id : ""), itemName_(itemName ? itemName : "item_id") {}

CSkinCollectionBase::~CSkinCollectionBase() {
    // Deletes all items while the factory and the events still exist. Parts of derived classes are
    // already gone by now, but deleting does not need `AddItemAttributes`.
    count_ = 0;
    UpdateItems();
}

void CSkinCollectionBase::SetItemFactory(std::unique_ptr<ISkinCollectionItemFactory> items) {
    items_ = std::move(items);
    // A count that was set before there was a factory takes effect here: after `ChangeCount(3)`,
    // three items are created now.
    UpdateItems();
}

void CSkinCollectionBase::ChangeCount(int count) {
    if (count > kMaxItems) {
        LogWarning(objects_.GetMessageLog(),
                   {id_.c_str(), ": a collection cannot have so many items."});
    }
    // A negative count becomes 0 without a warning.
    count_ = std::clamp(count, 0, kMaxItems);
    UpdateItems();
}

void CSkinCollectionBase::Pause(bool paused) {
    // Stored as well, so that `CreateItem` can apply it to later items.
    paused_ = paused;
    for (int i = 0; items_ && i < items_->GetCount(); ++i) {
        if (auto* const item = items_->GetItem(i)) item->Pause(paused);
    }
}

void CSkinCollectionBase::FinishGlides() {
    for (int i = 0; items_ && i < items_->GetCount(); ++i) {
        if (auto* const item = items_->GetItem(i)) item->FinishGlides();
    }
}

void CSkinCollectionBase::DisconnectItems(int first) {
    for (int i = first; items_ && i < items_->GetCount(); ++i) {
        if (auto* const item = items_->GetItem(i)) item->Disconnect();
    }
}

void CSkinCollectionBase::CreateItem(int index) {
    Containers::CNamedAttributes attributes;
    attributes.SetValue(itemName_.c_str(), MakeItemId(id_, index).c_str());
    AddItemAttributes(attributes, index);
    items_->CreateItem(index, attributes);
    if (auto* const item = items_->GetItem(index)) item->Pause(paused_);
}

void CSkinCollectionBase::UpdateItems() {
    // A nested call, such as from an item that is being created, returns here. It has already set
    // `count_`, and the loop of the outer call picks that up.
    if (!items_ || std::exchange(updating_, true)) return;
    int changes = 0;
    while (items_->GetCount() != count_) {
        const int existing = items_->GetCount();
        const int wanted = count_;
        // Adds up the changes of all passes to stop items that keep changing the count. If it
        // swings between 0 and 5,000, the fifth pass brings the sum to 25,000, above the limit of
        // 20,000.
        changes += std::abs(wanted - existing);
        if (changes > kMaxChanges) {
            LogError(objects_.GetMessageLog(), {id_.c_str(), ": the count changes without end."});
            // Accepts the present number of items, so that the count is true again.
            count_ = existing;
            break;
        }
        // Listeners must hear of this while the surplus items still exist, so that they can let go
        // of them.
        changing_.Notify(wanted);
        items_->PrepareItems(wanted - existing);
        // Disconnects all surplus items before the first is deleted, since they may be linked to
        // each other. From 5 to 3, items 3 and 4 are disconnected, then deleted. When the
        // collection grows, this does nothing.
        DisconnectItems(wanted);
        for (int i = wanted; i < existing; ++i) items_->DeleteItem(i);
        for (int i = existing; i < wanted; ++i) CreateItem(i);
        items_->FinishItems(wanted - existing);
        changed_.Notify();
    }
    updating_ = false;
}

void CSkinCollection::SetLimits(int min, int max) {
    min_ = min;
    max_ = max;
}

void CForEachSkinCollection::AddSource(const char* id, DataModel::IConstCollection& collection) {
    const auto isKnown = [&](const auto& source) { return source->id == id; };
    // A source that is named twice is only added once, so its events are not handled twice.
    if (std::ranges::any_of(sources_, isKnown)) return;
    sources_.emplace_back(new CSource{
        id,
        collection,
        {collection.GetCountChangingEventProvider(), this,
         &CForEachSkinCollection::OnSourceCountChanging},
        {collection.GetCountChangedEventProvider(), this, &CForEachSkinCollection::UpdateCount}});
}

void CForEachSkinCollection::RemoveSources() {
    sources_.clear();
    // Without sources the count is 0, which deletes all items.
    UpdateCount();
}

void CForEachSkinCollection::Disconnect() {
    CSkinCollectionBase::Disconnect();
    // Does not update the count, so the disconnected items stay.
    sources_.clear();
}

void CForEachSkinCollection::UpdateCount() {
    // The first source only provides a starting value for the minimum: counts of 5, 3 and 4 give
    // 3.
    int count = sources_.empty() ? 0 : sources_.front()->collection.GetCount();
    for (const auto& source : sources_) count = std::min(count, source->collection.GetCount());
    ChangeCount(count);
}

void CForEachSkinCollection::AddItemAttributes(Containers::INamedAttributes& attributes,
                                               int index) const {
    for (const auto& source : sources_) {
        // For the source "presets", the item name "item_id" and index 2, this sets
        // "presets_item_id" to "presets[2]".
        attributes.SetValue((source->id + "_" + GetItemName()).c_str(),
                            MakeItemId(source->id, index).c_str());
    }
}

}  // namespace Orvel::SkinEngine
