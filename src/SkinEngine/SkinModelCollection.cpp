/*
 * Builds each item of a collection by playing the recorded content into a parser, factory and
 * model of its own, whose objects are then also added to the publishing model. The caller first
 * lengthens the list with `PrepareItems`, then creates or deletes items by index, and at last
 * shortens it with `FinishItems`, so indexes stay valid in between.
 */
#include "SkinEngine/SkinModelCollection.h"

#include "SkinEngine/ModelSharing.h"
#include "SkinEngine/SkinModelFactory.h"
#include "core/MemMessageLog.h"
#include "core/system/ThreadInvoker.h"

namespace Orvel::SkinEngine {

void CSkinModelCollectionItem::Disconnect() {
    // The publishing model merely borrows these objects, so they leave it before the item's own
    // model lets go of them.
    RemoveModelObjects(publishingModel_, model_);
    model_.DisconnectAll();
}

CSkinModelCollectionItemFactory::CSkinModelCollectionItemFactory(
    CSkinModelFactory& factory, std::unique_ptr<IParsedTemplate> content)
    : publishingModel_(factory.GetPublishingModel()),
      content_(std::move(content)),
      shared_(factory.GetParser().GetShared()) {
    // Items are built later, when the outer parser may have moved on to another file, so its root
    // folder and current file are kept here.
    factory.GetParser().GetPublicState().Serialize(parserState_);
}

void CSkinModelCollectionItemFactory::PrepareItems(int difference) {
    if (difference > 0) items_.resize(items_.size() + difference);
}

void CSkinModelCollectionItemFactory::FinishItems(int difference) {
    if (difference < 0) items_.resize(items_.size() + difference);
}

void CSkinModelCollectionItemFactory::CreateItem(
    int index, const Containers::IConstNamedAttributes& attributes) {
    if (CSkinSize(shared_.size).IsTooLarge()) return;  // the parser accepts no more elements
    auto item = std::make_unique<CSkinModelCollectionItem>(publishingModel_);
    CoreUtilities::CMemMessageLog log;
    CSkinParser parser(&log, shared_);
    parser.GetPublicState().DeSerialize(parserState_);
    CSkinModelFactory factory(&log, parser, item->GetModel(), &publishingModel_);

    CDynamicObjectsDictionary& objects = publishingModel_.GetObjectsDictionary();
    // `log` ends with this function, so the dictionary must get its former log back before the
    // return.
    Core::IMessageLog* const publishingLog = objects.SetMessageLog(&log);
    factory.OnModelOpen(Containers::CNamedAttributes());
    content_->CreateInstance(attributes, parser);
    factory.LinkObjects();
    objects.SetMessageLog(publishingLog);
    items_[index] = std::move(item);
}

void CSkinModelCollectionItemFactory::DeleteItem(int index) {
    // The slot is empty if `CreateItem` gave up because the skin was too large.
    if (!items_[index]) return;
    removed_->push_back(std::move(items_[index]));
    System::IThreadInvoker* const invoker = publishingModel_.GetThreadInvoker();
    // The first deleted item posts the command, and later ones join the same list: three deletions
    // before it runs need one command.
    if (invoker && removed_->size() == 1) {
        // When this command runs, the factory may have been destroyed, together with the items.
        invoker->InvokeAsync(Core::MakeCommand([removed = std::weak_ptr(removed_)] {
            if (const auto items = removed.lock()) std::exchange(*items, {}).clear();
        }));
    }
}

}  // namespace Orvel::SkinEngine
