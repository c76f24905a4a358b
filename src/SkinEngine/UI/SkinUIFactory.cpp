/*
 * Loads a skin file in two passes over the same parser and sets up the window that holds the
 * result. The first pass records which objects the elements use, and the second one builds the
 * widgets. `ParseSkin` runs the first pass itself unless `PreParseSkin` has already succeeded. In
 * the second pass, opening the root element configures the window, creates the background and
 * publishes the window's properties, and closing it binds the widgets and creates the native
 * windows.
 */
#include "SkinEngine/UI/SkinUIFactory.h"

#include "SkinEngine/AttributeReaders.h"
#include "SkinEngine/PublishProperty.h"
#include "SkinEngine/UI/ImageAttributes.h"
#include "SkinEngine/UI/LayoutAttributes.h"
#include "SkinEngine/UI/WidgetAttributes.h"
#include "core/TextUtilities.h"
#include "graphics/ColorDrawer.h"
#include "graphics/ImageDrawers.h"
#include "gui/ResourcesManager.h"
#include "gui/StandardLightWidgets.h"

#include <utility>

namespace Orvel::SkinEngine {

using Containers::IConstNamedAttributes;

bool CSkinUIFactory::Parse(const char* path, const char* message,
                           void (CSkinUIFactory::*registerHandlers)()) {
    CSkinParser& parser = elements_.GetParser();
    LogInformation(elements_.GetMessageLog(), {message});
    // The passes use different handlers for the same element names, so those of the previous pass
    // must go before new ones are registered.
    parser.ClearElementHandlers();
    parser.RegisterPreprocessorHandlers();
    parser.SetRootElementName("SKIN");
    (this->*registerHandlers)();
    elements_.GetModelFactory().DefinePredefinedVariables();
    return parser.Parse(path);
}

bool CSkinUIFactory::PreParseSkin(const char* path) {
    // Forget the names that the previous skin used, and its files, which may have changed since.
    elements_.GetParser().GetShared().files->Forget();
    elements_.GetResources().ReleaseResources(false);
    elements_.GetModelFactory().GetExposure() = {};
    // After a failure this stays false, so `ParseSkin` repeats the first pass. The path is not
    // remembered, so both calls must be given the same one.
    isPreParsed_ =
        Parse(path, "Pre-Parsing the model...", &CSkinUIFactory::RegisterPreParseHandlers);
    return isPreParsed_;
}

bool CSkinUIFactory::ParseSkin(const char* path) {
    // The second pass is skipped if the first one fails.
    const bool succeeded =
        (isPreParsed_ || PreParseSkin(path)) &&
        Parse(path, "Parsing the skin...", &CSkinUIFactory::RegisterParseHandlers);
    // A result of the first pass is used once, even if the second pass fails. The next call starts
    // with a new first pass.
    isPreParsed_ = false;
    if (!succeeded) LogError(elements_.GetMessageLog(), {"Fatal error: skin parsing failed"});
    return succeeded;
}

void CSkinUIFactory::RegisterParseHandlers() {
    // The handlers that the constructor of `elements_` registered were cleared in `Parse`, so they
    // are registered again here.
    elements_.RegisterElementHandlers();
    elements_.GetParser().RegisterOpenHandler("SKIN", this, &CSkinUIFactory::OnSkinOpen);
    elements_.GetParser().RegisterCloseHandler("SKIN", this, &CSkinUIFactory::OnSkinClose);
}

bool CSkinUIFactory::OnSkinOpen(const IConstNamedAttributes& attributes) {
    bool succeeded = elements_.GetModelFactory().OnModelOpen(attributes);
    // Must precede `CreateRoot`, which stores the parents and the group for the whole content in
    // this element's state.
    elements_.BeginElement(attributes);
    ReadWindowAttributes(attributes);
    succeeded &= CreateRoot(attributes);
    // `CreateRoot` tests this attribute itself, so the mode set here is for the elements inside
    // the skin.
    elements_.SetLightMode(!AttributeEquals(attributes, "light_mode", "false"));
    // `ReadOpacity` is the first operand so that it runs even if an earlier step failed.
    return ReadOpacity(attributes) && succeeded;
}

bool CSkinUIFactory::OnSkinClose() {
    // Leaves the base state, whose group was set in `CreateRoot` and whose layout `BuildWidgets`
    // activates.
    elements_.CloseElement();
    return elements_.BuildWidgets();
}

void CSkinUIFactory::ReadWindowAttributes(const IConstNamedAttributes& attributes) {
    // The defaults differ: information is shown only on request, but warnings are shown unless
    // they are turned off.
    window_.SetShowInfo(AttributeEquals(attributes, "show_info", "true"));
    window_.SetShowWarnings(!AttributeEquals(attributes, "show_warnings", "false"));
    window_.SetName(attributes.GetValue("name"));
    window_.SetAuthor(attributes.GetValue("author"));
    window_.SetComment(attributes.GetValue("comment"));
    window_.SetEngineVersion("1.9");
    window_.SetLanguageVersion(attributes.GetValue("language_version"));

    const char* const priority = attributes.GetValue("refresh_priority");
    // Without the attribute the window keeps its priority, whereas an unknown value selects the
    // low one.
    if (!priority) return;
    window_.SetRefreshPriority(CoreUtilities::StringEquals(priority, "normal") ? ISkinUI::kNormal
                               : CoreUtilities::StringEquals(priority, "high") ? ISkinUI::kHigh
                                                                               : ISkinUI::kLow);
}

namespace {

struct CBackground {
    std::unique_ptr<Graphics::I2DGraphics> graphics;
    bool isRepeatable;  // true for a colour or a repeated picture
};

CBackground ReadBackground(CSkinUIElementsHandler& elements,
                           const IConstNamedAttributes& attributes) {
    const CSkinImage loaded = LoadImageAttribute(elements, attributes, {"background_image"});
    // A colour is used whenever there is no image, whether none was named or none could be loaded.
    if (!loaded.image) {
        Graphics::CColor color;
        ParseColor(color, attributes.GetValue("background_color"));
        return {std::make_unique<Graphics::CColorDrawer>(color, true), true};
    }
    auto picture = std::make_unique<Graphics::CImageGraphics>();
    picture->SetImage(*loaded.image, loaded.mouseMask.get());
    const bool isRepeatable = AttributeEquals(attributes, "repeat", "true");
    if (isRepeatable) picture->SetMode(Graphics::CImageGraphics::kRepeat);
    // Tested after "repeat", so stretching replaces repetition if both are requested.
    if (AttributeEquals(attributes, "stretch", "true")) {
        picture->SetMode(Graphics::CImageGraphics::kStretch);
    }
    // Gives the picture the size of its image, which `CreateRoot` then takes as the natural size.
    if (!isRepeatable) picture->AdjustSizeToImage();
    return {std::move(picture), isRepeatable};
}

}  // namespace

/// Creates the background: a light widget that contains all others, or the graphics of the window.
bool CSkinUIFactory::CreateRoot(const IConstNamedAttributes& attributes) {
    CBackground background = ReadBackground(elements_, attributes);
    // Read now, because the graphics are moved away below.
    const Core::C2DSize pictureSize = background.graphics->GetSize();
    // A colour or repeated picture can fill any area, so a missing side comes from the window. In
    // a window of 640 x 480, width="500" gives 500 x 480 with an automatic height. A single
    // picture of 800 x 600 without attributes gives a fixed 800 x 600, because the automatic flags
    // are cleared below.
    CWidgetSize size =
        ReadWidgetSize(attributes, background.isRepeatable ? window_.GetSize() : pictureSize);
    // If neither side is given, the size of the graphics replaces that of the window.
    if (size.autoWidth && size.autoHeight) size.size = pictureSize;
    size.autoWidth &= background.isRepeatable;
    size.autoHeight &= background.isRepeatable;

    // This reference is valid only while no element begins or ends, since that changes the vector
    // of states.
    CHandlerState& state = elements_.GetState();
    GUI::IWidget& window = window_;
    bool succeeded = true;
    if (AttributeEquals(attributes, "light_mode", "false") ||
        AttributeEquals(attributes, "system_widget", "true")) {
        // Here the window itself is the background, and takes the attributes and the layout cell
        // of the skin.
        window_.SetGraphics(std::move(background.graphics));
        succeeded = ReadWidgetAttributes(elements_, window, attributes);
        succeeded &= AddWidgetCell(elements_, window, attributes, size);
        elements_.GetBaseState().group = state.group;
        state.parents = {&window, nullptr};
    } else {
        // The window's cell gets no attributes, because those of the skin belong to the background
        // widget created below.
        succeeded = AddWidgetCell(elements_, window, Containers::CNamedAttributes(),
                                  {.autoWidth = true, .autoHeight = true, .isApplied = false});
        // Saved now, because creating the background widget changes the current group.
        Layout::IGroupLayoutCell* const windowCell = state.group;
        state.parents = {&window, nullptr};
        // There is no light parent yet, so `CreateWidget` wraps the background in a native adapter
        // even in light mode. The background then becomes the light parent of the content.
        succeeded &=
            elements_.CreateWidget(std::make_unique<GUI::LightWidgets::CGraphicsLightWidget>(
                                       std::move(background.graphics)),
                                   attributes, size, false);
        // Must follow `CreateWidget`, which replaces the parents. `CreateTooltip` uses this window
        // as the parent in place of the background widget.
        if (!state.parents.light->IsMouseSensitive()) state.parents.background = &window;
        elements_.GetBaseState().group = windowCell;
    }
    return succeeded;
}

bool CSkinUIFactory::ReadOpacity(const IConstNamedAttributes& attributes) {
    const double opacity = ReadShareAttribute(attributes, "window.opacity", 1.0);
    const char* const text = attributes.GetValue("window.opacity");
    // Without a value the window keeps its current opacity, although 1.0 is still published as the
    // default.
    if (text && *text) window_.SetWindowOpacity(opacity);

    CSkinModelFactory& model = elements_.GetModelFactory();
    const bool succeeded =
        PublishProperty(model, "window", "opacity",
                        {.defaultValue = opacity, .name = "Window Opacity", .format = "%.2f"},
                        &window_, &ISkinWindow::GetWindowOpacity, &ISkinWindow::SetWindowOpacity);
    // A null pointer takes the place of the setter, and the event provider announces changes of
    // the value. The call stands before `succeeded` so that it is made even if publishing the
    // opacity failed.
    return PublishProperty(model, "window", "loaded",
                           {.type = DataModel::Objects::kBoolean,
                            .defaultValue = 0.0,
                            .name = "Window Loaded",
                            .names = "Not loaded;Loaded"},
                           &window_, &ISkinWindow::IsLoaded, nullptr,
                           {&window_.GetLoadedChangedEventProvider()}) &&
           succeeded;
}

}  // namespace Orvel::SkinEngine
