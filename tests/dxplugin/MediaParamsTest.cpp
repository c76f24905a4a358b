/*
 * Drives CMediaParams without a real filter: the fixture acts as its owner and keeps the latest
 * value it is told for a parameter in changes_. SetParam and AddEnvelope are called as a host
 * would, while ApplyEnvelopesAt, GetRamp and CollectEnvelopeTimes follow the curves by sample
 * position. Segment times are in units of 100 ns, and positions count on 44100 samples per second
 * unless a test sets another rate.
 */
#include "dxplugin/MediaParams.h"
#include "platform/TaskMemory.h"

#include <algorithm>
#include <functional>
#include <limits>
#include <map>
#include <utility>

#include <gtest/gtest.h>

using namespace OrvelExt::DXPlugin;

namespace {

constexpr float kNaN = std::numeric_limits<float>::quiet_NaN();
constexpr REFERENCE_TIME kSecond = 10'000'000;

MP_PARAMINFO MakeInfo(const char16_t* label, float neutral) {
    MP_PARAMINFO info{MPT_FLOAT, 15, 0.0f, 1.0f, neutral, u"", u""};
    // At most 31 characters are copied because copy writes no terminator; it comes from the empty
    // initialiser.
    std::u16string_view(label).copy(info.szLabel, 31);
    return info;
}

}  // namespace

class MediaParams : public testing::Test, protected IMediaParamsOwner {
protected:
    void ParamChanged(int index, float value) override {
        // The hook is replaced before it runs, so a nested change does not call it again. It runs
        // before the value is recorded, so that a nested call can overtake this one.
        std::exchange(meanwhile_, [] {})();
        changes_[index] = value;
    }
    void SyncWhenIdle() override { ++syncsCount_; }

    float Get(DWORD index) {
        float value = -1.0f;
        EXPECT_EQ(params_->GetParam(index, &value), S_OK);
        return value;
    }
    HRESULT Add(DWORD index, MP_ENVELOPE_SEGMENT segment) {
        return params_->AddEnvelope(index, 1, &segment);
    }
    std::vector<std::int64_t> GetBoundaries(std::int64_t begin, std::int64_t end) {
        std::vector<std::int64_t> positions;
        params_->CollectEnvelopeTimes(begin, end, positions);
        return positions;
    }

    // Must be declared before params_, whose initialiser uses its inner object.
    CUnknown filter_;
    const TComPtr<CMediaParams> params_ = new CMediaParams(
        *filter_.GetInner(), *this,
        {MakeInfo(u"Bypass", 0.0f), MakeInfo(u"Speed", 0.25f), MakeInfo(u"Hold", 0.5f)});
    std::map<int, float> changes_;
    std::function<void()> meanwhile_ = [] {};  // called once, before the next change is recorded
    int syncsCount_ = 0;
};

TEST_F(MediaParams, ClampValuesToTheirRange) {
    EXPECT_EQ(Get(1), 0.25f);
    EXPECT_EQ(params_->SetParam(0, 2.5f), S_OK);
    EXPECT_EQ(Get(0), 1.0f);
    EXPECT_EQ(params_->SetParam(1, 0.25f), S_OK);
    // Setting 0.25 again is no change, so only the clamped 2.5 reaches the owner.
    EXPECT_EQ(changes_, (std::map<int, float>{{0, 1.0f}}));

    EXPECT_EQ(params_->SetParam(1, kNaN), E_INVALIDARG);
    EXPECT_EQ(Add(1, {0, kSecond, 0.0f, kNaN, MP_CURVE_LINEAR, 0}), E_INVALIDARG);
    EXPECT_EQ(params_->SetParam(3, 0.5f), E_INVALIDARG);
    EXPECT_EQ(params_->SetParam(DWORD_ALLPARAMS, 0.5f), E_INVALIDARG);
    EXPECT_EQ(params_->GetParam(0, nullptr), E_POINTER);
    EXPECT_EQ(params_->AddEnvelope(0, 1, nullptr), E_POINTER);
    EXPECT_EQ(params_->FlushEnvelope(0, 1, 0), E_INVALIDARG);
    EXPECT_EQ(Get(1), 0.25f);
}

TEST_F(MediaParams, SendTheNewestValueLastWhenThreadsCompete) {
    // The hook runs inside the notification of 0.5, and 0.5 is recorded after it. The owner ends
    // with 0.75 only if that value is sent once the outer notification has returned.
    meanwhile_ = [&] { params_->SetParam(1, 0.75f); };
    EXPECT_EQ(params_->SetParam(1, 0.5f), S_OK);
    EXPECT_EQ(changes_, (std::map<int, float>{{1, 0.75f}}));
}

