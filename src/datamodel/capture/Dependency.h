#pragma once

#include "core/Capture.h"

#include <vector>

namespace Orvel::DataModel {

/// What holds copies of curves or surfaces of others, such as a formula. Writing what it makes of
/// them back into one of them would make both grow with every change.
class IDependent {
public:
    using CSources = std::vector<const Core::IConstCapture*>;

    virtual ~IDependent() = default;

    virtual CSources GetSources() const = 0;
    /// Whether it passes on a single source as it is.
    virtual bool IsCopying() const { return false; }
};

/// A value that knows the links that write it.
class CLinkedValue {
public:
    /// A link writes the value for as long as this lives. Neither of them may die before it.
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

/// Whether the object is the source or holds copies of it, directly or through others, and when
/// asked also through what links have written.
bool DependsOn(const Core::IConstCapture& object, const Core::IConstCapture& source,
               bool throughLinks = false);

/// Whether a copy of the object in the target would come back larger each time. Values that are
/// merely copied round end where they began, unless the way leads through another thread: such a
/// target is not a `CLinkedValue`, and counts.
bool GrowsByCopying(const Core::IConstCapture& object, const Core::IConstCapture& target);

}  // namespace Orvel::DataModel
