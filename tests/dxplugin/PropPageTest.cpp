/*
 * Tests the property page through which a host shows the plug-in's editor. A page gets its site
 * first, then the filter through SetObjects, and only then can Activate open the editor in a
 * window of the host. One group of tests uses a fake editor that records what the page does to it;
 * the other opens the real editor with a small skin and reads its pixels. Changes travel the other
 * way, from the editor through the page to the site, and from knobs to the recorder of parameter
 * gestures.
 */
#include "dsp/analyser/StereoSpectrel.h"
#include "dxplugin/DXPlugPropPage.h"
#include "platform/TaskMemory.h"
#include "plugin/AudioPluginDefaultSettings.h"
#include "plugin/GUIConnections.h"
#include "tests/dxplugin/HostFixture.h"
#include "tests/graphics/PictureFile.h"
#include "tests/gui/TestWidgets.h"

#include <sstream>
#include <utility>

using namespace Orvel;
using namespace OrvelExt::DXPlugin;

namespace {

/// Records the calls to the editor.
class CTestEditor : public virtual Audio::Plugin::IPluginGUI {
public:
    bool Serialize(Serialization::IWriteDataStream&) const override { return true; }
    bool DeSerialize(const Serialization::IReadDataStream&) override { return true; }
    void OnIdle() override { ++ticksCount; }
    void SetGUIConnections(Audio::Plugin::IPluginGUIConnections*) override {}

    // Reports failure for a null window, since the handle itself is converted to the result.
    bool Open(HWND newParent, const RECT*) override {
        parent = newParent;
        return parent;
    }
    void Close() override { parent = nullptr; }
    void Show(bool show) override { isShown = show; }
    void SetRect(const RECT& rectangle) override { place = rectangle; }
    void Redraw() override {}
    Core::C2DSize GetSize() const override { return {300, 200}; }
    const char* GetTitle() const override { return ""; }
    HWND GetHandle() const override { return parent; }
    Core::IEventProvider& GetSizeChangedEventProvider() override { return sizeChanged; }
    Core::IEventProvider& GetGUIChangedEventProvider() override { return changed; }
    double GetOpacity() const override { return 1.0; }
    Core::IEventProvider& GetOpacityChangedEventProvider() override { return opacityChanged_; }
    void DisableSkinModel() override {}
    void Reserved() override {}

    Core::CEventProvider changed;
    Core::CEventProvider sizeChanged;
    HWND parent = nullptr;
    bool isShown = false;
    RECT place{};
    int ticksCount = 0;

private:
    Core::CEventProvider opacityChanged_;
};

/// A host that queries the page in each notification.
class CSite final : public CUnknown, public IPropertyPageSite {
public:
    DECLARE_IUNKNOWN
    HRESULT OnStatusChange(DWORD status) override {
        statuses.push_back(status);
        // The page must already count as dirty when it sends this status, and it must accept calls
        // from inside the notification.
        if (status == PROPPAGESTATUS_DIRTY) {
            EXPECT_EQ(page->IsPageDirty(), S_OK);
        }
        return S_OK;
    }

    // Not owned, as the page is given this site and a reference back would form a cycle. It keeps
    // pointing to the first page when a test replaces page_.
    IPropertyPage* page = nullptr;
    std::vector<DWORD> statuses;
};

/// A host with a property page for the filter.
class CPageTest : public CDesktopTest {
protected:
    // Connects site and page in both directions before the filter is shown, so that the site can
    // query the page from the first notification on.
    explicit CPageTest(CUnknown* filter) : filter_(filter->GetOwner()) {
        site_->page = page_.Get();
        EXPECT_EQ(page_->SetPageSite(site_.Get()), S_OK);
        Show(filter_.Get());
    }

    static TComPtr<IPropertyPage> MakePage() {
        HRESULT result;
        return TComPtr(CreatePropPageInstance(nullptr, &result)->GetOwner()).Query<IPropertyPage>();
    }
    void Show(IUnknown* object) { EXPECT_EQ(page_->SetObjects(1, &object), S_OK); }
    // Some tests call this only for its side effects: asking for the size must not disturb an
    // editor that is already open. The title is allocated by the page, and by COM rules the caller
    // frees it.
    SIZE GetSize() {
        PROPPAGEINFO info{};
        EXPECT_EQ(page_->GetPageInfo(&info), S_OK);
        EXPECT_EQ(std::u16string(info.pszTitle), u"");
        CoTaskMemFree(info.pszTitle);
        return info.size;
    }

