/*
 * Handles COLLECTION and FOREACH, whose content is a template for items and not a set of single
 * objects. In both passes the start tag begins a recording and the end tag takes it back. The
 * first pass plays the content once with placeholder names, to learn which names the items use.
 * The second pass creates the collection, hands it to the model and gives it the content for
 * making items. The counts are set in deferred steps, not at the end tag.
 */
#include "SkinEngine/AttributeReaders.h"
#include "SkinEngine/ModelAttributes.h"
#include "SkinEngine/ModelElements.h"
#include "SkinEngine/PublishProperty.h"
#include "SkinEngine/SkinCollection.h"
#include "SkinEngine/SkinModelCollection.h"
#include "SkinEngine/SkinModelFactory.h"

#include <limits>

namespace Orvel::SkinEngine {

using namespace DataModel;
using Containers::IConstNamedAttributes;

namespace {

/// Starts recording the content of the element. The close handlers read this recording, which also
/// contains the element's attributes.
bool RecordContent(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    factory.GetParser().BeginContentRecording(attributes);
    return true;
}

/// Records the names that the items use, with "[*]" instead of an index.
void RecordItemNames(CSkinModelFactory& factory, const CRecordedContent& recorded,
                     const std::vector<std::string>& followed = {}) {
    if (!recorded.content) return;
    // For the identifier "ch" and the item name "n", the content is played with "n" set to
    // "ch[*]". Without "item_name" the name is "item_id".
    const std::string itemName = ReadTextAttribute(recorded.attributes, "item_name", "item_id");
    Containers::CNamedAttributes item;
    item.SetValue(itemName.c_str(),
                  (std::string(ReadTextAttribute(recorded.attributes, "id")) + "[*]").c_str());
    for (const std::string& id : followed) {
        // The items of a followed collection get a combined name: for "src" and "n", the value of
        // "src_n" is "src[*]".
        item.SetValue((id + "_" + itemName).c_str(), (id + "[*]").c_str());
    }
    factory.GetParser().PlayAlone(*recorded.content, item);
}

bool RecordCollection(CSkinModelFactory& factory) {
    RecordItemNames(factory, factory.GetParser().EndContentRecording());
    return true;
}

bool RecordForEach(CSkinModelFactory& factory) {
    const CRecordedContent recorded = factory.GetParser().EndContentRecording();
    RecordItemNames(factory, recorded, ReadIds(recorded.attributes, "collection_id"));
    return true;
}

void SetContent(CSkinModelFactory& factory, CSkinCollectionBase& collection,
                std::unique_ptr<IParsedTemplate> content) {
    // An element without content leaves the collection without an item factory.
    if (!content) return;
    collection.SetItemFactory(
        factory.GetMakeItems()
            ? factory.GetMakeItems()(std::move(content))
            : std::make_unique<CSkinModelCollectionItemFactory>(factory, std::move(content)));
}

/// Adds a collection to the model. Other elements can refer to it only if it has an identifier.
template <class TCollection>
bool AddCollection(CSkinModelFactory& factory, const char* id, TCollection* collection) {
    ISkinModel& model = factory.GetModel();
    model.AddLink(collection, Core::kBorrowed);  // so that its items pause with the model
    // The link above only borrows the collection, so one of the following two calls has to take
    // ownership.
    if (id && *id) return model.AddCollection(id, collection, Core::kOwned);
    model.AddDisconnectable(collection, Core::kOwned);
    return true;
}

bool BuildCollection(CSkinModelFactory& factory) {
    // The recording must be ended before the checks below, or an early return would leave it open.
    CRecordedContent recorded = factory.GetParser().EndContentRecording();
    const IConstNamedAttributes& attributes = recorded.attributes;
    const char* const id = attributes.GetValue("id");
    if (!id) {
        factory.LogElementError({"Cannot create collection, id field is empty."});
        return false;
    }
    auto* const collection = new CSkinCollection(factory.GetModel().GetObjectsDictionary(), id,
                                                 attributes.GetValue("item_name"));
    bool succeeded = AddCollection(factory, id, collection);
    // Only the content is moved out. The attributes stay in `recorded`, so `attributes` and `id`
    // can still be used below.
    SetContent(factory, *collection, std::move(recorded.content));

    const int min = ReadIntAttribute(attributes, "min_count", 0);
    const int max = ReadIntAttribute(attributes, "max_count", std::numeric_limits<int>::max());
    // The limits must be set before `LimitCount` is called. The limited count is then used both as
    // the default of the property and in the deferred step.
    collection->SetLimits(min, max);
    const int count = collection->LimitCount(ReadIntAttribute(attributes, "count", 0));
    succeeded &= PublishProperty(factory, id, "count",
                                 {.type = Objects::kInteger,
                                  .min = 1.0 * min,
                                  .max = 1.0 * max,
                                  .defaultValue = count,
                                  .format = "%.0f"},
                                 collection, &CSkinCollection::GetCount, &CSkinCollection::SetCount,
                                 {&collection->GetCountChangedEventProvider()});
    ReadPersistenceAttributes(factory, id, attributes);
    // The lambda runs after this function has returned, so it captures the pointer and the count
    // by value. The model keeps the collection alive.
    factory.Defer(CSkinModelFactory::kSetCounts, [=] {
        collection->SetCount(count);
        return true;
    });
    return succeeded;
}

bool BuildForEach(CSkinModelFactory& factory) {
    CRecordedContent recorded = factory.GetParser().EndContentRecording();
    const IConstNamedAttributes& attributes = recorded.attributes;
    if (!attributes.GetValue("collection_id")) {
        factory.LogElementError(
            {"Cannot create \"foreach\" collection, collection_id field is empty."});
        return false;
    }
    // The identifier may be missing here, unlike for COLLECTION, because the element is useful
    // without being referred to.
    const char* const id = attributes.GetValue("id");
    auto* const collection = new CForEachSkinCollection(factory.GetModel().GetObjectsDictionary(),
                                                        id, attributes.GetValue("item_name"));
    const bool succeeded = AddCollection(factory, id, collection);
    SetContent(factory, *collection, std::move(recorded.content));
    for (const std::string& source : ReadIds(attributes, "collection_id")) {
        // Although `source` is a reference, `[=]` copies the string itself, so the callbacks do
        // not depend on the list, which is gone after the loop. The second callback ignores which
        // source it gets, and removes them all.
        factory.ConnectLater<IConstCollection>(
            source.c_str(),
            [=](IConstCollection& found) { collection->AddSource(source.c_str(), found); },
            [=](IConstCollection&) { collection->RemoveSources(); },
            CSkinModelFactory::kFollowCollections);
    }
    // Each item can use the names of the source items with the same index, so create the items only
    // when all sources are known.
    factory.Defer(CSkinModelFactory::kFollowCollections, [=] {
        // This step is registered after the connections of the same stage, and must stay behind
        // them.
        collection->UpdateCount();
        return true;
    });
    // The setter is null because the count follows the sources. `succeeded` is tested last, so
    // that the count is published even if adding the collection failed.
    return PublishProperty(factory, id, "count",
                           {.type = Objects::kInteger, .max = 2147483647.0, .format = "%.0f"},
                           collection, &CForEachSkinCollection::GetCount, nullptr,
                           {&collection->GetCountChangedEventProvider()}) &&
           succeeded;
}

// The first pair of handlers belongs to the first pass and the second pair to the second. Each
// pair must begin and end the recording.
constexpr CModelElement kElements[] = {
    {"COLLECTION", {RecordContent, RecordCollection}, {RecordContent, BuildCollection}},
    {"FOREACH", {RecordContent, RecordForEach}, {RecordContent, BuildForEach}},
};

}  // namespace

std::span<const CModelElement> GetCollectionElements() { return kElements; }

}  // namespace Orvel::SkinEngine
