/*
 * Drives edit boxes, buttons, check boxes and a drop-down list with simulated mouse and keyboard
 * input, and checks the values, events and pixels that result. The fixture opens a framework
 * window, creates a green parent widget in it and shifts the window until its client area starts
 * at the screen origin. The tests can therefore use the coordinates of the parent for clicks and
 * for reading pixels. The edit box tests add a text that changes what is written to it, plus
 * counters for the start and end of a capture, so that they can tell a typed text from one that
 * the box has read back.
 */
#include "core/FunctionCommand.h"
#include "datamodel/capture/CaptureText.h"
#include "graphics/GdiFont.h"
#include "gui/Button.h"
#include "gui/DropDownListWidgetBase.h"
#include "gui/TextEditBoxBase.h"
#include "gui/Window.h"
#include "platform/controls/Controls.h"
#include "platform/gdi/GdiText.h"
#include "tests/datamodel/objects/ListenerCount.h"
#include "tests/gui/TestWidgets.h"

#include <memory>

using namespace Orvel;
using namespace Orvel::GUI;
using Core::C2DRectangle;

namespace {

/// A text that converts its letters to capitals, and counts how often it is written.
class CCapitals : public DataModel::CCaptureText {
public:
    using CCaptureText::CCaptureText;

    // The base class gets the converted text. The value therefore differs from what was typed, and
    // a box that shows "ONE" after "one" must have read the value again.
    void SetValue(const char* text) override {
        ++writes;
        std::string capitals(text);
        for (char& character : capitals) {
            // The difference is 32: 'b' (98) becomes 'B' (66), while capitals, spaces and digits
            // stay as they are.
            if (character >= 'a' && character <= 'z') character -= 'a' - 'A';
        }
        CCaptureText::SetValue(capitals.c_str());
    }

    // Counts calls through the virtual method. A qualified call to `CCaptureText::SetValue`
    // bypasses the counter.
    int writes = 0;
};

// Is its own events handler and passes a click on to a function that a test may replace. The
// function starts as an empty lambda because calling an empty `std::function` throws.
class CTestCheckBox : public Widgets::CCheckBoxBase, public IButtonEventsHandler {
public:
    std::function<void()> onClick = [] {};

private:
    IButtonEventsHandler& GetEventsHandler() override { return *this; }
    void OnClick() override { onClick(); }
};

// Is its own events handler and logs the calls in their order, a change of the selection as the
// new index.
class CTestList : public Widgets::CDropDownListWidgetBase, public IDropDownListEventsHandler {
public:
    Log log;

private:
    IDropDownListEventsHandler& GetEventsHandler() override { return *this; }
    void OnSelectionEndOk() override { log.push_back("ok"); }
    void OnSelectionChanged(int index) override { log.push_back(std::to_string(index)); }
    void OnSelectionEndCancel() override { log.push_back("cancel"); }
    void OnListClosed() override { log.push_back("closed"); }
};

void Place(IWidget& widget, const C2DRectangle& place) {
    widget.SetPosition(place.GetPosition());
    widget.SetSize(place.GetSize());
}

/// A window of the framework with a green widget, the parent of the controls.
class CControlsTest : public CDesktopTest {
protected:
    // The order matters: the parent needs the window's handle, and the client area is known once
    // the window exists. Subtracting its position moves the window up and left by its frame. With
    // a client area at (4, 23), the window would go to (-4, -23) and client point (0, 0) to the
    // screen origin.
    CControlsTest() {
        window_.SetSize({200, 200});
        window_.Create(nullptr);
        parent_.CreateInWindow(window_);
        parent_.SetPosition({});
        window_.SetPosition(Core::C2DPoint() - window_.GetClientArea().GetPosition());
        HandleMessages();
    }

    // Declared before `parent_`, so the parent widget is destroyed first.
    CFrameWindow window_;
    CColoredWidget parent_{{0, 255, 0}, {0, 0, 150, 150}};
};

class EditBoxWidgetTest : public CControlsTest {
protected:
    // The box covers x from 10 to 109 and y from 10 to 33. The pixel positions in the tests below
    // depend on this.
    EditBoxWidgetTest() {
        Place(*box_, {10, 10, 100, 24});
        box_->CreateInWidget(parent_);
    }

    CCapitals text_{"First"};
    CListenerCount begins_{text_.GetBeginCaptureEventProvider()};
    CListenerCount ends_{text_.GetEndCaptureEventProvider()};
    // A pointer, so that a test can destroy the box in the middle of an event. It comes after
    // `text_`, which the box refers to and which must outlive it.
    std::unique_ptr<Widgets::CTextEditBoxBase> box_ =
        std::make_unique<Widgets::CTextEditBoxBase>(text_);
};

}  // namespace

