#pragma once

#include "core/Capture.h"

#include <vector>

namespace Orvel::DataModel {

/// An object that holds copies of other curves or surfaces, such as a formula. If its result were
/// written back to one of them, both would grow with every change.
class IDependent {
public:
    using CSources = std::vector<const Core::IConstCapture*>;

    virtual ~IDependent() = default;

    virtual CSources GetSources() const = 0;
    /// Returns true if the object only copies a single source, unchanged.
    virtual bool IsCopying() const { return false; }
};

/// A value with a list of the links that write to it.
class CLinkedValue {
public:
    /// Registers a link that writes to a value, as long as this object exists. The value and the
    /// link must outlive it.
    class CWriter {
    public:
        template <class T>
        CWriter(T& value, const IDependent& link)
            : value_(dynamic_cast<CLinkedValue*>(&value)), link_(link) {
            if (value_) value_->links_.push_back(&link_);
        }
        ~CWriter() {
            if (value_) std::erase(value_->links_, &link_);
        }

        CWriter(const CWriter&) = delete;
        CWriter& operator=(const CWriter&) = delete;

    private:
        CLinkedValue* const value_;
        const IDependent& link_;
    };

    const std::vector<const IDependent*>& GetLinks() const { return links_; }

private:
    std::vector<const IDependent*> links_;
};

/// Returns whether `object` is `source`, or holds copies of it, directly or through other objects.
/// With `throughLinks`, copies that were written by links count, too.
bool DependsOn(const Core::IConstCapture& object, const Core::IConstCapture& source,
               bool throughLinks = false);

/// Returns whether `object` is computed from `target`: each copy from `object` to `target` would
/// then make both grow. Values that are only copied in a circle do not grow. But if the target is
/// not a `CLinkedValue`, such as a proxy for another thread, such a circle counts, too.
bool GrowsByCopying(const Core::IConstCapture& object, const Core::IConstCapture& target);

}  // namespace Orvel::DataModel
