/*
 * Renders a 3D scene into a bitmap in memory and paints the widget from that bitmap. A change of
 * the view calls `InvalidateScene`, which marks the picture as stale and asks for a repaint; the
 * next painting then makes the context current, sets up the projection, draws the scene and reads
 * the pixels back. The view consists of a translation, a rotation in radians and a scale. Dragging
 * with the mouse turns the scene like a ball or shifts it in the plane of the widget, and
 * listeners hear of new values after they are stored.
 */
#include "gui/OpenGLWidget.h"

#include "core/Change.h"
#include "graphics/DrawSurface.h"
#include "graphics/Pixels32.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace Orvel::GUI::OpenGL {

using Core::C2DPoint;
using Core::C2DSize;

namespace {

constexpr double kRadiansPerDegree = std::numbers::pi / 180.0;
constexpr float kViewAngle = 45.0f;  // from the top to the bottom of the widget, in degrees
// A vector that is not longer than this counts as having no direction.
constexpr float kShortest = 4.37114e-05f;
// A picture of 4096 x 4096 pixels just fits and takes 64 MiB, at 4 bytes for each pixel.
constexpr int kMaxPixels = 1 << 24;

CVector3 Cross(const CVector3& a, const CVector3& b) {
    return {a[1] * b[2] - a[2] * b[1], a[2] * b[0] - a[0] * b[2], a[0] * b[1] - a[1] * b[0]};
}

float GetLength(const CVector3& vector) { return std::hypot(vector[0], vector[1], vector[2]); }

/// A vector that is too short becomes 0.
CVector3 Normalize(const CVector3& vector) {
    const float length = GetLength(vector);
    // Written with `!` so that a NaN length gives 0 too.
    if (!(length > kShortest)) return {};
    return {vector[0] / length, vector[1] / length, vector[2] / length};
}

/// `axis` must have length 1.
CMatrix4 MakeRotation(double angle, const CVector3& axis) {
    const auto sine = static_cast<float>(std::sin(angle));
    const auto cosine = static_cast<float>(std::cos(angle));
    const auto [x, y, z] = axis;
    const float rest = 1 - cosine;
    // The first four values are the first column. A quarter turn about z makes them 0, 1, 0, 0, so
    // the x axis turns to y.
    return {x * x * rest + cosine,
            y * x * rest + z * sine,
            x * z * rest - y * sine,
            0,
            x * y * rest - z * sine,
            y * y * rest + cosine,
            y * z * rest + x * sine,
            0,
            x * z * rest + y * sine,
            y * z * rest - x * sine,
            z * z * rest + cosine,
            0,
            0,
            0,
            0,
            1};
}

}  // namespace

// Vectors are columns, so the product applies `b` first and then `a`.
CMatrix4 MultiplyMatrices(const CMatrix4& a, const CMatrix4& b) {
    CMatrix4 product{};
    for (int column = 0; column < 4; ++column) {
        for (int row = 0; row < 4; ++row) {
            for (int k = 0; k < 4; ++k) {
                product[4 * column + row] += a[4 * k + row] * b[4 * column + k];
            }
        }
    }
    return product;
}

CMatrix4 EulerRotationMatrix(const CVector3& angles) {
    const auto sine = [&](int axis) { return std::sin(angles[axis]); };
    const auto cosine = [&](int axis) { return std::cos(angles[axis]); };
    // These matrices turn the opposite way from `MakeRotation`: a z angle of 90 degrees takes the
    // x axis to -y. `MatrixToEulerAngles` relies on these signs and on the order of the product,
    // so both functions must change together.
    const CMatrix4 x{1, 0, 0, 0, 0, cosine(0), -sine(0), 0, 0, sine(0), cosine(0), 0, 0, 0, 0, 1};
    const CMatrix4 y{cosine(1), 0, sine(1), 0, 0, 1, 0, 0, -sine(1), 0, cosine(1), 0, 0, 0, 0, 1};
    const CMatrix4 z{cosine(2), -sine(2), 0, 0, sine(2), cosine(2), 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};
    return MultiplyMatrices(MultiplyMatrices(x, y), z);
}