TEST_F(MediaParams, DescribeThemselves) {
    params_->SetParam(1, 0.75f);
    params_->TakeCurrentAsNeutral();
    MP_PARAMINFO info{};
    EXPECT_EQ(params_->GetParamInfo(1, &info), S_OK);
    EXPECT_EQ(info.mpdNeutralValue, 0.75f);
    WCHAR* text = nullptr;
    ASSERT_EQ(params_->GetParamText(0, &text), S_OK);
    // Comparing eight characters includes both terminators, which a comparison of null-terminated
    // strings would miss. The caller frees the text.
    EXPECT_EQ(std::u16string(text, 8), std::u16string(u"Bypass\0\0", 8));
    CoTaskMemFree(text);
}

/// Each shape leads from the first to the last value, within the parameter's range.
TEST_F(MediaParams, FollowCurvesOfEveryShape) {
    struct CCase {
        MP_CURVE_TYPE curve;
        float start, end;
        float quarter, half, after;
    };
    // At a quarter of the time, the square curve gives 0.25 * 0.25 = 0.0625, and its inverse 1 -
    // 0.75 * 0.75 = 0.4375. The last two cases show that the curve is evaluated first and then
    // clamped: from 0 to 10, a quarter is 2.5 and becomes 1, while clamping the end values first
    // would give 0.25.
    const CCase cases[] = {
        {MP_CURVE_JUMP, 0.2f, 0.6f, 0.2f, 0.2f, 0.6f},
        {MP_CURVE_LINEAR, 0.0f, 1.0f, 0.25f, 0.5f, 1.0f},
        {MP_CURVE_SQUARE, 0.0f, 1.0f, 0.0625f, 0.25f, 1.0f},
        {MP_CURVE_INVSQUARE, 0.0f, 1.0f, 0.4375f, 0.75f, 1.0f},
        {MP_CURVE_SINE, 0.2f, 0.6f, 0.2585786f, 0.4f, 0.6f},
        {MP_CURVE_LINEAR, 0.0f, 10.0f, 1.0f, 1.0f, 1.0f},
        {MP_CURVE_LINEAR, -1.0f, 1.0f, 0.0f, 0.0f, 1.0f},
    };
    for (const CCase& c : cases) {
        params_->SetParam(1, 0.9f);
        EXPECT_EQ(Add(1, {0, kSecond, c.start, c.end, c.curve, 0}), S_OK);
        params_->ApplyEnvelopesAt(11025);
        EXPECT_NEAR(Get(1), c.quarter, 1e-6);
        // The block covers the first half second, so its middle is at sample 11025 and its end at
        // 22050.
        const auto ramp = params_->GetRamp(1, 0, 22050);
        ASSERT_TRUE(ramp);
        EXPECT_NEAR(ramp->start, std::clamp(c.start, 0.0f, 1.0f), 1e-6);
        EXPECT_NEAR(ramp->middle, c.quarter, 1e-6);
        EXPECT_NEAR(ramp->end, c.half, 1e-6);
        // A jump takes effect only after the last block.
        const float last = c.curve == MP_CURVE_JUMP ? c.half : c.after;
        EXPECT_NEAR(params_->GetRamp(1, 22050, 22050)->end, last, 1e-6);
        params_->ApplyEnvelopesAt(44100);
        EXPECT_NEAR(Get(1), c.after, 1e-6);
        EXPECT_NEAR(changes_[1], c.after, 1e-6);
        EXPECT_EQ(params_->FlushEnvelope(DWORD_ALLPARAMS, 0, kSecond), S_OK);
        EXPECT_FALSE(params_->GetRamp(1, 0, 22050));
        EXPECT_NEAR(Get(1), c.after, 1e-6);
    }
}

