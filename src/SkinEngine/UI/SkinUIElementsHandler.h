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

/// What an element of the skin's window finds around it, and passes on to those inside it.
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

/// Behind what the next cells and rows go: behind this cell of the group and this row of the table,
/// or behind the items of a collection, which come and go.
struct CContentPlace {
    Layout::ILayoutCell* cell = nullptr;
    Layout::ITableLayoutRow* row = nullptr;
    std::shared_ptr<const CSkinUIItems> collection = nullptr;
};

/// The size that a widget asks of its layout cell.
struct CWidgetSize {
    Core::C2DSize size = {};
    // Sides that follow what lies in the cell.
    bool autoWidth = false;
    bool autoHeight = false;
    /// Otherwise the cell has the size that the widget has.
    bool isApplied = true;
};

/// "width" and "height", each over the widget's natural one. Without an attribute the side is
/// automatic.
CWidgetSize ReadWidgetSize(const Containers::IConstNamedAttributes& attributes,
                           const Core::C2DSize& natural = {});
/// The number of a pen's style: "dash", "dot", "dash_dot", "dash_dot_dot", else a solid line.
int ParsePenStyle(const char* name);

/// Builds the widgets of a skin, or of an item of one of its collections, while the parser walks
/// through the elements. What the elements do stands in the tables of `UIElements.h`.
///
/// Every element has a state of its own, which begins as a copy of the one around it and ends with
/// the element, whether that succeeded or not. Widgets are bound to the model, and native ones get
/// their windows, in `BuildWidgets`, when everything exists.
class CSkinUIElementsHandler {
public:
    /// All must outlive the handler; the log may be null. For an item, `parent` is the skin UI that
    /// the collection belongs to.
    CSkinUIElementsHandler(Core::IMessageLog* log, CSkinParser& parser, ISkinUI& skinUI,
                           GUI::CResourcesManager& resources, ISkinUI* parent = nullptr);

    // For the elements:

    Core::IMessageLog* GetMessageLog() const { return modelFactory_.GetMessageLog(); }
    CSkinParser& GetParser() { return modelFactory_.GetParser(); }
    GUI::CResourcesManager& GetResources() { return resources_; }
    CSkinModelFactory& GetModelFactory() { return modelFactory_; }
    /// Widgets show its fallbacks until they are bound.
    ISkinModel& GetModel() { return modelFactory_.GetModel(); }
    ISkinUI& GetSkinUI() { return skinUI_; }

    /// The state of the element being opened, with its own font and colour of the text.
    CHandlerState& GetState() { return states_.back(); }

    /// Reads the common attributes of a widget, and those of its layout cell, and puts it into its
    /// place. There it is the parent of what the element contains. The widget belongs to the skin
    /// UI from then on, also after false. "mouse_sensitive" goes before `isMouseSensitive`.
    bool CreateWidget(std::unique_ptr<GUI::ILightWidget> widget,
                      const Containers::IConstNamedAttributes& attributes, const CWidgetSize& size,
                      bool isMouseSensitive);
    /// The same for a native widget whose common attributes have been read.
    bool CreateSystemWidget(std::unique_ptr<GUI::ICreatableWidget> widget,
                            const Containers::IConstNamedAttributes& attributes,
                            const CWidgetSize& size);
    /// The tooltip of the current parent.
    void CreateTooltip(std::unique_ptr<GUI::ICreatableWidget> tooltip);
    /// Adds a cell to the current group and makes it the current one. Returns its options there;
    /// null when there is no place for it.
    Layout::ILayoutOptions* AddLayoutCell(std::unique_ptr<Layout::IGroupLayoutCell> cell);

    // For those who make the passes:

    void RegisterPreParseHandlers();
    void RegisterElementHandlers();
    /// Gives an element its state, until `CloseElement`.
    void BeginElement(const Containers::IConstNamedAttributes& attributes);
    bool CloseElement();
    /// What is around all elements.
    CHandlerState& GetBaseState() { return states_.front(); }
    /// Without it every widget is a native one.
    void SetLightMode(bool light) { isLightMode_ = light; }
    bool IsLightMode() const { return isLightMode_; }
    /// The end of the skin: binds and opens what was built. False when a binding failed.
    bool BuildWidgets();
    /// Forgets what was begun, and begins with a new base state.
    void Reset();

    // For the items of collections:

    /// That of the skin, which knows the objects of all items.
    ISkinUI& GetPublishingSkinUI() { return parent_ ? *parent_ : skinUI_; }
    /// Where the handler is now.
    CContentPlace GetPlace();
    /// The next native widget lies above it. Null for none.
    GUI::IWidget* GetLastClosedWidget() const { return lastClosed_; }
    /// Exists until the skin is complete.
    const std::shared_ptr<CWidgetOpenList>& GetOpenList() const { return openList_; }
    /// Begins at a place in the skin around the item. Without a list the item opens its widgets
    /// itself.
    void ContinueAt(const CContentPlace& place, const CHandlerState& state, bool isLightMode,
                    GUI::IWidget* lastClosed, std::shared_ptr<CWidgetOpenList> openList);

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
    GUI::IWidget* lastClosed_ = nullptr;  // the next native widget lies above it
    bool isLightMode_ = true;

    // The collection that was last met, and where: as long as nothing else has come since, what
    // follows goes behind its items.
    CContentPlace followed_;
    CCursor followedCursor_;
};

// The two usual ways to `CSkinUIElementsHandler::CreateWidget`.

/// The element is as large as the widget.
bool CreateFittingWidget(CSkinUIElementsHandler& handler, std::unique_ptr<GUI::ILightWidget> widget,
                         const Containers::IConstNamedAttributes& attributes,
                         bool isMouseSensitive);
/// The element is as large as "width" and "height" say.
bool CreateSizedWidget(CSkinUIElementsHandler& handler, std::unique_ptr<GUI::ILightWidget> widget,
                       const Containers::IConstNamedAttributes& attributes, bool isMouseSensitive);

}  // namespace Orvel::SkinEngine
