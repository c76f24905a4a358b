#pragma once

#include "gui/interfaces/LightWidget.h"

#include <list>

namespace Orvel::SkinEngine {

/// Where a widget goes; light widgets go into the light parent if there is one. Either may be null.
struct CWidgetParents {
    GUI::IWidget* native = nullptr;
    GUI::ILightWidget* light = nullptr;

    bool operator==(const CWidgetParents&) const = default;
};

/// The native widgets whose windows are still to be made, in their order.
class CWidgetOpenList {
public:
    /// The new window lies above that of the sibling, which may be null. Nothing comes of a widget
    /// without parents.
    void Add(GUI::ICreatableWidget& widget, const CWidgetParents& parents, GUI::IWidget* sibling);
    /// The widget is about to go.
    void Remove(const GUI::IWidget& widget);
    void Clear() { entries_.clear(); }

    /// Opens them all. Each may add and remove others.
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
