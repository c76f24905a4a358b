/*
 * Turns four kinds of skin elements into model objects that record a value over time, animate a
 * parameter or open an address. Each element has two handlers. The recording handler notes the
 * names that the element refers to in its attributes. The opening handler asks the exposure
 * whether the element's own id is used, and only then creates the object, adds it to the model and
 * applies the attributes. Links to other objects go by name through `ConnectLater`, so the opening
 * handlers never look up a source themselves.
 */
#include "SkinEngine/ModelAttributes.h"
#include "SkinEngine/ModelElements.h"
#include "SkinEngine/ModelLinks.h"
#include "SkinEngine/OpenUrlCommand.h"
#include "SkinEngine/ParseMessages.h"
#include "SkinEngine/PublishProperty.h"
#include "datamodel/capture/CaptureParamAnimation.h"
#include "datamodel/capture/CaptureString.h"
#include "datamodel/capture/CaptureSurfaceFromCurveOverTime.h"
#include "datamodel/capture/CurveFromParamOverTime.h"
#include "datamodel/objects/Action.h"

#include <cstring>

namespace Orvel::SkinEngine {

using namespace DataModel::Objects;
using Containers::IConstNamedAttributes;

namespace {

// The kinds of objects that can be recorded over time.

struct CRecordedParam {
    using CObject = CCurveFromParamOverTime;
    static constexpr char kKind[] = "curve";
    // The attribute that names the source. Recording and opening both read this constant, so the
    // name that is recorded is also the one that is connected.
    static constexpr char kSource[] = "param_id";

    static unsigned GetFlags(CSkinModelExposure& exposure, const char* id) {
        return exposure.GetCurveFlags(id);
    }
    static std::unique_ptr<CObject> Create(ISkinModel& model) {
        // The fallback parameter serves as the source until `SetSource` is called with the one
        // that the element names.
        return std::make_unique<CObject>(model.GetFallbackParam(), model.GetTimerProvider());
    }
    static bool Add(ISkinModel& model, const char* id, CObject* object, unsigned flags) {
        return model.AddCurve(id, object, flags, Core::kOwned);
    }
};

// The counterpart of `CRecordedParam` for surfaces. `OpenRecorded` needs the same members from
// both: `CObject`, `kKind`, `kSource`, `GetFlags`, `Create` and `Add`.
struct CRecordedCurve {
    using CObject = CCaptureSurfaceFromCurveOverTime;
    static constexpr char kKind[] = "surface";
    static constexpr char kSource[] = "curve_id";

