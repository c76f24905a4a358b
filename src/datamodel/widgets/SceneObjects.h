#pragma once

#include "datamodel/controls/SurfaceViewer.h"
#include "datamodel/widgets/GridGraphics.h"
#include "datamodel/widgets/XYCurvesGraphics.h"
#include "graphics/HSVColor.h"
#include "gui/Object3D.h"

namespace Orvel::DataModel::GUIWidgets {

// What stands in a view of three dimensions. Each axis runs from 0 to 1 where its whole range
// shows.

/// A line whose x and y are the values of two curves, and whose z is where they are read. A curtain
/// hangs from it to the place of the curves' defaults.
class C3DXYZCurves : public GUI::OpenGL::C3DObjectBase {
public:
    C3DXYZCurves(IConstCaptureCurve& x, IConstCaptureCurve& y);

    CXYCurves& GetControl() { return curves_; }
    void SetColor(const Graphics::CColor& color) { Set(color_, color); }
    /// Any number is kept, and 65536 points are drawn at the most.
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

/// Three planes of lines at the steps of three axes, which meet at the axes' defaults.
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

/// A surface that is as high as its value, and coloured by it.
class C3DColorSurface : public GUI::OpenGL::C3DObjectBase {
public:
    enum E3DDrawStyle { kPoints, kWireframe, kSolid };

    explicit C3DColorSurface(IConstCaptureSurface& surface);

    Controls::CSurfaceViewer& GetControl() { return viewer_; }
    void SetLowColor(const Graphics::CColor& color);
    void SetHighColor(const Graphics::CColor& color);
    /// Any other number is solid.
    void SetDrawStyle(int style) { Set(drawStyle_, style); }
    int GetDrawStyle() const { return drawStyle_; }

protected:
    void DrawContent() override;

private:
    struct CVertex;

    Controls::CSurfaceViewer viewer_;
    Graphics::CHSVColorScale colors_;
    int drawStyle_ = kSolid;
    Core::TListener<C3DColorSurface> viewerChanged_;
};

}  // namespace Orvel::DataModel::GUIWidgets
