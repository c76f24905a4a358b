/*
 * Turns the place of the pointer into two parameter positions, on entering and on each move,
 * before the event goes on to the next target. A point outside the area changes neither.
 */
#include "datamodel/widgets/MouseCoordinates.h"

namespace Orvel::DataModel::GUIWidgets {

void CMouseCoordinatesMouseControl::Follow(const Core::C2DPoint& point) {
    const Core::C2DSize size = area_.GetSize();
    const bool isInside = point.GetX() >= 0 && point.GetX() < size.GetWidth() &&
                          point.GetY() >= 0 && point.GetY() < size.GetHeight();
    // Dividing by the last index lets the last pixel reach exactly 1: with a width of 101, column
    // 25 gives 0.25. An area one pixel wide has no range, so x stays as it is.
    const double lastColumn = size.GetWidth() - 1;
    const double lastRow = size.GetHeight() - 1;
    alive_.WhileAlive(
        [&] {
            if (isInside && lastColumn > 0.0) x_.SetPosition(point.GetX() / lastColumn);
        },
        [&] {
            if (isInside && lastRow > 0.0) y_.SetPosition((lastRow - point.GetY()) / lastRow);
        });
}

void CMouseCoordinatesMouseControl::OnMouseEnter(const GUI::IMouseEvent& event) {
    alive_.WhileAlive([&] { Follow(event.GetPosition()); },
                      [&] { CMouseTarget::OnMouseEnter(event); });
}

void CMouseCoordinatesMouseControl::OnMouseMove(const GUI::IMouseEvent& event) {
    alive_.WhileAlive([&] { Follow(event.GetPosition()); },
                      [&] { CMouseTarget::OnMouseMove(event); });
}

}  // namespace Orvel::DataModel::GUIWidgets
