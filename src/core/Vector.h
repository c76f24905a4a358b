#pragma once

namespace Orvel::Containers {

// Interfaces of indexed containers. No operation checks its index, which must be in [0, GetCount()
// - 1]. A reference is valid until the container changes that element.

class IConstCount {
public:
    virtual ~IConstCount() = default;

    virtual int GetCount() const = 0;
};

class ICount : public virtual IConstCount {
public:
    virtual void SetCount(int count) = 0;
};

template <class T>
class IConstVector : public virtual IConstCount {
public:
    virtual const T& GetAt(int index) const = 0;
};

template <class T>
class IVector : public virtual IConstVector<T> {
public:
    using IConstVector<T>::GetAt;
    virtual T& GetAt(int index) = 0;
};

/// A vector that returns its elements as T, which may be a const reference.
template <class T>
class IConstValueVector : public virtual IConstCount {
public:
    virtual T GetValueAt(int index) const = 0;
};

template <class T>
class IValueVector : public virtual IConstValueVector<T> {
public:
    virtual void SetValueAt(int index, T value) = 0;
};

}  // namespace Orvel::Containers
