#pragma once

#include "platform/Guid.h"
#include "platform/Results.h"

#include <atomic>
#include <utility>

// Objects that modules share. They are used only through interfaces, and exist as long as there are
// references to them. The id of each interface is its `kId`.

struct IUnknown {
    static constexpr IID kId = "{32ED9132-58EF-49BD-8949-B127DE0D6EFE}"_guid;

    /// Returns the interface with this id, and adds a reference for the caller. If the object does
    /// not have it, `object` becomes null and the result is E_NOINTERFACE.
    virtual HRESULT QueryInterface(const IID& id, void** object) = 0;
    virtual ULONG AddRef() = 0;
    virtual ULONG Release() = 0;

protected:
    ~IUnknown() = default;
};

/// A pointer that owns one reference, or is null.
template <class T>
class TComPtr {
public:
    TComPtr() = default;
    /// Adds a reference.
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
    /// Passes the reference to the caller.
    T* Detach() { return std::exchange(object_, nullptr); }
    /// For functions that return a reference through a parameter:
    /// `pin->ConnectedTo(peer.Receive())`.
    T** Receive() {
        Reset();
        return &object_;
    }

    /// Returns interface U of the same object, or null if it does not have it.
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

/// The base class of shared objects. Counts references, starting at 0, and answers queries for
/// interfaces. An object that is part of an outer object uses the interfaces and the reference
/// count of the outer object.
class CUnknown {
public:
    explicit CUnknown(IUnknown* outer = nullptr) : owner_(outer ? outer : &inner_) {}
    virtual ~CUnknown() = default;

    CUnknown(const CUnknown&) = delete;
    CUnknown& operator=(const CUnknown&) = delete;

    /// Returns the outer object or, if there is none, this one.
    IUnknown* GetOwner() const { return owner_; }
    /// Returns the interface through which an outer object holds and queries this one.
    IUnknown* GetInner() { return &inner_; }

    /// Derived classes return their own interfaces here, and call their base class for all others.
    virtual HRESULT NonDelegatingQueryInterface(const IID& id, void** object);
    virtual ULONG NonDelegatingAddRef();
    /// Deletes the object if this was the last reference.
    virtual ULONG NonDelegatingRelease();

protected:
    /// Returns `part` as the result of a query, with a reference for the caller.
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

/// Use this in the public part of each class that combines interfaces with `CUnknown`, so that all
/// its interfaces share one reference count and answer queries in the same way.
#define DECLARE_IUNKNOWN                                            \
    HRESULT QueryInterface(const IID& id, void** object) override { \
        return GetOwner()->QueryInterface(id, object);              \
    }                                                               \
    ULONG AddRef() override { return GetOwner()->AddRef(); }        \
    ULONG Release() override { return GetOwner()->Release(); }
