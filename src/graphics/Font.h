#pragma once

#include "platform/gdi/Gdi.h"

#include <memory>

namespace Orvel::Graphics {

/// What a font looks like.
class IFontDescription {
public:
    virtual ~IFontDescription() = default;

    /// "" lets the platform choose.
    virtual void SetFaceName(const char* name) = 0;
    virtual const char* GetFaceName() const = 0;
    /// The average width of a character; 0 lets the platform choose.
    virtual void SetWidth(int width) = 0;
    virtual int GetWidth() const = 0;
    /// A negative value is the height of the characters, a positive one the height of the line.
    virtual void SetHeight(int height) = 0;
    virtual int GetHeight() const = 0;
    /// 0 default, 1 antialiased, 2 subpixel antialiasing, 3 not antialiased.
    virtual void SetQuality(int quality) = 0;
    virtual int GetQuality() const = 0;
    /// 400 is normal, 700 bold.
    virtual void SetWeight(int weight) = 0;
    virtual int GetWeight() const = 0;
    virtual void SetItalic(bool italic) = 0;
    virtual bool IsItalic() const = 0;
    virtual void SetUnderline(bool underline) = 0;
    virtual bool IsUnderline() const = 0;
    virtual void SetStrikeOut(bool strikeOut) = 0;
    virtual bool IsStrikeOut() const = 0;
    /// The angle of the base line in degrees, counter-clockwise.
    virtual void SetEscapement(float degrees) = 0;
    virtual float GetEscapement() const = 0;
};

/// A font that can be drawn with. Callers must not delete its handle.
class IFont : public virtual IFontDescription {
public:
    virtual std::unique_ptr<IFont> Clone() const = 0;
    virtual HFONT GetHandle() const = 0;
};

}  // namespace Orvel::Graphics
