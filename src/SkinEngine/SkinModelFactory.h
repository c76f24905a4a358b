#pragma once

#include "SkinEngine/CollectionItemFactory.h"
#include "SkinEngine/ParseMessages.h"
#include "SkinEngine/PublishProperty.h"
#include "SkinEngine/SkinModel.h"
#include "SkinEngine/SkinParser.h"
#include "datamodel/objects/ObjectInfo.h"

#include <array>
#include <functional>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

namespace Orvel::SkinEngine {

/// Creates the objects of MODEL sections, and links them at the end of the section.
///
/// A file is read twice: the first pass records the names that the elements use, and the second
/// pass creates only the objects that are used. The functions in `ModelElements.h` return tables of
/// the elements and their handlers.
class CSkinModelFactory {
public:
    /// All arguments must outlive the factory; the log may be null. If `model` is an item of a
    /// collection, `parent` is the model of the whole skin, in which all objects are found.
    CSkinModelFactory(Core::IMessageLog* log, CSkinParser& parser, ISkinModel& model,
                      ISkinModel* parent = nullptr);

    void SetParentModel(ISkinModel* parent) { parent_ = parent; }
    /// Variables that the skin can use as "$name$" in both passes.
    Containers::INamedAttributes& GetPredefinedVariables() { return predefined_; }

    bool PreParseModel(const char* path);
    /// Runs both passes. If `PreParseModel` has already run the first one, runs only the second
    /// one, which then creates all objects, even unused ones.
    bool ParseModel(const char* path);

    // For callers that run the two passes of the parser themselves, or that create an item of a
    // collection. A MODEL section begins with `OnModelOpen` and ends with `LinkObjects`; a section
    // inside another one is treated as a part of it. After the last section, the caller enables the
    // model.
    void RegisterPreParseHandlers();
    void RegisterParseHandlers();
    void DefinePredefinedVariables();
    bool OnModelOpen(const Containers::IConstNamedAttributes& attributes);
    /// Returns false if a connection failed, or if the name of an item's object is already taken.
    bool LinkObjects();
    bool HasOpenSections() const { return openSections_ > 0; }
    /// Forgets sections that were begun, but not finished.
    void Clear();

    // For the handlers of the elements:

    Core::IMessageLog* GetMessageLog() const { return log_; }
    /// Logs an error about the current element, followed by its place in the skin.
    void LogElementError(std::vector<const char*> parts) const;
    CSkinParser& GetParser() { return parser_; }
    /// The model that new objects are added to.
    ISkinModel& GetModel() { return model_; }
    /// The model in which all objects are found, including those of collection items.
    ISkinModel& GetPublishingModel() { return parent_ ? *parent_ : model_; }
    CSkinModelExposure& GetExposure() { return GetPublishingModel().GetExposure(); }

    /// Lets the elements call `PublishProperty(factory, ...)`.
    operator CPropertyTarget() { return {model_, &GetExposure()}; }

    /// Creates the factory for the items of a COLLECTION or FOREACH from the recorded content. If
    /// no function is set, the items are models without widgets. `CSkinUIElementsHandler` sets a
    /// function for items with widgets.
    using CMakeItems = std::function<std::unique_ptr<ISkinCollectionItemFactory>(
        std::unique_ptr<IParsedTemplate>)>;
    void SetMakeItems(CMakeItems make) { makeItems_ = std::move(make); }
    const CMakeItems& GetMakeItems() const { return makeItems_; }

    // These take effect at the end of the section.
    void AddPersistentId(const char* id) { persistentIds_.push_back(id); }
    void AddExposedId(const char* id) { exposedIds_.push_back(id); }

    /// The steps at the end of a section, in this order.
    enum EStep { kFollowCollections, kSetCounts, kLink, kStepCount };
    void Defer(EStep when, std::function<bool()> step) { steps_[when].push_back(std::move(step)); }

    /// At the end of the section, calls `connect` with the object that has this identifier and the
    /// interface I. The object may be declared after its user, which is the link, widget or other
    /// object that needs it. Calls `disconnect` if the object is removed before its user. `connect`
    /// may return false to refuse the object, for example because its value depends on its user. If
    /// the identifier is missing, the error names the current element instead.
    template <class I, class TConnect, class TDisconnect>
    void ConnectLater(const char* id, TConnect connect, TDisconnect disconnect, EStep when = kLink);
    /// For a setter that accepts null: `ConnectLater(id, link, &CLink::SetSource)`.
    template <class T, class TOwner, class I>
    void ConnectLater(const char* id, T* user, void (TOwner::*set)(I*)) {
        ConnectLater<I>(
            id, [=](I& object) { (user->*set)(&object); }, [=](I&) { (user->*set)(nullptr); });
    }
    /// For a user that can be connected to several objects.
    template <class T, class TOwner, class I>
    void ConnectLater(const char* id, T* user, void (TOwner::*add)(I*),
                      void (TOwner::*remove)(I*)) {
        ConnectLater<I>(
            id, [=](I& object) { (user->*add)(&object); },
            [=](I& object) { (user->*remove)(&object); });
    }
    /// For a user that releases its object in `Disconnect`.
    template <class R, class T, class TOwner, class I>
    void ConnectLater(const char* id, T* user, R (TOwner::*connect)(I&)) {
        ConnectLater<I>(
            id, [=](I& object) { return (user->*connect)(object); },
            [=](I&) { user->Disconnect(); });
    }

private:
    void BeginPass(const char* message);
    void PublishAlive();
    bool PublishObjects();
    bool RunSteps(EStep when);
    void StoreIds();

    Core::IMessageLog* const log_;
    CSkinParser& parser_;
    ISkinModel& model_;
    ISkinModel* parent_;
    Containers::CNamedAttributes predefined_;
    bool isPreParsed_ = false;
    CMakeItems makeItems_;

    // The section that is being read.
    int openSections_ = 0;
    std::array<std::vector<std::function<bool()>>, kStepCount> steps_;
    std::vector<std::string> persistentIds_;
    std::vector<std::string> exposedIds_;
};

template <class I, class TConnect, class TDisconnect>
void CSkinModelFactory::ConnectLater(const char* id, TConnect connect, TDisconnect disconnect,
                                     EStep when) {
    const std::string name = id && *id ? id : parser_.GetElementName() + parser_.GetPlace();
    Defer(when, [=, this] {
        CDynamicObjectsDictionary& objects = GetPublishingModel().GetObjectsDictionary();
        I* const object = objects.FindTypedObject<I>(name.c_str());
        if (!object) return false;
        // Create the connection first, so that it notices if `connect` removes the object, by
        // changing the count of the collection that the object belongs to.
        auto connection = std::make_unique<CSkinConnection>(
            objects, name.c_str(), [disconnect, object] { disconnect(*object); });
        if constexpr (std::is_void_v<decltype(connect(*object))>) {
            connect(*object);
        } else if (!connect(*object)) {
            LogError(log_, {name.c_str(),
                            ": this object is made of the one that would use it, or too "
                            "slow for it."});
            return false;
        }
        model_.AddConnection(std::move(connection));
        return true;
    });
}

}  // namespace Orvel::SkinEngine
