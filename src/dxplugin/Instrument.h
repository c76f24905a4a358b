#pragma once

#include "dxplugin/ModuleObject.h"
#include "platform/media/Mfx.h"

namespace OrvelExt::DXPlugin {

/// The names of patches, notes and controllers that the host lists for the plug-in, which plays no
/// notes.
class CInstrument final : public CUnknown, public IMfxInstrument {
public:
    DECLARE_IUNKNOWN
    HRESULT NonDelegatingQueryInterface(const IID& id, void** object) override;

    HRESULT GetName(char* name, LONG size) override;
    HRESULT GetBanks(LONG** banks, LONG* count) override;
    HRESULT QueryPatchFlag(LONG bank, LONG patch) override;
    HRESULT ValidatePatch(LONG bank, LONG patch) override;
    HRESULT GetPatchNames(LONG bank, IMfxNameList** names) override;
    /// Returns S_FALSE and an empty list, since the notes have no special names.
    HRESULT GetNoteNames(LONG bank, LONG patch, IMfxNameList** names) override;
    HRESULT GetControllerNames(IMfxNameList** names) override;
    HRESULT GetRPNNames(IMfxNameList** names) override;
    HRESULT GetNRPNNames(IMfxNameList** names) override;

private:
    const CModuleObject module_;
};

}  // namespace OrvelExt::DXPlugin
