/*
 * Gives tests a fixture that loads a skin from text into a real window, reads and changes its
 * parameters by name, and reads the screen back as letters for colours. A test calls Open, acts
 * through SetValue or the mouse, and compares rows or columns of letters. Message boxes are noted
 * and closed while they are open, so a test can check them afterwards.
 */
#pragma once

#include "SkinEngine/UI/GUISkinWindow.h"
#include "tests/graphics/PictureFile.h"
#include "tests/gui/TestWidgets.h"

#include <optional>
#include <string>
#include <vector>

/// Counts the notifications of a provider.
class CCounter {
public:
    CCounter(Orvel::Core::IEventProvider& provider, int& count)
        : count_(count), listener_(provider, this, &CCounter::Count) {}

private:
    void Count() { ++count_; }

    // Belongs to the caller, and must outlive the counter.
    int& count_;
    Orvel::Core::TListener<CCounter> listener_;
};

/// A skin in a host's window, with three pictures of one colour each. All are 20 pixels high;
/// red.png and blue.png are 20 pixels wide, green.png is 30 pixels wide.
class COpenedSkinTest : public CDesktopTest {
protected:
    COpenedSkinTest() {
        WritePlain("red.png", 20, 0xFFFF0000);
        WritePlain("green.png", 30, 0xFF00FF00);
        WritePlain("blue.png", 20, 0xFF0000FF);
        // A message box blocks the call that opened it, so this runs while the box is open, notes
        // its title and the text of its first child, and closes it with Enter.
        Platform::SetModalIdleHandler([this] {
            const HWND box = GetActiveWindow();
            boxes.push_back(GetText(box) + ": " + GetText(GetWindow(box, GW_CHILD)));
            Platform::TypeText("\r");
        });
    }

    bool Open(const std::string& skin) {
        return window.Open(host.GetWidget(), folder.Write("skin.xml", skin).c_str());
    }

    // The colours along a line of the screen, with one letter for each 10 pixels.
    std::string GetRow(int y) const {
        return GetLine([&](int x) { return At(x, y); });
    }
    std::string GetColumn(int x) const {
        return GetLine([&](int y) { return At(x, y); });
    }

    template <class I>
    I* Find(const char* name) {
        Orvel::Runtime::IDynamicObject* const object =
            window.GetSkinUI().GetSkinModel().GetObjectsDictionary().FindObject(name);
        return object ? Orvel::Runtime::GetInterface<I>(*object) : nullptr;
    }
    std::optional<double> GetValue(const char* name) {
        auto* const param = Find<Orvel::DataModel::IConstCaptureParam>(name);
        return param ? std::optional(param->GetValue()) : std::nullopt;
    }
    // The parameter must exist; GetValue can test for that.
    void SetValue(const char* name, double value) {
        Find<Orvel::DataModel::ICaptureParam>(name)->SetValue(value);
    }

    const CTemporaryFolder folder;
    const CHostWindow host;
    std::vector<std::string> boxes;  // message boxes that appeared, as "title: text"
    // Declared last, so that it is destroyed before the host window, the folder and the list of
    // boxes.
    Orvel::SkinEngine::CGUISkinWindow window;

private:
    template <class TGetPixel>
    static std::string GetLine(TGetPixel getPixel) {
        std::string line;
        // Samples the middle of each 10 pixels, from 5 to 195, so a line has 20 letters and a
        // picture 20 pixels wide gives two.
        for (int i = 5; i < 200; i += 10) {
            const COLORREF color = getPixel(i);
            line += color == RGB(255, 0, 0)   ? 'r'
                    : color == RGB(0, 255, 0) ? 'g'
                    : color == RGB(0, 0, 255) ? 'b'
                                              : '.';
        }
        return line;
    }
    void WritePlain(const char* name, int width, unsigned color) {
        WritePng(folder, name, width, 20, std::vector<unsigned>(width * 20, color));
    }
    static std::string GetText(HWND window) {
        std::string text(GetWindowTextLengthA(window), ' ');
        // The size passed includes the terminating null, which lands on the string's own.
        GetWindowTextA(window, text.data(), static_cast<int>(text.size()) + 1);
        return text;
    }
};
