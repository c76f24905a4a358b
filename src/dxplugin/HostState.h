#pragma once

#include "platform/CriticalSection.h"
#include "platform/media/Persist.h"

#include <string>

namespace OrvelExt::DXPlugin {

class CDXPlugProcessor;

/// Lets hosts keep the whole program with their projects, and choose among the presets that came
/// with the plug-in. In the stream the program is a document with its length before it.
///
/// The filter that derives from it lends it its identity.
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
    /// Empty when the program cannot be written.
    std::string WriteProgram() const;
    HRESULT ReadProgram(IStream* stream);

    /// Held while the host saves, loads or selects a program, so that none is saved half loaded.
    /// This may wait for the editor or for a file, so the audio thread never takes the lock. It is
    /// released before the host is called: the host may save then, on any thread.
    mutable CCritSec programLock_;
    CDXPlugProcessor& processor_;
};

}  // namespace OrvelExt::DXPlugin
