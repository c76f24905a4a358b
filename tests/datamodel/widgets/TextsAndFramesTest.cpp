/*
 * Checks a text that works as a knob for its parameter, and a frame put together from images for
 * its corners, sides and centre. The text is tested through input, its colour in each state and
 * its width. The frame is tested by pixels: each piece has its own grey, so a single pixel tells
 * which piece was drawn there and which half of it.
 */
#include "datamodel/capture/CaptureString.h"
#include "datamodel/widgets/ImageGroupBox.h"
#include "datamodel/widgets/TextWidgets.h"
#include "tests/datamodel/widgets/WidgetsTest.h"

using namespace Orvel;
using namespace Orvel::DataModel;
using namespace Orvel::DataModel::GUIWidgets;

TEST_F(CWidgetsTest, ATextIsTurnedLikeAKnobAndShowsItsState) {
    CTestParam param(Objects::kInteger, 60.0, 7.0);
    CTestParam other(Objects::kInteger, 60.0, 3.0);
    CGUIParamTextControl text(param, true);
    Show(text, {50, 50});
    EXPECT_STREQ(text.GetText().GetValue(), "7 ");
    const int width = text.GetSize().GetWidth();

    const Graphics::CColor hover(1, 2, 3);
    text.GetGraphics()->SetStateColor(PushableWidget::kMouseOver, hover);
    MoveTo(53, 55);
    EXPECT_EQ(text.GetGraphics()->GetColor(), hover);
    text.SetEnabled(false);
    // The pointer is still over the text, but the disabled state wins over the hover colour.
    EXPECT_EQ(text.GetGraphics()->GetColor(), Graphics::CColor());
    text.SetEnabled(true);

    Press(53, 55);
    MoveTo(53, 45);
    Release();
    // Ten pixels up add 10 to the 7. The second digit also makes the widget wider.
    EXPECT_STREQ(text.GetText().GetValue(), "17 ");
    EXPECT_GT(text.GetSize().GetWidth(), width);
    EXPECT_EQ(param.GetGestures(), "1/1");

    text.Connect(other);
    EXPECT_STREQ(text.GetText().GetValue(), "3 ");
    // After Connect(), input reaches only the new parameter, and the old one keeps its 17.
    Wheel(1);
    EXPECT_EQ(other.GetValue(), 4.0);
    EXPECT_EQ(param.GetValue(), 17.0);
}

TEST_F(CWidgetsTest, AFrameFillsTheSpaceBetweenItsCorners) {
    CGUIImageGroupBox box;
    using Box = CImageGroupBoxGraphics;
    // Each piece has its own grey, and is a little lighter in its lower half.
    for (int piece = 0; piece < Box::kPiecesCount; ++piece) {
        // The factor puts the same number into all three colour bytes, so their order does not
        // matter. Piece 1 has 40, which is 0x282828.
        const DWORD gray = 0x010101u * (20 * piece + 20);
        box.GetGraphics()->SetImage(piece, *MakeStrip({10, 5}, {gray, gray + 0x010101}), nullptr);
    }
    EXPECT_FALSE(box.GetGraphics()->IsTransparent());
    box.SetSize({100, 60});
    Show(box, {20, 20});
    const auto expect = [&](int x, int y, int piece, int half = 0) {
        EXPECT_EQ(At(20 + x, 20 + y), 0x010101u * (20 * piece + 20 + half)) << x << ", " << y;
    };
    expect(0, 0, Box::kTopLeft);
    expect(90, 9, Box::kTopRight, 1);
    expect(9, 50, Box::kBottomLeft);
    expect(99, 59, Box::kBottomRight, 1);
    expect(10, 0, Box::kTop);
    expect(89, 9, Box::kTop, 1);
    expect(0, 10, Box::kLeft);
    // The images are 10 pixels high and repeat: row 49 is 39 rows below the corner, which is row 9
    // of the fourth copy and so in the lower half.
    expect(99, 49, Box::kRight, 1);
    expect(50, 50, Box::kBottom);
    expect(10, 10, Box::kCenter);
    expect(10, 15, Box::kCenter, 1);
    // Row 20 is 10 rows into the centre, where the second copy starts with its upper half.
    expect(89, 20, Box::kCenter);

    box.GetGraphics()->SetFillMode(Graphics::CImageGraphics::kStretch);
    HandleMessages();
    // The centre is 40 rows high, so its stretched upper half reaches from row 10 to row 29. With
    // repeated images, row 15 was in a lower half.
    expect(50, 15, Box::kCenter);
    expect(50, 45, Box::kCenter, 1);

    // In a small frame, the corners keep their size and overlap.
    box.SetSize({15, 20});
    HandleMessages();
    // Two corners of 10 pixels do not fit into 15. The right one starts at 15 - 10 = 5 and covers
    // the end of the left one.
    expect(4, 0, Box::kTopLeft);
    expect(5, 0, Box::kTopRight);
    EXPECT_TRUE(box.GetGraphics()->HitTest({14, 5}));
    EXPECT_FALSE(box.GetGraphics()->HitTest({15, 5}));
}
