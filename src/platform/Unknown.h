#pragma once

#include "platform/Guid.h"
#include "platform/Results.h"

#include <atomic>
#include <utility>

// Objects that modules share: they are reached through interfaces only, and live as long as anybody
// holds a reference. Each interface has its id in `kId`.

struct IUnknown {
    static constexpr IID kId = "{32ED9132-58EF-49BD-8949-B127DE0D6EFE}"_guid;

    /// Gives the interface with a reference for the caller; null and E_NOINTERFACE without one.
    virtual HRESULT QueryInterface(const IID& id, void** object) = 0;
    virtual ULONG AddRef() = 0;
    virtual ULONG Release() = 0;

protected:
    ~IUnknown() = default;
};

/// Holds one reference, or null.
template <class T>
class TComPtr {
public:
    TComPtr() = default;
    /// Takes a reference of its own.
    TComPtr(T* object) : object_(object) {
        if (object_) object_->AddRef();
    }
    TComPtr(const TComPtr& other) : TComPtr(other.object_) {}
    TComPtr(TComPtr&& other) noexcept : object_(other.Detach()) {}
    ~TComPtr() { Reset(); }
    TComPtr& operator=(TComPtr other) noexcept {
        std::swap(object_, other.object_);
        return *this;
    }

    T* Get() const { return object_; }
    T* operator->() const { return object_; }
    T& operator*() const { return *object_; }
    explicit operator bool() const { return object_; }

    void Reset() {
        if (T* const old = Detach()) old->Release();
    }
    /// Gives the reference away.
    T* Detach() { return std::exchange(object_, nullptr); }
    /// Where a function puts the reference that it gives: `pin->ConnectedTo(peer.Receive())`.
    T** Receive() {
        Reset();
        return &object_;
    }

    /// The same object's interface U; null when it has none.
    template <class U>
    TComPtr<U> Query() const {
        void* found = nullptr;
        TComPtr<U> result;
        if (object_ && SUCCEEDED(object_->QueryInterface(U::kId, &found))) {
            *result.Receive() = static_cast<U*>(found);
        }
        return result;
    }

private:
    T* object_ = nullptr;
};

/// The object behind the interfaces: its one reference count, which starts at 0, and the answers to
/// queries. It may be part of an outer object, whose interfaces and count are then its own.
class CUnknown {
public:
    explicit CUnknown(IUnknown* outer = nullptr) : owner_(outer ? outer : &inner_) {}
    virtual ~CUnknown() = default;

    CUnknown(const CUnknown&) = delete;
    CUnknown& operator=(const CUnknown&) = delete;

    /// The outer object, or this one.
    IUnknown* GetOwner() const { return owner_; }
    /// This object's own part, by which an outer object holds and queries it.
    IUnknown* GetInner() { return &inner_; }

    /// Classes with interfaces answer for them here and hand the rest to their base.
    virtual HRESULT NonDelegatingQueryInterface(const IID& id, void** object);
    virtual ULONG NonDelegatingAddRef();
    /// The last one deletes the object.
    virtual ULONG NonDelegatingRelease();

protected:
    /// Answers a query with this part, and a reference.
    template <class T>
    static HRESULT GetInterface(T* part, void** object) {
        if (!object) return E_POINTER;
        part->AddRef();
        *object = part;
        return S_OK;
    }

private:
    struct CInner : IUnknown {
        explicit CInner(CUnknown& object) : object(object) {}
        HRESULT QueryInterface(const IID& id, void** found) override {
            return object.NonDelegatingQueryInterface(id, found);
        }
        ULONG AddRef() override { return object.NonDelegatingAddRef(); }
        ULONG Release() override { return object.NonDelegatingRelease(); }

        CUnknown& object;
    };

    CInner inner_{*this};
    IUnknown* const owner_;
    std::atomic<ULONG> count_ = 0;
};

/// Stands in the public part of each class that joins interfaces with `CUnknown`, so that all of
/// them count and answer as one object.
#define DECLARE_IUNKNOWN                                            \
    HRESULT QueryInterface(const IID& id, void** object) override { \
        return GetOwner()->QueryInterface(id, object);              \
    }                                                               \
    ULONG AddRef() override { return GetOwner()->AddRef(); }        \
    ULONG Release() override { return GetOwner()->Release(); }
