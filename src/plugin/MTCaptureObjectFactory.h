#pragma once

#include "core/Collection.h"
#include "core/Lock.h"
#include "core/system/MTEventProvider.h"
#include "datamodel/capture/CaptureObjectFactory.h"
#include "datamodel/objects/DefaultValue.h"

#include <utility>

namespace Orvel::Audio::Plugin {

/// One text, curve, surface or custom property of the filter, which the audio thread shares with
/// other threads. A lock protects the value: all inputs share one lock, and all outputs another
/// one.
template <class T, class Info, class CInfo>
class TMTCaptureObjectFactory : public Core::TCapture<System::CMTEventProvider>,
                                public virtual DataModel::TICaptureObjectFactory<T, Info>,
                                public virtual Core::ILock {
public:
    using TCopy = typename Core::TValueCopy<T>::Type;

    /// An input of the filter, which starts with its default value.
    void InitInput(const Info& info, Core::ILock& lock) {
        Init(info, lock);
        value_.Set(GetDefaultValue(info_));
    }
    /// An output, which refers to the filter's own object.
    void InitOutput(const Info& info, T value, Core::ILock& lock) {
        Init(info, lock);
        Refer(value);
    }

    TCopy GetValue() const override {
        const Core::CAutoLock guard(lock_);
        return Core::CopyValue(value_.GetPointer());
    }
    void SetValue(T value) override {
        {
            const Core::CAutoLock guard(lock_);
            value_.Set(value);
            pending_ = true;
        }
        valueChanged_.Notify();
    }
    const Info& GetInfo() const override { return info_; }
    Core::IEventProvider& GetValueChangedEventProvider() override { return valueChanged_; }

    void Lock() override { lock_->Lock(); }
    void Unlock() override { lock_->Unlock(); }

    // The other functions are for the plug-in's internals. They need the lock, except for
    // `NotifyCollected`.

    T GetHeldValue() const { return value_.Get(); }
    /// Makes this output refer to the filter's own object, without a copy.
    void Refer(T value) {
        if constexpr (std::is_pointer_v<T>) {
            value_.Set(value, Core::kBorrowed);
        } else {
            value_.Set(&value, Core::kBorrowed);
        }
        pending_ = true;
    }
    /// Returns whether the value has changed since the last call.
    bool TakePending() { return std::exchange(pending_, false); }
    /// Notifies the listeners if `NoteCollected` has found a change. Call this without the lock,
    /// and on one thread at a time.
    void NotifyCollected() {
        if (std::exchange(collected_, false)) valueChanged_.Notify();
    }
    void NoteCollected() { collected_ |= TakePending(); }

private:
    void Init(const Info& info, Core::ILock& lock) {
        info_.Assign(info);
        // The first call creates the descriptor's default function. Do this now, since several
        // threads may call it later.
        GetDefaultValue(info_);
        lock_ = &lock;
    }

    Core::TValueSlot<T> value_;
    Core::ILock* lock_ = nullptr;
    CInfo info_;
    System::CMTEventProvider valueChanged_;
    bool pending_ = true;
    bool collected_ = false;
};

// Lists of these objects. A list cannot be resized, since the objects can be neither copied nor
// moved.

template <class TInterface, class T, class Info, class CInfo>
using TFactoriesBase = CoreUtilities::TDynamicCollection<
    TMTCaptureObjectFactory<T, Info, CInfo>, TInterface, Containers::IVector<TInterface>,
    Core::TNCDynamicVector<TMTCaptureObjectFactory<T, Info, CInfo>, Core::CStepGrowthStrategy>>;

/// All inputs of one kind.
template <class T, class Info, class CInfo>
class TMTCaptureObjectFactories
    : public TFactoriesBase<DataModel::TICaptureObjectFactory<T, Info>, T, Info, CInfo> {
public:
    TMTCaptureObjectFactories(const Containers::IConstVector<Info>& infos, Core::ILock& lock)
        : TMTCaptureObjectFactories::TDynamicCollection(infos.GetCount()) {
        for (int i = 0; i < infos.GetCount(); ++i) {
            this->GetStorage()[i].InitInput(infos.GetAt(i), lock);
        }
    }
};

/// All outputs of one kind, which are read-only.
template <class T, class Info, class CInfo>
class TConstMTCaptureObjectFactories
    : public TFactoriesBase<DataModel::TIConstCaptureObjectFactory<T, Info>, T, Info, CInfo> {
public:
    TConstMTCaptureObjectFactories(const Containers::IConstVector<Info>& infos,
                                   const Containers::IConstValueVector<T>& values,
                                   Core::ILock& lock)
        : TConstMTCaptureObjectFactories::TDynamicCollection(infos.GetCount()) {
        for (int i = 0; i < infos.GetCount(); ++i) {
            this->GetStorage()[i].InitOutput(infos.GetAt(i), values.GetValueAt(i), lock);
        }
    }
};

}  // namespace Orvel::Audio::Plugin
