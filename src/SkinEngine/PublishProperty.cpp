/*
 * Builds the descriptors and names under which properties are published, and finds out whether a
 * property is used. The `PublishProperty` templates first make the name, then ask for its flags,
 * and only create a descriptor if there are any.
 */
#include "SkinEngine/PublishProperty.h"

#include "SkinEngine/ModelSharing.h"
#include "datamodel/objects/EnumToText.h"

namespace Orvel::SkinEngine {

using namespace DataModel;

Objects::CParamInfo CPropertyInfo::MakeDescriptor(const char* publishedName, double value) const {
    Objects::IParamValueToText* converter = nullptr;
    // `names` takes precedence over `format`. With a `min` of 1, "off;on" gives "off" for 1 and
    // "on" for 2.
    if (names) {
        converter = new Objects::CEnumToText(names, Core::LimitToInt(min));
    } else if (format) {
        converter = new Objects::CParamValueToText(format, "{value}");
    }
    // Set the type last: skins expect texts with decimals even for integers, such as "250.00".
    Objects::CParamInfo info(Objects::kContinuous, min, max, defaultValue.value_or(value),
                             name ? name : publishedName, unit, "", converter);
    info.SetType(type);
    return info;
}

Objects::CStringInfo CTextPropertyInfo::MakeDescriptor(const char* publishedName) const {
    Objects::CStringInfo info;
    info.SetName(name ? name : publishedName);
    info.SetDefaultText(defaultText);
    return info;
}

unsigned CPropertyTarget::GetParamFlags(const Core::CCharString& name) const {
    if (name == "") return 0;
    // The null pointer carries no object; its type tells `GetUsedFlags` which kind of object is
    // meant.
    return GetUsedFlags(used, name.GetString(), static_cast<IConstCaptureParam*>(nullptr));
}

unsigned CPropertyTarget::GetStringFlags(const Core::CCharString& name) const {
    if (name == "") return 0;
    return GetUsedFlags(used, name.GetString(), static_cast<IConstCaptureString*>(nullptr));
}

Core::CCharString MakePropertyName(const char* id, const char* key) {
    Core::CCharString name;
    // Without an id the name stays empty. The flags are then 0, and `PublishProperty` succeeds
    // without publishing.
    if (id && *id) name.Format("%s.%s", id, key);
    return name;
}

}  // namespace Orvel::SkinEngine