TEST_F(EditBoxWidgetTest, WritesOnlyTypedText) {
    // With updates off, typed text waits in the box until Return is pressed or the focus is lost.
    box_->SetUpdateWhileTyping(false);
    EXPECT_STREQ(box_->GetText().GetString(), "First");
    box_->SetFocus(true);
    EXPECT_TRUE(text_.IsCaptured());
    // Return ends the capture and starts a new one, since the box keeps the focus. Together with
    // gaining and losing the focus, this makes two begins and two ends, but nothing was typed and
    // so nothing is written.
    PressKey(VK_RETURN);
    parent_.SetFocus(true);
    EXPECT_FALSE(text_.IsCaptured());
    EXPECT_EQ(text_.writes, 0);
    EXPECT_EQ(begins_(), 2);
    EXPECT_EQ(ends_(), 2);

    CListenerCount enters(box_->GetEnterEventProvider());
    box_->SetFocus(true);
    box_->SelectAll();
    Type("one");
    EXPECT_STREQ(text_.GetValue(), "First");
    PressKey(VK_RETURN);
    EXPECT_EQ(enters(), 1);
    EXPECT_STREQ(text_.GetValue(), "ONE");
    EXPECT_STREQ(box_->GetText().GetString(), "ONE");
    EXPECT_TRUE(text_.IsCaptured());
    // Gives "ONE TWO" only if the caret is still behind the text after the box has shown the
    // converted value. A caret at the start or a selected text would give something else.
    Type(" two");
    parent_.SetFocus(true);
    EXPECT_STREQ(text_.GetValue(), "ONE TWO");
    // One write comes from Return and one from the loss of the focus.
    EXPECT_EQ(text_.writes, 2);
    EXPECT_EQ(begins_(), 2);
    EXPECT_EQ(ends_(), 2);
}

TEST_F(EditBoxWidgetTest, UpdatesItsValueAndItselfAtEveryKey) {
    box_->SetFocus(true);
    box_->SelectAll();
    Type("a");
    EXPECT_STREQ(text_.GetValue(), "A");
    // The tab adds no character and causes no further write: "a" and "b" account for both.
    Type("b\t");
    EXPECT_STREQ(text_.GetValue(), "AB");
    EXPECT_STREQ(box_->GetText().GetString(), "AB");
    EXPECT_EQ(text_.writes, 2);
    // The qualified call acts like a change from elsewhere: it skips the capitals and the counter.
    // The box must show the new text without writing it back, so `writes` stays at 2.
    text_.CCaptureText::SetValue("Elsewhere");
    EXPECT_STREQ(box_->GetText().GetString(), "Elsewhere");
    EXPECT_EQ(text_.writes, 2);
}

// The value is still "First" while "new" waits in the box. If one of these changes made the box
// read its value again, the typed text would be lost and Return could not write "NEW".
TEST_F(EditBoxWidgetTest, KeepsTypedTextWhenItsPlaceOrLookChanges) {
    box_->SetUpdateWhileTyping(false);
    box_->SetFocus(true);
    box_->SelectAll();
    Type("new");
    box_->SetPosition({20, 20});
    box_->SetSize({80, 20});
    box_->BringToFront();
    box_->SetOpacity(0.5f);
    box_->SetTextColor({0, 0, 255});
    PressKey(VK_RETURN);
    EXPECT_STREQ(text_.GetValue(), "NEW");
}

TEST_F(EditBoxWidgetTest, MayBeDestroyedAtAnyPointOfItsGesture) {
    // Leaves a new box with the focus and an unwritten "x", so a gesture is in progress when the
    // box is destroyed.
    const auto reopen = [this] {
        box_ = std::make_unique<Widgets::CTextEditBoxBase>(text_);
        box_->SetUpdateWhileTyping(false);
        box_->CreateInWidget(parent_);
        box_->SetFocus(true);
        Type("x");
    };
    Core::CFunctionCommand deletion([this] { box_.reset(); });

    reopen();
    // Destroying the object itself drops the waiting text, unlike `Destroy` at the end of this
    // test, which writes it.
    box_.reset();
    EXPECT_EQ(text_.writes, 0);

    reopen();
    // This event belongs to the box, so the listener needs no removal: its provider goes away with
    // the box.
    box_->GetEnterEventProvider().AddListener(deletion);
    PressKey(VK_RETURN);
    EXPECT_FALSE(box_);

    // Four cases: the box is deleted by the change of the value or by the end of the capture, and
    // either is caused by a loss of focus or by Return.
    for (Core::IEventProvider* const provider :
         {&text_.GetValueChangedEventProvider(), &text_.GetEndCaptureEventProvider()}) {
        for (const bool presses : {false, true}) {
            reopen();
            provider->AddListener(deletion);
            presses ? PressKey(VK_RETURN) : parent_.SetFocus(true);
            EXPECT_FALSE(box_);
            // The text outlives the boxes and also this test's local command. A listener left here
            // would delete the box of a later case during the wrong event.
            provider->RemoveListener(&deletion);
        }
    }

    // Destroying only the window of the box writes the text, like losing the focus.
    reopen();
    const int writes = text_.writes;
    box_->Destroy();
    EXPECT_EQ(text_.writes, writes + 1);
    EXPECT_FALSE(text_.IsCaptured());
    // Even the gestures whose box was deleted halfway have ended their capture.
    EXPECT_EQ(begins_(), ends_());
}

