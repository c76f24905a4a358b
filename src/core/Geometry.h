#pragma once

#include "core/Numbers.h"

#include <concepts>

namespace Orvel::Core {

class C2DRectangle;

/// The common base of points, sizes and vectors: two numbers. Sums are clamped to the range of int.
/// They have the type of their left operand: `point - offset` is a point.
class C2DPair {
public:
    C2DPair& operator+=(const C2DPair& other) {
        first_ = LimitToInt(0LL + first_ + other.first_);
        second_ = LimitToInt(0LL + second_ + other.second_);
        return *this;
    }
    C2DPair& operator-=(const C2DPair& other) {
        first_ = LimitToInt(0LL + first_ - other.first_);
        second_ = LimitToInt(0LL + second_ - other.second_);
        return *this;
    }
    void Negate() {
        first_ = LimitToInt(-1LL * first_);
        second_ = LimitToInt(-1LL * second_);
    }

    /// Access by axis (0: horizontal, 1: vertical), for code that treats both alike.
    int operator[](int axis) const { return axis == 0 ? first_ : second_; }
    int& operator[](int axis) { return axis == 0 ? first_ : second_; }

    /// The classes below need this for their own comparisons. A point cannot be compared with a
    /// size.
    bool operator==(const C2DPair&) const = default;

protected:
    C2DPair() = default;
    C2DPair(int first, int second) : first_(first), second_(second) {}

    int first_ = 0;
    int second_ = 0;
};

template <std::derived_from<C2DPair> T>
T operator+(T a, const C2DPair& b) {
    a += b;
    return a;
}

template <std::derived_from<C2DPair> T>
T operator-(T a, const C2DPair& b) {
    a -= b;
    return a;
}

class C2DPoint : public C2DPair {
public:
    C2DPoint() = default;
    C2DPoint(int x, int y) : C2DPair(x, y) {}

    int GetX() const { return first_; }
    int GetY() const { return second_; }
    void SetX(int x) { first_ = x; }
    void SetY(int y) { second_ = y; }

    bool IsInside(const C2DRectangle& rectangle) const;

    bool operator==(const C2DPoint&) const = default;
};

class C2DSize : public C2DPair {
public:
    C2DSize() = default;
    C2DSize(int width, int height) : C2DPair(width, height) {}

    int GetWidth() const { return first_; }
    int GetHeight() const { return second_; }
    void SetWidth(int width) { first_ = width; }
    void SetHeight(int height) { second_ = height; }

    bool IsEmpty() const { return first_ <= 0 || second_ <= 0; }

    bool operator==(const C2DSize&) const = default;
};

class C2DVector : public C2DPair {
public:
    C2DVector() = default;
    C2DVector(int x, int y) : C2DPair(x, y) {}

    int GetX() const { return first_; }
    int GetY() const { return second_; }
    void SetX(int x) { first_ = x; }
    void SetY(int y) { second_ = y; }

    bool operator==(const C2DVector&) const = default;
};

/// Covers the columns x .. x + width - 1 and the rows y .. y + height - 1; a width or height of 0
/// or less makes it empty.
class C2DRectangle {
public:
    C2DRectangle() = default;
    C2DRectangle(int x, int y, int width, int height)
        : x_(x), y_(y), width_(width), height_(height) {}
    C2DRectangle(const C2DPoint& position, const C2DSize& size)
        : C2DRectangle(position.GetX(), position.GetY(), size.GetWidth(), size.GetHeight()) {}
    /// Both corners belong to the rectangle.
    C2DRectangle(const C2DPoint& firstCorner, const C2DPoint& lastCorner);

    int GetX() const { return x_; }
    int GetY() const { return y_; }
    int GetWidth() const { return width_; }
    int GetHeight() const { return height_; }
    void SetX(int x) { x_ = x; }
    void SetY(int y) { y_ = y; }
    void SetWidth(int width) { width_ = width; }
    void SetHeight(int height) { height_ = height; }

    C2DPoint GetPosition() const { return {x_, y_}; }
    C2DSize GetSize() const { return {width_, height_}; }
    /// The first column and row after the rectangle, clamped to the range of int.
    int GetRight() const { return LimitToInt(0LL + x_ + width_); }
    int GetBottom() const { return LimitToInt(0LL + y_ + height_); }

    /// Makes a negative width or height positive, and moves the position to the opposite edge
    /// instead.
    void Normalize();
    /// Removes the part that `other` covers, if the rest is still one rectangle.
    void Subtract(const C2DRectangle& other);

    bool operator==(const C2DRectangle&) const = default;

private:
    int x_ = 0;
    int y_ = 0;
    int width_ = 0;
    int height_ = 0;
};

/// The area that both rectangles cover; empty if there is none.
C2DRectangle Intersection(const C2DRectangle& a, const C2DRectangle& b);

}  // namespace Orvel::Core
