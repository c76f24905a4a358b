/*
 * Checks a three-dimensional view and the objects in its scene, by its angles and translations, by
 * single pixels and by the number of lines drawn. The fixture prepares the view but does not
 * create its window, so a test can change the settings first and then call Open(). Objects are
 * handed over to the root of the scene, and a test keeps a plain pointer or reference to remove
 * them later. They leave the scene before the test ends, because the view belongs to the fixture
 * and outlives the local curves, surfaces and parameter data.
 */
#include "datamodel/widgets/SceneObjects.h"

#include "datamodel/capture/CaptureFunction.h"
#include "math/FunctionsLibrary.h"
#include "tests/datamodel/capture/Destroyer.h"
#include "tests/datamodel/widgets/WidgetsTest.h"

#include <limits>

using namespace Orvel;
using namespace Orvel::DataModel;
using namespace Orvel::DataModel::GUIWidgets;
using namespace Orvel::GUI::OpenGL;

namespace {

/// A view that counts the lines in its scene.
class CTestView : public CGUI3DObjectViewer {
public:
    int linesCount = 0;

protected:
    // Draws the scene twice. In feedback mode OpenGL writes the primitives to the buffer instead
    // of the screen, so the second pass is needed to show a picture.
    void DrawScene() override {
        GLfloat buffer[10'000];
        // The buffer must be set before feedback mode begins. It has room for 10,000 / 5 = 2,000
        // lines.
        glFeedbackBuffer(std::size(buffer), GL_2D, buffer);
        glRenderMode(GL_FEEDBACK);
        CGUI3DObjectViewer::DrawScene();
        // Leaving feedback mode returns the count of values written, or a negative number if the
        // buffer was too small, so an overflow cannot pass for a correct count.
        const GLint size = glRenderMode(GL_RENDER);
        linesCount = size / 5;  // each line is a token and two points of two numbers
        CGUI3DObjectViewer::DrawScene();
    }
};

class SceneTest : public CWidgetsTest {
protected:
    SceneTest() {
        // With an odd size, pixel (100, 100) is the exact centre, where the origin of the scene
        // appears.
        view_.SetSize({201, 201});
        view_.SetTranslationZ(-2);
    }

    void Open() {
        view_.CreateInWidget(window_.GetWidget());
        HandleMessages();
    }
    void ExpectRotation(float x, float y, float z) const {
        EXPECT_NEAR(view_.GetRotationX(), x, 0.01);
        EXPECT_NEAR(view_.GetRotationY(), y, 0.01);
        EXPECT_NEAR(view_.GetRotationZ(), z, 0.01);
    }

