#include "dxplugin/HostThread.h"
#include "dxplugin/MediaParams.h"
#include "dxplugin/ParamAdapter.h"
#include "plugin/MIDICCSetting.h"

#include <algorithm>
#include <atomic>
#include <future>
#include <memory>
#include <optional>
#include <thread>
#include <utility>

#include "tests/dxplugin/HostFixture.h"

using namespace OrvelExt::DXPlugin;
using Orvel::DataModel::SetByGesture;
using Orvel::System::CallSync;

/// Runs a function while a value is being converted for the host, as if another thread intervened.
class CInterruptedSetting : public Orvel::Audio::Plugin::CMIDICCSetting {
public:
    double GetMin() const override {
        if (meanwhile) std::exchange(meanwhile, nullptr)();
        return CMIDICCSetting::GetMin();
    }

    mutable std::function<void()> meanwhile;  // called once
};

/// Two parameters, which can also be changed by models on their own thread.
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

    /// Changes the value on the models' thread and waits for that thread, as saving a project does.
    void MoveByModel(double value) {
        CallSync(models_, [&] { SetByGesture(filter_->params[0], value); });
    }
    /// Returns when the host has been notified of all earlier changes by models.
    void WaitForHost() {
        std::promise<void> notified;
        filter_->hostThread.InvokeAsync(Orvel::Core::MakeCommand([&] { notified.set_value(); }));
        notified.get_future().wait();
    }

    struct CFilter {
        ~CFilter() {
            for (CDXParamAdapter& param : params) param.StopNotifying();
        }

        CDXParamAdapter params[2];
        CHostThread hostThread;
    };

    CUnknown unknown_;
    CInterruptedSetting setting_;
    TComPtr<CMediaParams> mediaParams_;
    const TComPtr<CGestureRecorder> host_ = new CGestureRecorder;
    Orvel::System::CMessageLoopThread models_;
    std::optional<CFilter> filter_;
};

TEST_F(ParamAdapterThreads, ASlowHostBlocksNoOtherThread) {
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

    // The host is notified only of the newest value, which it has set itself.
    mediaParams_->SetParam(0, 0.125f);
    left.set_value();
    WaitForHost();
    EXPECT_EQ(host_->calls, "begin 0 begin 1 set 1 end 1 set 0 end 0 ");
    EXPECT_EQ(host_->value, 0.125f);
    EXPECT_EQ(filter_->params[0].GetValue(), 0.125);
}

