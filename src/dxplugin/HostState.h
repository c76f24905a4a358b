#pragma once

#include "platform/CriticalSection.h"
#include "platform/media/Persist.h"

#include <string>

namespace OrvelExt::DXPlugin {

class CDXPlugProcessor;

/// Lets hosts save the program with their projects, and select factory presets. A program is saved
/// as its size in bytes, followed by its XML text.
///
/// The derived class implements `IUnknown`.
class CHostState : public CPersistStream, public IStaticFilterPreset {
public:
    explicit CHostState(CDXPlugProcessor& processor) : processor_(processor) {}

    HRESULT GetPresetCount(LONG* count) override;
    HRESULT GetPresetName(LONG index, WCHAR* name, LONG size) override;
    HRESULT SelectPreset(LONG index) override;

protected:
    ~CHostState() = default;

    HRESULT WriteToStream(IStream* stream) override;
    HRESULT ReadFromStream(IStream* stream) override;
    int SizeMax() override;

private:
    /// Returns an empty text on failure.
    std::string WriteProgram() const;
    HRESULT ReadProgram(IStream* stream);

    /// Held while the host saves, loads or selects a program, so that it never saves a half-loaded
    /// one. The holder may wait for the editor or for a file, so the audio thread must not take
    /// this lock. It is released before the host is called, since the host may then save on any
    /// thread.
    mutable CCritSec programLock_;
    CDXPlugProcessor& processor_;
};

}  // namespace OrvelExt::DXPlugin