CVector3 MatrixToEulerAngles(const CMatrix4& matrix) {
    // Because of rounding, the value may be slightly out of range.
    const float sine = std::clamp(matrix[8], -1.0f, 1.0f);
    // With y at 90 or -90 degrees, x and z turn about the same line, and only x - z or x + z can
    // be found. All of it goes to x: angles of 50, 90 and 20 degrees come back as 30, 90 and 0.
    if (std::abs(sine) == 1.0f) {
        return {std::atan2(-matrix[6], matrix[5]), -sine * std::numbers::pi_v<float> / 2, 0};
    }
    return {std::atan2(matrix[9], matrix[10]), -std::asin(sine), std::atan2(matrix[4], matrix[0])};
}

// The picture.

void COpenGLWidgetBase::CPicture::Update() {
    const C2DSize size = GetSize();
    // Multiplied in 64 bits, as 65536 x 65536 would overflow an int.
    const bool isTooLarge = 1LL * size.GetWidth() * size.GetHeight() > kMaxPixels;
    bitmap_.SetSize(isTooLarge || size.IsEmpty() ? C2DSize() : size);
    const std::span<DWORD> pixels = Graphics::GetPixels32(bitmap_.GetHandle());
    if (pixels.empty()) return;
    // Without a context nothing else draws into the pixels, and the picture stays black.
    std::ranges::fill(pixels, 0);
    widget_.DrawWithContext(size, [&] {
        widget_.OnResize(size);
        widget_.Render();
        wglReadPicture(widget_.context_.get(), pixels.data());
    });
    // The background is cleared with alpha 0 and blending changes alpha too, so the pixels are
    // made opaque at the end.
    for (DWORD& pixel : pixels) pixel |= 0xFF000000;
}

void COpenGLWidgetBase::CPicture::Draw(Graphics::IDrawSurface& surface,
                                       const Graphics::ISimple2DRegion* area) {
    // The flag is cleared before `Update`, so a call of `InvalidateScene` during rendering still
    // leads to another picture.
    if (std::exchange(isStale, false) || (bitmap_.GetSize() != GetSize())) Update();
    const Core::C2DRectangle part = GetPaintRectangle(area);
    surface.SetBackgroundColor({0, 0, 0});
    // The sizes still differ after `Update` if the widget has too many pixels for a picture.
    if (bitmap_.GetSize() != GetSize()) return surface.FillRectangle(part);
    surface.DrawBitmap(bitmap_, part.GetPosition(), part.GetPosition(), part.GetSize());
}

template <class TDraw>
bool COpenGLWidgetBase::DrawWithContext(const C2DSize& size, TDraw draw) const {
    if (!context_ || !wglMakeCurrent(context_.get(), size.GetWidth(), size.GetHeight())) {
        return false;
    }
    draw();
    wglReleaseCurrent(context_.get());
    return true;
}

bool COpenGLWidgetBase::CreateInWidget(IWidget& parent) {
    if (!CCustomWidget::CreateInWidget(parent)) return false;
    context_.reset(wglCreateContext());
    // The names can be read only while a context is current, so one pixel is enough here. If there
    // is no context, the names stay empty and the widget is created all the same.
    DrawWithContext({1, 1}, [this] {
        const auto getText = [](GLenum name) {
            return reinterpret_cast<const char*>(glGetString(name));
        };
        vendor_ = getText(GL_VENDOR);
        version_ = getText(GL_VERSION);
        renderer_ = getText(GL_RENDERER);
    });
    InvalidateScene();
    return true;
}

void COpenGLWidgetBase::ProcessMessage(INativeEvent& event) {
    // From here on `HasContext` is false, so dragging has no effect and a new picture is black.
    if (event.GetMessage() == WM_DESTROY) context_.reset();
    CCustomWidget::ProcessMessage(event);
}

void COpenGLWidgetBase::InvalidateScene() {
    picture_.isStale = true;
    Invalidate();
}

// The camera.

void COpenGLWidget::SetTranslation(int axis, float value) {
    // Infinity and NaN are stopped before they can be stored. Listeners come last, when the value
    // is in place and the scene is already stale.
    if (!std::isfinite(value) || !Core::Change(translation_[axis], value)) return;
    InvalidateScene();
    translationChanged_[axis].Notify();
}

void COpenGLWidget::SetRotation(int axis, float degrees) {
    const auto radians = static_cast<float>(degrees * kRadiansPerDegree);
    if (!std::isfinite(radians) || !Core::Change(rotation_[axis], radians)) return;
    InvalidateScene();
    rotationChanged_[axis].Notify();
}