TEST_F(EditBoxWidgetTest, HasItsOwnColorsAndFont) {
    const Graphics::CFont large(Graphics::CFontDescription{});
    box_->SetBackgroundColor({0, 0, 255});
    // (100, 22) lies to the right of the short text and shows the background of the box. (15, 22),
    // used below, lies at the start of the text and shows the text's own background.
    EXPECT_EQ(At(100, 22), RGB(0, 0, 255));
    box_->SetBackgroundColor({255, 0, 0});
    EXPECT_EQ(At(100, 22), RGB(255, 0, 0));
    box_->SetTextBackgroundColor({1, 2, 3});
    EXPECT_EQ(At(15, 22), RGB(1, 2, 3));

    // The settings that follow are made while the box has no window. Creating the window again
    // must apply them.
    box_->Destroy();
    box_->SetFont(large);
    box_->SetClientEdge(false);
    box_->Show(false);
    box_->CreateInWidget(parent_);
    EXPECT_FALSE(box_->IsVisible());
    EXPECT_FALSE(HasStyle(box_->GetHandle(), GWL_EXSTYLE, WS_EX_CLIENTEDGE));
    EXPECT_NE(SendMessageA(box_->GetHandle(), WM_GETFONT, 0, 0),
              reinterpret_cast<LRESULT>(GetStockObject(DEFAULT_GUI_FONT)));
}

using ButtonWidgetTest = CControlsTest;

TEST_F(ButtonWidgetTest, AreClickedByMouseKeysAndCode) {
    Widgets::CButton button;
    CTestCheckBox box;
    // Set before the button has a window, so the creation must hand the text over.
    button.SetText("Early");
    Place(button, {10, 10, 50, 24});
    Place(box, {10, 50, 50, 24});
    ASSERT_TRUE(button.CreateInWidget(parent_) && box.CreateInWidget(parent_));
    EXPECT_STREQ(GetWindowTextString(button.GetHandle()).GetString(), "Early");
    CListenerCount clicks(button.GetClickedEventProvider());

    // The click also gives the button the focus, which the two keys need. Mouse, Space, Return and
    // the direct call make four clicks.
    Click(20, 20);
    PressKey(VK_SPACE);
    PressKey(VK_RETURN);
    button.Click();
    EXPECT_EQ(clicks(), 4);

    // `onClick` is called after the box has changed, but before the listeners are notified.
    std::string log;
    Core::CFunctionCommand listener([&] { log += "changed "; });
    box.GetStateChangedEventProvider().AddListener(listener);
    box.onClick = [&] { log += box.IsChecked() ? "on " : "off "; };
    Click(15, 60);
    PressKey(VK_RETURN);
    EXPECT_EQ(log, "on changed off changed ");
}

TEST_F(ButtonWidgetTest, MayBeDestroyedByTheirOwnClick) {
    auto button = std::make_unique<Widgets::CButton>();
    auto box = std::make_unique<CTestCheckBox>();
    button->CreateInWidget(parent_);
    box->CreateInWidget(parent_);
    Core::CFunctionCommand deletion([&] { button.reset(); });
    button->GetClickedEventProvider().AddListener(deletion);
    button->SetFocus(true);
    PressKey(VK_RETURN);
    EXPECT_FALSE(button);
    // The lambda is stored in the box that it destroys, so the reset must remain its last action.
    box->onClick = [&] { box.reset(); };
    box->SetFocus(true);
    PressKey(VK_RETURN);
    EXPECT_FALSE(box);
}

TEST_F(ButtonWidgetTest, LookLikeTheDefaultButtonWhileTheyHaveTheFocus) {
    Widgets::CButton plain;
    Widgets::CButton standard;
    const auto looksDefault = [](const IWidget& button) {
        return HasStyle(button.GetHandle(), GWL_STYLE, BS_DEFPUSHBUTTON);
    };
    plain.CreateInWidget(parent_);
    standard.CreateInWidget(parent_);
    // Makes `standard` the button that Return clicks when the focused control does not take the
    // key.
    window_.GetDefaultButtonManager()->SetDefaultButton(&standard);
    CListenerCount plainClicks(plain.GetClickedEventProvider());
    CListenerCount standardClicks(standard.GetClickedEventProvider());

    plain.SetFocus(true);
    EXPECT_TRUE(looksDefault(plain));
    // The key clicks the button, and a listener to the click moves the focus away. Even so, the
    // same key must not reach the default button.
    Core::CFunctionCommand leave([&] { parent_.SetFocus(true); });
    plain.GetClickedEventProvider().AddListener(leave);
    PressKey(VK_RETURN);
    EXPECT_EQ(plainClicks(), 1);
    EXPECT_EQ(standardClicks(), 0);
    EXPECT_FALSE(looksDefault(plain));
    // Unlike `plain`, this button keeps the look after losing the focus, because it is the default
    // button of the window.
    standard.SetFocus(true);
    parent_.SetFocus(true);
    EXPECT_TRUE(looksDefault(standard));
}

