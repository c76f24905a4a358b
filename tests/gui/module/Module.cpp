/*
 * Implements a small editor that the module exports as a table of functions: it draws stripes and
 * counts left clicks. The functions share one editor object, so open has to come first, and close
 * destroys the editor together with its count.
 */
#include "tests/gui/module/Module.h"

#include "graphics/Color.h"
#include "graphics/DrawSurface.h"
#include "graphics/GraphicsBase.h"
#include "gui/CustomWidget.h"
#include "gui/WindowFunctions.h"

#include <memory>

using namespace Orvel;

namespace {

class CStripes : public Graphics::C2DGraphicsBase {
public:
    void Draw(Graphics::IDrawSurface& surface, const Graphics::ISimple2DRegion* /*area*/) override {
        for (int x = 0; x < GetSize().GetWidth(); x += 10) {
            surface.SetBackgroundColor(Graphics::CColor(x, 100, 200));
            surface.FillRectangle({x, 0, 10, GetSize().GetHeight()});
        }
    }
    bool HitTest(const Core::C2DPoint& /*point*/) const override { return true; }
    bool IsTransparent() const override { return false; }
};

class CClickCounter : public GUI::CCustomWidget, GUI::CMouseTarget {
public:
    int count = 0;

protected:
    Graphics::I2DGraphics* GetGraphics() const override { return &stripes_; }
    GUI::IMouseTarget& GetMouseTarget() override { return *this; }

private:
    void OnLeftButtonClick(const GUI::IMouseEvent& /*event*/) override { ++count; }

    // Mutable because the const getter hands it out through a pointer that is not const.
    mutable CStripes stripes_;
};

// The counter is declared last and therefore destroyed first, while the widget that contains it
// still exists.
struct CEditor {
    GUI::CIsolationWidget isolation;
    CClickCounter counter;
};

std::unique_ptr<CEditor> editor;

// The lambdas capture nothing, since they have to convert to plain function pointers.
constexpr CTestEditor kFunctions{
    [](HWND parent) {
        editor = std::make_unique<CEditor>();
        editor->isolation.SetSize({100, 100});
        editor->isolation.CreateInWidget(*GUI::GetWidgetFromHandle(parent));
        editor->counter.SetSize({100, 100});
        editor->counter.CreateInWidget(editor->isolation);
    },
    [](HWND parent) {
        const GUI::IWidget& adapter = *GUI::GetWidgetFromHandle(parent);
        // Only the outer widget gets a new parent. The counter moves along as its child and keeps
        // its count.
        GUI::SetParentWindow(editor->isolation.GetHandle(), adapter.GetHandle());
    },
    [] { return editor->counter.count; }, [] { editor.reset(); }};

}  // namespace

const CTestEditor* DllGetTestEditor() { return &kFunctions; }