float COpenGLWidget::GetRotation(int axis) const {
    return static_cast<float>(rotation_[axis] / kRadiansPerDegree);
}

void COpenGLWidget::SetScale(int axis, float scale) {
    if (std::isfinite(scale) && Core::Change(scale_[axis], scale)) InvalidateScene();
}

void COpenGLWidget::SetDefaultRotation(const CVector3& degrees) {
    for (int axis = 0; axis < 3; ++axis) {
        defaultRotation_[axis] = static_cast<float>(degrees[axis] * kRadiansPerDegree);
    }
}

void COpenGLWidget::NotifyChanged(CAxisEvents& changed) {
    WhileAlive([&] { changed[0].Notify(); }, [&] { changed[1].Notify(); },
               [&] { changed[2].Notify(); });
}

void COpenGLWidget::ResetView() {
    // Both vectors are restored before the first listener runs, so no listener sees half of the
    // old view. The scale is kept.
    rotation_ = defaultRotation_;
    translation_ = defaultTranslation_;
    InvalidateScene();
    WhileAlive([&] { NotifyChanged(translationChanged_); },
               [&] { NotifyChanged(rotationChanged_); });
}

void COpenGLWidget::OnResize(const C2DSize& size) {
    glViewport(0, 0, size.GetWidth(), size.GetHeight());
    glMatrixMode(GL_PROJECTION);
    glLoadIdentity();
    // The height is at least 1 here to avoid a division by 0. Only what lies between 0.1 and 100
    // units in front of the camera is visible.
    gluPerspective(kViewAngle, 1.0 * size.GetWidth() / std::max(size.GetHeight(), 1), 0.1f, 100.0);
    glHint(GL_PERSPECTIVE_CORRECTION_HINT, GL_NICEST);
    glMatrixMode(GL_MODELVIEW);
    glLoadIdentity();
    glClearDepth(1.0);
    glClearColor(0, 0, 0, 0);
    glDepthFunc(GL_LEQUAL);
    glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
    glShadeModel(GL_SMOOTH);
    glPolygonMode(GL_FRONT_AND_BACK, GL_FILL);
    for (const GLenum feature : {GL_DEPTH_TEST, GL_BLEND, GL_LINE_SMOOTH, GL_POINT_SMOOTH,
                                 GL_POLYGON_SMOOTH, GL_MULTISAMPLE}) {
        glEnable(feature);
    }
    for (const GLenum hint : {GL_LINE_SMOOTH_HINT, GL_POLYGON_SMOOTH_HINT, GL_POINT_SMOOTH_HINT}) {
        glHint(hint, GL_NICEST);
    }
}

void COpenGLWidget::Render() {
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    glMatrixMode(GL_MODELVIEW);
    glPushMatrix();
    glLoadIdentity();
    // OpenGL applies these to a point in reverse order: scale, rotation, translation. The
    // translation thus stays parallel to the edges of the widget however the scene is turned,
    // which `Drag` and `MapToSphere` rely on.
    glTranslatef(translation_[0], translation_[1], translation_[2]);
    glMultMatrixf(EulerRotationMatrix(rotation_).data());
    glScalef(scale_[0], scale_[1], scale_[2]);
    DrawScene();
    glPopMatrix();
}

// The mouse.

void COpenGLWidget::Drag(const C2DPoint& from, const C2DPoint& to, bool moves) {
    const C2DSize size = GetSize();
    // `MapToSphere` divides by the width and the height minus 1.
    if (!HasContext() || size.GetWidth() <= 1 || size.GetHeight() <= 1) return;
    if (!moves) return Turn(from, to);
    // The length of a pixel in the scene, so that the scene moves exactly with the pointer.
    const double pixel = 2.0 * std::tan(kViewAngle / 2 * kRadiansPerDegree) *
                         std::abs(translation_[2]) / size.GetHeight();
    // At a height of 600 and a z translation of -5, a pixel is about 0.0069 long, so 100 pixels
    // move the scene by 0.69. Widget y grows downwards and scene y upwards, hence the minus below.
    const C2DPoint offset = to - from;
    WhileAlive(
        [&] { SetTranslationX(static_cast<float>(translation_[0] + offset.GetX() * pixel)); },
        [&] { SetTranslationY(static_cast<float>(translation_[1] - offset.GetY() * pixel)); });
}

