#pragma once

#include "core/Enable.h"
#include "core/NamedAttributes.h"
#include "core/RefreshTime.h"
#include "datamodel/capture/Reverse.h"
#include "datamodel/objects/ParamInfo.h"

#include <initializer_list>
#include <string>
#include <vector>

namespace Orvel::SkinEngine {

class CSkinModelFactory;

// Attributes that mean the same in several elements. With a prefix, such as "x_" for the axis of a
// curve, their names begin with it. The readers return false when the model refused an object that
// goes with the attribute.

/// The identifier of a new object of that kind; null, with a message, when it has none.
const char* ReadId(CSkinModelFactory& factory, const Containers::IConstNamedAttributes& attributes,
                   const char* kind);
/// The parts of a list that is separated by ';', empty ones included; none without the attribute.
std::vector<std::string> ReadIds(const Containers::IConstNamedAttributes& attributes,
                                 const char* name);
void RecordIds(CSkinModelFactory& factory, const Containers::IConstNamedAttributes& attributes,
               const char* name);
/// Notes an object as used when it is "persistent" or "exposed". True.
bool RecordOwnId(CSkinModelFactory& factory, const Containers::IConstNamedAttributes& attributes);
/// Notes the objects that these attributes name, and then the element's own as above. True.
bool RecordSources(CSkinModelFactory& factory, const Containers::IConstNamedAttributes& attributes,
                   std::initializer_list<const char*> names);
/// Makes an object persistent and exposes it as those two ask.
void ReadPersistenceAttributes(CSkinModelFactory& factory, const char* id,
                               const Containers::IConstNamedAttributes& attributes);

// These apply a setting to an object, and publish it as "id.enabled" and so on when that is used.

/// Enabled unless "enabled" is "false".
bool ReadEnabledAttribute(CSkinModelFactory& factory, Core::IEnable& object,
                          const Containers::IConstNamedAttributes& attributes,
                          const char* prefix = "");
/// Reversed only if "reverse" is "true".
bool ReadReverseAttribute(CSkinModelFactory& factory, DataModel::IReverse& object,
                          const Containers::IConstNamedAttributes& attributes,
                          const char* prefix = "");
/// Keeps the object's refresh time without a number in "refresh_time_ms".
bool ReadRefreshTimeAttribute(CSkinModelFactory& factory, Core::IRefreshTime& object,
                              const Containers::IConstNamedAttributes& attributes);

/// "name" and "comment".
void ReadObjectInfo(DataModel::IObjectInfo& info,
                    const Containers::IConstNamedAttributes& attributes, const char* prefix = "");
/// All that describes a parameter or an axis. The names of an enumeration become a string of the
/// model, "id.enum_values".
bool ReadParamInfo(CSkinModelFactory& factory, DataModel::Objects::IParamInfo& info,
                   const Containers::IConstNamedAttributes& attributes, const char* prefix = "");
/// How numbers are written: "value_format", "content", "value_suffix" and "significant_digits".
void ReadValueFormat(CSkinModelFactory& factory, DataModel::Objects::CParamValueToText& converter,
                     const Containers::IConstNamedAttributes& attributes);

}  // namespace Orvel::SkinEngine
