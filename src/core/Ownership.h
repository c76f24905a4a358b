#pragma once

#include "core/Destroy.h"

#include <memory>
#include <new>
#include <type_traits>
#include <utility>

namespace Orvel::Core {

/// Says whether the receiver of a pointer owns the object, and deletes it.
enum EOwnership { kBorrowed, kOwned };

/// Holds an object that is either owned or borrowed. An owned object is deleted with its holder.
template <class T>
class TOwnership : public virtual IVoid {
public:
    explicit TOwnership(T* object = nullptr, EOwnership ownership = kOwned)
        : object_(object), ownership_(ownership) {}
    explicit TOwnership(std::unique_ptr<T> object) : TOwnership(object.release(), kOwned) {}
    ~TOwnership() override { Set(nullptr, kOwned); }

    TOwnership(const TOwnership&) = delete;
    TOwnership& operator=(const TOwnership&) = delete;

    T* Get() const { return object_; }
    T* operator->() const { return object_; }
    T& operator*() const { return *object_; }

    const void* GetPointer() const override { return object_; }
    void* GetPointer() override { return const_cast<std::remove_const_t<T>*>(object_); }

    /// Deletes the old object if it was owned. If `object` is the old object, only its ownership
    /// changes.
    void Set(T* object, EOwnership ownership) {
        T* const old = std::exchange(object_, object);
        const bool wasOwned = std::exchange(ownership_, ownership) == kOwned;
        if (wasOwned && old != object) Delete(old);
    }
    void Set(std::unique_ptr<T> object) { Set(object.release(), kOwned); }
    void Reset(T* object, EOwnership ownership) { Set(object, ownership); }

private:
    static void Delete(T* object) {
        static_assert(sizeof(T) > 0, "include the type before its holder");
        delete object;
    }

    T* object_;
    EOwnership ownership_;
};

/// Blocks of bytes are allocated with `::operator new`.
template <>
inline void TOwnership<unsigned char>::Delete(unsigned char* block) {
    ::operator delete(block);
}

/// A holder whose copies own a clone of the object.
template <class T>
class TOwnershipWithClone : public TOwnership<T> {
public:
    using TOwnership<T>::TOwnership;
    TOwnershipWithClone(const TOwnershipWithClone& other) : TOwnership<T>(Clone(other)) {}
    TOwnershipWithClone& operator=(const TOwnershipWithClone& other) {
        if (this != &other) this->Set(Clone(other));
        return *this;
    }

private:
    static std::unique_ptr<T> Clone(const TOwnershipWithClone& other) {
        return other.Get() ? other->Clone() : nullptr;
    }
};

/// A base class that holds an object. Unlike a member, this object is constructed before the bases
/// that follow, which can use it. N distinguishes two members of the same type.
template <class T, int N = 0>
class THolder {
public:
    template <class... A>
    explicit THolder(A&&... arguments) : held_(std::forward<A>(arguments)...) {}
    virtual ~THolder() = default;

    THolder(const THolder&) = delete;
    THolder& operator=(const THolder&) = delete;

    T& GetHeld() { return held_; }
    const T& GetHeld() const { return held_; }

private:
    T held_;
};

template <class T, int N = 0>
using TRefHolder = THolder<T, N>;

}  // namespace Orvel::Core
