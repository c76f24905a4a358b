/*
 * Checks widgets built on the system's own controls: lists, check boxes, edit boxes and tooltips
 * that show a parameter or a string and write to it. Input arrives as simulated keys and clicks or
 * as window messages sent straight to a control, and the tests compare the state of the control
 * with the value behind it. The value has the last word: a control shows what the parameter
 * accepted, not what the user entered. Two tests destroy the widget from inside an event, and the
 * gesture on its parameter must still end.
 */
#include "datamodel/widgets/SystemWidgets.h"

#include "core/FunctionCommand.h"
#include "datamodel/capture/CaptureString.h"
#include "datamodel/widgets/EditBoxes.h"
#include "platform/controls/Controls.h"
#include "platform/windowing/Input.h"
#include "tests/datamodel/capture/Destroyer.h"
#include "tests/datamodel/widgets/WidgetsTest.h"

using namespace Orvel;
using namespace Orvel::DataModel;
using namespace Orvel::DataModel::GUIWidgets;

namespace {

/// Multiplies each written value by `part`.
class CShrinkingParam : public CTestParam {
public:
    using CTestParam::CTestParam;

    // Stands for a parameter that does not take a value as it is written. The value given to the
    // constructor is not multiplied.
    void SetValue(double value) override { CTestParam::SetValue(value * part); }

    double part = 1.0;
};

class SystemWidgetsTest : public CWidgetsTest {
protected:
    // The control covers x from 10 to 89 and y from 10 to 33, so a click at (20, 20) hits it. A
    // failed ASSERT leaves only this function, and the calling test goes on.
    void Create(GUI::CWidget& widget) {
        widget.SetPosition({10, 10});
        widget.SetSize({80, 24});
        ASSERT_TRUE(widget.CreateInWidget(window_.GetWidget()));
        HandleMessages();
    }

    // Talks to the control through its handle, so the list must have been created before.
    static void Fill(CGUISysParamDropDownList& list, int itemsCount) {
        for (int i = 0; i < itemsCount; ++i) {
            SendMessageA(list.GetHandle(), CB_ADDSTRING, 0, reinterpret_cast<LPARAM>("Item"));
        }
        list.Invalidate();
    }
    // Returns -1 if nothing is selected.
    static int GetSelection(const CGUISysParamDropDownList& list) {
        return static_cast<int>(SendMessageA(list.GetHandle(), CB_GETCURSEL, 0, 0));
    }
    static void Tap(int key) {
        Key(key, true);
        Key(key, false);
    }
};

}  // namespace

TEST_F(SystemWidgetsTest, AListShowsAndSetsThePositionOfAParameter) {
    CTestParam param(Objects::kContinuous, 1.0, 0.6);
    CGUISysParamDropDownList list(param);
    Create(list);
    Fill(list, 5);
    // Five items divide the range into four steps: 0.6 * 4 = 2.4, which selects item 2. One item
    // further down is 3 / 4 = 0.75.
    EXPECT_EQ(GetSelection(list), 2);

    list.SetFocus(true);
    Tap(VK_DOWN);
    EXPECT_EQ(param.GetValue(), 0.75);
    EXPECT_EQ(param.GetGestures(), "1/1");
    Press(20, 20);
    Release();
    // Escape closes the opened list without a choice, so neither the value nor the gesture count
    // changes.
    Tap(VK_ESCAPE);
    EXPECT_EQ(param.GetValue(), 0.75);
    EXPECT_EQ(param.GetGestures(), "1/1");
    param.SetValue(0.1);
    EXPECT_EQ(GetSelection(list), 0);

    // An empty selection does not change the parameter.
    SendMessageA(list.GetHandle(), CB_SETCURSEL, static_cast<WPARAM>(-1), 0);
    // Sends the parent window what a combo box would send: the notification in the high word and
    // the handle of the list as the last argument. SendMessageA() returns after the message is
    // handled, so the result can be checked at once.
    const auto report = [&](int notification) {
        SendMessageA(window_.GetHandle(), WM_COMMAND, static_cast<WPARAM>(notification << 16),
                     reinterpret_cast<LPARAM>(list.GetHandle()));
    };
    report(CBN_SELENDOK);
    EXPECT_TRUE(param.IsCaptured());
    report(CBN_SELCHANGE);
    EXPECT_EQ(param.GetValue(), 0.1);
    // A list may close without reporting a selection.
    report(CBN_SELENDOK);
    report(CBN_CLOSEUP);
    // The key made the first gesture. The two reports of CBN_SELENDOK began the others, which
    // ended with CBN_SELCHANGE and with CBN_CLOSEUP.
    EXPECT_EQ(param.GetGestures(), "3/3");
}

TEST_F(SystemWidgetsTest, AClickOnACheckBoxTakesTheParameterToOneEnd) {
    CShrinkingParam param(Objects::kContinuous, 1.0, 0.5);
    CGUISysParamCheckBox box(param);
    Create(box);
    EXPECT_FALSE(box.IsChecked());
    param.SetValue(0.51);
    // The box is checked above the middle of the range: 0.5 is not enough, 0.51 is.
    EXPECT_TRUE(box.IsChecked());
    Click(20, 20);
    EXPECT_FALSE(box.IsChecked());
    EXPECT_EQ(param.GetValue(), 0.0);
    EXPECT_EQ(param.GetGestures(), "1/1");

    param.SetValue(0.4);
    param.part = 0.9;
    Click(20, 20);
    EXPECT_TRUE(box.IsChecked());
    // The click writes 1.0 and the parameter keeps 1.0 * 0.9, which still counts as checked.
    EXPECT_EQ(param.GetValue(), 0.9);

    param.part = 0.0;
    param.SetValue(0.0);
    Click(20, 20);
    // The click writes 1.0 but the parameter stays at 0, so the box must go back to unchecked.
    EXPECT_FALSE(box.IsChecked());
}

