#pragma once

#include "datamodel/controls/SurfaceViewer.h"
#include "datamodel/widgets/GridGraphics.h"
#include "datamodel/widgets/XYCurvesGraphics.h"
#include "graphics/HSVColor.h"
#include "gui/Object3D.h"

#include <array>
#include <vector>

namespace Orvel::DataModel::GUIWidgets {

// The objects in a three-dimensional view. Unless an axis is zoomed, its range is at the
// coordinates [0, 1].

/// A line in space. Its x and y are the values of two curves, and its z is the position at which
/// the curves are read. A curtain connects the line with the curves' default values.
class C3DXYZCurves : public GUI::OpenGL::C3DObjectBase {
public:
    C3DXYZCurves(IConstCaptureCurve& x, IConstCaptureCurve& y);

    CXYCurves& GetControl() { return curves_; }
    void SetColor(const Graphics::CColor& color) { Set(color_, color); }
    /// Any number is stored, but at most 65536 points are drawn.
    void SetPositionsCount(int count) { Set(positionsCount_, count); }
    int GetPositionsCount() const { return positionsCount_; }

protected:
    void DrawContent() override;

private:
    std::vector<GUI::OpenGL::CVector3> GetPoints() const;

    CXYCurves curves_;
    Graphics::CColor color_;
    int positionsCount_ = 1024;
    Core::TListener<C3DXYZCurves> xChanged_;
    Core::TListener<C3DXYZCurves> yChanged_;
};

/// A grid of three planes, with lines at the steps of three axes. The planes meet at the default
/// values of the axes.
class C3DGrid : public GUI::OpenGL::C3DObjectBase {
public:
    C3DGrid(const Objects::IConstParamInfo& x, const Objects::IConstParamInfo& y,
            const Objects::IConstParamInfo& z);

    Controls::CParamViewerConfig& GetAxis(int axis) { return axes_[axis].config; }

protected:
    void DrawContent() override;

private:
    struct CAxis {
        CAxis(C3DGrid& grid, const Objects::IConstParamInfo& info)
            : config(info),
              changed(config.GetChangedEventProvider(), &grid, &C3DGrid::NotifyIfShown) {}

        Controls::CParamViewerConfig config;
        Core::TListener<C3DGrid> changed;
    };

    std::array<CAxis, 3> axes_;
};

/// A surface whose height and colour show its value.
class C3DColorSurface : public GUI::OpenGL::C3DObjectBase {
public:
    enum E3DDrawStyle { kPoints, kWireframe, kSolid };

    explicit C3DColorSurface(IConstCaptureSurface& surface);

    Controls::CSurfaceViewer& GetControl() { return viewer_; }
    void SetLowColor(const Graphics::CColor& color);
    void SetHighColor(const Graphics::CColor& color);
    /// Unknown numbers count as `kSolid`.
    void SetDrawStyle(int style) { Set(drawStyle_, style); }
    int GetDrawStyle() const { return drawStyle_; }

protected:
    void DrawContent() override;

private:
    struct CVertex;

    CVertex MakeVertex(double x, double y) const;
    /// Draws nothing if a corner has no value.
    static void DrawQuad(const std::array<const CVertex*, 4>& corners);

    Controls::CSurfaceViewer viewer_;
    Graphics::CHSVColorScale colors_;
    int drawStyle_ = kSolid;
    Core::TListener<C3DColorSurface> viewerChanged_;
};

}  // namespace Orvel::DataModel::GUIWidgets
