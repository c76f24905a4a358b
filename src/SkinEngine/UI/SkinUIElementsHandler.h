#pragma once

#include "SkinEngine/SkinModelFactory.h"
#include "SkinEngine/UI/SkinUI.h"
#include "SkinEngine/UI/WidgetOpenList.h"
#include "graphics/Color.h"
#include "graphics/Font.h"

#include <memory>
#include <vector>

namespace Orvel::GUI {
class CResourcesManager;
}
namespace Orvel::GUI::OpenGL {
class I3DObject;
}

namespace Orvel::SkinEngine {

/// The context of an element in the skin's window. The elements inside it start with a copy of this
/// context.
struct CHandlerState {
    CHandlerState();  // black text in the font of the system

    CWidgetParents parents;
    Layout::IGroupLayoutCell* group = nullptr;  // takes the next layout cell
    Layout::CTableLayoutCell* table = nullptr;  // takes the next row
    GUI::OpenGL::I3DObject* scene = nullptr;    // takes the next object of a 3-D view
    std::shared_ptr<const Graphics::IFont> font;
    Graphics::CColor textColor;
};

struct CSkinUIItems;

/// The place for the next cells and rows: after this cell of the group and this row of the table,
/// or after the items of a collection, whose number may change.
struct CContentPlace {
    Layout::ILayoutCell* cell = nullptr;
    Layout::ITableLayoutRow* row = nullptr;
    std::shared_ptr<const CSkinUIItems> collection = nullptr;
};

/// The place of the next native widget in the z-order: above `widget`, or above the items of
/// `collection`. If both are null, the next widget is the lowest one.
struct CStackPlace {
    GUI::IWidget* widget = nullptr;
    std::shared_ptr<const CSkinUIItems> collection = nullptr;
};

/// The size that a widget requests from its layout cell.
struct CWidgetSize {
    Core::C2DSize size = {};
    // True if this side of the cell adapts to the content.
    bool autoWidth = false;
    bool autoHeight = false;
    /// If false, `size` is ignored, and the cell has the current size of the widget.
    bool isApplied = true;
};

/// Reads "width" and "height". A side without a number is automatic, and has the length in
/// `natural`.
CWidgetSize ReadWidgetSize(const Containers::IConstNamedAttributes& attributes,
                           const Core::C2DSize& natural = {});
/// Returns the pen style for "dash", "dot", "dash_dot" or "dash_dot_dot"; otherwise a solid line.
int ParsePenStyle(const char* name);

/// Builds the widgets of a skin, or of a collection item, while the parser reads the elements. The
/// functions in `UIElements.h` return tables of the elements.
///
/// Each element has its own state, which starts as a copy of the state around it and is removed at
/// the end of the element, even if the element failed. When all objects exist, `BuildWidgets` binds
/// the widgets to the model and creates the windows of native widgets.
class CSkinUIElementsHandler {
public:
    /// All arguments must outlive the handler; the log may be null. For a collection item, `parent`
    /// is the skin UI of the whole skin.
    CSkinUIElementsHandler(Core::IMessageLog* log, CSkinParser& parser, ISkinUI& skinUI,
                           GUI::CResourcesManager& resources, ISkinUI* parent = nullptr);

    // For the functions that open elements:

    Core::IMessageLog* GetMessageLog() const { return modelFactory_.GetMessageLog(); }
    CSkinParser& GetParser() { return modelFactory_.GetParser(); }
    GUI::CResourcesManager& GetResources() { return resources_; }
    CSkinModelFactory& GetModelFactory() { return modelFactory_; }
    /// Widgets show the fallback objects of this model until they are bound.
    ISkinModel& GetModel() { return modelFactory_.GetModel(); }
    ISkinUI& GetSkinUI() { return skinUI_; }

    /// The state of the element that is being opened, with the element's own font and text colour.
    CHandlerState& GetState() { return states_.back(); }