    CTestView view_;
};

TEST_F(SceneTest, TheMouseTurnsMovesAndZooms) {
    Open();
    EXPECT_STRNE(view_.GetVendor(), "");
    Press(100, 100);
    MoveTo(150, 100);
    ExpectRotation(0, -29.96f, 0.15f);
    MoveTo(150, 60);
    ExpectRotation(27.54f, -30.02f, -13.68f);
    Release();

    MoveTo(100, 100);
    Wheel(1);
    EXPECT_FLOAT_EQ(view_.GetTranslationZ(), -2.3f);
    Press(100, 100, MK_RBUTTON);  // resets the view
    Release(MK_RBUTTON);
    ExpectRotation(0, 0, 0);
    // The wheel has changed the distance, and the distance decides how far a drag moves the scene,
    // so it is set again before the next drag.
    view_.SetTranslationZ(-2);
    Key(VK_CONTROL, true);
    Press(100, 100);
    MoveTo(150, 120);
    Release();
    Key(VK_CONTROL, false);
    // At distance 2, a pixel is about 0.00824 units: 50 pixels to the right give 0.4122 and 20
    // pixels down give -0.1649.
    EXPECT_NEAR(view_.GetTranslationX(), 0.4122, 0.0001);
    EXPECT_NEAR(view_.GetTranslationY(), -0.1649, 0.0001);
    view_.SetTranslationX(std::numeric_limits<float>::infinity());
    // A value that is not finite is refused and the old one stays.
    EXPECT_NEAR(view_.GetTranslationX(), 0.4122, 0.0001);
}

TEST_F(SceneTest, ListenersMayDestroyIt) {
    DestroyAtEachEvent([this](CDestroyer& destroyer) {
        auto view = std::make_unique<CGUI3DObjectViewer>();
        // The size and the distance are set before the destroyer listens, so these calls cannot
        // trigger it.
        view->SetSize({201, 201});
        view->SetTranslationZ(-2);
        destroyer.ListenTo(view->GetViewpointCapture().GetBeginCaptureEventProvider());
        destroyer.ListenTo(view->GetViewpointCapture().GetEndCaptureEventProvider());
        for (int axis = 0; axis < 3; ++axis) {
            destroyer.ListenTo(view->GetTranslationChangedEventProvider(axis));
            destroyer.ListenTo(view->GetRotationChangedEventProvider(axis));
        }
        destroyer.SetVictim(view);
        view->CreateInWidget(window_.GetWidget());
        // From here on the view may be gone at any step, so the input goes through the window and
        // does not touch the pointer. The reset() at the end does nothing if the pointer is
        // already empty.
        MoveTo(100, 100);
        Wheel(1);
        Press(100, 100);
        MoveTo(150, 120);
        Key(VK_CONTROL, true);
        MoveTo(100, 100);
        Key(VK_CONTROL, false);
        Release();
        Press(100, 100, MK_RBUTTON);
        Release(MK_RBUTTON);
        view.reset();
    });
}

TEST_F(SceneTest, StaysUprightAtThePole) {
    view_.SetSize({200, 200});
    view_.SetRotationY(90);
    Open();
    Press(100, 100);
    MoveTo(100, 90);
    ExpectRotation(5.77f, 90, 0);
    Release();
    // Drags a little to the right and back at eleven points on a diagonal across the view, from
    // (10, 180) to (180, 10).
    for (int i = 10; i < 190; i += 17) {
        Press(i, 190 - i);
        MoveTo(i + 3, 190 - i);
        MoveTo(i, 190 - i);
        Release();
        // One sum covers both angles, as an infinity or a NaN in either of them makes it not
        // finite.
        EXPECT_TRUE(std::isfinite(view_.GetRotationX() + view_.GetRotationY()));
    }
}

TEST_F(SceneTest, AGridHasItsLinesWhereverTheDefaultsAre) {
    using Objects::CParamInfo;
    for (const double origin : {0.0, 0.5}) {
        const CParamInfo info(Objects::kContinuous, 0, 1, origin, "", "", "", nullptr);
        auto grid = std::make_unique<C3DGrid>(info, info, info);
        grid->SetPosition({-0.5f, -0.5f, -0.5f});
        // AddChild() takes the ownership, so the pointer for RemoveChild() must be read before the
        // move.
        C3DGrid* const added = grid.get();
        // Lines outside the visible volume are clipped and do not reach the feedback buffer, so
        // the grid must be far enough away to be seen whole.
        view_.SetTranslationZ(-4);
        view_.GetRoot().AddChild(std::move(grid));
        // The window is created in the first round only. The second round reuses it and just
        // repaints.
        if (!view_.IsCreated()) Open();
        HandleMessages();
        EXPECT_EQ(view_.linesCount, 66);
        EXPECT_TRUE(view_.GetRoot().RemoveChild(*added));
    }
    // A logarithm of 0, a billion steps and a distant default cause no long loops.
    const CParamInfo frequency(Objects::kInteger, 20, 1e9, 0, "", "", "", nullptr);
    const CParamInfo far(Objects::kContinuous, 0, 1, 1e18, "", "", "", nullptr);
    auto grid = std::make_unique<C3DGrid>(frequency, frequency, far);
    for (int axis = 0; axis < 2; ++axis) grid->GetAxis(axis).SetLogScale(true);
    C3DGrid* const added = grid.get();
    view_.GetRoot().AddChild(std::move(grid));
    // Near 1e18, neighbouring doubles are 128 apart, so a loop that went from there to the range
    // in steps below 1 would never move on. The test passes if this call returns.
    HandleMessages();
    EXPECT_TRUE(view_.GetRoot().RemoveChild(*added));
}

TEST_F(SceneTest, ShowsACurveWithItsCurtainInTheWindow) {
    Objects::CCaptureCurve rising;
    Objects::CCaptureCurve falling;
    for (Objects::CCaptureCurve* const curve : {&rising, &falling}) {
        curve->GetInfo().GetXInfo().SetMax(1);
        curve->GetInfo().GetYInfo().SetMax(1);
    }
    rising.SetValue(*Math::FunctionsLibrary::GetIdentityFunction());
    falling.SetValue(*Math::FunctionsLibrary::GetIdentityFunction());
    auto curves = std::make_unique<C3DXYZCurves>(rising, falling);
    curves->GetControl().y.GetYConfig().SetReversed(true);  // the curve is 1 - x
    curves->SetColor({255, 128, 0});
    curves->SetPosition({-0.5f, -0.5f, -0.5f});
    C3DXYZCurves& shown = *curves;
    view_.SetTranslationZ(-3);
    view_.GetRoot().AddChild(std::move(curves));
    Open();
    EXPECT_EQ(At(10, 10), RGB(0, 0, 0));
    // At 0.5 the identity gives 0.5, and so does 1 - 0.5. With the shift of -0.5, the middle of
    // the curve lies at the origin, which is the central pixel.
    EXPECT_EQ(At(100, 100), RGB(255, 128, 0));
    EXPECT_NE(At(101, 100), RGB(0, 0, 0));  // the line has smooth edges
    shown.Show(false);
    EXPECT_EQ(At(100, 100), RGB(0, 0, 0));
    EXPECT_TRUE(view_.GetRoot().RemoveChild(shown));
}

TEST_F(SceneTest, AZoomedSurfaceFillsItsAxesBesideAWireframe) {
    Objects::CCaptureSurface flat;
    const auto add = [&](int style) -> C3DColorSurface& {
        auto surface = std::make_unique<C3DColorSurface>(flat);
        // Equal low and high colours make the surface the same colour at each height, so a pixel
        // can be compared exactly.
        surface->SetLowColor({255, 128, 0});
        surface->SetHighColor({255, 128, 0});
        surface->SetDrawStyle(style);
        surface->SetPosition({-0.5f, -0.5f, 0});
        C3DColorSurface& added = *surface;
        view_.GetRoot().AddChild(std::move(surface));
        return added;
    };
    view_.SetTranslationZ(-6);
    const C3DColorSurface& wireframe = add(C3DColorSurface::kWireframe);
    C3DColorSurface& solid = add(C3DColorSurface::kSolid);
    Open();
    // At this distance, a unit is 40 pixels long.
    EXPECT_EQ(At(115, 100), RGB(255, 128, 0));
    // The surface is one unit wide around the centre, so it covers about pixels 80 to 120.
    EXPECT_EQ(At(130, 100), RGB(0, 0, 0));
    solid.GetControl().GetXConfig().SetZoom(2);
    solid.GetControl().GetXConfig().SetOffset(0);
    // With zoom 2 and offset 0, the left edge stays at -0.5 and the right edge goes to 1.5, which
    // is 100 + 1.5 * 40 = pixel 160. Pixel 150 is now inside and pixel 170 is not.
    EXPECT_EQ(At(150, 100), RGB(255, 128, 0));
    EXPECT_EQ(At(170, 100), RGB(0, 0, 0));
    EXPECT_TRUE(view_.GetRoot().RemoveChild(wireframe));
    EXPECT_TRUE(view_.GetRoot().RemoveChild(solid));
}

TEST_F(SceneTest, IsBlackWithoutOpenGL) {
    // Must come before Open(), as the view meets the refusal when its window is created.
    Platform::RefuseOpenGL(true);
    Open();
    EXPECT_STREQ(view_.GetVendor(), "");
    EXPECT_EQ(At(100, 100), RGB(0, 0, 0));
    Press(100, 100);
    MoveTo(150, 100);
    Release();
    // Without OpenGL a drag does not turn the view, but the wheel below still changes the
    // distance.
    ExpectRotation(0, 0, 0);
    Wheel(1);
    EXPECT_FLOAT_EQ(view_.GetTranslationZ(), -2.3f);
    // Failed EXPECT checks do not leave the test, so this line is still reached and later tests
    // get OpenGL back.
    Platform::RefuseOpenGL(false);
}

}  // namespace
