/*
 * Builds the content of a skin's window while the parser walks through the elements. Opening an
 * element pushes a copy of the current state, and the functions that open elements then create
 * widgets and layout cells and make them the parents for nested elements. Closing it pops the
 * state again. Native widgets are collected in an open list, and their windows are created when
 * the list runs in `BuildWidgets`, after the objects have been linked. Because the number of items
 * in a collection can change, a place after a collection is stored as a reference to the
 * collection and resolved when it is needed.
 */
#include "SkinEngine/UI/SkinUIElementsHandler.h"

#include "SkinEngine/AttributeReaders.h"
#include "SkinEngine/UI/LayoutAttributes.h"
#include "SkinEngine/UI/SkinUICollection.h"
#include "SkinEngine/UI/TextAttributes.h"
#include "SkinEngine/UI/UIElements.h"
#include "SkinEngine/UI/WidgetAttributes.h"
#include "graphics/FontManager.h"
#include "gui/LightWidgetAdapter.h"

#include <algorithm>
#include <functional>
#include <utility>

namespace Orvel::SkinEngine {

using Containers::IConstNamedAttributes;

// The font is set up through a pointer to the mutable type before it is stored. `font` points to a
// const object that copies of the state share, so an element with another font must replace the
// pointer.
CHandlerState::CHandlerState() {
    auto standard = std::make_shared<Graphics::CSharedFont>(Graphics::CFontManager::GetInstance(),
                                                            Graphics::GetDefaultFont());
    standard->SetWeight(400);
    standard->SetUnderline(false);
    font = std::move(standard);
}

// A value of -1 marks a missing side. For example, width="120" without a height and a natural size
// of 300 x 40 give 120 x 40, with only `autoHeight` true.
CWidgetSize ReadWidgetSize(const IConstNamedAttributes& attributes, const Core::C2DSize& natural) {
    constexpr int kNone = -1;
    const int width = ReadIntAttribute(attributes, "width", kNone);
    const int height = ReadIntAttribute(attributes, "height", kNone);
    return {.size = {width == kNone ? natural.GetWidth() : width,
                     height == kNone ? natural.GetHeight() : height},
            .autoWidth = width == kNone,
            .autoHeight = height == kNone};
}

int ParsePenStyle(const char* name) {
    static constexpr std::pair<std::string_view, int> kStyles[] = {{"dash", PS_DASH},
                                                                   {"dot", PS_DOT},
                                                                   {"dash_dot", PS_DASHDOT},
                                                                   {"dash_dot_dot", PS_DASHDOTDOT}};
    // The null check must come before the comparison, because a string view cannot be built from a
    // null pointer. A null or unknown name falls through to the solid line.
    for (const auto& [style, number] : kStyles) {
        if (name && style == name) return number;
    }
    return PS_SOLID;
}

namespace {

/// Appends a row to the current table.
bool OpenTableRow(CSkinUIElementsHandler& handler, const IConstNamedAttributes& attributes) {
    // The row's own state is a copy of the state around it, so this is the table of an enclosing
    // element, or null if there is none.
    Layout::CTableLayoutCell* const table = handler.GetState().table;
    if (!table) {
        LogError(handler.GetMessageLog(),
                 {"Cannot use TABLE_ROW element outside a TABLE element."});
        return false;
    }
    // At most one of the two heights is set, and the other keeps -1. If 25 is read from "25%", the
    // relative height is 0.25; "30" gives a height of 30.
    constexpr int kNone = -1;
    float relativeHeight = kNone;
    int height = kNone;
    const Core::CCharString text(attributes.GetValue("height"));
    if (std::string_view(text.GetString()).ends_with('%')) {
        // The default is multiplied by 100 so that the division turns it back into -1.
        relativeHeight = ReadFloatAttribute(attributes, "height", kNone * 100.0f) / 100.0f;
    } else {
        height = ReadIntAttribute(attributes, "height", kNone);
    }
    Layout::ITableLayoutRow& row = table->AddRow(relativeHeight, height);
    // The base state has a table if a collection item continues inside a table of the skin around
    // it. The skin UI is told about rows added to that table, but not about rows of tables opened
    // by an element.
    if (table == handler.GetBaseState().table) handler.GetSkinUI().AddTableRow(row);
    return true;
}

constexpr CUIElement kTableElements[] = {{"TABLE_ROW", OpenTableRow}};

/// Resolves a place after a collection: to the end of the last existing item, or to the start of
/// the collection if no item exists. Returns other places unchanged.
template <class TPlace>
TPlace FindPlace(TPlace place, TPlace CSkinUIItems::*start, TPlace CSkinUICollectionItem::*end) {
    // The loop is needed because the resolved place may itself refer to another collection, for
    // example if this one is empty and starts right after another. The local copy of the pointer
    // keeps the collection alive while `place` is overwritten.
    while (const auto collection = place.collection) {
        const auto& items = collection->items;
        // Entries can be null, so the search runs backwards to the last one that is set. With the
        // items A, B and null, the result is the end of B.
        const auto last = std::find_if(items.rbegin(), items.rend(), std::identity());
        place = last == items.rend() ? (*collection).*start : (**last).*end;
    }
    return place;
}

/// Records which objects of the model an element uses.
void RecordObjects(CSkinModelFactory& factory, const CUIElement& element,
                   const IConstNamedAttributes& attributes) {
    // Null entries in `objectNames` and attributes that the element lacks are skipped.
    for (const char* const name : element.objectNames) {
        const char* const id = name ? attributes.GetValue(name) : nullptr;
        if (id) factory.GetExposure().Record(id);
    }
    if (element.recordMore) element.recordMore(factory, attributes);
}

/// Calls the function with each element that builds something in the window.
void ForEachElement(const auto& function) {
    // Both passes register their handlers through this list, so a table added here is known to
    // both. The first entry is spelled out as a span because the entries of the list must have the
    // same type.
    for (const auto elements :
         {std::span<const CUIElement>(kTableElements), GetLayoutElements(), GetFontElements(),
          GetButtonElements(), GetKnobElements(), GetPadElements(), GetTextElements(),
          GetImageElements(), GetGraphElements(), GetScaleElements(), GetSceneElements()}) {
        for (const CUIElement& element : elements) function(element);
    }
}

}  // namespace

CSkinUIElementsHandler::CSkinUIElementsHandler(Core::IMessageLog* log, CSkinParser& parser,
                                               ISkinUI& skinUI, GUI::CResourcesManager& resources,
                                               ISkinUI* parent)
    : skinUI_(skinUI),
      parent_(parent),
      resources_(resources),
      modelFactory_(log, parser, skinUI.GetSkinModel(),
                    parent ? &parent->GetSkinModel() : nullptr) {
    // The callback keeps `this`, so the handler must stay at the same address while the model
    // factory can call it.
    modelFactory_.SetMakeItems(
        [this](std::unique_ptr<IParsedTemplate> content) { return MakeItems(std::move(content)); });
    RegisterElementHandlers();  // for collection items, which have no `CSkinUIFactory`
}

// Registers the first pass, which only notes the names of objects. It creates no widgets and
// pushes no states, and therefore needs no close handlers for these elements.
void CSkinUIElementsHandler::RegisterPreParseHandlers() {
    modelFactory_.RegisterPreParseHandlers();
    ForEachElement([this](const CUIElement& element) {
        const auto record = [this, &element](const IConstNamedAttributes& attributes) {
            RecordObjects(modelFactory_, element, attributes);
            return true;
        };
        GetParser().RegisterOpenHandler(element.name, record);
    });
}

void CSkinUIElementsHandler::RegisterElementHandlers() {
    modelFactory_.RegisterParseHandlers();
    ForEachElement([this](const CUIElement& element) {
        // The lambda refers to the entry in the element table, which must exist as long as the
        // parser can call the handler.
        const auto open = [this, &element](const IConstNamedAttributes& attributes) {
            // The state is pushed first, so that whatever `open` changes in it applies to this
            // element and its content, but not to the elements that follow.
            BeginElement(attributes);
            return element.open(*this, attributes);
        };
        GetParser().RegisterOpenHandler(element.name, open);
        GetParser().RegisterCloseHandler(element.name, this, &CSkinUIElementsHandler::CloseElement);
    });
}

void CSkinUIElementsHandler::BeginElement(const IConstNamedAttributes& attributes) {
    // The argument lies in the same vector, which `push_back` allows even if it reallocates.
    // References obtained from `GetState` earlier may dangle afterwards.
    states_.push_back(GetState());
    ReadTextColorAndFont(GetState(), attributes);
}

bool CSkinUIElementsHandler::CloseElement() {
    // Copied, because the next line destroys the state.
    const CWidgetParents parents = GetState().parents;
    states_.pop_back();
    // If the element introduced a native parent of its own, the next native widget goes above that
    // one. An element that merely inherited its parents leaves the z-order place alone.
    if (parents.native && parents != GetState().parents) stackPlace_ = {parents.native};
    return true;
}

// Chooses between two forms. Inside a light parent in light mode, the widget stays light unless
// "system_widget" is "true"; otherwise an adapter turns it into a native widget.
bool CSkinUIElementsHandler::CreateWidget(std::unique_ptr<GUI::ILightWidget> widget,
                                          const IConstNamedAttributes& attributes,
                                          const CWidgetSize& size, bool isMouseSensitive) {
    GUI::ILightWidget* const created = widget.get();
    GUI::ILightWidget* const parent = GetState().parents.light;
    bool succeeded = true;
    if (parent && isLightMode_ && !AttributeEquals(attributes, "system_widget", "true")) {
        skinUI_.AddLightWidget(std::move(widget));
        succeeded = ReadWidgetAttributes(*this, *created, attributes);
        // `&=` does not short-circuit, so the cell is added even if an attribute was wrong.
        succeeded &= AddWidgetCell(*this, *created, attributes, size);
        // The old parents are needed once more to insert the widget, and are replaced only then.
        GetState().parents.AddLightWidget(*created);
        GetState().parents = {nullptr, created};
    } else {
        auto adapter = std::make_unique<GUI::CLightWidgetAdapter>(widget.release());
        succeeded = ReadWidgetAttributes(*this, static_cast<GUI::IWidget&>(*adapter), attributes);
        succeeded &= CreateSystemWidget(std::move(adapter), attributes, size);
        // `CreateSystemWidget` has made the adapter the native parent and cleared the light one.
        // Setting it again lets nested light widgets go directly into this widget.
        GetState().parents.light = created;
    }
    // Only the value opposite to the default has an effect; a missing or unknown value keeps the
    // default.
    created->SetMouseSensitive(isMouseSensitive
                                   ? !AttributeEquals(attributes, "mouse_sensitive", "false")
                                   : AttributeEquals(attributes, "mouse_sensitive", "true"));
    return succeeded;
}

bool CSkinUIElementsHandler::CreateSystemWidget(std::unique_ptr<GUI::ICreatableWidget> widget,
                                                const IConstNamedAttributes& attributes,
                                                const CWidgetSize& size) {
    GetParser().AddSize();
    GUI::ICreatableWidget& created = *widget;
    // The skin UI takes ownership before anything can fail, so the reference `created` remains
    // usable below.
    skinUI_.AddWidget(std::move(widget));
    const bool succeeded =
        AddWidgetCell(*this, static_cast<GUI::IWidget&>(created), attributes, size);
    const CStackPlace place =
        FindPlace(stackPlace_, &CSkinUIItems::below, &CSkinUICollectionItem::top);
    // The window is not created here but when the list runs. The current parents must be passed
    // before they are replaced by this widget.
    openList_->Add(created, GetState().parents, place.widget);
    GetState().parents = {&created, nullptr};
    return succeeded;
}

void CSkinUIElementsHandler::CreateTooltip(std::unique_ptr<GUI::ICreatableWidget> tooltip) {
    GetParser().AddSize();
    const CWidgetParents& parents = GetState().parents;
    // A recorded background window takes precedence over the current parents. The list needs the
    // object before the move below empties the pointer. The state is not changed, so a tooltip
    // never becomes a parent.
    openList_->Add(*tooltip, parents.background ? CWidgetParents{parents.background} : parents,
                   nullptr);
    skinUI_.AddWidget(std::move(tooltip));
}

Layout::ILayoutOptions* CSkinUIElementsHandler::AddLayoutCell(
    std::unique_ptr<Layout::IGroupLayoutCell> cell) {
    Layout::IGroupLayoutCell* const added = cell.get();
    // The new cell becomes the current group even if the previous group refuses it.
    Layout::IGroupLayoutCell* const group = std::exchange(GetState().group, added);
    Layout::ILayoutOptions* options = nullptr;
    // The group around all elements may outlive these cells, so it does not own them.
    if (group && group != GetBaseState().group) {
        options = group->AddCell(added, {}, Core::kOwned);
        // The group owns the cell only if it returned options, so the pointer is given up only
        // then.
        if (options) static_cast<void>(cell.release());
    } else if (group) {
        options = group->AddCell(added, {}, Core::kBorrowed);
    }
    // The cell is still held here if there was no group, if the group is the one around all
    // elements, or if the group refused it. The skin UI then keeps it alive.
    if (cell) skinUI_.AddLayoutCell(std::move(cell));
    return options;
}

bool CSkinUIElementsHandler::BuildWidgets() {
    // A failed link is reported through the result, but does not keep the windows from being
    // created.
    const bool succeeded = modelFactory_.LinkObjects();
    // For collection items, the layout is activated when all of them exist.
    if (GetBaseState().group && !parent_) GetBaseState().group->SetLayoutActive(true);
    LogInformation(GetMessageLog(), {"Building widgets..."});
    if (isOpenListOwn_) {
        openList_->Run();
        openList_ = std::make_shared<CWidgetOpenList>();
    }
    return succeeded;
}

void CSkinUIElementsHandler::Reset() {
    modelFactory_.Clear();
    // One state must remain, since `GetState` and `GetBaseState` access the last and first element
    // without a check.
    states_.assign(1, CHandlerState());
    openList_ = std::make_shared<CWidgetOpenList>();
    stackPlace_ = {};
    isLightMode_ = true;
    // Without a collection, `GetPlace` ignores `followedCursor_`, so the cursor can keep its old
    // value.
    followed_ = {};
}

// Collections.

std::unique_ptr<ISkinCollectionItemFactory> CSkinUIElementsHandler::MakeItems(
    std::unique_ptr<IParsedTemplate> content) {
    // The factory must be built before the two places change, because its items start at the
    // handler's current place. From then on, that place is the end of this collection.
    auto factory = std::make_unique<CSkinUICollectionItemFactory>(*this, std::move(content));
    Follow({.collection = factory->GetItems()});
    stackPlace_ = {.collection = factory->GetItems()};
    return factory;
}

CSkinUIElementsHandler::CCursor CSkinUIElementsHandler::GetCursor() {
    const CHandlerState& state = GetState();
    return {.group = state.group,
            .cell = state.group ? state.group->GetCursorCell() : nullptr,
            .row = state.table ? state.table->GetCurrentRow() : nullptr};
}

void CSkinUIElementsHandler::Follow(const CContentPlace& place) {
    followed_ = place;
    followedCursor_ = GetCursor();
}

CContentPlace CSkinUIElementsHandler::GetPlace() {
    const CCursor cursor = GetCursor();
    // An unchanged cursor means that no cell or row has been added since `Follow`, and that no
    // other group was entered. Otherwise the cursor itself gives the exact place.
    if (followed_.collection && cursor == followedCursor_) return followed_;
    return {.cell = cursor.cell, .row = cursor.row};
}

void CSkinUIElementsHandler::ContinueAt(const CContentPlace& place, const CHandlerState& state,
                                        bool isLightMode, const CStackPlace& stackPlace,
                                        std::shared_ptr<CWidgetOpenList> openList) {
    GetBaseState() = state;
    isLightMode_ = isLightMode;
    stackPlace_ = stackPlace;
    // Must be evaluated before the move below, which leaves `openList` null.
    isOpenListOwn_ = !openList;
    if (openList) openList_ = std::move(openList);

    const CContentPlace current =
        FindPlace(place, &CSkinUIItems::start, &CSkinUICollectionItem::end);
    if (state.table) state.table->SetCurrentRow(current.row);
    if (state.group) state.group->SetCursorCell(current.cell);
    // Follows the unresolved place, so that it stays correct when the number of items changes. The
    // cursors must be set before this, because `Follow` records them.
    Follow(place);
}

bool CreateFittingWidget(CSkinUIElementsHandler& handler, std::unique_ptr<GUI::ILightWidget> widget,
                         const IConstNamedAttributes& attributes, bool isMouseSensitive) {
    const CWidgetSize size{.size = widget->GetSize()};
    return handler.CreateWidget(std::move(widget), attributes, size, isMouseSensitive);
}

bool CreateSizedWidget(CSkinUIElementsHandler& handler, std::unique_ptr<GUI::ILightWidget> widget,
                       const IConstNamedAttributes& attributes, bool isMouseSensitive) {
    const CWidgetSize size = ReadWidgetSize(attributes);
    // The widget is resized here because `CreateWidget` uses the size only for the layout cell.
    widget->SetSize(size.size);
    return handler.CreateWidget(std::move(widget), attributes, size, isMouseSensitive);
}

}  // namespace Orvel::SkinEngine
