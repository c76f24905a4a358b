/*
 * Creates the 3-D view and the objects shown in it. Opening a view stores its root as `scene` in
 * the handler's state; each object element then attaches itself to the current `scene` and takes
 * its place, so the nesting of elements becomes the tree of objects. A null `scene` means that
 * parsing is outside a view, which `OpenInView` checks before an object is created. Objects join
 * the tree before their own attributes are read, and are reached by reference after ownership has
 * moved.
 */
#include "SkinEngine/AttributeReaders.h"
#include "SkinEngine/ParseMessages.h"
#include "SkinEngine/UI/GraphAttributes.h"
#include "SkinEngine/UI/ScaleAttributes.h"
#include "SkinEngine/UI/UIElements.h"
#include "SkinEngine/UI/WidgetAttributes.h"
#include "SkinEngine/UI/WidgetBinding.h"
#include "datamodel/widgets/SceneObjects.h"

namespace Orvel::SkinEngine {

using namespace DataModel;
using namespace DataModel::GUIWidgets;
using namespace GUI::OpenGL;
using Containers::IConstNamedAttributes;

namespace {

// The 3-D view.

struct CViewAxis {
    // The three names serve twice: as the attribute with the initial value and as the key of the
    // published property.
    const char* ratio;
    const char* translation;
    const char* rotation;
    // Used when the translation attribute is missing. The two limits below apply to the published
    // property.
    float defaultTranslation;
    double minTranslation;
    double maxTranslation;
    // Pointers to members let a single loop handle all axes, as in `(view.*axis.setScale)(value)`.
    float (COpenGLWidget::*getScale)() const;
    void (COpenGLWidget::*setScale)(float);
    float (COpenGLWidget::*getTranslation)() const;
    void (COpenGLWidget::*setTranslation)(float);
    float (COpenGLWidget::*getRotation)() const;
    void (COpenGLWidget::*setRotation)(float);
};

// The order must stay x, y, z, since the index also selects the vector component and the change
// event of the view. Only z differs in its numbers: it starts at -2 in a range from -20 to 0,
// while x and y start at 0 in a range from -10 to 10.
constexpr CViewAxis kViewAxes[] = {
    {"x_ratio", "transform.tx", "transform.rx", 0, -10, 10, &COpenGLWidget::GetScaleX,
     &COpenGLWidget::SetScaleX, &COpenGLWidget::GetTranslationX, &COpenGLWidget::SetTranslationX,
     &COpenGLWidget::GetRotationX, &COpenGLWidget::SetRotationX},
    {"y_ratio", "transform.ty", "transform.ry", 0, -10, 10, &COpenGLWidget::GetScaleY,
     &COpenGLWidget::SetScaleY, &COpenGLWidget::GetTranslationY, &COpenGLWidget::SetTranslationY,
     &COpenGLWidget::GetRotationY, &COpenGLWidget::SetRotationY},
    {"z_ratio", "transform.tz", "transform.rz", -2, -20, 0, &COpenGLWidget::GetScaleZ,
     &COpenGLWidget::SetScaleZ, &COpenGLWidget::GetTranslationZ, &COpenGLWidget::SetTranslationZ,
     &COpenGLWidget::GetRotationZ, &COpenGLWidget::SetRotationZ}};

// Scales are set directly, whereas translation and rotation are collected into vectors and become
// the defaults of the view.
void ReadViewpoint(COpenGLWidget& view, const IConstNamedAttributes& attributes) {
    CVector3 translation;
    CVector3 rotation;
    for (int i = 0; i < 3; ++i) {
        const CViewAxis& axis = kViewAxes[i];
        (view.*axis.setScale)(ReadFloatAttribute(attributes, axis.ratio, 1.0f));
        translation[i] = ReadFloatAttribute(attributes, axis.translation, axis.defaultTranslation);
        rotation[i] = ReadFloatAttribute(attributes, axis.rotation, 0.0f);
    }
    // `ResetView` comes last because it takes the defaults as the current viewpoint. A later reset
    // thus returns to what the skin asked for.
    view.SetDefaultTranslation(translation);
    view.SetDefaultRotation(rotation);
    view.ResetView();
}

bool PublishView(CSkinUIElementsHandler& handler, CGUI3DObjectViewer& view,
                 const IConstNamedAttributes& attributes) {
    const char* const id = attributes.GetValue("id");
    // Without an id there is no name to publish under, which is not an error.
    if (!id || !*id) return true;
    const bool isPersistent = AttributeEquals(attributes, "persistent_viewpoint", "true");
    CSkinModelFactory& model = handler.GetModelFactory();
    // The accessors in `kViewAxes` belong to `COpenGLWidget`, so the owner is passed as that base
    // class to match them.
    COpenGLWidget& camera = view;
    Core::ICapture& capture = view.GetViewpointCapture();

    bool succeeded = true;
    // The ratios have no change event and are not made persistent, unlike the rotations and
    // translations below.
    for (const CViewAxis& axis : kViewAxes) {
        succeeded &= PublishWidgetProperty(handler, attributes, axis.ratio, {}, camera,
                                           axis.getScale, axis.setScale);
    }
    // Publishes one property of the viewpoint, with the events that tell when it changes and when
    // the user begins and ends a gesture. All of these properties share the one capture of the
    // view.
    const auto publish = [&](const char* key, double min, double max, Core::IEventProvider& changed,
                             auto get, auto set) {
        succeeded &= PublishWidgetProperty(
            handler, attributes, key, {.min = min, .max = max}, camera, get, set,
            COwnerEvents{&changed, &capture.GetBeginCaptureEventProvider(),
                         &capture.GetEndCaptureEventProvider()});
        // For the id "cam" and the key "transform.rx", the persistent name is "cam.transform.rx".
        if (isPersistent) model.AddPersistentId(MakePropertyName(id, key).GetString());
    };
    for (int i = 0; i < 3; ++i) {
        const CViewAxis& axis = kViewAxes[i];
        publish(axis.rotation, -180, 180, view.GetRotationChangedEventProvider(i), axis.getRotation,
                axis.setRotation);
    }
    for (int i = 0; i < 3; ++i) {
        const CViewAxis& axis = kViewAxes[i];
        publish(axis.translation, axis.minTranslation, axis.maxTranslation,
                view.GetTranslationChangedEventProvider(i), axis.getTranslation,
                axis.setTranslation);
    }
    // These getters belong to the viewer class itself, so `view` is passed here and not `camera`.
    // There is no setter, so the texts can only be read.
    const auto publishText = [&](const char* key, const char* (CGUI3DObjectViewer::*get)() const) {
        succeeded &= PublishProperty(model, id, key, CTextPropertyInfo(), &view, get);
    };
    publishText("vendor", &CGUI3DObjectViewer::GetVendor);
    publishText("renderer", &CGUI3DObjectViewer::GetRenderer);
    publishText("version", &CGUI3DObjectViewer::GetVersion);
    return succeeded;
}

/// Marks the properties of a persistent viewpoint as used, so that the view publishes them even if
/// the skin does not refer to them.
void RecordViewpoint(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    const char* const id = attributes.GetValue("id");
    // Must match the conditions in `PublishView`, so that names are recorded just for the views
    // that make them persistent.
    if (!id || !*id || !AttributeEquals(attributes, "persistent_viewpoint", "true")) return;
    for (const CViewAxis& axis : kViewAxes) {
        // Six names in all, a translation and a rotation for each of the three axes. The ratios
        // are left out, as `PublishView` does not make them persistent.
        for (const char* const key : {axis.translation, axis.rotation}) {
            factory.GetExposure().Record(MakePropertyName(id, key).GetString());
        }
    }
}

bool OpenView(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    // A `scene` that is already set means that this element is nested in another view.
    if (handler.GetState().scene) {
        LogError(handler.GetMessageLog(), {"Cannot instantiate a 3D viewer within another"});
        return false;
    }
    auto created = std::make_unique<CGUI3DObjectViewer>();
    // Keeps access to the view after `created` has been moved away below.
    CGUI3DObjectViewer& view = *created;
    ReadViewpoint(view, attributes);
    const CWidgetSize size = ReadWidgetSize(attributes);
    view.SetSize(size.size);
    bool succeeded = PublishView(handler, view, attributes);
    // Turning or moving the view thereby counts as a gesture on the skin.
    handler.GetSkinUI().AddCaptureSource(view.GetViewpointCapture());
    succeeded &= ReadWidgetAttributes(handler, static_cast<GUI::IWidget&>(view), attributes);
    succeeded &= handler.CreateSystemWidget(std::move(created), attributes, size);
    // From here on, nested elements find a parent to attach to. This is done whatever `succeeded`
    // holds, so a property name that is already taken does not leave them without a view.
    handler.GetState().scene = &view.GetRoot();
    return succeeded;
}

// The objects in the view.

/// Adds the new object as a child of the current one, and makes it the current object for the
/// elements nested in it.
bool AddObject(CSkinUIElementsHandler& handler, std::unique_ptr<I3DObject> created,
               const IConstNamedAttributes& attributes) {
    I3DObject& object = *created;
    // The previous object becomes the parent. It must not be null, which `OpenInView` ensures for
    // its callers.
    I3DObject* const parent = std::exchange(handler.GetState().scene, &object);
    parent->AddChild(std::move(created));
    // Objects directly under the scene that the handler started with, as for a collection item
    // inside a view, are registered so that `Disconnect` can remove them from a view that lives
    // on. Deeper objects need no entry, since they go with their parent.
    if (parent == handler.GetBaseState().scene) handler.GetSkinUI().AddSceneObject(object);

    object.SetOpacity(ReadFloatAttribute(attributes, "opacity", 1.0f));
    object.Show(!AttributeEquals(attributes, "visible", "false"));
    object.SetPosition({ReadFloatAttribute(attributes, "x_position", 0.0f),
                        ReadFloatAttribute(attributes, "y_position", 0.0f),
                        ReadFloatAttribute(attributes, "z_position", 0.0f)});
    // Joined with `&` and not `&&`, so that "visible" is published even if "opacity" fails.
    return PublishWidgetProperty(handler, attributes, "opacity", {}, object, &I3DObject::GetOpacity,
                                 &I3DObject::SetOpacity) &
           PublishWidgetProperty(handler, attributes, "visible",
                                 {.type = Objects::kBoolean, .names = "false;true"}, object,
                                 &I3DObject::IsShown, &I3DObject::Show);
}

// Wraps an open function that needs a view. As `open` is a template argument, each instance is a
// plain function that fits into `kElements`.
template <bool (*open)(CSkinUIElementsHandler&, const IConstNamedAttributes&)>
bool OpenInView(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    if (handler.GetState().scene) return open(handler, attributes);
    LogError(handler.GetMessageLog(), {"Cannot create 3D Object outside of a 3D Viewer"});
    return false;
}

bool OpenGrid(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    const Objects::IConstParamInfo& info = handler.GetModel().GetFallbackParam().GetInfo();
    // All three axes start with the same fallback information, until `ConnectParamInfo` is called
    // for each below.
    auto created = std::make_unique<C3DGrid>(info, info, info);
    C3DGrid& grid = *created;
    bool succeeded = AddObject(handler, std::move(created), attributes);
    static constexpr const char* kPrefixes[] = {"x_", "y_", "z_"};
    // The index pairs an axis with its prefix: axis 1 reads "y_param_info_id" and "y_zoom".
    for (int axis = 0; axis < 3; ++axis) {
        succeeded &= ReadScaleAttributes(handler, grid.GetAxis(axis), attributes, kPrefixes[axis]);
        ConnectParamInfo(handler, grid.GetAxis(axis), attributes, kPrefixes[axis]);
    }
    return succeeded;
}

// Combines two curves, each with two axes of its own, which is why two kinds of prefix are needed.
bool OpenCurves(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    ICaptureCurve& curve = handler.GetModel().GetFallbackCurve();
    auto created = std::make_unique<C3DXYZCurves>(curve, curve);
    C3DXYZCurves& curves = *created;
    bool succeeded = AddObject(handler, std::move(created), attributes);
    CXYCurves& control = curves.GetControl();
    ConnectCurve(handler, control.x, attributes, "x_");
    ConnectCurve(handler, control.y, attributes, "y_");
    // The curve itself is named by "x_curve_id", but its scales use "x_curve.", so that
    // "x_curve.x_zoom" and "y_curve.x_zoom" stay distinct.
    succeeded &= ReadCurveViewerAttributes(handler, control.x, attributes, "x_curve.");
    succeeded &= ReadCurveViewerAttributes(handler, control.y, attributes, "y_curve.");
    curves.SetColor(ReadColor(attributes, "color", handler.GetState().textColor));
    curves.SetPositionsCount(ReadIntAttribute(attributes, "positions_count", 1024));
    // The maximum is the largest 32-bit signed integer. The call comes before `succeeded` so that
    // it runs even after an earlier failure.
    return PublishWidgetProperty(handler, attributes, "positions_count",
                                 {.type = Objects::kInteger, .max = 2147483647.0}, curves,
                                 &C3DXYZCurves::GetPositionsCount,
                                 &C3DXYZCurves::SetPositionsCount) &&
           succeeded;
}

bool OpenSurface(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    auto created = std::make_unique<C3DColorSurface>(handler.GetModel().GetFallbackSurface());
    C3DColorSurface& surface = *created;
    bool succeeded = AddObject(handler, std::move(created), attributes);
    ConnectSurface(handler, surface.GetControl(), attributes);
    succeeded &= ReadXYZScaleAttributes(handler, surface.GetControl(), attributes);
    ReadColorRange(surface, attributes);
    // A missing or unknown style gives a solid surface.
    surface.SetDrawStyle(
        AttributeEquals(attributes, "draw_style", "points")      ? C3DColorSurface::kPoints
        : AttributeEquals(attributes, "draw_style", "wireframe") ? C3DColorSurface::kWireframe
                                                                 : C3DColorSurface::kSolid);
    // The property offers two values, 1 and 2, with the names "wireframe" and "solid". Points can
    // be chosen with the attribute but have no name here.
    return PublishWidgetProperty(
               handler, attributes, "draw_style",
               {.type = Objects::kInteger, .min = 1, .max = 2, .names = "wireframe;solid"}, surface,
               &C3DColorSurface::GetDrawStyle, &C3DColorSurface::SetDrawStyle) &&
           succeeded;
}

// The view is not wrapped in `OpenInView`, since it must open where no `scene` exists yet. It
// refers to no model objects by id, but has `RecordViewpoint` as an extra step to mark its
// persistent properties as used.
constexpr CUIElement kElements[] = {
    {"VIEW_3D", OpenView, {}, RecordViewpoint},
    {"GRID_3D", OpenInView<OpenGrid>, {"x_param_info_id", "y_param_info_id", "z_param_info_id"}},
    {"XY_CURVES_3D", OpenInView<OpenCurves>, {"x_curve_id", "y_curve_id"}},
    {"COLOR_SURFACE_3D", OpenInView<OpenSurface>, {"surface_id"}}};

}  // namespace

std::span<const CUIElement> GetSceneElements() { return kElements; }

}  // namespace Orvel::SkinEngine
