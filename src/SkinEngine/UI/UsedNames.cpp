/*
 * Collects, in the first pass over a skin, the names of the model objects that its elements refer
 * to. A table lists the naming attributes of each element, and one small handler per entry passes
 * their values to the exposure of the model factory. 3D views are handled apart, because their
 * names are built from the view's id and not read from attributes. No widgets are built here.
 */
#include "SkinEngine/AttributeReaders.h"
#include "SkinEngine/UI/SkinUIElementsHandler.h"

#include <string>

namespace Orvel::SkinEngine {

using Containers::IConstNamedAttributes;

namespace {

/// The attributes of an element that name objects of the model.
struct CUsedNames {
    const char* element;
    // Unused places are null. `XY_ZOOM_SELECT_PAD` fills all six, so a longer list needs a larger
    // array.
    const char* attributes[6];
};

// An attribute that is not listed here is not recorded by these handlers, even if the element uses
// it to find an object.
constexpr CUsedNames kUsedNames[] = {
    {"TEXT", {"string_id"}},
    {"TEXT_FIELD", {"string_id"}},
    {"TEXT_EDIT_BOX", {"string_id"}},
    {"TOOLTIP", {"string_id"}},
    {"IMAGE_PARAM_BUTTON", {"param_id"}},
    {"IMAGE_PARAM_TOGGLE_SWITCH", {"param_id"}},
    {"INVISIBLE_PARAM_TOGGLE_SWITCH", {"param_id"}},
    {"IMAGE_PARAM_SLIDER", {"param_id"}},
    {"IMAGE_PARAM_METER", {"param_id"}},
    {"IMAGE_PARAM_LINEAR_METER", {"param_id"}},
    {"IMAGE_PARAM_KNOB", {"param_id"}},
    {"IMAGE_PARAM_MENU_BUTTON", {"param_id"}},
    {"INVISIBLE_PARAM_MENU_BUTTON", {"param_id"}},
    {"PARAM_TEXT", {"param_id"}},
    {"PARAM_TEXT_EDIT_BOX", {"param_id"}},
    {"INVISIBLE_PARAM_BUTTON", {"param_id"}},
    {"PARAM_TEXT_CONTROL", {"param_id"}},
    {"PARAM_TOOLTIP", {"param_id"}},
    {"XYZ_PARAM_SCRATCH_PAD", {"x_param_id", "y_param_id", "z_param_id"}},
    {"XYZ_IMAGE_PARAM_JOYSTICK", {"x_param_id", "y_param_id", "z_param_id"}},
    {"XY_PARAM_PAD", {"x_param_id", "y_param_id", "z_param_id"}},
    {"XY_ZOOM_SELECT_PAD",
     {"x_param_id", "y_param_id", "x_zoom_param_id", "y_zoom_param_id", "x_offset_param_id",
      "y_offset_param_id"}},
    {"COLOR_SCALE", {"param_info_id"}},
    {"RULER", {"param_info_id"}},
    {"GRID", {"x_param_info_id", "y_param_info_id", "z_param_info_id"}},
    {"GRID_3D", {"x_param_info_id", "y_param_info_id", "z_param_info_id"}},
    {"CURVE_GRAPH", {"curve_id"}},
    {"XY_CURVES_GRAPH", {"curve_id", "x_curve_id", "y_curve_id"}},
    {"CURVE_GRID", {"curve_id"}},
    {"CURVE_XSCALE", {"curve_id"}},
    {"CURVE_YSCALE", {"curve_id"}},
    {"SURFACE_COLORMAP_2DPLOT", {"surface_id"}},
    {"COLOR_SURFACE_3D", {"surface_id"}},
    {"IMAGE_ACTION_BUTTON", {"action_id", "action"}},
    {"INVISIBLE_ACTION_BUTTON", {"action_id", "action"}},
    {"XY_CURVES_3D", {"x_curve_id", "y_curve_id"}},
};

// Keeps references only, so the factory and the table entry must outlive the handler.
class CRecordNames : public CSkinParser::COpenHandler {
public:
    CRecordNames(CSkinModelFactory& factory, const CUsedNames& names)
        : factory_(factory), names_(names) {}

    bool Execute(const IConstNamedAttributes& attributes) override {
        for (const char* const name : names_.attributes) {
            // Null places and attributes that the skin leaves out are skipped one by one, so a gap
            // does not hide the names after it. An element without names is no error.
            const char* const id = name ? attributes.GetValue(name) : nullptr;
            if (id) factory_.GetExposure().Record(id);
        }
        return true;
    }

private:
    CSkinModelFactory& factory_;
    const CUsedNames& names_;
};

}  // namespace

void CSkinUIElementsHandler::RegisterPreParseHandlers() {
    modelFactory_.RegisterPreParseHandlers();
    // `names` must stay a reference to the table's entry. The handlers keep that reference, and a
    // copy would be gone after each turn of the loop.
    for (const CUsedNames& names : kUsedNames) {
        GetParser().RegisterOpenHandler(names.element,
                                        std::make_unique<CRecordNames>(modelFactory_, names));
    }
    GetParser().RegisterOpenHandler("VIEW_3D", this, &CSkinUIElementsHandler::RecordViewpoint);
}

/// A view that remembers where it is looked at from publishes that, whoever uses it.
bool CSkinUIElementsHandler::RecordViewpoint(const IConstNamedAttributes& attributes) {
    const std::string id = Core::CCharString(attributes.GetValue("id")).GetString();
    // A view without an id has no prefix for its names, and one without a persistent viewpoint
    // publishes none. Both are valid, so parsing goes on.
    if (id.empty() || !AttributeEquals(attributes, "persistent_viewpoint", "true")) return true;
    // A view with the id "main" records six names, from "main.transform.tx" to
    // "main.transform.rz". The joined string exists only during the call.
    for (const char* const part : {"tx", "ty", "tz", "rx", "ry", "rz"}) {
        modelFactory_.GetExposure().Record((id + ".transform." + part).c_str());
    }
    return true;
}

}  // namespace Orvel::SkinEngine
