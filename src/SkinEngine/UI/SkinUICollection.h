#pragma once

#include "SkinEngine/CollectionItemFactory.h"
#include "SkinEngine/ParsedTemplate.h"
#include "SkinEngine/UI/GUISkinData.h"
#include "SkinEngine/UI/SkinUIElementsHandler.h"
#include "core/MemMessageLog.h"
#include "gui/NativeObject.h"
#include "gui/StandardLightWidgets.h"
#include "serialization/MemDataObject.h"

#include <vector>

namespace Orvel::SkinEngine {

/// The widgets of one collection item, with their own model. They belong to the skin around them,
/// which must outlive the item, unless the item is disconnected first.
class CSkinUICollectionItem : public virtual DataModel::IDisconnectAndPause {
public:
    /// `Disconnect` removes the item's native widgets from `openList` if the list still exists.
    CSkinUICollectionItem(ISkinUI& parent, Core::IMessageLog* log,
                          std::weak_ptr<CWidgetOpenList> openList);
    ~CSkinUICollectionItem() override { CSkinUICollectionItem::Disconnect(); }

    CGUISkinData& GetSkinUI() { return skin_; }
    /// Removes the widgets from the window.
    void Disconnect() override;
    void Pause(bool paused) override { skin_.GetSkinModel().SetEnabled(!paused); }
    void FinishGlides() override { skin_.GetSkinModel().FinishGlides(); }

    // Where the next item starts, and the place of its native widgets in the z-order.
    CContentPlace end;
    CStackPlace top;

    /// The number of the window message during which the item was created.
    const std::uint64_t message = GUI::CNativeObject::GetMessageNumber();

private:
    ISkinUI& parent_;
    const std::weak_ptr<CWidgetOpenList> openList_;
    CGUISkinData skin_;
    bool isConnected_ = true;
};

/// The items of a collection, and the places where the first item starts.
struct CSkinUIItems {
    CContentPlace start;
    CStackPlace below;
    std::vector<std::unique_ptr<CSkinUICollectionItem>> items;
};

/// Builds the items of a collection of widgets. A widget may change the count, and so delete its
/// own item. Therefore deleted items are disconnected at once, but destroyed only after the current
/// event.
class CSkinUICollectionItemFactory : public virtual ISkinCollectionItemFactory {
public:
    /// The items are placed at the handler's current place.
    CSkinUICollectionItemFactory(CSkinUIElementsHandler& handler,
                                 std::unique_ptr<IParsedTemplate> content);
    ~CSkinUICollectionItemFactory() override;

    const std::shared_ptr<CSkinUIItems>& GetItems() const { return items_; }

    // ISkinCollectionItemFactory
    int GetCount() const override { return static_cast<int>(items_->items.size()); }
    void PrepareItems(int difference) override;
    void CreateItem(int index, const Containers::IConstNamedAttributes& attributes) override;
    void DeleteItem(int index) override;
    void FinishItems(int difference) override;
    CSkinUICollectionItem* GetItem(int index) override { return items_->items[index].get(); }

private:
    void DestroyRemoved();
    void StopTimer();
    void ReportErrors();

    ISkinUI& skin_;  // the skin around the items
    GUI::CResourcesManager& resources_;
    const std::unique_ptr<IParsedTemplate> content_;
    CHandlerState state_;
    const bool isLightMode_;
    const CSharedSkin shared_;
    Serialization::CMemDataObject parserState_;

    // Used only while the skin is being loaded. After that, `openList_` has expired.
    Core::IMessageLog* const loadLog_;
    const std::weak_ptr<CWidgetOpenList> openList_;

    CoreUtilities::CMemMessageLog log_;
    /// Contains the light widgets of the items, so that new items also appear behind the widgets
    /// that follow the collection in the skin.
    GUI::LightWidgets::CLayerLightWidget layer_;
    const std::shared_ptr<CSkinUIItems> items_ = std::make_shared<CSkinUIItems>();
    bool wasLayoutActive_ = false;

    std::vector<std::unique_ptr<CSkinUICollectionItem>> removed_;  // destroyed by the timer
    Core::TCommand<CSkinUICollectionItemFactory> destroyRemoved_{
        this, &CSkinUICollectionItemFactory::DestroyRemoved};
};

}  // namespace Orvel::SkinEngine
