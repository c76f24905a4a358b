#pragma once

#include "graphics/Color.h"
#include "graphics/DrawSurface.h"
#include "graphics/GraphicsBase.h"
#include "graphics/Region.h"
#include "gui/CustomWidget.h"
#include "gui/WindowFunctions.h"
#include "platform/Painting.h"
#include "tests/Desktop.h"

#include <vector>

/// A visible top-level window that knows nothing of widgets, as a host would have it. White.
class CHostWindow {
public:
    explicit CHostWindow(const RECT& place = {0, 0, 200, 200}) {
        const WNDCLASSA description{0, &DefWindowProcA, nullptr, GetSysColorBrush(COLOR_WINDOW),
                                    "TestHost"};
        RegisterClassA(&description);
        window_ =
            CreateWindowExA(0, "TestHost", "", WS_VISIBLE | WS_CLIPCHILDREN, place.left, place.top,
                            place.right - place.left, place.bottom - place.top, nullptr, nullptr);
    }
    ~CHostWindow() { DestroyWindow(window_); }
    CHostWindow(const CHostWindow&) = delete;
    CHostWindow& operator=(const CHostWindow&) = delete;

    HWND GetHandle() const { return window_; }
    Orvel::GUI::IWidget& GetWidget() const { return *Orvel::GUI::GetWidgetFromHandle(window_); }

private:
    HWND window_;
};

/// One colour, and the boxes of the areas that were drawn.
class CColoredGraphics : public Orvel::Graphics::C2DGraphicsBase {
public:
    explicit CColoredGraphics(const Orvel::Graphics::CColor& color) : color_(color) {}

    void Draw(Orvel::Graphics::IDrawSurface& surface,
              const Orvel::Graphics::ISimple2DRegion* area) override {
        surface.SetBackgroundColor(color_);
        surface.FillRectangle(GetBounds());
        drawn.push_back(area->GetBoundingBox());
    }
    bool HitTest(const Orvel::Core::C2DPoint& /*point*/) const override { return true; }
    bool IsTransparent() const override { return false; }

    std::vector<Orvel::Core::C2DRectangle> drawn;

private:
    const Orvel::Graphics::CColor color_;
};

class CColoredWidget : public Orvel::GUI::CCustomWidget {
public:
    CColoredWidget(const Orvel::Graphics::CColor& color, const Orvel::Core::C2DRectangle& place)
        : graphics(color) {
        SetPosition(place.GetPosition());
        SetSize(place.GetSize());
    }

    mutable CColoredGraphics graphics;

protected:
    Orvel::Graphics::I2DGraphics* GetGraphics() const override { return &graphics; }
};
