#pragma once

#include "core/Capture.h"
#include "core/CharString.h"
#include "graphics/GdiBitmap.h"
#include "graphics/GraphicsBase.h"
#include "gui/CustomWidget.h"
#include "platform/gdi/OpenGL.h"

#include <array>
#include <functional>
#include <memory>

namespace Orvel::GUI::OpenGL {

/// A widget whose picture is drawn with OpenGL. Without OpenGL it is black.
class COpenGLWidgetBase : public CCustomWidget {
public:
    bool CreateInWidget(IWidget& parent) override;

    // The names that the OpenGL implementation reports. They are "" until the widget is created.
    const char* GetVendor() const { return vendor_.GetString(); }
    const char* GetVersion() const { return version_.GetString(); }
    const char* GetRenderer() const { return renderer_.GetString(); }

protected:
    COpenGLWidgetBase() = default;

    /// Repaints the widget with a newly rendered picture.
    void InvalidateScene();
    bool HasContext() const { return context_ != nullptr; }

    // Called in this order for each new picture, with a current OpenGL context.
    virtual void OnResize(const Core::C2DSize& size) = 0;
    virtual void Render() = 0;

    Graphics::I2DGraphics* GetGraphics() const override { return &picture_; }
    void ProcessMessage(INativeEvent& event) override;

private:
    /// Stores the rendered picture, so that repainting the widget does not render the scene again.
    class CPicture : public Graphics::C2DGraphicsBase {
    public:
        explicit CPicture(COpenGLWidgetBase& widget) : widget_(widget) {}

        void Draw(Graphics::IDrawSurface& surface, const Graphics::ISimple2DRegion* area) override;
        bool HitTest(const Core::C2DPoint& /*point*/) const override { return true; }
        bool IsTransparent() const override { return false; }

        bool isStale = true;

    private:
        void Update();

        COpenGLWidgetBase& widget_;
        Graphics::CDIBBitmap bitmap_{{}, 32};
    };

    struct CDeleteContext {
        void operator()(HGLRC context) const { wglDeleteContext(context); }
    };

    /// Calls `draw` with a current OpenGL context. Returns false if there is none.
    template <class TDraw>
    bool DrawWithContext(const Core::C2DSize& size, TDraw draw) const;

    std::unique_ptr<Platform::CGLContext, CDeleteContext> context_;
    Core::CCharString vendor_;
    Core::CCharString version_;
    Core::CCharString renderer_;
    mutable CPicture picture_{*this};
};

/// One value for each axis.
using CVector3 = std::array<float, 3>;
/// In column-major order, like in OpenGL.
using CMatrix4 = std::array<float, 16>;

CMatrix4 MultiplyMatrices(const CMatrix4& a, const CMatrix4& b);
// Angles in radians.
CMatrix4 EulerRotationMatrix(const CVector3& angles);
CVector3 MatrixToEulerAngles(const CMatrix4& matrix);

/// Shows a 3D scene that the user can turn, move and zoom with the mouse.
class COpenGLWidget : public COpenGLWidgetBase {
public:
    COpenGLWidget() = default;

    // These setters, and those for rotation and scale, ignore infinity and NaN.
    void SetTranslationX(float x) { SetTranslation(0, x); }
    void SetTranslationY(float y) { SetTranslation(1, y); }
    void SetTranslationZ(float z) { SetTranslation(2, z); }
    float GetTranslationX() const { return translation_[0]; }
    float GetTranslationY() const { return translation_[1]; }
    float GetTranslationZ() const { return translation_[2]; }
    // In degrees.
    void SetRotationX(float degrees) { SetRotation(0, degrees); }
    void SetRotationY(float degrees) { SetRotation(1, degrees); }
    void SetRotationZ(float degrees) { SetRotation(2, degrees); }
    float GetRotationX() const { return GetRotation(0); }
    float GetRotationY() const { return GetRotation(1); }
    float GetRotationZ() const { return GetRotation(2); }
    void SetScaleX(float scale) { SetScale(0, scale); }
    void SetScaleY(float scale) { SetScale(1, scale); }
    void SetScaleZ(float scale) { SetScale(2, scale); }
    float GetScaleX() const { return scale_[0]; }
    float GetScaleY() const { return scale_[1]; }
    float GetScaleZ() const { return scale_[2]; }

    // The view that `ResetView` restores.
    void SetDefaultTranslation(const CVector3& translation) { defaultTranslation_ = translation; }
    void SetDefaultRotation(const CVector3& degrees);
    void ResetView();

    Core::IEventProvider& GetTranslationChangedEventProvider(int axis) {
        return translationChanged_[axis];
    }
    Core::IEventProvider& GetRotationChangedEventProvider(int axis) {
        return rotationChanged_[axis];
    }
    /// Is captured while the user changes the view with the mouse.
    Core::ICapture& GetViewpointCapture() { return capture_; }

protected:
    void OnResize(const Core::C2DSize& size) override;
    void Render() override;
    IMouseTarget& GetMouseTarget() override { return mouse_; }

    /// Draws the objects of the scene.
    virtual void DrawScene() = 0;

private:
    class CSceneMouseTarget : public CMouseTarget {
    public:
        explicit CSceneMouseTarget(COpenGLWidget& widget)
            : CMouseTarget(&widget.CWidget::GetMouseTarget()), widget_(widget) {}

        void OnLeftButtonDown(const IMouseEvent& event) override;
        void OnLeftButtonUp(const IMouseEvent& event) override;
        void OnRightButtonDown(const IMouseEvent& event) override;
        void OnMouseDrag(const IMouseEvent& event) override;
        void OnMouseWheel(const IMouseWheelEvent& event) override;

    private:
        /// Runs a short change as its own gesture, or as part of the current drag.
        void Make(const std::function<void()>& change);

        COpenGLWidget& widget_;
        bool dragging_ = false;
        Core::C2DPoint last_;
    };

    using CAxisEvents = std::array<Core::CEventProvider, 3>;

    void NotifyChanged(CAxisEvents& changed);
    void SetTranslation(int axis, float value);
    void SetRotation(int axis, float degrees);
    float GetRotation(int axis) const;
    void SetScale(int axis, float scale);

    void Drag(const Core::C2DPoint& from, const Core::C2DPoint& to, bool moves);
    /// Turns the scene as if the pointer dragged the surface of a ball around it.
    void Turn(const Core::C2DPoint& from, const Core::C2DPoint& to);
    CVector3 MapToSphere(const Core::C2DPoint& point) const;

    CVector3 translation_{};
    CVector3 defaultTranslation_{};
    CVector3 scale_{1, 1, 1};
    CVector3 rotation_{};  // in radians
    CVector3 defaultRotation_{};
    CAxisEvents translationChanged_;
    CAxisEvents rotationChanged_;
    Core::CCapture capture_;
    CSceneMouseTarget mouse_{*this};
};

}  // namespace Orvel::GUI::OpenGL
