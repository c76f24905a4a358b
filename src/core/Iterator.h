#pragma once

namespace Orvel::Containers {

// Walks a collection that has no index: `MoveToBegin`, then `GetCurrent` and `MoveNext` until
// `IsAtEnd`. A new iterator is at the end.

template <class T>
class IConstIterator {
public:
    virtual ~IConstIterator() = default;

    virtual bool IsAtEnd() const = 0;
    virtual void MoveToEnd() = 0;
    virtual void MoveToBegin() = 0;
    virtual void MoveNext() = 0;
    virtual const T& GetCurrent() const = 0;
};

template <class T>
class IIterator : public virtual IConstIterator<T> {
public:
    using IConstIterator<T>::GetCurrent;
    virtual T& GetCurrent() = 0;
};

/// An iterator that returns the elements by value.
template <class T>
class IConstValueIterator {
public:
    virtual ~IConstValueIterator() = default;

    virtual bool IsAtEnd() const = 0;
    virtual void MoveToEnd() = 0;
    virtual void MoveToBegin() = 0;
    virtual void MoveNext() = 0;
    virtual T GetCurrent() const = 0;
};

/// An iterator that can also walk backwards: `MoveToLast`, then `MovePrevious` until `IsAtEnd`.
template <class T>
class TIConst2WaysIterator : public virtual IConstIterator<T> {
public:
    virtual void MoveToLast() = 0;
    virtual void MovePrevious() = 0;
};

template <class T>
class I2WaysIterator : public virtual IIterator<T>, public virtual TIConst2WaysIterator<T> {};

}  // namespace Orvel::Containers
