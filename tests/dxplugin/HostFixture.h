#pragma once

#include "dxplugin/DXPlug.h"
#include "plugin/PluginGUI.h"

#include <functional>
#include <string>

#include <gtest/gtest.h>

#include "tests/TemporaryFolder.h"
#include "tests/platform/TestFilters.h"

/// Plug-in instances look for the user's presets and settings. This home folder has none.
class CNewUser : public testing::Environment {
public:
    void SetUp() override {
        setenv("HOME", home_.GetNative().c_str(), 1);
        unsetenv("XDG_CONFIG_HOME");
    }

private:
    const CTemporaryFolder home_;
};
inline testing::Environment* const newUser = testing::AddGlobalTestEnvironment(new CNewUser);

/// Records the notifications that the host receives: "begin 2 set 2 end 2 ".
class CGestureRecorder final : public CUnknown, public IMediaParamsUICallback {
public:
    DECLARE_IUNKNOWN
    HRESULT ParamsBeginCapture(DWORD* indices, DWORD) override { return Add("begin ", *indices); }
    HRESULT ParamsChanged(DWORD* indices, DWORD, float* values) override {
        value = *values;
        return Add("set ", *indices);
    }
    HRESULT ParamsEndCapture(DWORD* indices, DWORD) override { return Add("end ", *indices); }

    std::string calls;
    float value = 0.0f;                       // of the last "set"
    std::function<void()> meanwhile = [] {};  // called in each notification

private:
    HRESULT Add(const char* what, DWORD index) {
        calls += what + std::to_string(index) + ' ';
        meanwhile();
        return S_OK;
    }
};

/// A host that sends audio from a source through the plug-in to a sink.
class CHostFixture : public testing::Test {
protected:
    using CDXPlug = OrvelExt::DXPlugin::CDXPlug;

    CHostFixture() : CHostFixture(nullptr) {}
    /// Uses this DSP filter instead of the analyser.
    explicit CHostFixture(std::unique_ptr<Orvel::Audio::DSP::IFilter> filter) {
        HRESULT result = E_FAIL;
        CUnknown* const created =
            filter ? OrvelExt::DXPlugin::CreateDXPlugInstance(nullptr, std::move(filter), nullptr,
                                                              50.0, nullptr, nullptr)
                   : OrvelExt::DXPlugin::CreateFilterInstance(nullptr, &result);
        plug_ = static_cast<CDXPlug*>(created);
    }
    ~CHostFixture() override { Disconnect(); }

    void Disconnect() {
        for (IBaseFilter* filter : GetFilters()) filter->Stop();
        for (CBasePin* pin : {static_cast<CBasePin*>(&source_->pin), plug_->GetPin(0),
                              plug_->GetPin(1), static_cast<CBasePin*>(&sink_->pin)}) {
            pin->Disconnect();
        }
    }
    HRESULT ConnectInput(const CMediaType& type) {
        return source_->pin.Connect(plug_->GetPin(0), &type);
    }
    HRESULT ConnectOutput(const CMediaType& type) {
        return plug_->GetPin(1)->Connect(&sink_->pin, &type);
    }
    void Connect(const WAVEFORMATEX& input, const WAVEFORMATEX& output) {
        ASSERT_EQ(ConnectInput(MakeAudioType(input)), S_OK);
        ASSERT_EQ(ConnectOutput(MakeAudioType(output)), S_OK);
    }
    void Run() {
        for (IBaseFilter* filter : GetFilters()) ASSERT_EQ(filter->Run(0), S_OK);
    }
    TComPtr<CGestureRecorder> RecordGestures() {
        const TComPtr<CGestureRecorder> recorder = new CGestureRecorder;
        TComPtr<IBaseFilter>(plug_.Get())
            .Query<IMediaParamsSetUICallback>()
            ->SetUICallback(recorder.Get());
        return recorder;
    }
    /// Returns the filters in the order in which they must be started: the last of the chain first.
    std::vector<IBaseFilter*> GetFilters() { return {sink_.Get(), plug_.Get(), source_.Get()}; }

    const TComPtr<CTestSource> source_ = new CTestSource;
    const TComPtr<CTestSink> sink_ = new CTestSink;
    TComPtr<CDXPlug> plug_;
};

template <class T>
std::string ToBytes(const std::vector<T>& samples) {
    return {reinterpret_cast<const char*>(samples.data()), samples.size() * sizeof(T)};
}