TEST_F(SystemWidgetsTest, AListenerMayDestroyTheCheckBox) {
    CTestParam param(Objects::kContinuous, 1.0);
    auto box = std::make_unique<CGUISysParamCheckBox>(param);
    Create(*box);
    // The value changes in the middle of the click's gesture, so the box is destroyed between its
    // begin and its end.
    Core::CFunctionCommand end([&] { box.reset(); });
    param.GetValueChangedEventProvider().AddListener(end);
    Click(20, 20);
    EXPECT_FALSE(box);
    EXPECT_EQ(param.GetGestures(), "1/1");
    // Locals are destroyed in reverse order, so the command goes before the parameter and has to
    // leave its list of listeners first.
    param.GetValueChangedEventProvider().RemoveListener(&end);
}

TEST_F(SystemWidgetsTest, ATypedNumberIsReplacedByTheParametersValue) {
    CTestParam param(Objects::kContinuous, 10.0, 5.0);
    CGUISysParamTextEditBox box(param);
    Create(box);
    const std::string before = box.GetText().GetString();
    const struct {
        // Text that is no number keeps the old value, and 12 is limited to 10. With 13 the
        // parameter already is at 10 and does not change, yet the text must be replaced. The last
        // step returns to 5, so the text can be compared with the one at the start.
        const char* typed;
        double value;
    } kSteps[]{{"abc", 5.0}, {"12", 10.0}, {"13", 10.0}, {"", 10.0}, {"5", 5.0}};
    for (const auto& [typed, value] : kSteps) {
        box.SetFocus(true);  // Return has taken it away
        // Selects the whole text, so that the backspace empties the box.
        SendMessageA(box.GetHandle(), EM_SETSEL, 0, -1);
        Type("\b");
        Type(typed);
        Tap(VK_RETURN);
        EXPECT_EQ(param.GetValue(), value) << typed;
        EXPECT_STREQ(box.GetText().GetString(), box.GetControl().GetValue()) << typed;
    }
    EXPECT_EQ(box.GetText().GetString(), before);
}

TEST_F(SystemWidgetsTest, AListenerMayDestroyTheEditBox) {
    DestroyAtEachEvent([this](CDestroyer& destroyer) {
        CTestParam param(Objects::kContinuous, 10.0, 5.0);
        auto box = std::make_unique<CGUISysParamTextEditBox>(param);
        // Makes the typed digit reach the parameter before Return does, which gives the destroyer
        // more events.
        box->SetUpdateWhileTyping(true);
        destroyer.SetVictim(box);
        destroyer.ListenToAll(param);
        destroyer.ListenTo(box->GetFocusChangedEventProvider());
        Create(*box);
        Click(20, 20);
        Type("1\r");
        box.reset();
        HandleMessages();
        // Holds even if the box was destroyed halfway through a gesture.
        EXPECT_FALSE(param.IsCaptured());
    });
}

TEST_F(SystemWidgetsTest, AStringFollowsEveryKey) {
    Objects::CCaptureString string;
    Objects::CCaptureString other;
    CGUISysStringEditBox box(string);
    CGUISysStringEditBox otherBox(other);
    Create(box);
    Create(otherBox);
    std::string log;
    Core::CFunctionCommand write([&] { log += std::string(string.GetValue()) + '|'; });
    string.GetValueChangedEventProvider().AddListener(write);
    // Both boxes lie at the same place, so the focus is set directly and not by a click.
    box.SetFocus(true);
    Type("a\u00E9\b\u00E9");
    // Each of the four keys gives one entry, and the backspace removes the whole accented letter.
    EXPECT_EQ(log, "a|a\u00E9|a|a\u00E9|");

    const auto press = [](int key) {
        Key(VK_CONTROL, true);
        Tap(key);
        Key(VK_CONTROL, false);
    };
    press('A');
    press('C');
    otherBox.SetFocus(true);
    press('V');
    EXPECT_STREQ(other.GetValue(), "a\u00E9");
    string.GetValueChangedEventProvider().RemoveListener(&write);
}

TEST_F(SystemWidgetsTest, TipsFollowTheirValues) {
    CTestParam param(Objects::kInteger, 10.0, 3.0);
    CGUISysParamTooltip tip(param, GUI::Widgets::CTooltipBase::kBalloon);
    GUI::LightWidgets::CGraphicsLightWidget tool(std::make_unique<Graphics::C2DEmptyGraphics>());
    tool.SetSize({50, 50});
    Show(tool);
    ASSERT_TRUE(tip.CreateInLightWidget(tool));
    MoveTo(10, 10);
    Step(500);
    ASSERT_TRUE(IsWindowVisible(tip.GetHandle()));
    const int width = tip.GetSize().GetWidth();
    param.SetValue(10.0);
    // The text grows from one digit to two while the tip is visible, and the tip must grow with
    // it.
    EXPECT_GT(tip.GetSize().GetWidth(), width);
}
