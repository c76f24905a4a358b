/*
 * Creates the elements that pass values between objects of a model: links with one source and
 * target, connections between two parameters, and links with several ends. In the first pass the
 * handlers only record the names of the ends. In the second pass they create the link, hand it to
 * the model and then read its settings. The ends of single links and connections are attached
 * later through the factory, so an object may be defined after the link that uses it. The table at
 * the end ties each element name to its handlers.
 */
#include "SkinEngine/Formula/FormulaBuilder.h"
#include "SkinEngine/ModelElements.h"
#include "SkinEngine/ModelLinks.h"
#include "SkinEngine/PublishProperty.h"
#include "datamodel/capture/CaptureCurveLink.h"
#include "datamodel/capture/CaptureParamConnection.h"
#include "datamodel/capture/CaptureParamLink.h"
#include "datamodel/capture/CaptureParamTimeLink.h"
#include "datamodel/capture/CaptureParamToStringLink.h"
#include "datamodel/capture/CaptureStringLink.h"
#include "datamodel/capture/MultipleCaptureCurveLink.h"
#include "datamodel/capture/MultipleCaptureParamLink.h"
#include "datamodel/capture/MultipleCaptureStringLink.h"
#include "math/FunctionsLibrary.h"
#include "math/ResponseCurves.h"

#include <algorithm>
#include <string_view>

