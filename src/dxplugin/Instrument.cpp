/*
 * Answers a host's questions about one bank, its patches and its controllers from constants, so no
 * call depends on an earlier one. Queries for names build a map and pass it to `GiveNames`, which
 * wraps it in a new `CNameList`. Where such a query takes a bank, the bank's range is checked
 * before a list is made.
 */
#include "dxplugin/Instrument.h"

#include "dxplugin/NameList.h"
#include "platform/TaskMemory.h"

#include <algorithm>
#include <string>

namespace OrvelExt::DXPlugin {

namespace {

constexpr char kName[] = "Default";
constexpr int kMidiValues = 128;
constexpr int kLongMidiValues = 16383;

// `Detach` hands the list's reference over to the caller, who must release it.
HRESULT GiveNames(IMfxNameList** names, const char* suffix, int limit, CNameList::CNames entries) {
    if (!names) return E_POINTER;
    *names =
        TComPtr<IMfxNameList>(new CNameList(std::string(kName) + suffix, limit, std::move(entries)))
            .Detach();
    return S_OK;
}

// -1 means any bank or patch.
bool IsBank(LONG bank) { return bank >= -1 && bank <= 16383; }
bool IsPatch(LONG patch) { return patch >= -1 && patch <= 127; }

}  // namespace

HRESULT CInstrument::NonDelegatingQueryInterface(const IID& id, void** object) {
    if (id == IMfxInstrument::kId) return GetInterface<IMfxInstrument>(this, object);
    return CUnknown::NonDelegatingQueryInterface(id, object);
}

HRESULT CInstrument::GetName(char* name, LONG size) {
    // `sizeof` counts the terminating zero, so "Default" needs 8 characters and a size of 7 is
    // refused.
    if (!name || size < LONG{sizeof kName}) return E_POINTER;
    std::copy(std::begin(kName), std::end(kName), name);
    return S_OK;
}

// The caller owns the array and frees it with `CoTaskMemFree`.
HRESULT CInstrument::GetBanks(LONG** banks, LONG* count) {
    if (!banks || !count) return E_POINTER;
    *banks = static_cast<LONG*>(CoTaskMemAlloc(sizeof(LONG)));
    if (!*banks) return E_OUTOFMEMORY;
    **banks = 0;
    *count = 1;
    return S_OK;
}

// A valid pair gets S_FALSE here, but S_OK from `ValidatePatch`.
HRESULT CInstrument::QueryPatchFlag(LONG bank, LONG patch) {
    return IsBank(bank) && IsPatch(patch) ? S_FALSE : E_INVALIDARG;
}

HRESULT CInstrument::ValidatePatch(LONG bank, LONG patch) {
    return IsBank(bank) && IsPatch(patch) ? S_OK : E_INVALIDARG;
}

HRESULT CInstrument::GetPatchNames(LONG bank, IMfxNameList** names) {
    if (!IsBank(bank)) return E_INVALIDARG;
    return GiveNames(names, " Patches", kMidiValues,
                     {{0, "Sine"}, {1, "Square"}, {2, "Saw-Tooth"}});
}

HRESULT CInstrument::GetNoteNames(LONG bank, LONG, IMfxNameList** names) {
    if (!IsBank(bank)) return E_INVALIDARG;
    const HRESULT result = GiveNames(names, " Notes", kMidiValues, {});
    // The list exists even when S_FALSE is returned, so the caller must still release it.
    return FAILED(result) ? result : S_FALSE;
}

HRESULT CInstrument::GetControllerNames(IMfxNameList** names) {
    return GiveNames(names, " Controllers", kMidiValues, {{7, "Volume"}, {10, "Pan"}});
}

HRESULT CInstrument::GetRPNNames(IMfxNameList** names) {
    return GiveNames(names, " RPNs", kLongMidiValues, {});
}

HRESULT CInstrument::GetNRPNNames(IMfxNameList** names) {
    return GiveNames(names, " NRPNs", kLongMidiValues, {});
}

}  // namespace OrvelExt::DXPlugin
