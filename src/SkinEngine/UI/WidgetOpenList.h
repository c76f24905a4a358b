#pragma once

#include "gui/interfaces/LightWidget.h"

#include <list>

namespace Orvel::SkinEngine {

/// The parents for new widgets. A widget is created in the light parent if there is one, otherwise
/// in the native one. Either may be null.
struct CWidgetParents {
    GUI::IWidget* native = nullptr;
    GUI::ILightWidget* light = nullptr;
    /// The parent for tooltips if `light` is the background of the skin. With a tooltip, the
    /// background itself would react to the mouse, and right clicks would no longer open the menu.
    GUI::IWidget* background = nullptr;
    /// For the items of a collection, the part of `light` that contains their light widgets.
    GUI::ILightWidget* layer = nullptr;

    /// Adds a widget to `light`, which must not be null.
    void AddLightWidget(GUI::ILightWidget& widget) const {
        (layer ? layer : light)->AddChild(&widget, Core::kBorrowed);
    }

    bool operator==(const CWidgetParents&) const = default;
};

/// The native widgets whose windows are still to be created, in this order.
class CWidgetOpenList {
public:
    /// The new window is placed above that of `sibling`. If this is null or has another parent, the
    /// new window is placed below all its siblings. Widgets without parents are ignored.
    void Add(GUI::ICreatableWidget& widget, const CWidgetParents& parents, GUI::IWidget* sibling);
    /// Call this before the widget is destroyed.
    void Remove(const GUI::IWidget& widget);
    void Clear() { entries_.clear(); }

    /// Creates all windows. Meanwhile, widgets may add and remove others.
    void Run();

private:
    struct CEntry {
        GUI::ICreatableWidget* widget;
        CWidgetParents parents;
        GUI::IWidget* sibling;
    };

    std::list<CEntry> entries_;
};

}  // namespace Orvel::SkinEngine
