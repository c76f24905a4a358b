#pragma once

#include "dxplugin/ModuleObject.h"
#include "platform/media/Mfx.h"

namespace OrvelExt::DXPlugin {

/// What a host shows in its lists of patches, notes and controllers. It plays nothing.
class CInstrument final : public CUnknown, public IMfxInstrument {
public:
    DECLARE_IUNKNOWN
    HRESULT NonDelegatingQueryInterface(const IID& id, void** object) override;

    HRESULT GetName(char* name, LONG size) override;
    HRESULT GetBanks(LONG** banks, LONG* count) override;
    HRESULT QueryPatchFlag(LONG bank, LONG patch) override;
    HRESULT ValidatePatch(LONG bank, LONG patch) override;
    HRESULT GetPatchNames(LONG bank, IMfxNameList** names) override;
    /// S_FALSE with an empty list: the notes have no names of their own.
    HRESULT GetNoteNames(LONG bank, LONG patch, IMfxNameList** names) override;
    HRESULT GetControllerNames(IMfxNameList** names) override;
    HRESULT GetRPNNames(IMfxNameList** names) override;
    HRESULT GetNRPNNames(IMfxNameList** names) override;

private:
    const CModuleObject module_;
};

}  // namespace OrvelExt::DXPlugin
