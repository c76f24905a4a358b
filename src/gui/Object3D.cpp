/*
 * Draws a tree of scene objects, each moved relative to its parent, and keeps a child's owner,
 * parent pointer and change listener in step as it joins or leaves the tree.
 */
#include "gui/Object3D.h"

#include <algorithm>
#include <utility>

namespace Orvel::GUI::OpenGL {

void C3DObjectBase::Draw() {
    glPushMatrix();
    glTranslatef(position_[0], position_[1], position_[2]);
    DrawContent();
    for (const auto& child : children_) {
        if (child->object->IsShown()) child->object->Draw();
    }
    glPopMatrix();
}

void C3DObjectBase::AddChild(std::unique_ptr<I3DObject> child) {
    child->SetParent(this);
    // The reference is taken before `child` is moved into the new entry.
    Core::IEventProvider& changed = child->GetChangeEventProvider();
    children_.emplace_back(
        new CChild{std::move(child), {changed, this, &C3DObjectBase::NotifyIfShown}});
    changed_.Notify();
}

std::unique_ptr<I3DObject> C3DObjectBase::RemoveChild(const I3DObject& child) {
    const auto found =
        std::ranges::find(children_, &child, [](const auto& entry) { return entry->object.get(); });
    if (found == children_.end()) return nullptr;
    std::unique_ptr<I3DObject> object;
    {
        // The listener ends with this block, while the object it listens to still exists.
        const std::unique_ptr<CChild> entry = std::move(*found);
        children_.erase(found);
        object = std::move(entry->object);
    }
    object->SetParent(nullptr);
    changed_.Notify();
    return object;
}

}  // namespace Orvel::GUI::OpenGL