/// Whenever the user's thread notifies the host, a link of a model file changes the value again.
/// The user's thread must not wait for these changes to end, even if its notifications were
/// delayed.
TEST_F(ParamAdapterThreads, TheUserDoesNotWaitForEndlessModelChanges) {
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

/// For example, one thread loads a program while the audio thread applies controllers: each of them
/// delays the calls to the host.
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

TEST_F(ParamAdapterThreads, IgnoresOldValuesThatTheHostSendsBack) {
    host_->meanwhile = [&] {
        if (host_->calls == "begin 0 set 0 ") MoveByModel(0.5);
        mediaParams_->SetParam(0, host_->value);
        EXPECT_EQ(mediaParams_->GetValue(0), filter_->params[0].GetValue());
    };
    {
        const CHostCallback::CDelay delay(mediaParams_->GetHostCallback());
        filter_->params[0].SetValue(0.25);
    }
    WaitForHost();
    EXPECT_EQ(filter_->params[0].GetValue(), 0.5);
    EXPECT_EQ(mediaParams_->GetValue(0), 0.5f);
}

TEST_F(ParamAdapterThreads, KeepsTheLastValueWhenUserModelAndHostCompete) {
    using CMove = std::function<void(double)>;
    const auto set = [this](double value) { filter_->params[0].SetValue(value); };
    const CMove user = [&](double value) { std::thread(set, value).join(); };
    const CMove model = [&](double value) { CallSync(models_, [&] { set(value); }); };
    const CMove host = [&](double value) { mediaParams_->SetParam(0, static_cast<float>(value)); };
    struct CCase {
        CMove first;
        CMove last;
        bool isLastByHost;
    };
    double newest = 0.0;
    for (const auto& [first, last, isLastByHost] : {CCase{model, user, false},
                                                    {user, model, false},
                                                    {model, host, true},
                                                    {user, host, true},
                                                    {host, model, false},
                                                    {host, user, false}}) {
        newest += 0.125;
        // Each change converts the value twice. The last change comes during the second conversion.
        const std::function<void()> interrupt = [&, &last = last] { last(newest); };
        setting_.meanwhile = [&] { setting_.meanwhile = interrupt; };
        first(1.0);
        WaitForHost();
        EXPECT_EQ(filter_->params[0].GetValue(), newest);
        EXPECT_EQ(mediaParams_->GetValue(0), newest);
        // The host may be notified of the value that it has just replaced.
        EXPECT_TRUE(isLastByHost || host_->value == newest) << host_->value;
    }
}

/// The host sends back each value, while another thread also notifies it.
TEST_F(ParamAdapterThreads, KeepsTheNewestValueWhileTheHostSendsBackOthers) {
    CDXParamAdapter& param = filter_->params[0];
    param.SetValue(1.0);
    host_->meanwhile = [&] {
        host_->calls.clear();
        mediaParams_->SetParam(0, host_->value);
    };
    std::atomic<bool> isOver = false;
    std::thread touching([&] {
        while (!isOver) {
            param.BeginCapture();
            param.EndCapture();
        }
    });
    int lostCount = 0;
    for (int i = 0; i < 10'000; ++i) {
        const double value = i % 1024 / 1024.0;
        param.SetValue(value);
        lostCount += param.GetValue() != value;
    }
    isOver = true;
    touching.join();
    EXPECT_EQ(lostCount, 0);
}

/// The host sets a value when the notification of an older one is already on its way.
TEST_F(ParamAdapterThreads, KeepsTheValueThatTheHostSetsDuringANotification) {
    // The value is converted for the host twice: on the models' thread, then for the notification.
    // The host sets its value during the second conversion.
    const auto setByHost = [&] { mediaParams_->SetParam(0, 1.0f); };
    setting_.meanwhile = [&] { setting_.meanwhile = setByHost; };
    CallSync(models_, [&] { filter_->params[0].SetValue(0.5); });
    WaitForHost();
    EXPECT_EQ(filter_->params[0].GetValue(), 1.0);
    EXPECT_EQ(mediaParams_->GetValue(0), 1.0f);
}

/// The host cannot send back a value that it was never notified of.
TEST_F(ParamAdapterThreads, KeepsAnOldValueThatANewHostSets) {
    mediaParams_->SetUICallback(nullptr);
    filter_->params[0].SetValue(0.25);
    {
        const CHostCallback::CDelay delay(mediaParams_->GetHostCallback());
        MoveByModel(0.5);
        mediaParams_->SetParam(0, 0.25f);
    }
    WaitForHost();
    EXPECT_EQ(filter_->params[0].GetValue(), 0.25);
    EXPECT_EQ(mediaParams_->GetValue(0), 0.25f);
}

/// The host limits the value whenever it is notified. It was notified of the limit before.
TEST_F(ParamAdapterThreads, LetsTheHostCorrectAValue) {
    filter_->params[0].SetValue(0.7f);
    host_->meanwhile = [&] { mediaParams_->SetParam(0, std::min(host_->value, 0.7f)); };
    SetByGesture(filter_->params[0], 1.0);
    EXPECT_EQ(filter_->params[0].GetValue(), 0.7f);
    EXPECT_EQ(mediaParams_->GetValue(0), 0.7f);
}

/// The notification comes from a link of a model file, or from the user while such a link changes
/// the same parameter.
TEST_F(ParamAdapterThreads, TheHostMayCloseTheProjectDuringANotification) {
    for (const bool isUser : {false, true}) {
        Open();
        host_->calls.clear();
        std::promise<void> closed;
        host_->meanwhile = [&] {
            if (isUser) MoveByModel(0.5);
            // In the order in which a plug-in is destroyed.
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
