#pragma once

#include "platform/media/Filter.h"

// Only the source of a stream can seek, so other filters pass queries for these interfaces on
// towards the source.

struct IMediaPosition : IUnknown {
    static constexpr IID kId = "{27000408-8404-453A-9944-22C468948FE1}"_guid;
};

struct IMediaSeeking : IUnknown {
    static constexpr IID kId = "{7F540F42-976C-4360-8040-7242C2D4ACD9}"_guid;
};

/// Creates an object that becomes a part of `outer`. It passes queries for the two interfaces on to
/// the pin to which `input` is connected. `input` must outlive the object.
HRESULT CreatePosPassThru(IUnknown* outer, IPin* input, IUnknown** object);
