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

// These functions read attributes that several elements have. The prefix, such as "x_" for an axis
// of a curve, is put before the names of the attributes. Functions that publish a setting return
// false if its name is already taken.

/// Returns the identifier of a new object. If the identifier is missing, logs an error that names
/// the `kind` of object, and returns null.
const char* ReadId(CSkinModelFactory& factory, const Containers::IConstNamedAttributes& attributes,
                   const char* kind);
/// Returns the identifiers in a list that is separated by ';', including empty ones. Returns none
/// if the attribute is missing.
std::vector<std::string> ReadIds(const Containers::IConstNamedAttributes& attributes,
                                 const char* name);
void RecordIds(CSkinModelFactory& factory, const Containers::IConstNamedAttributes& attributes,
               const char* name);
/// Records the element's own identifier as used if "persistent" or "exposed" is "true". Always
/// returns true, so that elements can use this function as their handler.
bool RecordOwnId(CSkinModelFactory& factory, const Containers::IConstNamedAttributes& attributes);
/// Like `RecordOwnId`, but also records the identifiers in the attributes `names`.
bool RecordSources(CSkinModelFactory& factory, const Containers::IConstNamedAttributes& attributes,
                   std::initializer_list<const char*> names);
/// Makes an object persistent if "persistent" is "true", and exposes it if "exposed" is "true".
void ReadPersistenceAttributes(CSkinModelFactory& factory, const char* id,
                               const Containers::IConstNamedAttributes& attributes);

// These functions apply a setting to an object. If the skin uses "id.enabled" or the like, they
// also publish the setting under that name.

/// Enables the object unless "enabled" is "false".
bool ReadEnabledAttribute(CSkinModelFactory& factory, Core::IEnable& object,
                          const Containers::IConstNamedAttributes& attributes,
                          const char* prefix = "");
/// Reverses the object only if "reverse" is "true".
bool ReadReverseAttribute(CSkinModelFactory& factory, DataModel::IReverse& object,
                          const Containers::IConstNamedAttributes& attributes,
                          const char* prefix = "");
/// Does not change the refresh time if "refresh_time_ms" has no number.
bool ReadRefreshTimeAttribute(CSkinModelFactory& factory, Core::IRefreshTime& object,
                              const Containers::IConstNamedAttributes& attributes);

/// Reads "name" and "comment".
void ReadObjectInfo(DataModel::IObjectInfo& info,
                    const Containers::IConstNamedAttributes& attributes, const char* prefix = "");
/// Reads the description of a parameter or an axis. The names of an enumeration are also published
/// as a string, "id.enum_values".
bool ReadParamInfo(CSkinModelFactory& factory, DataModel::Objects::IParamInfo& info,
                   const Containers::IConstNamedAttributes& attributes, const char* prefix = "");
/// Reads how numbers are written: "value_format", "content", "value_suffix" and
/// "significant_digits".
void ReadValueFormat(CSkinModelFactory& factory, DataModel::Objects::CParamValueToText& converter,
                     const Containers::IConstNamedAttributes& attributes);

}  // namespace Orvel::SkinEngine