TEST_F(MediaParams, SplitBlocksWhereCurvesBeginAndEnd) {
    // Adding 1 rounds the time up: sample 50 is at 11337.87 units and becomes 11338.
    const auto time = [](int samples) { return REFERENCE_TIME{samples} * kSecond / 44100 + 1; };
    Add(0, {time(0), time(100), 0.0f, 1.0f, MP_CURVE_LINEAR, 0});
    Add(1, {time(50), time(150), 0.0f, 1.0f, MP_CURVE_LINEAR, 0});
    Add(1, {time(50), time(150), 0.0f, 1.0f, MP_CURVE_LINEAR, 0});
    // The second, equal segment of parameter 1 replaces the first, so 50 appears once. Positions
    // are sorted across parameters, and the end of the range is excluded, which is why 150 is
    // missing from the next result.
    EXPECT_EQ(GetBoundaries(0, 128), (std::vector<std::int64_t>{0, 50, 100}));
    EXPECT_EQ(GetBoundaries(100, 150), (std::vector<std::int64_t>{100}));

    constexpr REFERENCE_TIME kMax = std::numeric_limits<REFERENCE_TIME>::max();
    // Neither the length of this segment nor its times multiplied by the sample rate fit in 64
    // bits, so plain integer arithmetic would overflow. Sample 0 is in the middle, hence 0.5.
    EXPECT_EQ(Add(2, {-kMax - 1, kMax, 0.0f, 1.0f, MP_CURVE_LINEAR, 0}), S_OK);
    params_->SetSampleRate(192000);
    params_->ApplyEnvelopesAt(0);
    EXPECT_FLOAT_EQ(Get(2), 0.5f);
    EXPECT_EQ(params_->FlushEnvelope(DWORD_ALLPARAMS, -kMax - 1, kMax), S_OK);
    EXPECT_TRUE(GetBoundaries(-kMax, kMax).empty());
}

/// The host has already played to a later time. Now it plays the start twice, and sends the
/// segments of the start each time.
TEST_F(MediaParams, FollowACurveThatIsSentRepeatedly) {
    params_->ApplyEnvelopesAt(44100);
    for (int pass = 0; pass < 2; ++pass) {
        for (const int i : {0, 1, 2}) {
            const float value = 0.2f * (i + 1);
            Add(1, {i * kSecond / 10, (i + 1) * kSecond / 10, value, value, MP_CURVE_JUMP, 0});
        }
        for (const int i : {0, 1, 2}) {
            // Here segment i starts and the previous one ends; the one that starts must win.
            params_->ApplyEnvelopesAt(i * 4410);
            EXPECT_FLOAT_EQ(Get(1), 0.2f * (i + 1)) << pass;
        }
    }
}

/// When a curve is edited, hosts send only its new segments.
TEST_F(MediaParams, ReplaceSegmentsThatStartWithinANewOne) {
    const auto add = [&](std::int64_t start, std::int64_t end, float value) {
        // The start is rounded down and the end up, so that neighbours overlap.
        const auto time = [](std::int64_t samples) { return samples * kSecond / 44100; };
        Add(1, {time(start), time(end) + kSecond / 44100, value, value, MP_CURVE_JUMP, 0});
    };
    const auto follow = [&] {
        std::vector<float> values;
        for (int i = 0; i < 5; ++i) {
            params_->ApplyEnvelopesAt(i * 100);
            values.push_back(Get(1));
        }
        return values;
    };
    for (int i = 0; i < 5; ++i) add(i * 100, i * 100 + 100, 0.1f * i);
    // Covers frames 100 to 301 after rounding. The segments from 100 and 200 go, but the one from
    // 300 stays, although it starts before the rounded end.
    add(100, 300, 0.9f);
    EXPECT_EQ(follow(), (std::vector{0.0f, 0.9f, 0.9f, 0.1f * 3, 0.4f}));
    // A segment of one frame replaces only another one that starts at the same time.
    add(200, 200, 0.5f);
    add(200, 200, 0.6f);
    EXPECT_EQ(follow(), (std::vector{0.0f, 0.9f, 0.6f, 0.1f * 3, 0.4f}));
    // The segments left are 0 to 101, 100 to 301, 200 to 201, 300 to 401 and one from 400, which
    // is outside the range. A segment that was not replaced would add duplicates.
    EXPECT_EQ(GetBoundaries(0, 400), (std::vector<std::int64_t>{0, 100, 101, 200, 201, 300, 301}));
}