CVector3 COpenGLWidget::MapToSphere(const C2DPoint& point) const {
    const double width = GetSize().GetWidth();
    const double height = GetSize().GetHeight();
    // `middleX` and `middleY` are the centre of the scene in the widget, in pixels.
    const double distance = translation_[2] == 0.0f ? 1.0 : -translation_[2];
    const double reach = distance * std::tan(kViewAngle / 2 * kRadiansPerDegree);
    // `reach` is half the visible height at the distance of the scene. In a widget of 800 x 600,
    // an x translation equal to `reach` gives (0.75 + 1) / 2 * 800 = 700, which is 300 pixels
    // right of the middle.
    const double middleX = (translation_[0] / reach * height / width + 1) / 2 * width;
    const double middleY = height - (translation_[1] / reach + 1) / 2 * height;
    const auto x = static_cast<float>((point.GetX() - middleX) * 2 / (width - 1));
    const auto y = static_cast<float>((point.GetY() - middleY) * -2 / (height - 1));
    // Inside the unit circle z lifts the point onto the ball: x = 0.6 and y = 0 give z = 0.8.
    // Outside it z is 0, and the point is pulled back to the rim.
    return Normalize({x, y, std::sqrt(std::max(1 - x * x - y * y, 0.0f))});
}

void COpenGLWidget::Turn(const C2DPoint& from, const C2DPoint& to) {
    const CVector3 start = MapToSphere(from);
    const CVector3 end = MapToSphere(to);
    const CVector3 axis = Cross(start, end);
    // The cross product vanishes if both points have the same or opposite directions, and then
    // there is no axis to turn about.
    if (!(GetLength(axis) > kShortest)) return;
    const float cosine = start[0] * end[0] + start[1] * end[1] + start[2] * end[2];
    // The new turn stands on the left, so it comes after the old rotation and follows the axes of
    // the widget, not those of the turned scene. The clamp keeps rounding errors from making
    // `acos` return NaN.
    rotation_ = MatrixToEulerAngles(
        MultiplyMatrices(MakeRotation(std::acos(std::clamp(cosine, -1.0f, 1.0f)), Normalize(axis)),
                         EulerRotationMatrix(rotation_)));
    InvalidateScene();
    NotifyChanged(rotationChanged_);
}

void COpenGLWidget::CSceneMouseTarget::Make(const std::function<void()>& change) {
    widget_.WhileAlive([&] { widget_.capture_.BeginCapture(); }, [&] { change(); },
                       [&] {
                           // During a drag the capture must outlast this change; `OnLeftButtonUp`
                           // ends it.
                           if (!dragging_) widget_.capture_.EndCapture();
                       });
}

void COpenGLWidget::CSceneMouseTarget::OnLeftButtonDown(const IMouseEvent& event) {
    last_ = event.GetPosition();
    dragging_ = true;
    widget_.capture_.BeginCapture();
}

void COpenGLWidget::CSceneMouseTarget::OnLeftButtonUp(const IMouseEvent&) {
    dragging_ = false;
    widget_.capture_.EndCapture();
}

void COpenGLWidget::CSceneMouseTarget::OnRightButtonDown(const IMouseEvent&) {
    Make([this] { widget_.ResetView(); });
}

void COpenGLWidget::CSceneMouseTarget::OnMouseWheel(const IMouseWheelEvent& event) {
    const float step = event.IsModifierPressed(EModifierKey::kShift) ? 0.03f : 0.3f;
    // A positive delta moves the scene away: from -5, a delta of 1 leads to -5.3, or to -5.03 with
    // Shift. The limits hold for the wheel only, not for `SetTranslationZ`.
    const float z = widget_.GetTranslationZ() - static_cast<float>(event.GetWheelDelta()) * step;
    Make([&] { widget_.SetTranslationZ(std::clamp(z, -10.0f, 0.0f)); });
}

void COpenGLWidget::CSceneMouseTarget::OnMouseDrag(const IMouseEvent& event) {
    if (!dragging_) return;
    const bool areBothDown =
        event.IsButtonDown(IMouseEvent::kLeft) && event.IsButtonDown(IMouseEvent::kRight);
    // Each event covers just the step since the last one, so the user can switch between turning
    // and moving during a drag without a jump.
    const C2DPoint from = std::exchange(last_, event.GetPosition());
    widget_.Drag(from, last_, areBothDown || event.IsModifierPressed(EModifierKey::kControl));
}

}  // namespace Orvel::GUI::OpenGL
