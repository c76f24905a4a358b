/*
 * Holds one value whose kind can change at run time. The setters for plain values replace the
 * bytes, drop a nested object and record the kind, while `Hold` does the reverse for objects. A
 * getter succeeds only for the recorded kind, so an int cannot be read as a double. The
 * comparisons of numbers and bools go through the getters and therefore follow the same rule.
 */
#pragma once

#include "core/Change.h"
#include "serialization/DataHolder.h"
#include "serialization/Serializable.h"

#include <algorithm>
#include <cstring>
#include <memory>
#include <vector>

namespace Orvel::Serialization {

/// Files contain these numbers, so they must never change.
enum class EValueKind : int { kEmpty = -1, kObject, kBool, kInt, kFloat, kDouble, kString, kData };

/// The common base of the data holders. It stores a value as bytes, or a nested data object of type
/// `TObject`.
template <class TObject>
class TTypedValue : public virtual IDataHolder {
public:
    // False can mean that no object is held, or that `object` could not read everything it wanted
    // from the held one.
    bool GetObject(IDeSerialize& object) const override {
        return kind_ == EValueKind::kObject && object_ && object.DeSerialize(*object_);
    }
    // The caller owns the copy. An empty block gives null and size 0, and still counts as success.
    bool GetData(void** data, std::uint32_t* size) const override {
        if (kind_ != EValueKind::kData) return false;
        *data = CopyBytes();
        *size = bytes_.size();
        return true;
    }
    // The caller owns the copy. A text that was set from null comes back as null, also with the
    // result true.
    bool GetString(char** text) const override {
        if (kind_ != EValueKind::kString) return false;
        *text = CopyBytes();
        return true;
    }
    bool GetDouble(double& value) const override { return Get(EValueKind::kDouble, value); }
    bool GetFloat(float& value) const override { return Get(EValueKind::kFloat, value); }
    bool GetInt(int& value) const override { return Get(EValueKind::kInt, value); }
    bool GetBool(bool& value) const override {
        unsigned char byte;  // a file may have other values than 0 and 1
        // `Get` copies raw bytes, and a bool must not hold a byte such as 2. Read as a byte, 2
        // becomes true. The size check passes because a bool takes one byte, too.
        if (!Get(EValueKind::kBool, byte)) return false;
        value = byte != 0;
        return true;
    }

    bool SetData(const void* data, std::uint32_t size) override {
        return Set(EValueKind::kData, data, size);
    }
    bool SetString(const char* text) override {
        // "ab" is stored as 3 bytes and an empty text as 1. Null is stored as 0 bytes, which keeps
        // it distinct from an empty text.
        return Set(EValueKind::kString, text, text ? std::strlen(text) + 1 : 0);
    }
    bool SetDouble(const double& value) override {
        return Set(EValueKind::kDouble, &value, sizeof value);
    }
    bool SetFloat(const float& value) override {
        return Set(EValueKind::kFloat, &value, sizeof value);
    }
    bool SetInt(const int& value) override { return Set(EValueKind::kInt, &value, sizeof value); }
    bool SetBool(const bool& value) override {
        return Set(EValueKind::kBool, &value, sizeof value);
    }

    // These functions return whether the stored value has this type and is equal. NaN equals every
    // number.

    bool EqualsData(const void* data, std::uint32_t size) const {
        // Null data counts as size 0, whatever `size` says, so it equals an empty block.
        if (kind_ != EValueKind::kData || bytes_.size() != (data ? size : 0)) return false;
        // Testing for an empty block first keeps null pointers away from `memcmp`.
        return bytes_.empty() || std::memcmp(bytes_.data(), data, size) == 0;
    }
    bool EqualsString(const char* text) const {
        if (kind_ != EValueKind::kString) return false;
        // Null equals only a text that was set from null. An empty text has its terminating zero,
        // so it is compared below.
        if (!text || bytes_.empty()) return !text && bytes_.empty();
        return std::strcmp(reinterpret_cast<const char*>(bytes_.data()), text) == 0;
    }
    bool EqualsDouble(const double& value) const { return Equals(&TTypedValue::GetDouble, value); }
    bool EqualsFloat(const float& value) const { return Equals(&TTypedValue::GetFloat, value); }
    bool EqualsInt(const int& value) const { return Equals(&TTypedValue::GetInt, value); }
    bool EqualsBool(const bool& value) const { return Equals(&TTypedValue::GetBool, value); }

protected:
    // Takes ownership of the object. The bytes are cleared so that only one of the two stores is
    // in use. A null object is accepted, but `GetObject` then fails.
    bool Hold(std::unique_ptr<TObject> object) {
        bytes_.clear();
        object_ = std::move(object);
        kind_ = EValueKind::kObject;
        return true;
    }

    // Decides which store counts: `object_` for `kObject`, `bytes_` for the kinds after it. While
    // it is `kEmpty`, every getter fails.
    EValueKind kind_ = EValueKind::kEmpty;
    std::vector<unsigned char> bytes_;  // texts include their terminating zero
    std::unique_ptr<TObject> object_;

private:
    bool Set(EValueKind kind, const void* data, std::size_t size) {
        const auto* bytes = static_cast<const unsigned char*>(data);
        // The new vector is complete before the old bytes and the object are released, so `data`
        // may point into the value that is being replaced. If the allocation throws, the old value
        // and its kind remain.
        bytes_ = std::vector<unsigned char>(bytes, bytes + size);
        object_.reset();
        kind_ = kind;
        return true;
    }

    /// Also returns false if the value has the wrong size, as in a damaged file.
    template <class T>
    bool Get(EValueKind kind, T& value) const {
        // On failure, `value` is not touched. An int with only 3 stored bytes is refused here,
        // before `memcpy` could read past the end.
        if (kind_ != kind || bytes_.size() != sizeof value) return false;
        std::memcpy(&value, bytes_.data(), sizeof value);
        return true;
    }

    template <class T>
    bool Equals(bool (TTypedValue::*get)(T&) const, const T& value) const {
        // The getter checks the kind, so an int 5 does not equal a held double 5.0. A failed
        // getter ends the comparison before `held` is used.
        T held{};
        return (this->*get)(held) && !Core::Differs(held, value);
    }

    char* CopyBytes() const {
        // Null instead of an array of length 0 is what lets `GetString` return a null text as
        // null.
        if (bytes_.empty()) return nullptr;
        char* const copy = new char[bytes_.size()];
        std::copy(bytes_.begin(), bytes_.end(), copy);
        return copy;
    }
};

}  // namespace Orvel::Serialization
