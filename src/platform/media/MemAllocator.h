#pragma once

#include "platform/media/MediaSample.h"

#include <condition_variable>
#include <memory>
#include <mutex>
#include <vector>

/// The default allocator, with buffers in ordinary memory. Media samples that are in use keep the
/// allocator alive.
class CMemAllocator : public CUnknown, public IMemAllocator {
public:
    enum class EZeroFlag { kNone, kOffered };

    /// `zeroFlag` says whether the media samples have the interface `IZeroBufferFlag`.
    explicit CMemAllocator(EZeroFlag zeroFlag = EZeroFlag::kNone);
    ~CMemAllocator() override;

    DECLARE_IUNKNOWN
    HRESULT NonDelegatingQueryInterface(const IID& id, void** object) override;

    HRESULT SetProperties(const ALLOCATOR_PROPERTIES* request,
                          ALLOCATOR_PROPERTIES* actual) override;
    HRESULT GetProperties(ALLOCATOR_PROPERTIES* properties) override;
    HRESULT Commit() override;
    HRESULT Decommit() override;
    HRESULT GetBuffer(IMediaSample** sample) override;

private:
    class CMediaSample;

    void TakeBack(CMediaSample* sample);

    const EZeroFlag zeroFlag_;
    std::mutex mutex_;
    std::condition_variable changed_;
    bool isCommitted_ = false;
    ALLOCATOR_PROPERTIES properties_{};
    std::vector<std::unique_ptr<CMediaSample>> samples_;
    std::vector<CMediaSample*> free_;
};
