/*
 * Answers queries for `IMediaPosition` and `IMediaSeeking` with the interface of the pin connected
 * to `input`, and leaves other ids to `CUnknown`.
 */
#include "platform/media/MediaPosition.h"

namespace {

class CPosPassThru : public CUnknown {
public:
    CPosPassThru(IUnknown* outer, IPin& input) : CUnknown(outer), input_(input) {}

    HRESULT NonDelegatingQueryInterface(const IID& id, void** object) override {
        if (id != IMediaPosition::kId && id != IMediaSeeking::kId) {
            return CUnknown::NonDelegatingQueryInterface(id, object);
        }
        if (!object) return E_POINTER;
        *object = nullptr;
        TComPtr<IPin> source;
        // Looked up for each query, so that the answer follows a new connection. Without one, the
        // interface counts as unsupported.
        const HRESULT result = input_.ConnectedTo(source.Receive());
        return FAILED(result) ? E_NOINTERFACE : source->QueryInterface(id, object);
    }

private:
    IPin& input_;
};

}  // namespace

// Returns the inner interface, with a reference that the caller owns.
HRESULT CreatePosPassThru(IUnknown* outer, IPin* input, IUnknown** object) {
    if (!input || !object) return E_POINTER;
    *object = TComPtr((new CPosPassThru(outer, *input))->GetInner()).Detach();
    return S_OK;
}
