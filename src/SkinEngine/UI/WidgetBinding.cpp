#include "SkinEngine/UI/WidgetBinding.h"

#include "SkinEngine/AttributeReaders.h"
#include "SkinEngine/UI/ScaleAttributes.h"
#include "SkinEngine/UI/SkinUIElementsHandler.h"
#include "SkinEngine/UI/WidgetAttributes.h"
#include "datamodel/controls/ParamControl.h"
#include "datamodel/objects/Action.h"

#include <string>

namespace Orvel::SkinEngine {

using namespace DataModel;
using Containers::IConstNamedAttributes;

namespace {

const char* GetId(const IConstNamedAttributes& attributes, const char* prefix, const char* name) {
    return attributes.GetValue((std::string(prefix) + name).c_str());
}

/// Calls `connect` with the object when all objects exist, and with `fallback` when the object or
/// the skin is removed.
template <class T, class TOwner, class I>
void Bind(CSkinUIElementsHandler& handler, const char* id, T& target, void (TOwner::*connect)(I&),
          I& fallback) {
    handler.GetModelFactory().ConnectLater<std::remove_const_t<I>>(
        id, [&target, connect](I& object) { (target.*connect)(object); },
        [&target, connect, &fallback](I&) { (target.*connect)(fallback); });
    handler.GetSkinUI().AddConnection(
        Core::MakeArgCommand<TOwner, void, I&>(static_cast<TOwner*>(&target), connect, fallback));
}

template <class I>
void Bind(CSkinUIElementsHandler& handler, const char* id, Core::TIConnect<I>& target,
          I& fallback) {
    Bind(handler, id, target, &Core::TIConnect<I>::Connect, fallback);
}

}  // namespace

void ConnectParam(CSkinUIElementsHandler& handler, Core::TIConnect<ICaptureParam>& target,
                  const IConstNamedAttributes& attributes, const char* prefix) {
    Bind<ICaptureParam>(handler, GetId(attributes, prefix, "param_id"), target,
                        handler.GetModel().GetFallbackParam());
}

void ConnectConstParam(CSkinUIElementsHandler& handler, Core::TIConnect<IConstCaptureParam>& target,
                       const IConstNamedAttributes& attributes, const char* prefix) {
    Bind<IConstCaptureParam>(handler, GetId(attributes, prefix, "param_id"), target,
                             handler.GetModel().GetFallbackParam());
}

void ConnectParamInfo(CSkinUIElementsHandler& handler, Controls::CParamViewerConfig& target,
                      const IConstNamedAttributes& attributes, const char* prefix) {
    Bind(handler, GetId(attributes, prefix, "param_info_id"), target,
         &Controls::CParamViewerConfig::SetParamInfo,
         handler.GetModel().GetFallbackParam().GetInfo());
}

void ConnectCurve(CSkinUIElementsHandler& handler, Core::TIConnect<IConstCaptureCurve>& target,
                  const IConstNamedAttributes& attributes, const char* prefix) {
    Bind<IConstCaptureCurve>(handler, GetId(attributes, prefix, "curve_id"), target,
                             handler.GetModel().GetFallbackCurve());
}

void ConnectSurface(CSkinUIElementsHandler& handler, Core::TIConnect<IConstCaptureSurface>& target,
                    const IConstNamedAttributes& attributes) {
    Bind<IConstCaptureSurface>(handler, attributes.GetValue("surface_id"), target,
                               handler.GetModel().GetFallbackSurface());
}

void ConnectString(CSkinUIElementsHandler& handler, Core::TIConnect<ICaptureString>& target,
                   const IConstNamedAttributes& attributes, const char* prefix) {
    Bind<ICaptureString>(handler, GetId(attributes, prefix, "string_id"), target,
                         handler.GetModel().GetFallbackString());
}

void ConnectConstString(CSkinUIElementsHandler& handler,
                        Core::TIConnect<IConstCaptureString>& target,
                        const IConstNamedAttributes& attributes, const char* prefix) {
    Bind<IConstCaptureString>(handler, GetId(attributes, prefix, "string_id"), target,
                              handler.GetModel().GetFallbackString());
}

void ConnectAction(CSkinUIElementsHandler& handler, Core::TIConnect<Objects::IConstAction>& target,
                   const IConstNamedAttributes& attributes) {
    const char* const action = attributes.GetValue("action");
    Bind(handler, action ? action : attributes.GetValue("action_id"), target,
         handler.GetModel().GetFallbackAction());
}

bool ReadControlAttributes(CSkinUIElementsHandler& handler, Controls::CParamControl& control,
                           const IConstNamedAttributes& attributes, const char* prefix) {
    bool succeeded = ReadScaleAttributes(handler, control, attributes, prefix);
    const std::string factor = std::string(prefix) + "fine_ratio";
    control.SetFineFactor(ReadIntAttribute(attributes, factor.c_str(), 10));
    succeeded &= PublishControlValue(handler, control, attributes, prefix);
    handler.GetSkinUI().AddCaptureSource(control);
    return succeeded;
}

}  // namespace Orvel::SkinEngine
