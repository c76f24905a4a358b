#include "SkinEngine/ModelAttributes.h"
#include "SkinEngine/ModelElements.h"
#include "SkinEngine/ParseMessages.h"
#include "SkinEngine/SkinModelFactory.h"
#include "datamodel/capture/CaptureFunction.h"
#include "datamodel/capture/CaptureParam.h"
#include "datamodel/capture/CaptureString.h"
#include "math/Constants.h"

#include <memory>

namespace Orvel::SkinEngine {

using namespace DataModel::Objects;
using Containers::IConstNamedAttributes;

namespace {

/// The identifier of a new object of that kind; null, with a message, when it has none.
const char* ReadId(CSkinModelFactory& factory, const IConstNamedAttributes& attributes,
                   const char* kind) {
    const char* const id = attributes.GetValue("id");
    if (id && *id) return id;
    LogError(factory.GetMessageLog(), {"Cannot create ", kind, ", id field is empty."});
    return nullptr;
}

bool OpenParam(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    const char* const id = ReadId(factory, attributes, "parameter");
    if (!id) return false;
    const unsigned flags = factory.GetExposure().GetParamFlags(id);
    if (flags == 0) return true;

    auto param = std::make_unique<CCaptureParam>();
    const bool succeeded = ReadParamInfo(factory, param->GetInfo(), attributes);
    param->SetValue(param->GetInfo().GetDefault());
    if (!factory.GetModel().AddParam(id, param.release(), flags, Core::kOwned)) return false;
    ReadPersistenceAttributes(factory, id, attributes);
    return succeeded;
}

bool OpenCurve(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    const char* const id = ReadId(factory, attributes, "curve");
    if (!id) return false;
    const unsigned flags = factory.GetExposure().GetCurveFlags(id);
    if (flags == 0) return true;

    auto curve = std::make_unique<CCaptureCurve>();
    CCurveInfo& info = curve->GetInfo();
    bool succeeded = ReadParamInfo(factory, info.GetXInfo(), attributes, "x_");
    succeeded &= ReadParamInfo(factory, info.GetYInfo(), attributes, "y_");
    curve->SetValue(Math::CConstantFunction(info.GetYInfo().GetDefault()));
    succeeded &= factory.GetModel().AddCurve(id, curve.release(), flags, Core::kOwned);
    ReadPersistenceAttributes(factory, id, attributes);
    return succeeded;
}

bool OpenString(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    const char* const id = ReadId(factory, attributes, "string");
    if (!id) return false;
    const unsigned flags = factory.GetExposure().GetStringFlags(id);
    if (flags == 0) return true;

    auto string = std::make_unique<CCaptureString>();
    string->GetInfo().SetDefaultText(attributes.GetValue("default"));
    ReadObjectInfo(string->GetInfo(), attributes);
    string->SetText(string->GetInfo().GetDefaultText());
    factory.GetModel().AddString(id, string.release(), flags, Core::kOwned);
    ReadPersistenceAttributes(factory, id, attributes);
    return true;
}

constexpr CModelElement kElements[] = {
    {"PARAM", {RecordOwnId}, {OpenParam}},
    {"CURVE", {RecordOwnId}, {OpenCurve}},
    {"STRING", {RecordOwnId}, {OpenString}},
};

}  // namespace

std::span<const CModelElement> GetObjectElements() { return kElements; }

}  // namespace Orvel::SkinEngine
