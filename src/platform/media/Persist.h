#pragma once

#include "platform/media/Filter.h"

#include <atomic>

// Interfaces for state that hosts save with their projects.

struct IStream : IUnknown {
    static constexpr IID kId = "{CACA67C8-EC6E-4F89-A071-FD188DE26FA2}"_guid;

    // Both functions also succeed if they transfer fewer bytes than requested. `read` and `written`
    // return the number of bytes that were transferred.
    virtual HRESULT Read(void* data, ULONG size, ULONG* read) = 0;
    virtual HRESULT Write(const void* data, ULONG size, ULONG* written) = 0;
};

struct IPersistStream : IPersist {
    static constexpr IID kId = "{FF46BB9A-5935-417B-BB92-6C5C3451D07D}"_guid;

    /// Returns S_OK if there are unsaved changes, else S_FALSE.
    virtual HRESULT IsDirty() = 0;
    virtual HRESULT Load(IStream* stream) = 0;
    virtual HRESULT Save(IStream* stream, BOOL clearDirty) = 0;
    /// Returns an upper limit for the size of the saved state, in bytes.
    virtual HRESULT GetSizeMax(ULONGLONG* size) = 0;
};

/// Saves a header before the object's own state: the version 0 as 11 digits and a space, in UTF-16.
class CPersistStream : public IPersistStream {
public:
    HRESULT IsDirty() override { return isDirty_ ? S_OK : S_FALSE; }
    HRESULT Load(IStream* stream) override;
    HRESULT Save(IStream* stream, BOOL clearDirty) override;
    HRESULT GetSizeMax(ULONGLONG* size) override;

protected:
    ~CPersistStream() = default;

    virtual HRESULT WriteToStream(IStream* stream) = 0;
    virtual HRESULT ReadFromStream(IStream* stream) = 0;
    /// The maximum size of the state without the header.
    virtual int SizeMax() = 0;
    void SetDirty(bool isDirty) { isDirty_ = isDirty; }

private:
    std::atomic<bool> isDirty_ = false;  // a host may save on several threads
};

/// The built-in presets of a filter, which hosts can list and select.
struct IStaticFilterPreset : IUnknown {
    static constexpr IID kId = "{36A22460-0CC9-11D0-8574-00A0C9053912}"_guid;

    virtual HRESULT GetPresetCount(LONG* count) = 0;
    /// `size` counts units of `WCHAR`.
    virtual HRESULT GetPresetName(LONG index, WCHAR* name, LONG size) = 0;
    virtual HRESULT SelectPreset(LONG index) = 0;
};
