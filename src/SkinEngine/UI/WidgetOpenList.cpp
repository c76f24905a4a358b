#include "SkinEngine/UI/WidgetOpenList.h"

#include "gui/WindowFunctions.h"

#include <algorithm>

namespace Orvel::SkinEngine {

void CWidgetOpenList::Add(GUI::ICreatableWidget& widget, const CWidgetParents& parents,
                          GUI::IWidget* sibling) {
    if (parents.light || parents.native) entries_.push_back({&widget, parents, sibling});
}

void CWidgetOpenList::Remove(const GUI::IWidget& widget) {
    const auto isWidget = [&](const CEntry& entry) { return entry.widget == &widget; };
    const auto removed = std::ranges::find_if(entries_, isWidget);
    // Widgets that were to be placed above the removed one are now placed above its sibling.
    GUI::IWidget* const below = removed == entries_.end() ? nullptr : removed->sibling;
    for (CEntry& entry : entries_) {
        if (entry.sibling == &widget) entry.sibling = below;
    }
    std::erase_if(entries_, isWidget);
}

void CWidgetOpenList::Run() {
    while (!entries_.empty()) {
        const CEntry entry = entries_.front();
        entries_.pop_front();
        if (entry.parents.light) {
            entry.widget->CreateInLightWidget(*entry.parents.light);
        } else {
            entry.widget->CreateInWidget(*entry.parents.native);
        }
        if (!GUI::IsChildWindow(entry.widget->GetHandle())) continue;
        if (entry.sibling && entry.sibling->GetParentWidget() == entry.widget->GetParentWidget()) {
            entry.widget->PlaceAbove(*entry.sibling);
        } else {
            GUI::PlaceBelow(entry.widget->GetHandle(), HWND_BOTTOM);
            entry.widget->Invalidate();  // repaints transparent siblings in front, too
        }
    }
}

}  // namespace Orvel::SkinEngine
