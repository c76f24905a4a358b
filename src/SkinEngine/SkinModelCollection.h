#pragma once

#include "SkinEngine/CollectionItemFactory.h"
#include "SkinEngine/SkinModel.h"
#include "SkinEngine/SkinParser.h"
#include "serialization/MemDataObject.h"

#include <memory>
#include <vector>

namespace Orvel::SkinEngine {

class CSkinModelFactory;

/// A model that is one item of a collection. Its objects can also be found in the model of the
/// whole skin.
class CSkinModelCollectionItem : public virtual DataModel::IDisconnectAndPause {
public:
    explicit CSkinModelCollectionItem(ISkinModel& publishingModel)
        : publishingModel_(publishingModel),
          model_(publishingModel.GetTimerProvider(), publishingModel.GetThreadInvoker(), nullptr) {}
    ~CSkinModelCollectionItem() override { CSkinModelCollectionItem::Disconnect(); }

    CSkinModel& GetModel() { return model_; }
    void Disconnect() override;
    void Pause(bool paused) override { model_.SetEnabled(!paused); }
    void FinishGlides() override { model_.FinishGlides(); }

private:
    ISkinModel& publishingModel_;
    CSkinModel model_;
};

/// Creates the items of a collection as models. A link in an item may change the count, and so
/// delete its own item. Therefore deleted items are disconnected at once, but destroyed only after
/// the current event.
class CSkinModelCollectionItemFactory : public virtual ISkinCollectionItemFactory {
public:
    CSkinModelCollectionItemFactory(CSkinModelFactory& factory,
                                    std::unique_ptr<IParsedTemplate> content);

    int GetCount() const override { return static_cast<int>(items_.size()); }
    void PrepareItems(int difference) override;
    void CreateItem(int index, const Containers::IConstNamedAttributes& attributes) override;
    void DeleteItem(int index) override;
    void FinishItems(int difference) override;
    CSkinModelCollectionItem* GetItem(int index) override { return items_[index].get(); }

private:
    using CItems = std::vector<std::unique_ptr<CSkinModelCollectionItem>>;

    ISkinModel& publishingModel_;
    const std::unique_ptr<IParsedTemplate> content_;
    const CSharedSkin shared_;
    Serialization::CMemDataObject parserState_;
    CItems items_;
    const std::shared_ptr<CItems> removed_ = std::make_shared<CItems>();
};

}  // namespace Orvel::SkinEngine