    // Members are destroyed in reverse order: first the page, then the filter and the site, and
    // the host's window last.
    const CHostWindow host_;
    const HWND window_ = host_.GetHandle();
    const RECT place_{0, 0, 300, 200};
    const TComPtr<CSite> site_ = new CSite;
    TComPtr<IUnknown> filter_;
    TComPtr<IPropertyPage> page_ = MakePage();
};

class PropPage : public CPageTest {
protected:
    PropPage()
        : CPageTest(
              CreateDXPlugInstance(nullptr, std::make_unique<PluginsFilters::CStereoSpectrel>(),
                                   std::make_unique<CTestEditor>(), 50.0, nullptr, nullptr)) {}

    // The filter was given the editor, so this pointer is valid only while the filter exists. The
    // cast must be dynamic because the editor derives virtually from IPluginGUI.
    CTestEditor* const editor_ =
        dynamic_cast<CTestEditor*>(filter_.Query<IDXCustomData>()->GetPluginGUI());
};

TEST_F(PropPage, ShowsTheEditorInTheWindowOfTheHost) {
    EXPECT_EQ(GetSize().cx, 300);
    EXPECT_EQ(GetSize().cy, 200);
    // Passes both when the editor is closed, with a null parent, and when it sits in a hidden
    // window.
    EXPECT_FALSE(IsWindowVisible(editor_->parent));

    // The two refused calls must leave the page inactive, or the third could not succeed. Once
    // active, the page refuses another Activate until it is deactivated.
    EXPECT_EQ(page_->Activate(window_, nullptr, FALSE), E_POINTER);
    EXPECT_EQ(page_->Activate(nullptr, &place_, FALSE), E_FAIL);
    EXPECT_EQ(page_->Activate(window_, &place_, FALSE), S_OK);
    EXPECT_EQ(page_->Activate(window_, &place_, FALSE), E_UNEXPECTED);
    EXPECT_TRUE(editor_->isShown);
    EXPECT_EQ(editor_->place.right, 300);
    Step(50);
    EXPECT_EQ(editor_->ticksCount, 1);

    editor_->sizeChanged.Notify();
    EXPECT_EQ(site_->statuses, std::vector{kPageSizeChanged});
    // Asking for the new size, as a host does after this status, must leave the editor in the
    // host's window.
    GetSize();
    EXPECT_EQ(editor_->parent, window_);

    EXPECT_EQ(page_->Deactivate(), S_OK);
    EXPECT_EQ(editor_->parent, nullptr);
    // The count stays at one because a closed editor gets no more idle calls.
    Step(50);
    EXPECT_EQ(editor_->ticksCount, 1);
}

TEST_F(PropPage, IsDirtyUntilItsChangesAreApplied) {
    EXPECT_EQ(page_->IsPageDirty(), S_FALSE);
    editor_->changed.Notify();
    EXPECT_EQ(page_->Show(3), E_INVALIDARG);
    EXPECT_EQ(page_->Show(SW_SHOWNORMAL), S_OK);
    // The first `Apply` after `Show` leaves the page dirty.
    EXPECT_EQ(page_->Apply(), S_OK);
    EXPECT_EQ(page_->IsPageDirty(), S_OK);
    EXPECT_EQ(page_->Apply(), S_OK);
    EXPECT_EQ(page_->IsPageDirty(), S_FALSE);
    // Exactly two notifications: the first Apply sends none, as it leaves the page dirty.
    EXPECT_EQ(site_->statuses, (std::vector{PROPPAGESTATUS_DIRTY, PROPPAGESTATUS_CLEAN}));
}

TEST_F(PropPage, ClosesTheEditorWithoutDeactivate) {
    ASSERT_EQ(page_->Activate(window_, &place_, FALSE), S_OK);
    // Setting the same object again keeps the editor open, while setting no objects closes it even
    // though Deactivate was never called.
    Show(filter_.Get());
    EXPECT_EQ(editor_->parent, window_);
    page_->SetObjects(0, nullptr);
    EXPECT_EQ(editor_->parent, nullptr);
    filter_.Reset();
    // Lets time pass after the filter is released, so that an idle call still pending would show
    // up here.
    Step(200);
    EXPECT_EQ(page_->Deactivate(), E_FAIL);
    EXPECT_EQ(page_->Apply(), E_FAIL);
    // SetObjects accepts an object that is not a plug-in; only Activate fails.
    Show(site_.Get());
    EXPECT_EQ(page_->Activate(window_, &place_, FALSE), E_FAIL);
}

TEST_F(PropPage, ClosesTheEditorWhenDestroyed) {
    ASSERT_EQ(page_->Activate(window_, &place_, FALSE), S_OK);
    page_.Reset();
    EXPECT_EQ(editor_->parent, nullptr);
    // The filter outlives the page here, so it must forget the page, and a later change must not
    // reach the site.
    EXPECT_EQ(filter_.Query<IDXCustomData>()->GetEditorPage(), nullptr);
    Step(200);
    editor_->changed.Notify();
    EXPECT_TRUE(site_->statuses.empty());
}

/// The host opens a second page for the same plug-in, in another window or in place of the first.
TEST_F(PropPage, LeavesTheEditorToThePageThatOpenedItLast) {
    const CHostWindow other;
    for (const HWND next : {other.GetHandle(), window_}) {
        ASSERT_EQ(page_->Activate(window_, &place_, FALSE), S_OK);
        // The first page stays alive and active while the second is made. Until the second is
        // activated, showing the filter and asking for the size must not take the editor away.
        TComPtr<IPropertyPage> first = std::exchange(page_, MakePage());
        Show(filter_.Get());
        GetSize();
        EXPECT_EQ(editor_->parent, window_);

        ASSERT_EQ(page_->Activate(next, &place_, FALSE), S_OK);
        // These calls succeed but must not touch the editor, which now belongs to the other page.
        // Otherwise the empty rectangle would set place.right to 0, SW_HIDE would clear isShown
        // and Deactivate would clear the parent.
        const RECT nowhere{};
        EXPECT_EQ(first->Move(&nowhere), S_OK);
        EXPECT_EQ(first->Show(SW_HIDE), S_OK);
        EXPECT_EQ(first->Deactivate(), S_OK);
        first.Reset();
        EXPECT_EQ(editor_->parent, next);
        EXPECT_TRUE(editor_->isShown);
        EXPECT_EQ(editor_->place.right, 300);
        EXPECT_EQ(page_->Deactivate(), S_OK);
        EXPECT_EQ(editor_->parent, nullptr);
    }
}

/// Records gestures and their values.
class CRecorder final : public CUnknown, public IMediaParamsUICallback {
public:
    DECLARE_IUNKNOWN
    HRESULT ParamsBeginCapture(DWORD* indices, DWORD) override { return Add("begin", *indices); }
    HRESULT ParamsChanged(DWORD* indices, DWORD, float* values) override {
        return Add("set", *indices, *values);
    }
    HRESULT ParamsEndCapture(DWORD* indices, DWORD) override { return Add("end", *indices); }

