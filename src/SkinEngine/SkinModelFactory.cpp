/*
 * Turns the elements of MODEL sections into objects of a model. `ParseModel` lets the parser read
 * the file with one set of handlers that records names, then with another that creates objects,
 * and `BeginPass` resets the state before each. The handlers queue steps with `Defer`; when the
 * outermost section closes, `LinkObjects` runs them stage by stage and then marks the persistent
 * and exposed objects. Collection items skip the passes and go straight from `OnModelOpen` through
 * their content to `LinkObjects`.
 */
#include "SkinEngine/SkinModelFactory.h"

#include "SkinEngine/AttributeReaders.h"
#include "SkinEngine/ModelAttributes.h"
#include "SkinEngine/ModelElements.h"
#include "SkinEngine/ParseMessages.h"
#include "SkinEngine/PublishProperty.h"

#include <algorithm>
#include <utility>

namespace Orvel::SkinEngine {

using Containers::IConstNamedAttributes;

namespace {

bool OpenModel(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    return factory.OnModelOpen(attributes);
}

bool CloseModel(CSkinModelFactory& factory) {
    const bool succeeded = factory.LinkObjects();
    // After an inner section the outer one is still open, so the model is enabled once the
    // outermost has been linked, even if a link failed.
    if (!factory.HasOpenSections()) factory.GetModel().SetEnabled(true);
    return succeeded;
}

bool RecordListedIds(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    // A listed object counts as used, so that the second pass creates it even if no other element
    // refers to it.
    RecordIds(factory, attributes, "object_ids");
    RecordIds(factory, attributes, "param_ids");
    return true;
}

bool OpenPersistentObjects(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    // Both PERSISTENT elements share this handler. If an element has both attributes, "param_ids"
    // wins and "object_ids" is not read.
    const char* const name = attributes.GetValue("param_ids") ? "param_ids" : "object_ids";
    for (const std::string& id : ReadIds(attributes, name)) factory.AddPersistentId(id.c_str());
    return true;
}

bool OpenExposedObjects(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    for (const std::string& id : ReadIds(attributes, "object_ids")) {
        factory.AddExposedId(id.c_str());
    }
    return true;
}

// The first braces after the name hold the handlers of the first pass, the second those of the
// second pass, each with the open handler before the close handler.
constexpr CModelElement kModelElements[] = {
    {"MODEL", {}, {OpenModel, CloseModel}},
    {"PERSISTENT_PARAMS", {RecordListedIds}, {OpenPersistentObjects}},
    {"PERSISTENT_OBJECTS", {RecordListedIds}, {OpenPersistentObjects}},
    {"EXPOSED_OBJECTS", {RecordListedIds}, {OpenExposedObjects}},
};

// `pass` selects the `preParse` or `parse` handlers of each element. The parser keeps one handler
// per name, so an element in a later table replaces an earlier one of the same name.
void RegisterHandlers(CSkinModelFactory& factory, CModelElement::CHandlers CModelElement::*pass) {
    for (const auto elements : {std::span<const CModelElement>(kModelElements), GetObjectElements(),
                                GetLinkElements(), GetTimeElements(), GetCollectionElements()}) {
        for (const CModelElement& element : elements) {
            const CModelElement::CHandlers& handlers = element.*pass;
            CSkinParser& parser = factory.GetParser();
            if (handlers.open) {
                // The bound handler refers to the factory, so the parser must not call it after
                // the factory is gone.
                parser.RegisterOpenHandler(element.name,
                                           std::bind_front(handlers.open, std::ref(factory)));
            }
            if (handlers.close) {
                parser.RegisterCloseHandler(element.name,
                                            std::bind_front(handlers.close, std::ref(factory)));
            }
        }
    }
}

}  // namespace

CSkinModelFactory::CSkinModelFactory(Core::IMessageLog* log, CSkinParser& parser, ISkinModel& model,
                                     ISkinModel* parent)
    : log_(log), parser_(parser), model_(model), parent_(parent) {
    RegisterParseHandlers();  // for collection items, which are built without `ParseModel`
}

void CSkinModelFactory::RegisterPreParseHandlers() {
    RegisterHandlers(*this, &CModelElement::preParse);
}

void CSkinModelFactory::RegisterParseHandlers() { RegisterHandlers(*this, &CModelElement::parse); }

void CSkinModelFactory::DefinePredefinedVariables() {
    CopyAttributes(predefined_, parser_.GetVariables());
}

void CSkinModelFactory::LogElementError(std::vector<const char*> parts) const {
    const std::string place = parser_.GetPlace();
    // `parts` holds bare pointers, so `place` has to live until the message is logged.
    parts.push_back(place.c_str());
    LogError(log_, parts);
}

void CSkinModelFactory::BeginPass(const char* message) {
    LogInformation(log_, {message});
    // This also removes the handlers of the preprocessor, which are therefore registered again
    // before those of the pass.
    parser_.ClearElementHandlers();
    parser_.RegisterPreprocessorHandlers();
    parser_.SetRootElementName("MODEL");
    Clear();
    // `Parse` clears the variables when it ends, so each pass needs them anew.
    DefinePredefinedVariables();
}

bool CSkinModelFactory::PreParseModel(const char* path) {
    BeginPass("Pre-Parsing the model...");
    RegisterPreParseHandlers();
    isPreParsed_ = parser_.Parse(path);
    return isPreParsed_;
}

bool CSkinModelFactory::ParseModel(const char* path) {
    bool succeeded = true;
    if (isPreParsed_) {
        // The pattern matches any name, so later queries for flags find each part in use.
        GetExposure().Record("*");
    } else {
        succeeded = PreParseModel(path);
    }
    if (succeeded) {
        BeginPass("Parsing the model...");
        RegisterParseHandlers();
        succeeded = parser_.Parse(path);
    }
    // Reset on failure too, so that the next call starts with the first pass again.
    isPreParsed_ = false;
    if (!succeeded) LogError(log_, {"Fatal error: model parsing failed"});
    return succeeded;
}

bool CSkinModelFactory::OnModelOpen(const IConstNamedAttributes& attributes) {
    constexpr int kNone = -1;
    const int commonTime = ReadIntAttribute(attributes, "refresh_time_ms", kNone);
    const CDynamicObjectsDictionary& objects = model_.GetObjectsDictionary();
    for (const std::string& name : objects.GetNames()) {
        auto* const timed = GetInterface<Core::IRefreshTime>(*objects.FindObject(name.c_str()));
        if (!timed) continue;
        const int ownTime = ReadIntAttribute(attributes, (name + "_refresh_time").c_str(), kNone);
        // A time for one object beats the common one. With refresh_time_ms="50" and
        // Level_refresh_time="20", "Level" gets 20 and the other timed objects get 50. Without
        // either attribute, an object keeps its time.
        const int time = ownTime == kNone ? commonTime : ownTime;
        if (time != kNone) timed->SetRefreshTime(time);
    }
    model_.SetModelString(attributes.GetValue("id"));
    if (openSections_++ == 0) PublishAlive();
    return true;
}

void CSkinModelFactory::PublishAlive() {
    const char* const name = "alive";
    // Items get no "alive" of their own, since `PublishObjects` would add the same name to the
    // parent for each of them.
    if (parent_ || GetExposure().GetParamFlags(name) == 0) return;
    const CPropertyInfo info{
        .type = DataModel::Objects::kBoolean, .defaultValue = 0.0, .names = "asleep;alive"};
    // The parameter stores no value: it asks the model whether it is enabled, and the event tells
    // listeners when that changes.
    auto alive = DataModel::CreateConstCaptureValueWrapper(
        &model_, info.MakeDescriptor(name, 0.0), &Core::IConstEnable::IsEnabled,
        {&model_.GetEnableChangedEventProvider()});
    model_.AddParam(name, alive.release(), kRegisterObject | kRegisterInfo | kRegisterDefault,
                    Core::kOwned);
}

bool CSkinModelFactory::LinkObjects() {
    // With one section inside another, the count goes from 2 to 1 and nothing is linked yet; the
    // outer end brings it to 0. The lower limit keeps an unmatched end from making it negative,
    // which would hide the next outermost section from `OnModelOpen`.
    openSections_ = std::max(openSections_ - 1, 0);
    if (openSections_ > 0) return true;
    bool succeeded = true;
    if (parent_) {
        // The parser of an item is gone once the item is built, so its size passes to the model,
        // which lives on.
        model_.AddDisconnectable(parser_.TakeSize().release(), Core::kOwned);
        // This must precede the steps, because `ConnectLater` looks for objects in the publishing
        // model, even for those of the item itself.
        succeeded = PublishObjects();
    }
    LogInformation(log_, {"Pre-Linking objects (managing dynamic collections)..."});
    succeeded &= RunSteps(kFollowCollections);
    LogInformation(log_, {"Setting up collections count..."});
    // Counts are set before linking, so that the links can find objects of items created here.
    RunSteps(kSetCounts);
    LogInformation(log_, {"Linking objects..."});
    succeeded &= RunSteps(kLink);
    LogInformation(log_, {"Storing objects information..."});
    StoreIds();
    LogInformation(log_, {"Cleaning..."});
    return succeeded;
}

void CSkinModelFactory::Clear() {
    openSections_ = 0;
    steps_ = {};
    persistentIds_.clear();
    exposedIds_.clear();
}

/// Adds the objects of a collection item to the model of the whole skin, where other elements look
/// for them.
bool CSkinModelFactory::PublishObjects() {
    bool succeeded = true;
    const CDynamicObjectsDictionary& objects = model_.GetObjectsDictionary();
    for (const std::string& name : objects.GetNames()) {
        // The item's model stays the owner. A name that is taken makes the result false, but the
        // remaining objects are still added.
        succeeded &= parent_->GetObjectsDictionary().AddObject(
            name.c_str(), objects.FindObject(name.c_str()), Core::kBorrowed);
    }
    return succeeded;
}

bool CSkinModelFactory::RunSteps(EStep when) {
    bool succeeded = true;
    // The list is emptied before its steps run, so a step may defer another one without disturbing
    // this loop; that one waits for the next run of the stage. A failed step does not stop those
    // after it.
    for (const auto& step : std::exchange(steps_[when], {})) succeeded &= step();
    return succeeded;
}

void CSkinModelFactory::StoreIds() {
    for (const std::string& id : std::exchange(persistentIds_, {})) {
        const char* const name = id.c_str();
        // The parent is asked only if the item's own model has agreed. A refusal is logged as a
        // warning and does not change the result of `LinkObjects`.
        if (model_.MakePersistent(name, true) && (!parent_ || parent_->MakePersistent(name, true)))
            continue;
        LogWarning(log_, {name,
                          ": cannot make object persistent (already persistent or unknown "
                          "object)."});
    }
    for (const std::string& id : std::exchange(exposedIds_, {})) {
        if (model_.Expose(id.c_str())) continue;
        LogWarning(log_,
                   {id.c_str(), ": cannot expose object (already exposed or unknown object)."});
    }
}

}  // namespace Orvel::SkinEngine
