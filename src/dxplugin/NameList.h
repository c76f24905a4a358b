/*
 * Declares a list whose constructor moves everything into constant members, which the methods then
 * only read.
 */
#pragma once

#include "dxplugin/ModuleObject.h"
#include "platform/media/Mfx.h"

#include <map>
#include <string>

namespace OrvelExt::DXPlugin {

/// Names for some of the numbers in [0, limit). The list never changes, so any thread may read it.
class CNameList final : public CUnknown, public IMfxNameList2 {
public:
    using CNames = std::map<int, std::string>;

    // The keys of `names` should lie in [0, limit), which is not checked here. `limit` bounds the
    // numbers, not the entries: two names with a limit of 128 give a count of 2.
    CNameList(std::string title, int limit, CNames names)
        : title_(std::move(title)), limit_(limit), names_(std::move(names)) {}

    DECLARE_IUNKNOWN
    HRESULT NonDelegatingQueryInterface(const IID& id, void** object) override;

    HRESULT GetTitle(char* title, LONG size) override;
    HRESULT GetLimit(DWORD* limit) override;
    HRESULT GetAt(LONG index, char* name, LONG size) override;

    HRESULT GetCount(LONG* count) override;
    HRESULT GetStartPosition(void** position) override;
    // `position` must come from `GetStartPosition` or an earlier call.
    HRESULT GetNext(void** position, LONG* index, char* name, LONG size) override;
    HRESULT Lookup(LONG index, char* name, LONG size) override;

private:
    const CModuleObject module_;
    const std::string title_;
    const int limit_;
    // `GetNext` needs the map's ascending order.
    const CNames names_;
};

}  // namespace OrvelExt::DXPlugin
