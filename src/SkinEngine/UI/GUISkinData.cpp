#include "SkinEngine/UI/GUISkinData.h"

#include <utility>

namespace Orvel::SkinEngine {

void CGUISkinData::Clear() {
    captureSources_.clear();
    captures_ = 0;
    Disconnect();
    model_.ClearAll();
    // The order matters: cells refer to their widgets, and native widgets to the light ones that
    // they host.
    layoutCells_.clear();
    widgets_.clear();
    lightWidgets_.clear();
    removedSceneObjects_.clear();
    fonts_.clear();
}

void CGUISkinData::Disconnect() {
    // Deactivate the layout first, or the removal of each cell would lay out the others again.
    for (const auto& cell : layoutCells_) cell->SetLayoutActive(false);
    model_.DisconnectAll();
    for (const auto& cell : layoutCells_) cell->Detach();
    for (Layout::ITableLayoutRow* const row : std::exchange(tableRows_, {})) row->Remove();
    for (const auto& widget : lightWidgets_) widget->SetParent(nullptr, Core::kBorrowed);
    for (const auto& widget : widgets_) widget->Show(false);
    for (GUI::OpenGL::I3DObject* const object : std::exchange(sceneObjects_, {})) {
        removedSceneObjects_.push_back(object->GetParent()->RemoveChild(*object));
    }
    for (const auto& connection : std::exchange(connections_, {})) connection->Execute();
}

void CGUISkinData::RemoveCaptureSource(Core::IConstCapture& source) {
    const auto [first, end] = captureSources_.equal_range(&source);
    for (auto entry = first; entry != end; ++entry) entry->second->OnEnd();
    captureSources_.erase(&source);
}

void CGUISkinData::BeginCapture() {
    if (++captures_ == 1) captureBegun_.Notify();
}

void CGUISkinData::EndCapture() {
    if (captures_ > 0 && --captures_ == 0) captureEnded_.Notify();
}

}  // namespace Orvel::SkinEngine
