#pragma once

#include "SkinEngine/CollectionItemFactory.h"
#include "SkinEngine/ParsedTemplate.h"
#include "SkinEngine/UI/GUISkinData.h"
#include "SkinEngine/UI/SkinUIElementsHandler.h"
#include "core/MemMessageLog.h"
#include "serialization/MemDataObject.h"

#include <vector>

namespace Orvel::SkinEngine {

/// Widgets that are one item of a collection, with a model of their own. They are a part of the
/// skin around them, which must outlive them, until they are disconnected.
class CSkinUICollectionItem : public virtual DataModel::IDisconnectAndPause {
public:
    /// The list takes the item's native widgets as long as it exists.
    CSkinUICollectionItem(ISkinUI& parent, Core::IMessageLog* log,
                          std::weak_ptr<CWidgetOpenList> openList);
    ~CSkinUICollectionItem() override { CSkinUICollectionItem::Disconnect(); }

    CGUISkinData& GetSkinUI() { return skin_; }
    /// Takes the widgets off the screen.
    void Disconnect() override;
    void Pause(bool paused) override { skin_.GetSkinModel().SetEnabled(!paused); }

    // Behind what the item has built, and the topmost native widget up to there, if there is any.
    CContentPlace end;
    GUI::IWidget* topWidget = nullptr;

private:
    ISkinUI& parent_;
    const std::weak_ptr<CWidgetOpenList> openList_;
    CGUISkinData skin_;
    bool isConnected_ = true;
};

/// What a collection has built, and where its first item goes.
struct CSkinUIItems {
    CContentPlace start;
    std::vector<std::unique_ptr<CSkinUICollectionItem>> items;
};

/// Builds the items of a collection that stands among the widgets of a skin. A widget of an item
/// may change the count itself: what goes is taken off the screen at once, and destroyed when the
/// event is over in which that happened.
class CSkinUICollectionItemFactory : public virtual ISkinCollectionItemFactory {
public:
    /// The items go where the handler is now.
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

    ISkinUI& skin_;  // that the items belong to
    GUI::CResourcesManager& resources_;
    const std::unique_ptr<IParsedTemplate> content_;
    const CHandlerState state_;
    const bool isLightMode_;
    GUI::IWidget* const widgetBelow_;
    const CSharedSkin shared_;
    Serialization::CMemDataObject parserState_;

    // These live only while the skin is being loaded.
    Core::IMessageLog* const loadLog_;
    const std::weak_ptr<CWidgetOpenList> openList_;

    CoreUtilities::CMemMessageLog log_;
    const std::shared_ptr<CSkinUIItems> items_ = std::make_shared<CSkinUIItems>();
    bool wasLayoutActive_ = false;

    std::vector<std::unique_ptr<CSkinUICollectionItem>> removed_;  // until the timer ticks
    Core::TCommand<CSkinUICollectionItemFactory> destroyRemoved_{
        this, &CSkinUICollectionItemFactory::DestroyRemoved};
};

}  // namespace Orvel::SkinEngine
