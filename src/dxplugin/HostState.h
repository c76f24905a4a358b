#pragma once

#include "platform/CriticalSection.h"
#include "platform/media/Persist.h"

#include <string>

namespace OrvelExt::DXPlugin {

class CDXPlugProcessor;

/// Lets hosts keep the whole program with their projects, and choose among the presets that came
/// with the plug-in. In the stream the program is a document with its length before it.
///
/// The filter that derives from it lends it its identity and its lock. Sound waits for that, so it
/// is held only while the program is copied, never for the host's stream or a file.
class CHostState : public CPersistStream, public IStaticFilterPreset {
public:
    CHostState(CCritSec& lock, CDXPlugProcessor& processor) : lock_(lock), processor_(processor) {}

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

    CCritSec& lock_;
    CDXPlugProcessor& processor_;
};

}  // namespace OrvelExt::DXPlugin