TEST_F(ButtonWidgetTest, ShowTheBackgroundOfTheirParent) {
    CTestCheckBox box;
    box.SetText("A");
    Place(box, {10, 10, 60, 30});
    box.CreateInWidget(parent_);
    for (const Graphics::CColor& color :
         {Graphics::CColor(0, 0, 0), Graphics::CColor(255, 255, 255), Graphics::CColor(9, 99, 0)}) {
        // Only the parent is invalidated. The box has a window of its own and must still show the
        // new colour, here at (65, 35), near its corner and away from the caption.
        parent_.graphics.SetColor(color);
        parent_.Invalidate();
        EXPECT_EQ(At(65, 35), ToColorRef(color));
        // The caption has its own background.
        EXPECT_EQ(At(28, 25), GetSysColor(COLOR_BTNFACE));
    }
}

TEST_F(CControlsTest, AreVisibleThroughTranslucentWidgets) {
    CColoredWidget page({0, 0, 255}, {0, 0, 150, 150});
    CColoredWidget glass({255, 0, 0}, {0, 0, 150, 150});
    glass.SetOpacity(0.5f);
    // `glass` is created last and lies above `page`. The box goes into `page`, so it is seen
    // through the half transparent red.
    for (CColoredWidget* widget : {&page, &glass}) widget->CreateInWidget(parent_);
    const COLORREF empty = At(40, 20);

    DataModel::CCaptureText text("");
    Widgets::CTextEditBoxBase box(text);
    Place(box, {10, 10, 60, 24});
    box.CreateInWidget(page);
    const COLORREF inside = At(40, 20);
    EXPECT_NE(inside, empty);
    // The box moves down by 70 pixels, so (40, 90) now shows the same point of it as (40, 20) did
    // before.
    box.SetPosition({10, 80});
    EXPECT_EQ(At(40, 20), empty);
    EXPECT_EQ(At(40, 90), inside);
    // Column 10 is the left edge of the box, whose colour changes with the focus.
    const COLORREF frame = At(10, 90);
    box.SetFocus(true);
    EXPECT_NE(At(10, 90), frame);
    box.Destroy();
    EXPECT_EQ(At(10, 90), empty);
}

TEST_F(CControlsTest, PaintingNestedBoxesBelowATranslucentWidgetEnds) {
    DataModel::CCaptureText text("");
    Widgets::CTextEditBoxBase outer(text);
    Widgets::CTextEditBoxBase inner(text);
    CColoredWidget glass({255, 0, 0}, {0, 0, 150, 150});
    glass.SetOpacity(0.5f);
    Place(outer, {10, 10, 100, 60});
    Place(inner, {10, 10, 50, 24});
    outer.CreateInWidget(parent_);
    inner.CreateInWidget(outer);
    glass.CreateInWidget(parent_);
    constexpr int kLimit = 1000;
    int count = 0;
    // The limit turns endless repainting into a failed test instead of a hanging one. It is tested
    // first, so no message is taken from the queue once it is reached.
    for (MSG message; count < kLimit && PeekMessageA(&message, nullptr, 0, 0, PM_REMOVE); ++count) {
        DispatchMessageA(&message);
    }
    EXPECT_LT(count, kLimit);
}

TEST_F(CControlsTest, AListNotifiesItsHandlerOfEachSelection) {
    CTestList list;
    Place(list, {10, 10, 80, 24});
    list.CreateInWidget(parent_);
    for (const char* const item : {"One", "Two"}) {
        SendMessageA(list.GetHandle(), CB_ADDSTRING, 0, reinterpret_cast<LPARAM>(item));
    }
    Click(20, 20);
    PressKey(VK_ESCAPE);
    // Takes the entries and empties the log, so the next check sees just the keys that follow.
    EXPECT_EQ(std::exchange(list.log, {}), (Log{"cancel", "closed"}));
    // Nothing is selected yet, so the two keys select index 0 and then 1. Each of them is reported
    // as a complete selection, from "ok" to "closed".
    PressKey(VK_DOWN);
    PressKey(VK_DOWN);
    EXPECT_EQ(list.log, (Log{"ok", "0", "closed", "ok", "1", "closed"}));
}