    static unsigned GetFlags(CSkinModelExposure& exposure, const char* id) {
        return exposure.GetSurfaceFlags(id);
    }
    static std::unique_ptr<CObject> Create(ISkinModel& model) {
        return std::make_unique<CObject>(model.GetFallbackCurve(), model.GetTimerProvider());
    }
    static bool Add(ISkinModel& model, const char* id, CObject* object, unsigned flags) {
        return model.AddSurface(id, object, flags, Core::kOwned);
    }
};

template <class TRecorded>
bool RecordSource(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    return RecordSources(factory, attributes, {TRecorded::kSource});
}

// Creates the object that `TRecorded` describes. With `CRecordedParam`, for example, it reads
// "param_id" and adds a curve; with `CRecordedCurve`, it reads "curve_id" and adds a surface.
template <class TRecorded>
bool OpenRecorded(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    using CObject = typename TRecorded::CObject;
    const char* const id = ReadId(factory, attributes, TRecorded::kKind);
    if (!id) return false;
    const unsigned flags = TRecorded::GetFlags(factory.GetExposure(), id);
    // No flags means that nothing uses this id. That is no error, so the element succeeds without
    // an object.
    if (flags == 0) return true;

    // `Add` passes the object on as owned by the model, so the unique pointer must give it up. The
    // plain pointer is still needed for the steps after that.
    CObject* const object = TRecorded::Create(factory.GetModel()).release();
    object->SetDuration(ReadIntAttribute(attributes, "duration_ms", 5000));
    ReadObjectInfo(object->GetInfo(), attributes);
    object->SetPaused(AttributeEquals(attributes, "paused", "true"));
    if (!TRecorded::Add(factory.GetModel(), id, object, flags)) return false;
    ReadPersistenceAttributes(factory, id, attributes);
    factory.ConnectLater(attributes.GetValue(TRecorded::kSource), object, &CObject::SetSource);
    // The property is only published if the refresh time was read successfully. For the id
    // "history" it is named "history.paused", with 0 shown as "running" and 1 as "paused".
    return ReadRefreshTimeAttribute(factory, *object, attributes) &&
           PublishProperty(factory, id, "paused", {.type = kBoolean, .names = "running;paused"},
                           object, &CObject::IsPaused, &CObject::SetPaused);
}

bool RecordAnimator(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    return RecordSources(factory, attributes, {"param_id"});
}

bool OpenAnimator(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    const char* const target = attributes.GetValue("param_id");
    // Without a "param_id" there is nothing to animate, so the id is not even read, and both cases
    // end in the error below.
    const char* const id = target ? attributes.GetValue("id") : nullptr;
    if (!id || !*id) {
        factory.LogElementError({"Cannot create parameter animator, id field is empty."});
        return false;
    }
    const unsigned flags = factory.GetExposure().GetParamFlags(id);
    if (flags == 0) return true;

    ISkinModel& model = factory.GetModel();
    auto* const animator = new CCaptureParamAnimation(model.GetTimerProvider());
    if (!model.AddParam(id, animator, flags, Core::kOwned)) return false;
    ReadPersistenceAttributes(factory, id, attributes);
    // The model already owns the animator as a parameter. The link must be borrowed, or the
    // animator would have two owners.
    model.AddLink(animator, Core::kBorrowed);
    factory.ConnectLater(target, animator, &CCaptureParamAnimation::Connect);
    bool succeeded = ReadRefreshTimeAttribute(factory, *animator, attributes);
    // Unlike `&&`, `&=` reads this attribute even if the refresh time failed, so one bad attribute
    // does not keep the others from being applied.
    succeeded &= ReadEnabledAttribute(factory, *animator, attributes);
    // Marks a missing attribute, in which case the animator keeps its own duration. A written
    // value of -1 has the same effect.
    constexpr int kNone = -1;
    const int duration = ReadIntAttribute(attributes, "duration_ms", kNone);
    if (duration != kNone) animator->SetDuration(duration);
    return succeeded;
}

// Actions.

/// Returns true for a text in single quotes.
bool IsQuotedLiteral(const char* text) {
    const std::size_t length = std::strlen(text);
    // The minimum length keeps a lone quote, which is both first and last character, from counting
    // as a literal. `OpenAction` relies on this when it subtracts 2 from the length. The text must
    // not be null.
    return length >= 2 && text[0] == '\'' && text[length - 1] == '\'';
}

bool RecordAction(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    const char* const url = attributes.GetValue("arg_url");
    // Only an unquoted address is the name of another object, which must be recorded as used. A
    // quoted one is the text itself. The null check must come before `IsQuotedLiteral`, which
    // measures the text.
    if (AttributeEquals(attributes, "function", "OpenUrl") && url && !IsQuotedLiteral(url)) {
        factory.GetExposure().Record(url);
    }
    // Succeeds even for a missing or unknown function, because `OpenAction` reports these errors.
    return true;
}

bool OpenAction(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    const char* const id = ReadId(factory, attributes, "action");
    if (!id) return false;
    // This comes before the other checks, so mistakes in an unused action are not reported.
    if (!factory.GetExposure().IsUsed(id)) return true;

    const char* const function = attributes.GetValue("function");
    const char* const url = attributes.GetValue("arg_url");
    Core::IMessageLog* const log = factory.GetMessageLog();
    if (!function || !*function) {
        LogError(log, {"Cannot create action, 'function' field is empty."});
        return false;
    }
    if (std::strcmp(function, "OpenUrl") != 0) {
        LogError(log, {function, ": unknown function"});
        return false;
    }
    if (!url) {
        LogError(log, {"Cannot create action, 'arg_url' field is missing."});
        return false;
    }

    ISkinModel& model = factory.GetModel();
    auto command = std::make_unique<COpenUrlCommand>(model.GetObjectsDictionary());
    // The action takes over the command below, but the command must still be connected afterwards,
    // so a plain pointer is kept.
    COpenUrlCommand* const opener = command.get();
    // Borrowed, because the action owns the command.
    model.AddDisconnectable(opener, Core::kBorrowed);
    auto* const action = new CAction(command.release(), Core::kOwned);
    model.AddAction(id, action, Core::kOwned);
    if (IsQuotedLiteral(url)) {
        // Cuts off both quotes: for 'abc', with 5 characters, it copies 3 characters from index 1
        // on.
        auto* const literal =
            new CConstCaptureString(std::string(url + 1, std::strlen(url) - 2).c_str());
        // The command only keeps a pointer to the string and does not own it, so the literal's
        // lifetime is tied to the model instead.
        CoreUtilities::TDestroyAdapter<CConstCaptureString>::AttachTo(model, literal);
        opener->Connect(*literal);
    } else {
        factory.ConnectLater(url, opener, &COpenUrlCommand::Connect);
    }
    return true;
}

constexpr CModelElement kElements[] = {
    {"CURVE_FROM_PARAM_OVER_TIME", {RecordSource<CRecordedParam>}, {OpenRecorded<CRecordedParam>}},
    {"SURFACE_FROM_CURVE_OVER_TIME",
     {RecordSource<CRecordedCurve>},
     {OpenRecorded<CRecordedCurve>}},
    {"PARAM_ANIMATOR", {RecordAnimator}, {OpenAnimator}},
    {"FUNCTION_INVOKE_ACTION", {RecordAction}, {OpenAction}},
};

}  // namespace

// The span refers to a static table, so it stays valid for the whole run of the program.
std::span<const CModelElement> GetTimeElements() { return kElements; }

}  // namespace Orvel::SkinEngine
