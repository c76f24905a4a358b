#pragma once

#include "core/SharedHandle.h"
#include "serialization/MemDataStream.h"

#include <functional>
#include <map>
#include <string>

namespace Orvel::Serialization {

class CIncrementalDataBuffer;

void DeleteBuffer(CIncrementalDataBuffer* buffer);

/// A reference to a value that several states share. The last reference deletes the value.
using CSharedCell = Core::TSharedHandle<CIncrementalDataBuffer, DeleteBuffer>;

/// One state of an object. Values that equal those of the previous state are shared with it, also
/// in nested objects, so that a state needs memory only for the changes.
class CIncrementalMemDataObject final : public CMemDataStream {
public:
    /// `previous` may be null. It must exist until all values are written.
    explicit CIncrementalMemDataObject(const CIncrementalMemDataObject* previous);

    bool Remove(const char* name) override;
    /// Also makes `IsIdentical` return false.
    void Clear() override;

    bool WriteObject(const char* name, const ISerialize& object) override;
    bool WriteData(const char* name, const void* data, std::uint32_t size) override;
    bool WriteString(const char* name, const char* text) override;
    bool WriteDouble(const char* name, const double& value) override;
    bool WriteFloat(const char* name, const float& value) override;
    bool WriteInt(const char* name, const int& value) override;
    bool WriteBool(const char* name, const bool& value) override;

    /// Whether all values written so far equal those of the previous state.
    bool IsIdentical() const { return identical_; }
    /// Restarts the comparison. Call this after `Clear`, before writing the object again.
    bool ResetIdentical() { return identical_ = previous_; }
    void DetachPrevious();

protected:
    const IConstDataHolder* Find(const char* name) const override;

private:
    template <class TEquals, class TSet, class... A>
    bool Write(const char* name, TEquals equals, TSet set, const A&... value);
    const CSharedCell* FindCell(const char* name) const;
    const CSharedCell* FindPrevious(const char* name) const {
        return previous_ ? previous_->FindCell(name) : nullptr;
    }

    std::map<std::string, CSharedCell, std::less<>> cells_;
    const CIncrementalMemDataObject* previous_;
    bool identical_;
};

}  // namespace Orvel::Serialization