    // Empties the record as well, so each gesture is compared on its own.
    std::string TakeCalls() { return std::exchange(calls_, {}); }

private:
    // Writes one line per call. Begin and end carry no value and are recorded with 0, as in "begin
    // 2 0".
    HRESULT Add(const char* what, DWORD index, float value = 0) {
        std::ostringstream call;
        call << what << ' ' << index << ' ' << value << '\n';
        calls_ += call.str();
        return S_OK;
    }

    std::string calls_;
};

/// Shows the plug-in's real editor with a skin that has a single knob.
class EditorPage : public CPageTest {
protected:
    EditorPage() : CPageTest(CreateFilterInstance(nullptr, &result_)) {
        WriteKnob(folder_);
        // The skin is set after the base class has shown the filter, but before a test asks for
        // the size or activates the page, which is when it is needed.
        const std::string skin = folder_.Write("skin.xml", R"(<SKIN width="300" height="200">
            <IMAGE_PARAM_KNOB param_id="dsp.input2" images_count="101" image="knob.png"/></SKIN>)");
        const auto data = filter_.Query<IDXCustomData>();
        data->GetGUIConnections()->GetDefaultSettings()->SetSkinFile(skin.c_str());
        filter_.Query<IMediaParamsSetUICallback>()->SetUICallback(recorder_.Get());
    }