    /// Adds a widget to the current parent, and reads its common attributes and those of its layout
    /// cell. The widget is then the parent for the content of the element. It belongs to the skin
    /// UI, even if this returns false. `isMouseSensitive` is the default for "mouse_sensitive".
    bool CreateWidget(std::unique_ptr<GUI::ILightWidget> widget,
                      const Containers::IConstNamedAttributes& attributes, const CWidgetSize& size,
                      bool isMouseSensitive);
    /// The same for a native widget whose common attributes have already been read.
    bool CreateSystemWidget(std::unique_ptr<GUI::ICreatableWidget> widget,
                            const Containers::IConstNamedAttributes& attributes,
                            const CWidgetSize& size);
    /// Adds a tooltip to the current parent.
    void CreateTooltip(std::unique_ptr<GUI::ICreatableWidget> tooltip);
    /// Adds a cell to the current group, then makes the cell the current group. Returns the cell's
    /// options in the previous group, or null if there was no group, or if that group refused the
    /// cell.
    Layout::ILayoutOptions* AddLayoutCell(std::unique_ptr<Layout::IGroupLayoutCell> cell);

    // For the code that reads a skin in two passes (see `CSkinModelFactory`):

    void RegisterPreParseHandlers();
    void RegisterElementHandlers();
    /// Creates the state of an element. `CloseElement` removes it.
    void BeginElement(const Containers::IConstNamedAttributes& attributes);
    bool CloseElement();
    /// The state around all elements.
    CHandlerState& GetBaseState() { return states_.front(); }
    /// If false, all widgets are native ones.
    void SetLightMode(bool light) { isLightMode_ = light; }
    bool IsLightMode() const { return isLightMode_; }
    /// Call this at the end of the skin. Binds the widgets to the model, and creates the windows of
    /// native ones. Returns false if a binding failed.
    bool BuildWidgets();
    /// Discards unfinished elements, and resets the state around all elements.
    void Reset();

    // For the items of collections:

    /// The skin UI of the whole skin, whose model has the objects of all items.
    ISkinUI& GetPublishingSkinUI() { return parent_ ? *parent_ : skinUI_; }
    /// The place for the next cells and rows.
    CContentPlace GetPlace();
    const CStackPlace& GetStackPlace() const { return stackPlace_; }
    /// The widgets whose windows are still to be created. `BuildWidgets` creates them and replaces
    /// the list, so that weak pointers to it expire. It does not touch a list from `ContinueAt`.
    const std::shared_ptr<CWidgetOpenList>& GetOpenList() const { return openList_; }
    /// Continues at a place in the skin around the item. If `openList` is null, the item creates
    /// its windows itself.
    void ContinueAt(const CContentPlace& place, const CHandlerState& state, bool isLightMode,
                    const CStackPlace& stackPlace, std::shared_ptr<CWidgetOpenList> openList);

private:
    struct CCursor {
        bool operator==(const CCursor&) const = default;

        Layout::IGroupLayoutCell* group = nullptr;
        Layout::ILayoutCell* cell = nullptr;
        Layout::ITableLayoutRow* row = nullptr;
    };

    std::unique_ptr<ISkinCollectionItemFactory> MakeItems(std::unique_ptr<IParsedTemplate> content);
    CCursor GetCursor();
    void Follow(const CContentPlace& place);

    ISkinUI& skinUI_;
    ISkinUI* const parent_;
    GUI::CResourcesManager& resources_;
    CSkinModelFactory modelFactory_;
    std::vector<CHandlerState> states_{1};
    std::shared_ptr<CWidgetOpenList> openList_ = std::make_shared<CWidgetOpenList>();
    bool isOpenListOwn_ = true;
    CStackPlace stackPlace_;
    bool isLightMode_ = true;

    // The last collection, and the position of the layout after it. While the position stays the
    // same, new content is placed after the items of this collection.
    CContentPlace followed_;
    CCursor followedCursor_;
};

// The two usual ways to call `CSkinUIElementsHandler::CreateWidget`.

/// Creates a widget that keeps its size, and a layout cell of the same size.
bool CreateFittingWidget(CSkinUIElementsHandler& handler, std::unique_ptr<GUI::ILightWidget> widget,
                         const Containers::IConstNamedAttributes& attributes,
                         bool isMouseSensitive);
/// Creates a widget with the size in "width" and "height".
bool CreateSizedWidget(CSkinUIElementsHandler& handler, std::unique_ptr<GUI::ILightWidget> widget,
                       const Containers::IConstNamedAttributes& attributes, bool isMouseSensitive);

}  // namespace Orvel::SkinEngine
