#pragma once

#include <algorithm>
#include <limits>

namespace Orvel::Core {

class C2DPoint {
public:
    C2DPoint() = default;
    C2DPoint(int x, int y) : x_(x), y_(y) {}

    int GetX() const { return x_; }
    int GetY() const { return y_; }
    void SetX(int x) { x_ = x; }
    void SetY(int y) { y_ = y; }

    bool operator==(const C2DPoint&) const = default;

private:
    int x_ = 0;
    int y_ = 0;
};

class C2DSize {
public:
    C2DSize() = default;
    C2DSize(int width, int height) : width_(width), height_(height) {}

    int GetWidth() const { return width_; }
    int GetHeight() const { return height_; }
    void SetWidth(int width) { width_ = width; }
    void SetHeight(int height) { height_ = height; }

    bool operator==(const C2DSize&) const = default;

private:
    int width_ = 0;
    int height_ = 0;
};

class C2DVector {
public:
    C2DVector() = default;
    C2DVector(int x, int y) : x_(x), y_(y) {}

    int GetX() const { return x_; }
    int GetY() const { return y_; }
    void SetX(int x) { x_ = x; }
    void SetY(int y) { y_ = y; }

    bool operator==(const C2DVector&) const = default;

private:
    int x_ = 0;
    int y_ = 0;
};

/// Covers the columns x .. x + width - 1 and the rows y .. y + height - 1; a width or height of 0
/// or less makes it empty.
class C2DRectangle {
public:
    C2DRectangle() = default;
    C2DRectangle(int x, int y, int width, int height)
        : x_(x), y_(y), width_(width), height_(height) {}

    int GetX() const { return x_; }
    int GetY() const { return y_; }
    int GetWidth() const { return width_; }
    int GetHeight() const { return height_; }
    void SetX(int x) { x_ = x; }
    void SetY(int y) { y_ = y; }
    void SetWidth(int width) { width_ = width; }
    void SetHeight(int height) { height_ = height; }

    /// The first column and row outside, as far as the numbers go.
    int GetRight() const { return GetEnd(x_, width_); }
    int GetBottom() const { return GetEnd(y_, height_); }

    bool operator==(const C2DRectangle&) const = default;

private:
    static int GetEnd(int start, int length) {
        using Limits = std::numeric_limits<int>;
        return static_cast<int>(
            std::clamp<long long>(0LL + start + length, Limits::min(), Limits::max()));
    }

    int x_ = 0;
    int y_ = 0;
    int width_ = 0;
    int height_ = 0;
};

}  // namespace Orvel::Core
