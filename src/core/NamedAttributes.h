#pragma once

#include "core/CharString.h"
#include "core/Iterator.h"

#include <map>
#include <memory>
#include <string>

namespace Orvel::Containers {

/// A map from names to texts. Names are compared byte by byte.
class IConstNamedAttributes {
public:
    virtual ~IConstNamedAttributes() = default;

    /// Returns null if there is no attribute of that name.
    virtual const char* GetValue(const char* name) const = 0;
    /// Both iterators use the same order.
    virtual std::unique_ptr<IConstValueIterator<const char*>> CreateNamesIterator() const = 0;
    virtual std::unique_ptr<IConstValueIterator<const char*>> CreateValuesIterator() const = 0;
};

class INamedAttributes : public virtual IConstNamedAttributes {
public:
    virtual void SetValue(const char* name, const char* value) = 0;
    virtual void RemoveValue(const char* name) = 0;
    virtual void Clear() = 0;
};

/// Copies all attributes of `from` to `to`, which keeps its other attributes.
void CopyAttributes(const IConstNamedAttributes& from, INamedAttributes& to);

class CNamedAttributes : public virtual INamedAttributes {
public:
    CNamedAttributes() = default;
    explicit CNamedAttributes(const IConstNamedAttributes& source) {
        CopyAttributes(source, *this);
    }

    const char* GetValue(const char* name) const override;
    std::unique_ptr<IConstValueIterator<const char*>> CreateNamesIterator() const override;
    std::unique_ptr<IConstValueIterator<const char*>> CreateValuesIterator() const override;

    /// A null value counts as "", a null name is ignored.
    void SetValue(const char* name, const char* value) override;
    void RemoveValue(const char* name) override;
    void Clear() override { values_.clear(); }

private:
    // Sorted, so that equal sets of attributes are saved identically.
    std::map<std::string, Core::CCharString, std::less<>> values_;
};

}  // namespace Orvel::Containers
