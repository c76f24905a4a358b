#pragma once

#include "core/Listener.h"
#include "gui/OpenGLWidget.h"

#include <memory>
#include <vector>

namespace Orvel::GUI::OpenGL {

/// An object in a 3D scene. The positions of its children are relative to its own.
class I3DObject {
public:
    virtual ~I3DObject() = default;

    virtual void Show(bool shown) = 0;
    virtual bool IsShown() const = 0;
    virtual void SetOpacity(float opacity) = 0;
    virtual float GetOpacity() const = 0;
    virtual void SetPosition(const CVector3& position) = 0;

    /// Needs a current OpenGL context. Callers check `IsShown` first.
    virtual void Draw() = 0;

    virtual void AddChild(std::unique_ptr<I3DObject> child) = 0;
    /// Returns null if `child` is not a child of this object.
    virtual std::unique_ptr<I3DObject> RemoveChild(const I3DObject& child) = 0;
    /// Returns null for the root.
    virtual I3DObject* GetParent() const = 0;
    /// Only for the parent's `AddChild` and `RemoveChild`.
    virtual void SetParent(I3DObject* parent) = 0;

    /// Fires when the appearance of the object or of its children changes.
    virtual Core::IEventProvider& GetChangeEventProvider() = 0;
};

class C3DObjectBase : public virtual I3DObject {
public:
    C3DObjectBase() = default;
    C3DObjectBase(const C3DObjectBase&) = delete;
    C3DObjectBase& operator=(const C3DObjectBase&) = delete;

    void Show(bool shown) override {
        if (Core::Change(shown_, shown)) changed_.Notify();
    }
    bool IsShown() const override { return shown_; }
    void SetOpacity(float opacity) override { Set(opacity_, opacity); }
    float GetOpacity() const override { return opacity_; }
    void SetPosition(const CVector3& position) override {
        position_ = position;
        changed_.Notify();
    }

    void Draw() override;

    void AddChild(std::unique_ptr<I3DObject> child) override;
    std::unique_ptr<I3DObject> RemoveChild(const I3DObject& child) override;
    I3DObject* GetParent() const override { return parent_; }
    void SetParent(I3DObject* parent) override { parent_ = parent; }
    Core::IEventProvider& GetChangeEventProvider() override { return changed_; }

protected:
    virtual void DrawContent() = 0;

    /// A change in a hidden object needs no repainting.
    void NotifyIfShown() {
        if (shown_) changed_.Notify();
    }
    template <class T>
    void Set(T& setting, const T& value) {
        if (Core::Change(setting, value)) NotifyIfShown();
    }

private:
    struct CChild {
        std::unique_ptr<I3DObject> object;
        Core::TListener<C3DObjectBase> changed;
    };

    bool shown_ = true;
    float opacity_ = 1;
    CVector3 position_{};
    I3DObject* parent_ = nullptr;
    Core::CEventProvider changed_;
    std::vector<std::unique_ptr<CChild>> children_;
};

/// Has children, but draws nothing itself.
class C3DCompositeObject : public C3DObjectBase {
protected:
    void DrawContent() override {}
};

/// A widget that shows a 3D scene.
class CGUI3DObjectViewer : public COpenGLWidget {
public:
    I3DObject& GetRoot() { return root_; }

protected:
    void DrawScene() override {
        if (root_.IsShown()) root_.Draw();
    }

private:
    C3DCompositeObject root_;
    Core::TListener<CGUI3DObjectViewer> rootChanged_{root_.GetChangeEventProvider(), this,
                                                     &CGUI3DObjectViewer::InvalidateScene};
};

}  // namespace Orvel::GUI::OpenGL