TEST_F(MediaParams, RemoveSegmentsInAFlushedRange) {
    struct CCase {
        int start, end;  // in seconds
        bool isKept;
    };
    // The flushed range goes from 2 to 4 seconds, without its end. A segment that reaches into it
    // is removed whole, such as 0 to 3, while 0 to 2 and 4 to 5 only touch it and stay.
    const CCase cases[] = {{0, 2, true},  {0, 3, false}, {0, 5, false}, {2, 2, false},
                           {3, 3, false}, {3, 5, false}, {4, 4, true},  {4, 5, true}};
    for (const auto& [start, end, isKept] : cases) {
        Add(1, {start * kSecond, end * kSecond, 0.5f, 0.5f, MP_CURVE_JUMP, 0});
        EXPECT_EQ(params_->FlushEnvelope(1, 2 * kSecond, 4 * kSecond), S_OK);
        EXPECT_EQ(!GetBoundaries(0, 6 * 44100).empty(), isKept) << start << ' ' << end;
        params_->FlushEnvelope(1, 0, 6 * kSecond);
    }

    // Zero-length segments on successive frames, at rounded times.
    Add(1, {300454, 300454, 0.5f, 0.5f, MP_CURVE_JUMP, 0});
    // 300680 units are 1325.9988 samples and count as frame 1326. A flush from there leaves the
    // segment on frame 1325, whose start and end are both reported, hence two equal positions.
    Add(1, {300680, 300680, 0.5f, 0.5f, MP_CURVE_JUMP, 0});
    EXPECT_EQ(params_->FlushEnvelope(1, 300680, 300907), S_OK);
    EXPECT_EQ(GetBoundaries(0, 44100), std::vector<std::int64_t>(2, 1325));
    // The host may round the same time down in one call and up in another.
    EXPECT_EQ(params_->FlushEnvelope(1, 300455, 300455), S_OK);
    EXPECT_TRUE(GetBoundaries(0, 44100).empty());
    Add(1, {0, 300681, 0.0f, 0.5f, MP_CURVE_LINEAR, 0});
    Add(1, {300681, kSecond, 0.5f, 1.0f, MP_CURVE_LINEAR, 0});
    // The range starts one unit before the first segment ends, but both times count as frame 1326,
    // so that segment stays.
    EXPECT_EQ(params_->FlushEnvelope(1, 300680, kSecond), S_OK);
    EXPECT_EQ(GetBoundaries(0, 44100), (std::vector<std::int64_t>{0, 1326}));
}

TEST_F(MediaParams, IgnoreTheCurveDuringAGesture) {
    Add(1, {0, kSecond, 0.5f, 0.5f, MP_CURVE_LINEAR, 0});
    params_->ApplyEnvelopesAt(0);
    DWORD index = 1;
    float value = 0.8f;
    EXPECT_EQ(params_->ParamsBeginCapture(&index, 1), S_OK);
    EXPECT_EQ(Get(1), 0.5f);
    EXPECT_EQ(params_->ParamsChanged(&index, 1, &value), S_OK);
    EXPECT_EQ(syncsCount_, 1);
    // During the capture, the curve neither overwrites the 0.8 nor gives a ramp; it takes over
    // again after ParamsEndCapture.
    params_->ApplyEnvelopesAt(100);
    EXPECT_EQ(changes_[1], 0.8f);
    EXPECT_FALSE(params_->GetRamp(1, 100, 10));
    EXPECT_EQ(params_->ParamsEndCapture(&index, 1), S_OK);
    params_->ApplyEnvelopesAt(200);
    EXPECT_EQ(changes_[1], 0.5f);

    index = 3;
    EXPECT_EQ(params_->ParamsBeginCapture(&index, 1), E_FAIL);
    EXPECT_EQ(params_->ParamsChanged(&index, 1, &value), E_INVALIDARG);
}

TEST_F(MediaParams, NotifyTheHostAndOutliveTheFilter) {
    // Returns S_FALSE to tell the callback's result, which is passed on, from the S_OK that is
    // given without a callback.
    struct CCallback final : CUnknown, IMediaParamsUICallback {
        DECLARE_IUNKNOWN
        HRESULT ParamsBeginCapture(DWORD*, DWORD) override { return S_FALSE; }
        HRESULT ParamsChanged(DWORD*, DWORD, float* values) override {
            last = *values;
            return S_FALSE;
        }
        HRESULT ParamsEndCapture(DWORD*, DWORD) override { return S_FALSE; }
        float last = 0.0f;
    };
    const TComPtr<CCallback> callback = new CCallback;
    EXPECT_EQ(params_->SetUICallback(callback.Get()), S_OK);
    DWORD index = 1;
    float value = 0.8f;
    EXPECT_EQ(params_->ParamsChanged(&index, 1, &value), S_FALSE);
    EXPECT_EQ(callback->last, 0.8f);
    EXPECT_EQ(params_->SetUICallback(nullptr), S_OK);
    EXPECT_EQ(params_->ParamsChanged(&index, 1, &value), S_OK);

    // The object lives on through the reference in params_, but calls now fail without reaching
    // the owner.
    params_->Detach();
    changes_.clear();
    void* object = this;
    EXPECT_EQ(params_->QueryInterface(IUnknown::kId, &object), E_NOINTERFACE);
    EXPECT_EQ(params_->GetParam(1, &value), E_UNEXPECTED);
    EXPECT_EQ(params_->ParamsChanged(&index, 1, &value), E_UNEXPECTED);
    EXPECT_TRUE(changes_.empty());
}
