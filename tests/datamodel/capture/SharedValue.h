/*
 * Keeps a value in a slot behind a lock, so that one thread can write while another takes its own
 * copy, and counts the copies for the tests. Begin and end of a gesture come from the base class,
 * while changes have their own provider.
 */
#pragma once

#include "core/system/MTEventProvider.h"
#include "datamodel/capture/CaptureObjectFactory.h"

/// A text, curve or surface that any thread may write, and read as a copy.
template <class T, class Info, class CInfo>
class TSharedValue : public Orvel::Core::TCapture<Orvel::System::CMTEventProvider>,
                     public virtual Orvel::DataModel::TICaptureObjectFactory<T, Info> {
public:
    explicit TSharedValue(T value) { value_.Set(value); }

    typename Orvel::Core::TValueCopy<T>::Type GetValue() const override {
        const Orvel::Core::CAutoLock guard(&lock_);
        ++copies;
        return Orvel::Core::CopyValue(value_.GetPointer());
    }
    void SetValue(T value) override {
        {
            const Orvel::Core::CAutoLock guard(&lock_);
            value_.Set(value);
        }
        // The lock is released first, so a listener can read or write the value again from within
        // this call.
        changed_.Notify();
    }
    const Info& GetInfo() const override { return info; }
    Orvel::Core::IEventProvider& GetValueChangedEventProvider() override { return changed_; }

    CInfo info;
    mutable int copies = 0;

private:
    mutable Orvel::System::CCriticalSection lock_;
    Orvel::Core::TValueSlot<T> value_;
    Orvel::System::CMTEventProvider changed_;
};
