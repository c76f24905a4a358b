#include "dxplugin/HostThread.h"
#include "dxplugin/MediaParams.h"
#include "dxplugin/ParamAdapter.h"
#include "plugin/MIDICCSetting.h"

#include <future>
#include <memory>
#include <optional>
#include <utility>

#include "tests/dxplugin/HostFixture.h"

using namespace OrvelExt::DXPlugin;
using Orvel::DataModel::SetByGesture;
using Orvel::System::CallSync;

/// Lets others in between a value and its position.
class CHauntedSetting : public Orvel::Audio::Plugin::CMIDICCSetting {
public:
    double GetMin() const override {
        if (meanwhile) std::exchange(meanwhile, nullptr)();
        return CMIDICCSetting::GetMin();
    }

    mutable std::function<void()> meanwhile;  // once
};

/// Two parameters, which models may move.
class ParamAdapterThreads : public testing::Test, protected IMediaParamsOwner {
protected:
    ParamAdapterThreads() { Open(); }
    void Open() {
        const Orvel::DataModel::Objects::CParamInfo info(Orvel::DataModel::Objects::kContinuous,
                                                         0.0, 1.0, 0.0, "", "", "", nullptr);
        setting_.SetMax(1.0);
        mediaParams_ = new CMediaParams(
            *unknown_.GetInner(), *this,
            std::vector<MP_PARAMINFO>(2, {MPT_FLOAT, 0, 0.0f, 1.0f, 0.0f, u"", u""}));
        mediaParams_->SetUICallback(host_.Get());
        filter_.emplace();
        for (int i = 0; i < 2; ++i) {
            filter_->params[i].Init(i, info, setting_);
            filter_->params[i].Attach(mediaParams_.Get(), &filter_->hostThread);
        }
        CallSync(models_, [this] { filter_->hostThread.SetModelThread(GetCurrentThreadId()); });
    }
    void ParamChanged(int index, float value) override {
        filter_->params[index].SetFromHost(value);
    }
    void SyncWhenIdle() override {}

    /// Others wait for it while a project is saved.
    void MoveByModel(double value) {
        CallSync(models_, [&] { SetByGesture(filter_->params[0], value); });
    }
    /// Returns when the host has heard all that models have moved before.
    void WaitForHost() {
        std::promise<void> heard;
        filter_->hostThread.InvokeAsync(Orvel::Core::MakeCommand([&] { heard.set_value(); }));
        heard.get_future().wait();
    }

    struct CFilter {
        ~CFilter() {
            for (CDXParamAdapter& param : params) param.StopNotifying();
        }

        CDXParamAdapter params[2];
        CHostThread hostThread;
    };

    CUnknown unknown_;
    CHauntedSetting setting_;
    TComPtr<CMediaParams> mediaParams_;
    const TComPtr<CGestureRecorder> host_ = new CGestureRecorder;
    Orvel::System::CMessageLoopThread models_;
    std::optional<CFilter> filter_;
};

TEST_F(ParamAdapterThreads, AHostThatTakesItsTimeHoldsNobodyUp) {
    std::promise<void> entered;
    std::promise<void> left;
    host_->meanwhile = [&] {
        if (host_->calls != "begin 0 ") return;
        entered.set_value();
        left.get_future().wait();
    };
    CallSync(models_, [this] { filter_->params[0].SetValue(0.25); });
    entered.get_future().wait();
    for (const double value : {0.5, 0.75, 1.0}) MoveByModel(value);
    filter_->params[1].SetValue(1.0);
    EXPECT_EQ(host_->calls, "begin 0 begin 1 set 1 end 1 ");
    EXPECT_EQ(mediaParams_->GetValue(0), 1.0f);

    // It hears of the newest value only, which is its own.
    mediaParams_->SetParam(0, 0.125f);
    left.set_value();
    WaitForHost();
    EXPECT_EQ(host_->calls, "begin 0 begin 1 set 1 end 1 set 0 end 0 ");
    EXPECT_EQ(host_->value, 0.125f);
    EXPECT_EQ(filter_->params[0].GetValue(), 0.125);
}

/// Nor does who has delayed the host's news.
TEST_F(ParamAdapterThreads, TheUserDoesNotStayForAModelThatGoesOn) {
    const std::thread::id user = std::this_thread::get_id();
    host_->meanwhile = [&] {
        if (std::this_thread::get_id() == user) MoveByModel(1.0 - filter_->params[0].GetValue());
    };
    for (const bool isDelayed : {false, true}) {
        auto delay = std::make_unique<CHostCallback::CDelay>(mediaParams_->GetHostCallback());
        if (!isDelayed) delay.reset();
        SetByGesture(filter_->params[0], 0.25);
        delay.reset();
        WaitForHost();
        EXPECT_TRUE(host_->calls.ends_with("set 0 end 0 ")) << host_->calls;
        EXPECT_EQ(host_->value, filter_->params[0].GetValue());
    }
}

/// While one thread loads a program, the audio thread applies controllers.
TEST_F(ParamAdapterThreads, OnlyTheLastDelayCallsTheHost) {
    auto loading = std::make_unique<CHostCallback::CDelay>(mediaParams_->GetHostCallback());
    filter_->params[0].SetValue(0.25);
    {
        const CHostCallback::CDelay delay(mediaParams_->GetHostCallback());
        filter_->params[1].SetValue(0.5);
    }
    EXPECT_EQ(host_->calls, "");
    loading.reset();
    EXPECT_EQ(host_->calls, "begin 0 set 0 end 0 begin 1 set 1 end 1 ");
}

TEST_F(ParamAdapterThreads, AHostThatSetsWhatItHearsLateUndoesNothing) {
    host_->meanwhile = [&] {
        if (host_->calls == "begin 0 set 0 ") MoveByModel(0.5);
        mediaParams_->SetParam(0, host_->value);
    };
    {
        const CHostCallback::CDelay delay(mediaParams_->GetHostCallback());
        filter_->params[0].SetValue(0.25);
    }
    WaitForHost();
    EXPECT_EQ(filter_->params[0].GetValue(), 0.5);
    EXPECT_EQ(mediaParams_->GetValue(0), 0.5f);
}

TEST_F(ParamAdapterThreads, TheLastValueStaysWhenUserAndModelMoveTheSame) {
    using CMove = std::function<void(double)>;
    const auto set = [this](double value) { filter_->params[0].SetValue(value); };
    const CMove user = [&](double value) { std::thread(set, value).join(); };
    const CMove model = [&](double value) { CallSync(models_, [&] { set(value); }); };
    for (const auto& [first, last] : {std::pair(model, user), std::pair(user, model)}) {
        setting_.meanwhile = [&] { last(1.0); };
        first(0.5);
        WaitForHost();
        EXPECT_EQ(filter_->params[0].GetValue(), 1.0);
        EXPECT_EQ(mediaParams_->GetValue(0), 1.0f);
        EXPECT_EQ(host_->value, 1.0f);
    }
}

/// It hears of a model, or of the user while a model moves the same.
TEST_F(ParamAdapterThreads, AHostMayCloseTheProjectWhenItHearsOfAChange) {
    for (const bool isUser : {false, true}) {
        Open();
        host_->calls.clear();
        std::promise<void> closed;
        host_->meanwhile = [&] {
            if (isUser) MoveByModel(0.5);
            // In the order in which a filter goes.
            mediaParams_->Detach();
            CallSync(models_, [] {});
            filter_.reset();
            closed.set_value();
        };
        isUser ? filter_->params[0].SetValue(1.0) : MoveByModel(0.5);
        closed.get_future().wait();
        EXPECT_EQ(host_->calls, "begin 0 ");
    }
}
