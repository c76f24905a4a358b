/*
 * Checks how a viewer turns positions on its input axes into a position on its value axis, and
 * which events follow when the function, an axis or the connected object changes. CEvents adds a
 * letter for each event as it arrives, so an expected string fixes both the number and the order
 * of the events.
 */
#include "core/FunctionCommand.h"
#include "datamodel/capture/CaptureFunction.h"
#include "datamodel/controls/CurveViewer.h"
#include "datamodel/controls/SurfaceViewer.h"
#include "math/FunctionsLibrary.h"

#include <gtest/gtest.h>

#include <string>

using namespace Orvel::DataModel;
using namespace Orvel::DataModel::Controls;

namespace {

/// Returns the events of a viewer since the last call: z(oom), d(isplay), c(hanged).
template <class TViewer>
class CEvents {
public:
    explicit CEvents(TViewer& viewer) {
        viewer.GetZoomChangedEventProvider().AddListener(zoom_);
        viewer.GetDisplayChangedEventProvider().AddListener(display_);
        viewer.GetChangedEventProvider().AddListener(changed_);
    }
    std::string Take() { return std::exchange(log_, ""); }

private:
    std::string log_;
    Orvel::Core::CFunctionCommand zoom_{[this] { log_ += "z"; }};
    Orvel::Core::CFunctionCommand display_{[this] { log_ += "d"; }};
    Orvel::Core::CFunctionCommand changed_{[this] { log_ += "c"; }};
};

template <class TAxis>
void SetRange(TAxis& axis, double max) {
    axis.SetMin(0.0);
    axis.SetMax(max);
}

}  // namespace

TEST(CurveViewer, ShowsTheCurveBetweenItsAxes) {
    Objects::CCaptureCurve curve, other;
    SetRange(curve.GetInfo().GetXInfo(), 4.0);
    SetRange(curve.GetInfo().GetYInfo(), 8.0);
    curve.SetValue(*Orvel::Math::FunctionsLibrary::GetSquareFunction());
    CCurveViewer viewer(curve);
    // Position 0.5 is x = 2 on an axis up to 4, and 2 * 2 = 4 is half of 8. Position 1 gives 16 /
    // 8 = 2, which lies above the axis unless the last argument limits it to 1.
    EXPECT_EQ(viewer.GetYPosition(0.5, false), 0.5);
    EXPECT_EQ(viewer.GetYPosition(1.0, false), 2.0);
    EXPECT_EQ(viewer.GetYPosition(1.0, true), 1.0);

    CEvents events(viewer);
    curve.SetValue(*Orvel::Math::FunctionsLibrary::GetSquareFunction());
    EXPECT_EQ(events.Take(), "c");
    viewer.GetXConfig().SetZoom(2.0);
    EXPECT_EQ(events.Take(), "zdc");
    viewer.SetVertical(true);
    // The second call changes nothing and sends nothing.
    viewer.SetVertical(true);
    EXPECT_EQ(events.Take(), "dc");
    viewer.Connect(other);
    // Both axes get new infos, which gives dc twice, and the new curve adds a last c.
    EXPECT_EQ(events.Take(), "dcdcc");
    curve.SetValue(*Orvel::Math::FunctionsLibrary::GetSquareFunction());
    EXPECT_EQ(events.Take(), "");
}

TEST(SurfaceViewer, ShowsTheSurfaceAboveItsAxes) {
    Objects::CCaptureSurface surface, other;
    SetRange(surface.GetInfo().GetXInfo(), 2.0);
    SetRange(surface.GetInfo().GetYInfo(), 4.0);
    SetRange(surface.GetInfo().GetZInfo(), 6.0);
    surface.SetValue(*Orvel::Math::FunctionsLibrary::GetMaxFunction());
    CSurfaceViewer viewer(surface);
    // Here x is 2 and y is 3, so the larger is 3, which is half of 6.
    EXPECT_EQ(viewer.GetZPosition(1.0, 0.75, false), 0.5);
    CEvents events(viewer);
    viewer.Connect(other);
    EXPECT_EQ(events.Take(), "dcdcdc");
}
