#pragma once

#include "core/CharString.h"
#include "core/Iterator.h"

#include <iterator>
#include <string>
#include <utility>

namespace Orvel::Containers {

// The framework's iterators for standard lists and maps. The container is borrowed. A converter
// turns the container's own iterator into the result of `GetCurrent`.

/// The common base, which moves through the container.
template <class TInterface, class Container>
class TStdPosition : public virtual TInterface {
public:
    explicit TStdPosition(Container& container)
        : container_(container), current_(container.end()) {}

    bool IsAtEnd() const override { return current_ == container_.end(); }
    void MoveToEnd() override { current_ = container_.end(); }
    void MoveToBegin() override { current_ = container_.begin(); }
    void MoveNext() override {
        if (!IsAtEnd()) ++current_;
    }

protected:
    Container& container_;
    decltype(std::declval<Container&>().end()) current_;
};

template <class T, class Container, class Converter>
class TStdConstIterator : public TStdPosition<IConstIterator<T>, const Container> {
public:
    using TStdPosition<IConstIterator<T>, const Container>::TStdPosition;

    const T& GetCurrent() const override { return Converter()(this->current_); }
};

template <class T, class Container, class Adapter>
class TStdConstValueIterator : public TStdPosition<IConstValueIterator<T>, const Container> {
public:
    using TStdPosition<IConstValueIterator<T>, const Container>::TStdPosition;

    T GetCurrent() const override { return Adapter()(this->current_); }
};

template <class T, class Container, class Converter>
class TStdIterator : public TStdPosition<IIterator<T>, Container> {
public:
    using TStdPosition<IIterator<T>, Container>::TStdPosition;

    const T& GetCurrent() const override { return Converter()(this->current_); }
    T& GetCurrent() override { return Converter()(this->current_); }
};

/// For lists. `MovePrevious` moves from the first element to the end, and from the end to the last
/// element.
template <class T, class Container, class Converter>
class TStd2WaysIterator : public TStdIterator<T, Container, Converter>,
                          public virtual I2WaysIterator<T> {
public:
    using TStdIterator<T, Container, Converter>::TStdIterator;

    void MoveToLast() override {
        this->MoveToEnd();
        MovePrevious();
    }
    void MovePrevious() override {
        if (this->current_ == this->container_.begin()) {
            this->MoveToEnd();
        } else {
            --this->current_;
        }
    }
};

/// Returns the element itself.
struct TPointerToRefConverter {
    template <class TPosition>
    auto& operator()(TPosition position) const {
        return *position;
    }
};

/// Returns the object in the `TOwnership` that the element points to.
struct TOwnershipToRefConverter {
    template <class TPosition>
    auto& operator()(TPosition position) const {
        return ***position;
    }
};

inline const char* GetText(const char* text) { return text; }
inline const char* GetText(const Core::CCharString& text) { return text.GetString(); }
inline const char* GetText(const std::string& text) { return text.c_str(); }

/// Returns the key of a map's element as text.
struct TStdPairFirstValueAccess {
    template <class TPosition>
    const char* operator()(TPosition position) const {
        return GetText(position->first);
    }
};

/// Returns the value of a map's element as text.
struct TStdPairSecondValueAccess {
    template <class TPosition>
    const char* operator()(TPosition position) const {
        return GetText(position->second);
    }
};

}  // namespace Orvel::Containers
