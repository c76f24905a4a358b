#include "dsp/analyser/StereoSpectrel.h"
#include "dxplugin/DXPlugPropPage.h"
#include "platform/TaskMemory.h"
#include "tests/dxplugin/HostFixture.h"
#include "tests/gui/TestWidgets.h"

using namespace Orvel;
using namespace OrvelExt::DXPlugin;

namespace {

/// Notes what becomes of it.
class CTestEditor : public virtual Audio::Plugin::IPluginGUI {
public:
    bool Serialize(Serialization::IWriteDataStream&) const override { return true; }
    bool DeSerialize(const Serialization::IReadDataStream&) override { return true; }
    void OnIdle() override { ++ticksCount; }
    void SetGUIConnections(Audio::Plugin::IPluginGUIConnections*) override {}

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
    HWND GetHandle() const override { return nullptr; }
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

/// A host that asks the page at once.
class CSite final : public CUnknown, public IPropertyPageSite {
public:
    DECLARE_IUNKNOWN
    HRESULT OnStatusChange(DWORD status) override {
        statuses.push_back(status);
        if (status == PROPPAGESTATUS_DIRTY) {
            EXPECT_EQ(page->IsPageDirty(), S_OK);
        }
        return S_OK;
    }

    IPropertyPage* page = nullptr;
    std::vector<DWORD> statuses;
};

class PropPage : public CDesktopTest {
protected:
    PropPage() {
        auto editor = std::make_unique<CTestEditor>();
        editor_ = editor.get();
        filter_ = CreateDXPlugInstance(nullptr, std::make_unique<PluginsFilters::CStereoSpectrel>(),
                                       std::move(editor), 50.0, nullptr, nullptr)
                      ->GetOwner();
        HRESULT result = E_FAIL;
        const TComPtr page = CreatePropPageInstance(nullptr, &result)->GetOwner();
        page_ = page.Query<IPropertyPage>();
        site_->page = page_.Get();
        EXPECT_EQ(page_->SetPageSite(site_.Get()), S_OK);
        Show(filter_.Get());
    }

    void Show(IUnknown* object) { EXPECT_EQ(page_->SetObjects(1, &object), S_OK); }
    SIZE GetSize() {
        PROPPAGEINFO info{};
        EXPECT_EQ(page_->GetPageInfo(&info), S_OK);
        EXPECT_EQ(std::u16string(info.pszTitle), u"");
        CoTaskMemFree(info.pszTitle);
        return info.size;
    }

    const CHostWindow host_;
    const HWND window_ = host_.GetHandle();
    const RECT place_{0, 0, 300, 200};
    const TComPtr<CSite> site_ = new CSite;
    TComPtr<IUnknown> filter_;
    CTestEditor* editor_;
    TComPtr<IPropertyPage> page_;
};

TEST_F(PropPage, ShowsTheEditorInTheWindowOfTheHost) {
    EXPECT_EQ(GetSize().cx, 300);
    EXPECT_EQ(GetSize().cy, 200);
    EXPECT_FALSE(IsWindowVisible(editor_->parent));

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
    GetSize();
    EXPECT_EQ(editor_->parent, window_);

    EXPECT_EQ(page_->Deactivate(), S_OK);
    EXPECT_EQ(editor_->parent, nullptr);
    Step(50);
    EXPECT_EQ(editor_->ticksCount, 1);
}

TEST_F(PropPage, IsDirtyUntilItsChangesAreApplied) {
    EXPECT_EQ(page_->IsPageDirty(), S_FALSE);
    editor_->changed.Notify();
    EXPECT_EQ(page_->Show(3), E_INVALIDARG);
    EXPECT_EQ(page_->Show(SW_SHOWNORMAL), S_OK);
    // The first time after it was shown, nothing is cleaned.
    EXPECT_EQ(page_->Apply(), S_OK);
    EXPECT_EQ(page_->IsPageDirty(), S_OK);
    EXPECT_EQ(page_->Apply(), S_OK);
    EXPECT_EQ(page_->IsPageDirty(), S_FALSE);
    EXPECT_EQ(site_->statuses, (std::vector{PROPPAGESTATUS_DIRTY, PROPPAGESTATUS_CLEAN}));
}

TEST_F(PropPage, LeavesNothingBehindWhenItsHostDoesNotDeactivateIt) {
    ASSERT_EQ(page_->Activate(window_, &place_, FALSE), S_OK);
    page_->SetObjects(0, nullptr);
    filter_.Reset();
    Step(200);
    EXPECT_EQ(page_->Deactivate(), E_FAIL);
    EXPECT_EQ(page_->Apply(), E_FAIL);
    Show(site_.Get());
    EXPECT_EQ(page_->Activate(window_, &place_, FALSE), E_FAIL);
}

TEST_F(PropPage, EndsTheEditorWhenItGoes) {
    ASSERT_EQ(page_->Activate(window_, &place_, FALSE), S_OK);
    page_.Reset();
    EXPECT_EQ(editor_->parent, nullptr);
    Step(200);
    editor_->changed.Notify();
    EXPECT_TRUE(site_->statuses.empty());
}

}  // namespace
