#pragma once

#include "core/Align.h"
#include "core/EventProvider.h"

namespace Orvel::Layout {

/// How a group places one of its cells. Alignments other than those of the enumerations are kept
/// and count as the first.
class ILayoutOptions {
public:
    virtual ~ILayoutOptions() = default;

    virtual void SetVAlign(int align) = 0;
    virtual void SetHAlign(int align) = 0;
    /// A fixed place, from the group's corner, which is never unset.
    virtual void SetHPosition(int position) = 0;
    virtual void SetVPosition(int position) = 0;
    /// As a part of the group's inner size; below 0 the cell keeps its own.
    virtual void SetWidth(float part) = 0;
    virtual void SetHeight(float part) = 0;
    /// The cell's share of the free space of a row or column.
    virtual void SetFlex(float share) = 0;

    virtual Core::Align::EVAlign GetVAlign() const = 0;
    virtual Core::Align::EHAlign GetHAlign() const = 0;
    virtual int GetHPosition() const = 0;
    virtual int GetVPosition() const = 0;
    virtual float GetWidth() const = 0;
    virtual float GetHeight() const = 0;
    virtual float GetFlex() const = 0;

    virtual Core::IEventProvider& GetChangedEventProvider() = 0;
};

}  // namespace Orvel::Layout