namespace Orvel::SkinEngine {

using namespace DataModel::Objects;
using Containers::IConstNamedAttributes;

namespace {

// These handlers run in the first pass of the parser (see `CSkinModelFactory`), and record the
// names that the links use.

bool RecordLink(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    // If one end is missing, neither is recorded, because `AddLink` will not create the link in
    // the second pass either. The handler still returns true, and the failure is returned by the
    // second pass.
    if (HasLinkEnds(factory, attributes)) {
        factory.GetExposure().Record(attributes.GetValue("from"));
        factory.GetExposure().Record(attributes.GetValue("to"));
    }
    return true;
}

bool RecordMultipleLink(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    if (HasLinkEnds(factory, attributes)) {
        // Each attribute can hold a list here, so "a;b" records two names.
        RecordIds(factory, attributes, "from");
        RecordIds(factory, attributes, "to");
    }
    return true;
}

// Both passes use this check, so a connection is recorded under the same condition under which it
// is created.
bool HasConnectionEnds(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    return HasAttributes(factory, attributes, {"id2", "id1"}, ": invalid connection, missing ");
}

bool RecordConnection(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    if (HasConnectionEnds(factory, attributes)) {
        factory.GetExposure().Record(attributes.GetValue("id1"));
        factory.GetExposure().Record(attributes.GetValue("id2"));
    }
    return true;
}

/// `targets` are the attributes that name the link's targets.
ELinkKind FindKind(const IConstNamedAttributes& attributes,
                   std::initializer_list<const char*> targets) {
    // The dot is part of the ending: "eq.min" is a setting, but "eq_min" is not.
    const auto isSetting = [](std::string_view id) {
        return std::ranges::any_of(
            std::initializer_list<const char*>{".enabled", ".mode", ".reverse", ".min", ".max"},
            [=](const char* end) { return id.ends_with(end); });
    };
    // One setting among several targets is enough. Sources do not matter, because the link does
    // not write to them.
    const bool writesSettings = std::ranges::any_of(targets, [&](const char* name) {
        return std::ranges::any_of(ReadIds(attributes, name), isSetting);
    });
    // This comes before the test for reactions, so a link to "gain.enabled" with the trigger
    // condition "modify" is still `kSetting`.
    if (writesSettings) return ELinkKind::kSetting;
    const bool isReaction = AttributeEquals(attributes, "trigger_condition", "modify") ||
                            AttributeEquals(attributes, "mode", "diff");
    return isReaction ? ELinkKind::kReaction : ELinkKind::kNormal;
}

// Links with one source and one target.

/// Logs an error and returns null if "from" or "to" is missing.
template <class TLink, class... A>
TLink* AddLink(CSkinModelFactory& factory, const IConstNamedAttributes& attributes,
               A... arguments) {
    if (!HasLinkEnds(factory, attributes)) return nullptr;
    auto* const link = new TLink(arguments...);
    // The model owns the link from here on. The returned pointer is only for reading further
    // settings, and callers must not delete it.
    factory.GetModel().AddLink(link, Core::kOwned, FindKind(attributes, {"to"}));
    // The setters are called when the factory makes its connections, so the link has no source or
    // target yet while the handler reads the other attributes.
    factory.ConnectLater(attributes.GetValue("from"), link, &TLink::SetSource);
    factory.ConnectLater(attributes.GetValue("to"), link, &TLink::SetTarget);
    link->SetTransferOnModifyOnly(AttributeEquals(attributes, "trigger_condition", "modify"));
    return link;
}

template <class TLink>
bool OpenPlainLink(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    TLink* const link = AddLink<TLink>(factory, attributes);
    // If no link was created, `&&` stops before the null pointer is used.
    return link && ReadEnabledAttribute(factory, *link, attributes);
}

bool ReadResponse(CSkinModelFactory& factory, CCaptureParamLink& link,
                  const IConstNamedAttributes& attributes) {
    const char* const formula = attributes.GetValue("formula");
    // A formula takes precedence, and "response_curve" is then not read.
    if (!formula) {
        link.SetResponseCurve(Math::ParseResponseCurveName(attributes.GetValue("response_curve")));
        return true;
    }
    // The variable is "x" unless the skin names another: "2 * x" works as it is, while "2 * v"
    // needs `variable="v"`.
    auto response = BuildFunction(formula, ReadTextAttribute(attributes, "variable", "x"));
    if (!response) {
        factory.LogElementError({"Cannot create curve for link, invalid formula. '", formula, "'"});
        // The link stays in the model without the new response; only the result tells that
        // something failed.
        return false;
    }
    link.SetResponse(std::move(response));
    return true;
}

template <class TLink>
bool PublishMode(CSkinModelFactory& factory, TLink& link, const IConstNamedAttributes& attributes) {
    // The names begin with the one for false, so "normal" stands for a link that is not in diff
    // mode.
    return PublishProperty(factory, attributes.GetValue("id"), "mode",
                           {.type = kBoolean, .names = "normal;diff"}, &link, &TLink::IsDiffMode,
                           &TLink::SetDiffMode);
}

bool OpenParamLink(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    auto* const link = AddLink<CCaptureParamLink>(factory, attributes);
    if (!link) return false;
    link->SetDiffMode(AttributeEquals(attributes, "mode", "diff"));
    bool succeeded = ReadResponse(factory, *link, attributes);
    // `&=` does not stop at the first failure as `&&` would. After an invalid formula, the
    // direction and the enabled state are thus still read.
    succeeded &= ReadReverseAttribute(factory, *link, attributes);
    succeeded &= ReadEnabledAttribute(factory, *link, attributes);
    link->SetNormalized(AttributeEquals(attributes, "normalized", "true"));
    // The mode is published only if everything before it succeeded.
    return succeeded && PublishMode(factory, *link, attributes);
}

bool OpenParamToStringLink(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    auto* const link = AddLink<CCaptureParamToStringLink>(factory, attributes);
    if (!link) return false;
    // This writes directly to the converter inside the link. An invalid format only logs a warning
    // and does not make the element fail.
    ReadValueFormat(factory, link->GetConverter(), attributes);
    return ReadEnabledAttribute(factory, *link, attributes);
}

bool OpenAnimatedLink(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    auto* const link =
        AddLink<CCaptureParamTimeLink>(factory, attributes, factory.GetModel().GetTimerProvider());
    if (!link) return false;
    const bool succeeded = ReadRefreshTimeAttribute(factory, *link, attributes);
    // Marks a duration that is missing or not a number, in which case the link keeps its own. A
    // duration of 0 is passed on, but a written -1 counts as missing.
    constexpr int kNone = -1;
    const int duration = ReadIntAttribute(attributes, "duration_ms", kNone);
    if (duration != kNone) link->SetDuration(duration);
    // The call stands before `succeeded`, so the enabled state is read even if publishing the
    // refresh time failed.
    return ReadEnabledAttribute(factory, *link, attributes) && succeeded;
}

bool OpenConnection(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    if (!HasConnectionEnds(factory, attributes)) return false;
    auto* const connection = new CCaptureParamConnection;
    // Both ends count as targets, unlike for a link, where only "to" does. So "a.max" in either
    // attribute makes the connection a `kSetting`.
    factory.GetModel().AddLink(connection, Core::kOwned, FindKind(attributes, {"id1", "id2"}));
    factory.ConnectLater(attributes.GetValue("id1"), connection,
                         &CCaptureParamConnection::SetFirst);
    factory.ConnectLater(attributes.GetValue("id2"), connection,
                         &CCaptureParamConnection::SetSecond);
    connection->SetResponseCurve(
        Math::ParseResponseCurveName(attributes.GetValue("response_curve")));
    connection->SetDiffMode(AttributeEquals(attributes, "mode", "diff"));
    // The constraint is on unless the skin writes "false", whereas diff mode and normalizing are
    // off unless asked for.
    connection->SetConstraint(!AttributeEquals(attributes, "constraint", "false"));
    bool succeeded = ReadReverseAttribute(factory, *connection, attributes);
    succeeded &= ReadEnabledAttribute(factory, *connection, attributes);
    connection->SetNormalized(AttributeEquals(attributes, "normalized", "true"));
    return succeeded && PublishMode(factory, *connection, attributes);
}

// Links with several sources and targets.

template <class TLink>
TLink& AddMultipleLink(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    auto* const link = new TLink;
    factory.GetModel().AddLink(link, Core::kOwned, FindKind(attributes, {"to"}));
    return *link;
}

/// Returns nothing if the attribute is missing, and 0 if it has no number.
std::optional<double> ReadBound(const IConstNamedAttributes& attributes, const char* name) {
    // A missing bound must differ from a bound of 0. With only `trigger_min="0.5"`, the link gets
    // 0.5 and no upper value.
    if (!attributes.GetValue(name)) return {};
    return ReadDoubleAttribute(attributes, name, 0.0);
}

bool OpenParamMultiLink(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    auto& link = AddMultipleLink<CMultipleCaptureParamLink>(factory, attributes);
    // The result is kept until the end, so the remaining attributes are applied even if connecting
    // failed.
    const bool succeeded = ConnectMultipleLink(factory, attributes, link);
    link.SetMuxFunction(FindMuxFunction(attributes.GetValue("mux_function")));
    link.SetNormalized(AttributeEquals(attributes, "normalized", "true"));
    link.SetTriggerRange(ReadBound(attributes, "trigger_min"),
                         ReadBound(attributes, "trigger_max"));
    return ReadReverseAttribute(factory, link, attributes) && succeeded;
}

bool OpenCurveMultiLink(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    using namespace Math;
    auto& link = AddMultipleLink<CMultipleCaptureCurveLink>(factory, attributes);
    // Each operation is a type of its own, so the lambda is a template and is tried once for each
    // name. The names differ, so at most one of the four calls has an effect. If the attribute is
    // missing or has another value, the link keeps the function that it was created with.
    const auto set = [&]<class TOperation>(const char* name, const TOperation& operation) {
        if (AttributeEquals(attributes, "mux_function", name)) link.SetMuxFunction(operation);
    };
    set("+", TFunctionsOperation<FunctionsLibrary::Sum>());
    set("-", TFunctionsOperation<FunctionsLibrary::Difference>());
    set("*", TFunctionsOperation<FunctionsLibrary::Product>());
    set("/", TFunctionsOperation<FunctionsLibrary::Division>());
    return ConnectMultipleLink(factory, attributes, link);
}

bool OpenStringMultiLink(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    auto& link = AddMultipleLink<CMultipleCaptureStringLink>(factory, attributes);
    link.SetSeparator(attributes.GetValue("separator"));
    return ConnectMultipleLink(factory, attributes, link);
}

// Each row gives only start-tag handlers, so the ones for the end tag stay null. The two handlers
// of a row must read the same attributes for the ends, or the second pass would look for names
// that the first did not record.
constexpr CModelElement kElements[] = {
    {"PARAM_LINK", {RecordLink}, {OpenParamLink}},
    {"PARAM_TO_STRING_LINK", {RecordLink}, {OpenParamToStringLink}},
    {"CURVE_LINK", {RecordLink}, {OpenPlainLink<CCaptureCurveLink>}},
    {"STRING_LINK", {RecordLink}, {OpenPlainLink<CCaptureStringLink>}},
    {"PARAM_ANIMATED_LINK", {RecordLink}, {OpenAnimatedLink}},
    {"PARAM_CONNECTION", {RecordConnection}, {OpenConnection}},
    {"PARAM_MULTI_LINK", {RecordMultipleLink}, {OpenParamMultiLink}},
    {"CURVE_MULTI_LINK", {RecordMultipleLink}, {OpenCurveMultiLink}},
    {"STRING_MULTI_LINK", {RecordMultipleLink}, {OpenStringMultiLink}},
};

}  // namespace

// The span refers to a constant array that lives as long as the program, so callers may keep it.
std::span<const CModelElement> GetLinkElements() { return kElements; }

}  // namespace Orvel::SkinEngine
