/*
 * Turns the text attributes of skin elements into settings of objects, and publishes some of these
 * settings as properties. The recording functions only note identifiers in the factory's exposure,
 * and the reading functions change objects. A function that publishes a setting first applies the
 * attribute, then hands over the object with its getter and setter, so the property starts with
 * the value from the skin. What a missing attribute means differs: it can stand for a fixed
 * default, keep the object's own value, or be an error.
 */
#include "SkinEngine/ModelAttributes.h"

#include "SkinEngine/AttributeReaders.h"
#include "SkinEngine/ParseMessages.h"
#include "SkinEngine/PublishProperty.h"
#include "SkinEngine/SkinModelFactory.h"
#include "core/TextUtilities.h"
#include "datamodel/capture/ParamTextEnumValueBuilderString.h"
#include "datamodel/objects/NumberFormat.h"
#include "platform/Path.h"

#include <cstring>
#include <utility>

namespace Orvel::SkinEngine {

using namespace DataModel;
using namespace DataModel::Objects;
using Containers::IConstNamedAttributes;

const char* ReadId(CSkinModelFactory& factory, const IConstNamedAttributes& attributes,
                   const char* kind) {
    const char* const id = attributes.GetValue("id");
    // An empty identifier is treated like a missing one.
    if (id && *id) return id;
    factory.LogElementError({"Cannot create ", kind, ", id field is empty."});
    return nullptr;
}

std::vector<std::string> ReadIds(const IConstNamedAttributes& attributes, const char* name) {
    const Core::CCharString text(attributes.GetValue(name));
    std::vector<std::string> ids;
    CoreUtilities::CCharStringTokenizer tokens(text);
    for (tokens.MoveToBegin(); !tokens.IsAtEnd(); tokens.MoveNext()) {
        // Each identifier is copied into its own string, so callers can keep the result when the
        // attributes are gone.
        ids.push_back(tokens.GetCurrent().GetString());
    }
    return ids;
}

void RecordIds(CSkinModelFactory& factory, const IConstNamedAttributes& attributes,
               const char* name) {
    for (const std::string& id : ReadIds(attributes, name)) {
        factory.GetExposure().Record(id.c_str());
    }
}

bool RecordOwnId(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    const char* const id = attributes.GetValue("id");
    // Such an object counts as used even if no other element refers to it.
    if (id && (AttributeEquals(attributes, "persistent", "true") ||
               AttributeEquals(attributes, "exposed", "true"))) {
        factory.GetExposure().Record(id);
    }
    return true;
}

bool RecordSources(CSkinModelFactory& factory, const IConstNamedAttributes& attributes,
                   std::initializer_list<const char*> names) {
    for (const char* const name : names) {
        // A missing attribute is skipped without an error.
        if (const char* const id = attributes.GetValue(name)) factory.GetExposure().Record(id);
    }
    return RecordOwnId(factory, attributes);
}

void ReadPersistenceAttributes(CSkinModelFactory& factory, const char* id,
                               const IConstNamedAttributes& attributes) {
    // The two settings are independent, so an object can have both, one or neither.
    if (AttributeEquals(attributes, "persistent", "true")) factory.AddPersistentId(id);
    if (AttributeEquals(attributes, "exposed", "true")) factory.AddExposedId(id);
}

bool ReadEnabledAttribute(CSkinModelFactory& factory, Core::IEnable& object,
                          const IConstNamedAttributes& attributes, const char* prefix) {
    const std::string name = std::string(prefix) + "enabled";
    // The comparison is with "false", so a missing or misspelled value enables the object. With
    // the prefix "x_" the attribute is "x_enabled".
    object.SetEnabled(!AttributeEquals(attributes, name.c_str(), "false"));
    return PublishProperty(factory, attributes.GetValue("id"), name.c_str(),
                           {.type = kBoolean, .names = "disabled;enabled"}, &object,
                           &Core::IEnable::IsEnabled, &Core::IEnable::SetEnabled,
                           {&object.GetEnableChangedEventProvider()});
}

bool ReadReverseAttribute(CSkinModelFactory& factory, IReverse& object,
                          const IConstNamedAttributes& attributes, const char* prefix) {
    const std::string name = std::string(prefix) + "reverse";
    // Here the comparison is with "true", so a missing or misspelled value means not reversed, the
    // opposite of how "enabled" is read.
    object.SetReversed(AttributeEquals(attributes, name.c_str(), "true"));
    return PublishProperty(factory, attributes.GetValue("id"), name.c_str(),
                           {.type = kBoolean, .names = "normal;reverse"}, &object,
                           &IReverse::IsReversed, &IReverse::SetReversed,
                           {&object.GetReversedChangedEventProvider()});
}

bool ReadRefreshTimeAttribute(CSkinModelFactory& factory, Core::IRefreshTime& object,
                              const IConstNamedAttributes& attributes) {
    const char* const name = "refresh_time_ms";
    // This must be read before the attribute is applied, because it is both the fallback and the
    // default of the property. If the object starts with 40 and the skin says 100, the time
    // becomes 100 and the default stays 40.
    const int before = object.GetRefreshTime();
    object.SetRefreshTime(ReadIntAttribute(attributes, name, before));
    return PublishProperty(factory, attributes.GetValue("id"), name,
                           {.type = kInteger, .max = 1e6, .defaultValue = before, .unit = "ms"},
                           &object, &Core::IRefreshTime::GetRefreshTime,
                           &Core::IRefreshTime::SetRefreshTime);
}

void ReadObjectInfo(IObjectInfo& info, const IConstNamedAttributes& attributes,
                    const char* prefix) {
    // Both setters are called even if the attribute is missing, so an earlier name or comment is
    // not kept.
    info.SetName(attributes.GetValue((std::string(prefix) + "name").c_str()));
    info.SetComment(attributes.GetValue((std::string(prefix) + "comment").c_str()));
}

namespace {

/// Names the values of an enumeration, beginning with the minimum. The names are also published as
/// a string, so that skins can change them.
bool ReadEnumNames(CSkinModelFactory& factory, IParamInfo& info,
                   const IConstNamedAttributes& attributes, const std::string& prefix,
                   const char* names) {
    // The separators are counted, not the names: "low;mid;high" has two, so the maximum lies 2
    // above the minimum.
    const int range = Core::CCharString(names).Count(";");
    // Warns only if the skin gives a maximum itself. With a minimum of 1, a maximum of 4 and three
    // names, 3 differs from 2, so this warns and the maximum becomes 3.
    if (attributes.GetValue((prefix + "max").c_str()) && info.GetMax() - info.GetMin() != range) {
        LogWarning(factory.GetMessageLog(),
                   {"the number of values in the enumeration list is different from specified "
                    "min/max range"});
    }
    info.SetMax(info.GetMin() + range);

    auto string = std::make_unique<CParamTextEnumValueBuilderString>(info);
    string->SetText(names);
    string->GetInfo().SetName("Enum Values");
    // The element must have an identifier here, because a null pointer cannot be joined to a
    // string.
    const std::string name = attributes.GetValue("id") + prefix + ".enum_values";
    return factory.GetModel().AddString(name.c_str(), string.release(), kRegisterObject,
                                        Core::kOwned);
}

}  // namespace

bool ReadParamInfo(CSkinModelFactory& factory, IParamInfo& info,
                   const IConstNamedAttributes& attributes, const char* prefix) {
    const std::string start = prefix;
    const auto getText = [&](const char* name) {
        return attributes.GetValue((start + name).c_str());
    };
    const auto getNumber = [&](const char* name, double defaultValue) {
        return ReadDoubleAttribute(attributes, (start + name).c_str(), defaultValue);
    };

    info.SetType(ParseParamTypeName(getText("type")));
    // The range of a boolean has to be set before "max" and "min" are read, since it serves as
    // their default. A skin can still give other limits.
    if (info.GetType() == kBoolean) {
        info.SetMin(0.0);
        info.SetMax(1.0);
    }
    info.SetMax(getNumber("max", info.GetMax()));
    info.SetMin(getNumber("min", info.GetMin()));
    info.SetDefault(getNumber("default", info.GetDefault()));
    info.SetUnit(getText("unit"));
    ReadObjectInfo(info, attributes, prefix);

    const char* const names = getText("enum_values");
    // The names count only if the type is written as "enumeration"; otherwise the value is
    // formatted as a number. The minimum must have been read by now, as the maximum is computed
    // from it.
    if (names && CoreUtilities::StringEquals(getText("type"), "enumeration")) {
        return ReadEnumNames(factory, info, attributes, start, names);
    }
    // These are the defaults if the skin gives no format: 3.14159 is written as "3.1".
    auto converter = std::make_unique<CParamValueToText>("%.1f", "{value}");
    // The prefix is not passed on, so the format attributes are read by their plain names, even
    // for an axis.
    ReadValueFormat(factory, *converter, attributes);
    info.SetValueToText(converter.release(), Core::kOwned);
    return true;
}

void ReadValueFormat(CSkinModelFactory& factory, CParamValueToText& converter,
                     const IConstNamedAttributes& attributes) {
    if (const char* const value = attributes.GetValue("value_format")) {
        const std::string format = std::string("%") + value + "f";
        // The value ".2" gives "%.2f". The test of `*value` must come first, because `strchr` also
        // finds the terminating zero and would accept an empty text.
        if (*value && std::strchr(".+- 0123456789", *value) && IsNumberFormat(format.c_str())) {
            converter.SetFormat(format.c_str());
        } else {
            // The converter keeps the format that it had before the call.
            LogWarning(factory.GetMessageLog(),
                       {Platform::ToShownPath(factory.GetParser().GetCurrentFile()).c_str(), ", '",
                        value, "' : Invalid value format. Using default."});
        }
    }
    if (const char* const content = attributes.GetValue("content")) converter.SetTemplate(content);
    // Unlike the format and the template, this and the digits are set even if the attribute is
    // missing, so they replace what the converter had.
    converter.SetMetricPrefix(AttributeEquals(attributes, "value_suffix", "true"));
    converter.SetSignificantDigits(ReadIntAttribute(attributes, "significant_digits", -1));
}

}  // namespace Orvel::SkinEngine
