/*
 * Draws three kinds of scene object with immediate-mode OpenGL: a curve in space with a curtain, a
 * grid, and a coloured surface. Each DrawContent reads its viewers anew, turns positions into
 * vertices with ToCoordinate and emits them between glBegin and glEnd, so no geometry is kept from
 * one drawing to the next. A missing value travels on as a NaN coordinate, and the curve and the
 * surface leave out the segments or quads that touch it. Changes of the viewers reach
 * NotifyIfShown through listeners. A GL context must be current while DrawContent runs.
 */
#include "datamodel/widgets/SceneObjects.h"

#include "datamodel/widgets/AxisSteps.h"

#include <algorithm>
#include <cmath>
#include <new>

namespace Orvel::DataModel::GUIWidgets {

using Controls::IParamViewerConfig;
using GUI::OpenGL::CVector3;

namespace {

/// Limits a position, since formulas may return any number. NaN stays, and is not drawn.
float ToCoordinate(double position) {
    return static_cast<float>(std::isnan(position) ? position
                                                   : std::clamp(position, -1000.0, 1000.0));
}

// One NaN coordinate is enough to rule out the whole point.
bool IsPoint(const CVector3& point) {
    return !std::isnan(point[0]) && !std::isnan(point[1]) && !std::isnan(point[2]);
}

void SetGLColor(const Graphics::CColor& color, float opacity) {
    glColor4f(color.GetRed() / 255.0f, color.GetGreen() / 255.0f, color.GetBlue() / 255.0f,
              opacity);
}

}  // namespace

// Curves.

C3DXYZCurves::C3DXYZCurves(IConstCaptureCurve& x, IConstCaptureCurve& y)
    : curves_(x, y),
      xChanged_(curves_.x.GetChangedEventProvider(), this, &C3DXYZCurves::NotifyIfShown),
      yChanged_(curves_.y.GetChangedEventProvider(), this, &C3DXYZCurves::NotifyIfShown) {}

// Reads both curves at evenly spaced positions of their own visible ranges, both ends included: 5
// points over [0, 1] lie at 0, 0.25, 0.5, 0.75 and 1. The count must be at least 2, since the
// spacing divides by count - 1; DrawContent checks this.
std::vector<CVector3> C3DXYZCurves::GetPoints() const {
    const int count = std::min(positionsCount_, 65'536);
    std::vector<CVector3> points;
    for (int i = 0; i < count; ++i) {
        const auto getPlace = [&](const Controls::CCurveViewer& curve) {
            const double start = curve.GetXConfig().GetStartPosition(false);
            return start + (curve.GetXConfig().GetEndPosition(false) - start) * i / (count - 1);
        };
        const double x = getPlace(curves_.x);
        const double y = getPlace(curves_.y);
        // If the two curves are zoomed differently, their positions x and y differ, and z is the
        // mean of both.
        points.push_back({ToCoordinate(curves_.x.GetYPosition(x, false)),
                          ToCoordinate(curves_.y.GetYPosition(y, false)),
                          ToCoordinate((x + y) * 0.5)});
    }
    return points;
}

void C3DXYZCurves::DrawContent() {
    if (positionsCount_ <= 1) return;
    const std::vector<CVector3> points = GetPoints();
    const auto forEachPart = [&](auto draw) {
        for (std::size_t i = 1; i < points.size(); ++i) {
            // A point without a value breaks the line: if point 3 is NaN, the parts 2-3 and 3-4
            // are both left out, and nothing bridges the gap.
            if (IsPoint(points[i - 1]) && IsPoint(points[i])) draw(points[i - 1], points[i]);
        }
    };
    glBegin(GL_LINES);
    SetGLColor(color_, GetOpacity());
    forEachPart([](const CVector3& from, const CVector3& to) {
        glVertex3fv(from.data());
        glVertex3fv(to.data());
    });
    glEnd();

    const float baseX = ToCoordinate(curves_.x.GetYConfig().GetDefaultPosition(false));
    const float baseY = ToCoordinate(curves_.y.GetYConfig().GetDefaultPosition(false));
    // Without a base there is no curtain, but the line above has already been drawn.
    if (std::isnan(baseX) || std::isnan(baseY)) return;
    glBegin(GL_QUADS);
    SetGLColor(color_, GetOpacity() * 0.5f);
    // The corners go round the edge of the quad, from the base up to the line, along it and back
    // down. Another order would make the quad cross itself.
    forEachPart([=](const CVector3& from, const CVector3& to) {
        glVertex3f(baseX, baseY, from[2]);
        glVertex3fv(from.data());
        glVertex3fv(to.data());
        glVertex3f(baseX, baseY, to[2]);
    });
    glEnd();
}

// The grid.

C3DGrid::C3DGrid(const Objects::IConstParamInfo& x, const Objects::IConstParamInfo& y,
                 const Objects::IConstParamInfo& z)
    : axes_{{{*this, x}, {*this, y}, {*this, z}}} {}

namespace {

// Holds what the grid needs of one axis: the visible range, whether it has lines at all, and the
// distance between them.
struct CGridAxis {
    static constexpr int kMaxLines = 1024;

    explicit CGridAxis(const IParamViewerConfig& config)
        : start(config.GetStartPosition(false)),
          end(config.GetEndPosition(false)),
          hasLines(config.GetPositionsCount() == -1 || config.GetPositionsCount() > 1),
          steps(config, std::max(config.GetVisiblePositionsCount(), 0.0), 1e12) {
        constexpr double kContinuousStep = 0.1;
        // The division below needs a distance other than zero.
        if (steps.distance == 0.0) steps.distance = kContinuousStep;
        // Widens the distance by a whole factor, so that the remaining lines still lie on steps.
        // For a range of 1 and a distance of 0.0001, 10000 / 1024 is rounded up to 10, which gives
        // a distance of 0.001 and 1000 intervals.
        steps.distance *= std::max(1.0, std::ceil((end - start) / steps.distance / kMaxLines));
    }

    /// Calls `action` with the position of each line. The tolerance includes a line at one of the
    /// ends even if rounding has moved it outside.
    template <class TAction>
    void ForEachLine(TAction action) const {
        // A quarter of a step is far more than a rounding error, yet too little to let in the next
        // line outside the range. With a distance of 0.1, a line at 1.0000001 is kept and one at
        // 1.1 is not.
        const double tolerance = steps.distance / 4;
        steps.ForEach(start - tolerance, end + tolerance,
                      [&](double, double position) { action(position); });
    }

    double start;
    double end;
    bool hasLines;
    CAxisSteps steps;
};

/// Draws a line along one axis, at a position of the axis `across` and at the third axis's origin.
void DrawGridLine(const CGridAxis (&axes)[3], int along, int across, double position) {
    // The three indices add up to 3, so along 0 and across 2 leave axis 1.
    const int third = 3 - along - across;
    CVector3 point;
    point[across] = ToCoordinate(position);
    point[third] = ToCoordinate(axes[third].steps.origin);
    for (const double end : {axes[along].start, axes[along].end}) {
        point[along] = ToCoordinate(end);
        glVertex3fv(point.data());
    }
}

}  // namespace

void C3DGrid::DrawContent() {
    const CGridAxis axes[] = {CGridAxis(axes_[0].config), CGridAxis(axes_[1].config),
                              CGridAxis(axes_[2].config)};
    // A single axis without lines hides the whole grid, not just its own lines.
    if (!std::ranges::all_of(axes, &CGridAxis::hasLines)) return;
    SetGLColor({225, 225, 225}, GetOpacity());
    glBegin(GL_LINES);
    for (int across = 0; across < 3; ++across) {
        axes[across].ForEachLine([&](double position) {
            // Each position has a line in both planes that contain the axis.
            for (int along = 0; along < 3; ++along) {
                if (along != across) DrawGridLine(axes, along, across, position);
            }
        });
    }
    glEnd();
}

// The surface.

C3DColorSurface::C3DColorSurface(IConstCaptureSurface& surface)
    : viewer_(surface),
      viewerChanged_(viewer_.GetChangedEventProvider(), this, &C3DColorSurface::NotifyIfShown) {
    colors_.SetLowColor({0, 0, 0});
    colors_.SetHighColor({255, 255, 255});
}

void C3DColorSurface::SetLowColor(const Graphics::CColor& color) {
    colors_.SetLowColor(color);
    // The listener watches only the viewer, so a change of the colour scale has to be announced
    // here.
    NotifyIfShown();
}

void C3DColorSurface::SetHighColor(const Graphics::CColor& color) {
    colors_.SetHighColor(color);
    NotifyIfShown();
}

struct C3DColorSurface::CVertex {
    CVector3 place;
    std::array<float, 4> color;
};

// The colour uses the height limited to [0, 1], while the place keeps the wider range of
// ToCoordinate: a height of 1.5 is drawn at 1.5 with the colour for 1. A NaN height gets the
// colour for 0, which is never seen because DrawQuad skips the corner's quads.
C3DColorSurface::CVertex C3DColorSurface::MakeVertex(double x, double y) const {
    const double height = viewer_.GetZPosition(x, y, false);
    std::array<double, 3> color{};
    colors_.GetColorAt(std::isnan(height) ? 0.0 : std::clamp(height, 0.0, 1.0), color);
    return {{ToCoordinate(x), ToCoordinate(y), ToCoordinate(height)},
            {static_cast<float>(color[0]), static_cast<float>(color[1]),
             static_cast<float>(color[2]), GetOpacity()}};
}

void C3DColorSurface::DrawQuad(const std::array<const CVertex*, 4>& corners) {
    const auto isPoint = [](const CVertex* corner) { return IsPoint(corner->place); };
    if (!std::ranges::all_of(corners, isPoint)) return;
    for (const CVertex* const corner : corners) {
        // The colour has to come first, since glVertex takes the current one.
        glColor4fv(corner->color.data());
        glVertex3fv(corner->place.data());
    }
}

namespace {

/// The positions on one axis at which the surface has vertices.
struct CSurfaceAxis {
    // Spreads the vertices evenly over the zoomed range; -1 positions keep the default count of
    // 128. With 5 positions, a zoom of 1 and a start of 0, they lie at 0, 0.25, 0.5, 0.75 and 1.
    // The step is usable only if the count is above 1, which DrawContent checks before it asks for
    // a position.
    explicit CSurfaceAxis(const IParamViewerConfig& config)
        : start(config.GetStartPosition(false)) {
        if (config.GetPositionsCount() != -1) count = config.GetPositionsCount();
        step = config.GetZoom() / (count - 1.0);
    }
    double GetPosition(int index) const { return start + index * step; }

    int count = 128;
    double start;
    double step;
};

}  // namespace

void C3DColorSurface::DrawContent() {
    const CSurfaceAxis x(viewer_.GetXConfig());
    const CSurfaceAxis y(viewer_.GetYConfig());
    constexpr long long kMaxPoints = 1 << 20;
    // The product is formed in 64 bits, as two large counts could overflow an int. A surface of
    // 1024 by 1024 vertices is still drawn; a larger one is left out entirely rather than thinned.
    if (x.count <= 1 || y.count <= 1 || 1LL * x.count * y.count > kMaxPoints) return;

    const auto makeColumn = [&](int i) {
        std::vector<CVertex> column;
        for (int j = 0; j < y.count; ++j) {
            column.push_back(MakeVertex(x.GetPosition(i), y.GetPosition(j)));
        }
        return column;
    };
    glPushAttrib(GL_POLYGON_BIT);  // other objects of the scene are solid
    glPolygonMode(GL_FRONT_AND_BACK, drawStyle_ == kPoints      ? GL_POINT
                                     : drawStyle_ == kWireframe ? GL_LINE
                                                                : GL_FILL);
    glBegin(GL_QUADS);
    // Only two neighbouring columns are kept, so each vertex is computed once although up to four
    // quads share it.
    std::vector<CVertex> before = makeColumn(0);
    for (int i = 1; i < x.count; ++i) {
        std::vector<CVertex> column = makeColumn(i);
        for (int j = 1; j < y.count; ++j) {
            // Goes round the cell between two columns and two rows, as GL_QUADS expects.
            DrawQuad({&before[j - 1], &column[j - 1], &column[j], &before[j]});
        }
        before = std::move(column);
    }
    glEnd();
    // Has to follow glEnd, because attributes can't be restored between glBegin and glEnd.
    glPopAttrib();
}

}  // namespace Orvel::DataModel::GUIWidgets
