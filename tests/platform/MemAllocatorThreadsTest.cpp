/*
 * Checks a media allocator's pool of samples through its COM interfaces. MakeAllocator hands each
 * test a pool that is already committed, because GetBuffer fails without that. Pools of one sample
 * make a second request wait or reuse the same sample.
 */
#include "platform/media/MemAllocator.h"

#include <thread>

#include <gtest/gtest.h>

namespace {

TComPtr<IMemAllocator> MakeAllocator(LONG count, LONG size) {
    TComPtr<IMemAllocator> allocator = new CMemAllocator;
    ALLOCATOR_PROPERTIES properties{count, size};
    EXPECT_EQ(allocator->SetProperties(&properties, &properties), S_OK);
    EXPECT_EQ(allocator->Commit(), S_OK);
    return allocator;
}

}  // namespace

TEST(MemAllocator, EndsWaitsWhenASampleReturnsOrTheStreamEnds) {
    const TComPtr<IMemAllocator> allocator = MakeAllocator(1, 16);
    TComPtr<IMediaSample> sample;
    ASSERT_EQ(allocator->GetBuffer(sample.Receive()), S_OK);
    const IMediaSample* const first = sample.Get();
    // The thread takes over the test's only reference, so its Reset returns the sample. The next
    // GetBuffer passes whether it starts to wait before or after that.
    std::thread returning([returned = std::move(sample)]() mutable { returned.Reset(); });
    ASSERT_EQ(allocator->GetBuffer(sample.Receive()), S_OK);
    EXPECT_EQ(sample.Get(), first);
    returning.join();

    // `sample` still holds the whole pool, so only Decommit can end this request, whichever thread
    // runs first.
    std::thread ending([&] { allocator->Decommit(); });
    TComPtr<IMediaSample> second;
    EXPECT_EQ(allocator->GetBuffer(second.Receive()), VFW_E_NOT_COMMITTED);
    ending.join();
}

TEST(MemAllocator, KeepsSamplesThatAreInUse) {
    TComPtr<IMemAllocator> allocator = MakeAllocator(2, 16);
    TComPtr<IMediaSample> sample;
    ASSERT_EQ(allocator->GetBuffer(sample.Receive()), S_OK);
    ALLOCATOR_PROPERTIES larger{2, 32};
    EXPECT_EQ(allocator->SetProperties(&larger, &larger), VFW_E_ALREADY_COMMITTED);
    allocator->Decommit();
    EXPECT_EQ(allocator->SetProperties(&larger, &larger), VFW_E_BUFFERS_OUTSTANDING);

    // The sample must keep its memory without the test's reference to the allocator. Index 15 is
    // the last of its 16 bytes, and a length of 17 is too long.
    allocator.Reset();
    BYTE* data = nullptr;
    ASSERT_EQ(sample->GetPointer(&data), S_OK);
    data[15] = 1;
    EXPECT_EQ(sample->SetActualDataLength(17), E_INVALIDARG);
}

TEST(MemAllocator, ResetsSamplesBeforeReuse) {
    const TComPtr<IMemAllocator> allocator = MakeAllocator(1, 16);
    for (int i = 0; i < 2; ++i) {
        TComPtr<IMediaSample> sample;
        ASSERT_EQ(allocator->GetBuffer(sample.Receive()), S_OK);
        REFERENCE_TIME start = 5;
        REFERENCE_TIME stop = 9;
        EXPECT_EQ(sample->GetTime(&start, &stop), VFW_E_SAMPLE_TIME_NOT_SET);
        EXPECT_EQ(sample->IsDiscontinuity(), S_FALSE);
        EXPECT_EQ(sample->GetActualDataLength(), 16);

        // The second pass gets the same sample, so whatever is set from here on must be gone by
        // then. Without a stop time, GetTime reports the start plus one: 5 + 1 = 6.
        sample->SetTime(&start, nullptr);
        EXPECT_EQ(sample->GetTime(&start, &stop), VFW_S_NO_STOP_TIME);
        EXPECT_EQ(stop, 6);
        sample->SetTime(&start, &stop);
        EXPECT_EQ(sample->GetTime(&start, &stop), S_OK);
        sample->SetDiscontinuity(TRUE);
        EXPECT_EQ(sample->IsDiscontinuity(), S_OK);
        sample->SetActualDataLength(4);
    }
}