    // Reads the frame number from the red channel of a pixel of the knob. With 101 frames, the
    // value 0.5 shows frame 50 and 0.75 shows frame 75.
    int GetKnobFrame() const { return GetRValue(At(kKnob.x, kKnob.y)); }

    static constexpr POINT kKnob{150, 100};
    const TComPtr<CRecorder> recorder_ = new CRecorder;

private:
    HRESULT result_;
    const CTemporaryFolder folder_;
};

TEST_F(EditorPage, KnobsNotifyTheHost) {
    EXPECT_EQ(GetSize().cx, 300);
    EXPECT_EQ(GetSize().cy, 200);
    ASSERT_EQ(page_->Activate(window_, &place_, FALSE), S_OK);
    EXPECT_EQ(GetKnobFrame(), 50);

    MoveTo(kKnob.x, kKnob.y);
    Platform::PressButton(MK_LBUTTON);
    MoveTo(kKnob.x, kKnob.y - 15);
    Platform::ReleaseButton(MK_LBUTTON);
    HandleMessages();
    // Pressing the button sends the current value 0.5, and dragging up by 15 pixels adds 0.25.
    EXPECT_EQ(recorder_->TakeCalls(), "begin 2 0\nset 2 0.5\nset 2 0.75\nend 2 0\n");
    EXPECT_EQ(GetKnobFrame(), 75);
    EXPECT_EQ(page_->IsPageDirty(), S_OK);

    MoveTo(kKnob.x, kKnob.y);
    Platform::PressButton(MK_RBUTTON);
    Platform::ReleaseButton(MK_RBUTTON);
    HandleMessages();
    // A right click is a complete gesture too: it sends the current value 0.75 and then returns
    // the knob to 0.5.
    EXPECT_EQ(recorder_->TakeCalls(), "begin 2 0\nset 2 0.75\nset 2 0.5\nend 2 0\n");
    EXPECT_EQ(GetKnobFrame(), 50);

    GetSize();
    EXPECT_EQ(GetKnobFrame(), 50);
    page_.Reset();
    Step(200);
    EXPECT_NE(GetKnobFrame(), 50);
}

TEST_F(EditorPage, OpensAgainAfterTheHostDestroyedItsWindow) {
    ASSERT_EQ(page_->Activate(window_, &place_, FALSE), S_OK);
    DestroyWindow(window_);
    const CHostWindow next;
    // Succeeds without Deactivate because the old window is gone; with that window still open, a
    // second Activate is refused.
    ASSERT_EQ(page_->Activate(next.GetHandle(), &place_, FALSE), S_OK);
    EXPECT_EQ(GetKnobFrame(), 50);
}

TEST_F(EditorPage, OpensAfterTheHostOnlyAskedForItsSize) {
    GetSize();
    page_->SetObjects(0, nullptr);
    page_ = MakePage();
    Show(filter_.Get());
    ASSERT_EQ(page_->Activate(window_, &place_, FALSE), S_OK);
    EXPECT_EQ(GetKnobFrame(), 50);
}

/// A missing skin opens two dialogs, one after the other. The host closes the project during the
/// second one.
TEST_F(EditorPage, MayBeDestroyedWhileAMessageBoxIsOpen) {
    filter_.Query<IDXCustomData>()->GetGUIConnections()->GetDefaultSettings()->SetSkinFile("none");
    int boxesCount = 0;
    HWND shown = nullptr;
    Platform::SetModalIdleHandler([&] {
        // Odd boxes are confirmed with Enter. During even ones the page, the filter and the host's
        // window are released while the page's method is still running.
        if (++boxesCount % 2 != 0) return Platform::TypeText("\r");
        page_.Reset();
        filter_.Reset();
        DestroyWindow(shown);
    });
    PROPPAGEINFO info{};
    // The handler empties page_ during this call, so the call goes through a plain pointer and the
    // page has to survive until its method returns.
    EXPECT_EQ(page_.Get()->GetPageInfo(&info), E_FAIL);
    HRESULT result;
    filter_ = CreateFilterInstance(nullptr, &result)->GetOwner();
    page_ = MakePage();
    Show(filter_.Get());
    shown = window_;
    EXPECT_EQ(page_.Get()->Activate(window_, &place_, FALSE), E_FAIL);
    // Two boxes for GetPageInfo and two for Activate.
    EXPECT_EQ(boxesCount, 4);
}

}  // namespace
