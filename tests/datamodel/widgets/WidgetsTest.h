#pragma once

#include "core/FunctionCommand.h"
#include "datamodel/capture/CaptureParam.h"
#include "graphics/GdiBitmap.h"
#include "graphics/Pixels32.h"
#include "gui/LightWidgetAdapter.h"
#include "gui/StandardLightWidgets.h"
#include "tests/gui/TestWidgets.h"

#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace Orvel::DataModel::GUIWidgets {

/// A parameter that counts its gestures.
class CTestParam : public Objects::CCaptureParam {
public:
    CTestParam(int type, double max, double value = 0.0, double origin = 0.0) {
        GetInfo().Assign(Objects::CParamInfo(type, 0.0, max, origin, "Test", "", "", nullptr));
        SetValue(value);
        GetBeginCaptureEventProvider().AddListener(countBegin_);
        GetEndCaptureEventProvider().AddListener(countEnd_);
    }

    /// Returns the numbers of begins and ends: "1/1".
    std::string GetGestures() const {
        return std::to_string(begins_) + "/" + std::to_string(ends_);
    }

private:
    int begins_ = 0;
    int ends_ = 0;
    Core::CFunctionCommand countBegin_{[this] { ++begins_; }};
    Core::CFunctionCommand countEnd_{[this] { ++ends_; }};
};

/// A picture made of equal frames, one above the other, each in one colour.
inline std::unique_ptr<Graphics::ISharedImage> MakeStrip(const Core::C2DSize& frame,
                                                         const std::vector<DWORD>& colors) {
    const Core::C2DSize size(frame.GetWidth(), frame.GetHeight() * static_cast<int>(colors.size()));
    const Graphics::CDIBBitmap bitmap(size, 32);
    const std::span<DWORD> pixels = Graphics::GetPixels32(bitmap.GetHandle());
    const std::size_t inFrame = frame.GetWidth() * frame.GetHeight();
    for (std::size_t i = 0; i < pixels.size(); ++i) {
        pixels[i] = 0xFF000000u | colors[colors.size() - 1 - i / inFrame];
    }
    return bitmap.CreateImage();
}

/// Shows widgets in a window, and sends them mouse and key events.
class CWidgetsTest : public CDesktopTest {
protected:
    void Show(GUI::ILightWidget& widget, const Core::C2DPoint& place = {}) {
        if (!host_) {
            root_ = new GUI::LightWidgets::CGraphicsLightWidget(
                std::make_unique<Graphics::C2DEmptyGraphics>());
            root_->SetSize({200, 200});
            host_ = std::make_unique<GUI::CLightWidgetAdapter>(root_);
            host_->CreateInWidget(window_.GetWidget());
        }
        widget.SetPosition(place);
        root_->AddChild(&widget, Core::kBorrowed);
        HandleMessages();
    }

    static void Press(int x, int y, WPARAM button = MK_LBUTTON) {
        SetClockForward(10'000);  // so that two presses are never a double click
        MoveTo(x, y);
        Platform::PressButton(button);
        HandleMessages();
    }
    static void Release(WPARAM button = MK_LBUTTON) {
        Platform::ReleaseButton(button);
        HandleMessages();
    }
    static void Key(int key, bool down) {
        down ? Platform::PressKey(key) : Platform::ReleaseKey(key);
        HandleMessages();
    }
    static void Wheel(int notches) {
        Platform::TurnWheel(notches * WHEEL_DELTA);
        HandleMessages();
    }

    const CHostWindow window_;
    std::unique_ptr<GUI::CLightWidgetAdapter> host_;
    GUI::LightWidgets::CGraphicsLightWidget* root_ = nullptr;
};

}  // namespace Orvel::DataModel::GUIWidgets
