#include "datamodel/capture/CaptureValueWrapper.h"

#include "core/Geometry.h"
#include "core/system/MTEventProvider.h"
#include "datamodel/capture/CaptureParam.h"
#include "tests/datamodel/objects/ListenerCount.h"

#include <gtest/gtest.h>

#include <climits>
#include <cmath>

using namespace Orvel;
using namespace Orvel::DataModel;
using namespace Orvel::DataModel::Objects;

namespace {

enum class EAlign { kLeft, kCenter, kRight };

class COwner {
public:
    bool IsOn() const { return on; }
    void SetOn(bool value) { on = value; }
    int GetCount() const { return count; }
    void SetCount(int value) { count = value; }
    EAlign GetAlign() const { return align; }
    void SetAlign(int value) { align = EAlign(value); }
    float GetOpacity() const { return opacity; }
    void SetOpacity(float value) { opacity = value; }
    Core::C2DSize GetSize() const { return size; }
    void SetSize(const Core::C2DSize& value) { size = value; }
    const char* GetTitle() const { return "title"; }

    bool on = false;
    int count = 0;
    EAlign align = EAlign::kRight;
    float opacity = 0.5;
    Core::C2DSize size{300, 200};
    Core::CEventProvider changed;
};

const CParamInfo kInfo(kContinuous, 0, 1, 0.25, "Name", "", "", nullptr);

}  // namespace

TEST(CaptureValueWrapper, ConvertsNumbers) {
    COwner owner;
    const auto on = CreateCaptureValueWrapper(&owner, kInfo, &COwner::IsOn, &COwner::SetOn);
    const auto count =
        CreateCaptureValueWrapper(&owner, kInfo, &COwner::GetCount, &COwner::SetCount);
    const auto align =
        CreateCaptureValueWrapper(&owner, kInfo, &COwner::GetAlign, &COwner::SetAlign);
    const auto opacity =
        CreateCaptureValueWrapper(&owner, kInfo, &COwner::GetOpacity, &COwner::SetOpacity);
    EXPECT_EQ(align->GetValue(), 2);
    const struct {
        ICaptureParam& param;
        double written, read;
    } cases[] = {{*on, 0.5, 1},        {*on, -0.0, 0},          {*on, NAN, 0},
                 {*count, -2.9, -2},   {*count, 1e30, INT_MAX}, {*count, -HUGE_VAL, INT_MIN},
                 {*count, NAN, 0},     {*align, 1.7, 1},        {*opacity, 0.1, 0.1f},
                 {*opacity, 1.5, 1.5}, {*count, 100 * 0.29, 29}};
    for (const auto& [param, written, read] : cases) {
        param.SetValue(written);
        EXPECT_EQ(param.GetValue(), read) << written;
    }
}

TEST(CaptureValueWrapper, ReadsAndWritesOneMemberOfAStructure) {
    COwner owner;
    const auto width = CreateCaptureValueWrapper(
        &owner, kInfo, GetMember(&COwner::GetSize, &Core::C2DSize::GetWidth),
        SetMember(&COwner::GetSize, &COwner::SetSize, &Core::C2DSize::SetWidth));
    EXPECT_EQ(width->GetValue(), 300);
    owner.size.SetHeight(50);
    width->SetValue(120.9);
    EXPECT_EQ(owner.size, Core::C2DSize(120, 50));
}

TEST(CaptureValueWrapper, NotifiesOfWritesIfTheOwnerDoesNot) {
    COwner owner;
    const auto deaf = CreateCaptureValueWrapper(&owner, kInfo, &COwner::IsOn, &COwner::SetOn);
    const auto hearing = CreateCaptureValueWrapper<System::CMTEventProvider>(
        &owner, kInfo, &COwner::IsOn, &COwner::SetOn, {&owner.changed});
    CListenerCount deafChanges(deaf->GetValueChangedEventProvider());
    CListenerCount changes(hearing->GetValueChangedEventProvider());
    deaf->SetValue(0);
    hearing->SetValue(0);
    EXPECT_EQ(deafChanges(), 1);
    EXPECT_EQ(changes(), 0);
    owner.changed.Notify();
    EXPECT_EQ(deafChanges(), 0);
    EXPECT_EQ(changes(), 1);
}

TEST(CaptureValueWrapper, HandlesGesturesIfTheOwnerDoesNot) {
    COwner owner;
    const auto count =
        CreateCaptureValueWrapper(&owner, kInfo, &COwner::GetCount, &COwner::SetCount);
    CListenerCount begun(count->GetBeginCaptureEventProvider());
    count->EndCapture();
    count->BeginCapture();
    count->BeginCapture();
    EXPECT_TRUE(count->IsCaptured());
    EXPECT_EQ(begun(), 1);
}

TEST(CaptureValueWrapper, ShowsAnotherParameterWithItsGestures) {
    CCaptureParam param;
    param.GetInfo().SetMax(10);
    const auto wrapper = CreateCaptureValueWrapper(
        &param, kInfo, &CCaptureParam::GetValue, &CCaptureParam::SetValue,
        {&param.GetValueSetEventProvider(), &param.GetBeginCaptureEventProvider(),
         &param.GetEndCaptureEventProvider()},
        &CCaptureParam::BeginCapture, &CCaptureParam::EndCapture);
    CListenerCount writes(wrapper->GetValueChangedEventProvider());
    CListenerCount begun(wrapper->GetBeginCaptureEventProvider());
    CListenerCount ended(wrapper->GetEndCaptureEventProvider());
    wrapper->BeginCapture();
    EXPECT_TRUE(param.IsCaptured());
    EXPECT_EQ(begun(), 1);
    wrapper->SetValue(0);
    param.SetValue(20);
    EXPECT_EQ(wrapper->GetValue(), 10);
    EXPECT_EQ(writes(), 2) << "also the one that changed nothing";
    param.EndCapture();
    EXPECT_FALSE(wrapper->IsCaptured());
    EXPECT_EQ(ended(), 1);
}

TEST(CaptureValueWrapper, DisconnectsFromItsOwner) {
    auto owner = std::make_unique<CCaptureParam>();
    owner->GetInfo().SetMax(10);
    const auto wrapper = CreateCaptureValueWrapper(
        owner.get(), kInfo, &CCaptureParam::GetValue, &CCaptureParam::SetValue,
        {&owner->GetValueChangedEventProvider(), &owner->GetBeginCaptureEventProvider(),
         &owner->GetEndCaptureEventProvider()});
    CStringInfo info;
    info.SetDefaultText("none");
    COwner other;
    const auto text = CreateConstCaptureValueWrapper(&other, info, &COwner::GetTitle);
    EXPECT_STREQ(text->GetValue(), "title");
    text->Disconnect();
    EXPECT_STREQ(text->GetValue(), "none");

    owner->SetValue(7);
    owner->BeginCapture();
    EXPECT_TRUE(wrapper->IsCaptured());
    CListenerCount changes(wrapper->GetValueChangedEventProvider());
    CListenerCount ended(wrapper->GetEndCaptureEventProvider());
    wrapper->Disconnect();
    owner.reset();
    EXPECT_FALSE(wrapper->IsCaptured());
    EXPECT_EQ(ended(), 0);
    wrapper->SetValue(3);
    EXPECT_EQ(changes(), 1);
    EXPECT_EQ(wrapper->GetValue(), 0.25);
    EXPECT_STREQ(wrapper->GetInfo().GetName(), "Name");
}
