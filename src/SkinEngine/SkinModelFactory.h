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

/// Makes the objects of MODEL sections and links them when the section ends.
///
/// A file is read twice: the first pass notes which names its elements use, the second one makes
/// only the objects that something uses. What the elements do stands in the tables of
/// `ModelElements.h`.
class CSkinModelFactory {
public:
    /// All must outlive the factory; the log may be null. For the model of a collection's item,
    /// `parent` is the one that the collection belongs to: there all names are known.
    CSkinModelFactory(Core::IMessageLog* log, CSkinParser& parser, ISkinModel& model,
                      ISkinModel* parent = nullptr);

    void SetParentModel(ISkinModel* parent) { parent_ = parent; }
    /// What the skin finds as "$name$" in both passes.
    Containers::INamedAttributes& GetPredefinedVariables() { return predefined_; }

    bool PreParseModel(const char* path);
    /// Does both passes. When the first one was made separately, all objects count as used.
    bool ParseModel(const char* path);

    // For those who make the passes themselves, or play an item of a collection: a section begins
    // with `OnModelOpen` and ends with `LinkObjects`. One inside another is a part of it.
    void RegisterPreParseHandlers();
    void RegisterParseHandlers();
    void DefinePredefinedVariables();
    bool OnModelOpen(const Containers::IConstNamedAttributes& attributes);
    /// False when a connection failed; the model is complete and enabled all the same.
    bool LinkObjects();
    /// Forgets what a section has begun that never came to its end.
    void Clear();

    // For the elements:

    Core::IMessageLog* GetMessageLog() const { return log_; }
    CSkinParser& GetParser() { return parser_; }
    /// Where new objects belong.
    ISkinModel& GetModel() { return model_; }
    /// Where the objects of all others are found.
    ISkinModel& GetPublishingModel() { return parent_ ? *parent_ : model_; }
    CSkinModelExposure& GetExposure() { return GetPublishingModel().GetExposure(); }

    /// For `PublishProperty(factory, ...)`.
    operator CPropertyTarget() { return {model_, &GetExposure()}; }

    /// Makes the items of a COLLECTION or FOREACH of what it contains. The one that is set here
    /// builds widgets; without it the items are models.
    using CMakeItems = std::function<std::unique_ptr<ISkinCollectionItemFactory>(
        std::unique_ptr<IParsedTemplate>)>;
    void SetMakeItems(CMakeItems make) { makeItems_ = std::move(make); }
    const CMakeItems& GetMakeItems() const { return makeItems_; }

    // They take effect when the section ends.
    void AddPersistentId(const char* id) { persistentIds_.push_back(id); }
    void AddExposedId(const char* id) { exposedIds_.push_back(id); }

    /// The steps at the end of a section, in their order.
    enum EStep { kFollowCollections, kSetCounts, kLink, kStepCount };
    void Defer(EStep when, std::function<bool()> step) { steps_[when].push_back(std::move(step)); }

    /// Connects something to the object of kind I and of that name, which may be declared later:
    /// `connect` gets the object, and `disconnect` too when it goes before its user does. What is
    /// made of curves or surfaces may answer false, to refuse one that is made of it. The
    /// identifier may be null, which no object has.
    template <class I, class TConnect, class TDisconnect>
    void ConnectLater(const char* id, TConnect connect, TDisconnect disconnect, EStep when = kLink);
    /// For a setter that takes null: `ConnectLater(id, link, &CLink::SetSource)`.
    template <class T, class TOwner, class I>
    void ConnectLater(const char* id, T* user, void (TOwner::*set)(I*)) {
        ConnectLater<I>(
            id, [=](I& object) { (user->*set)(&object); }, [=](I&) { (user->*set)(nullptr); });
    }
    /// For the user of several objects.
    template <class T, class TOwner, class I>
    void ConnectLater(const char* id, T* user, void (TOwner::*add)(I*),
                      void (TOwner::*remove)(I*)) {
        ConnectLater<I>(
            id, [=](I& object) { (user->*add)(&object); },
            [=](I& object) { (user->*remove)(&object); });
    }
    /// For a user that lets go of its object by `Disconnect`.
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
    Defer(when, [=, this, name = DataModel::COptionalText(id)] {
        CDynamicObjectsDictionary& objects = GetPublishingModel().GetObjectsDictionary();
        I* const object = objects.FindTypedObject<I>(name.Get());
        if (!object) return false;
        // It may leave at once: the user may write the count of the collection that it is in.
        auto connection = std::make_unique<CSkinConnection>(
            objects, name.Get(), [disconnect, object] { disconnect(*object); });
        if constexpr (std::is_void_v<decltype(connect(*object))>) {
            connect(*object);
        } else if (!connect(*object)) {
            LogError(log_, {name.Get(),
                            ": this object is made of the one that would use it, or too "
                            "slow for it."});
            return false;
        }
        model_.AddConnection(std::move(connection));
        return true;
    });
}

}  // namespace Orvel::SkinEngine
