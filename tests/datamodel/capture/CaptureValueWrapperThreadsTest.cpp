#include "datamodel/capture/CaptureValueWrapper.h"

#include "core/FunctionCommand.h"

#include <gtest/gtest.h>

#include <atomic>
#include <thread>

using namespace Orvel;
using namespace Orvel::DataModel;

namespace {

/// A setting that one thread changes while another one reads it.
class CSetting {
public:
    int GetNumber() const { return number; }
    void SetNumber(int value) {
        number = value;
        changed.Notify();
    }

    std::atomic<int> number = 0;
    System::CMTEventProvider changed;
};

}  // namespace

TEST(CaptureValueWrapper, MayBeCreatedAndDestroyedWhileItsOwnerChanges) {
    CSetting setting;
    std::atomic<int> changes = 0;
    Core::CFunctionCommand count([&] { ++changes; });
    std::atomic<bool> done = false;
    std::thread other([&] {
        for (int i = 0; !done; ++i) setting.SetNumber(i);
    });
    while (changes < 1000) {
        const auto wrapper = CreateCaptureValueWrapper<System::CMTEventProvider>(
            &setting, Objects::CParamInfo(), &CSetting::GetNumber, &CSetting::SetNumber,
            {&setting.changed});
        wrapper->GetValueChangedEventProvider().AddListener(count);
        wrapper->SetValue(-1);
        EXPECT_GE(wrapper->GetValue(), -1);
        wrapper->GetValueChangedEventProvider().RemoveListener(&count);
    }
    done = true;
    other.join();
}
