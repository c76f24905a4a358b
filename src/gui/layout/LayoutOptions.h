#pragma once

#include "core/Align.h"
#include "core/Change.h"
#include "core/EventProvider.h"

#include <array>
#include <optional>

namespace Orvel::Layout {

/// How a group places one of its cells. Unknown alignments are stored, but treated like left or
/// top.
class ILayoutOptions {
public:
    virtual ~ILayoutOptions() = default;

    virtual void SetVAlign(int align) = 0;
    virtual void SetHAlign(int align) = 0;
    /// A fixed position, relative to the group's top-left corner. Once set, it cannot be removed.
    virtual void SetHPosition(int position) = 0;
    virtual void SetVPosition(int position) = 0;
    /// A fraction of the group's inner size. If it is negative, the cell keeps its own size.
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

/// A copy has the same values, but no listeners.
class CLayoutOptions : public virtual ILayoutOptions {
public:
    /// The settings for one axis.
    struct CAxis {
        int align = Core::Align::kHCenter;
        std::optional<int> position;
        float part = -1.0f;

        bool IsRelative() const { return part >= 0.0f; }
    };

    CLayoutOptions() = default;
    CLayoutOptions(const CLayoutOptions& other) : axes_(other.axes_), flex_(other.flex_) {}
    CLayoutOptions& operator=(const CLayoutOptions&) = delete;

    void SetVAlign(int align) override { Set(axes_[1].align, align); }
    void SetHAlign(int align) override { Set(axes_[0].align, align); }
    void SetHPosition(int position) override { Set(axes_[0].position, std::optional(position)); }
    void SetVPosition(int position) override { Set(axes_[1].position, std::optional(position)); }
    void SetWidth(float part) override { Set(axes_[0].part, part); }
    void SetHeight(float part) override { Set(axes_[1].part, part); }
    void SetFlex(float share) override { Set(flex_, share); }

    Core::Align::EVAlign GetVAlign() const override {
        return static_cast<Core::Align::EVAlign>(axes_[1].align);
    }
    Core::Align::EHAlign GetHAlign() const override {
        return static_cast<Core::Align::EHAlign>(axes_[0].align);
    }
    int GetHPosition() const override { return axes_[0].position.value_or(0); }
    int GetVPosition() const override { return axes_[1].position.value_or(0); }
    float GetWidth() const override { return axes_[0].part; }
    float GetHeight() const override { return axes_[1].part; }
    float GetFlex() const override { return flex_; }
    const CAxis& GetAxis(int axis) const { return axes_[axis]; }

    Core::IEventProvider& GetChangedEventProvider() override { return changed_; }

private:
    template <class T>
    void Set(T& setting, const T& value) {
        if (!Core::Differs(value, setting)) return;
        setting = value;
        changed_.Notify();
    }

    std::array<CAxis, 2> axes_;
    float flex_ = 0.0f;
    Core::CEventProvider changed_;
};

}  // namespace Orvel::Layout
