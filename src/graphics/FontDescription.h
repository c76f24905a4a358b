/*
 * Stores the look of a font and tells listeners when it changes. Each setter hands its field and
 * the new value to Core::Change and notifies only if that reports a difference, so setting an
 * equal value is silent. Assign does the same with a whole CFontFields, which turns several
 * changes into one notification.
 */
#pragma once

#include "core/Change.h"
#include "core/CharString.h"
#include "core/EventProvider.h"
#include "graphics/Font.h"

namespace Orvel::Graphics {

/// A copy of all fields of a font description, which can be compared.
struct CFontFields {
    CFontFields() = default;
    // Reads through the interface, so any implementation can be the source.
    explicit CFontFields(const IFontDescription& description);

    // A new member takes part in the comparison by itself, but the constructor above must also
    // copy it, or Assign would reset it to its default.
    bool operator==(const CFontFields&) const = default;

    Core::CCharString faceName;
    int width = 0;
    int height = 0;
    int quality = 1;
    int weight = 400;
    bool isItalic = false;
    bool isUnderline = false;
    bool isStrikeOut = false;
    float escapement = 0;
};

/// A font description that notifies listeners of changes.
class CFontDescription : public virtual IFontDescription {
public:
    CFontDescription() = default;
    explicit CFontDescription(const IFontDescription& other) : fields_(other) {}
    // Copies the fields but not the event provider, so listeners of the other object are not told
    // about changes to this one.
    CFontDescription(const CFontDescription& other) : fields_(other.fields_) {}
    // Plain assignment would replace the fields without a notification; Assign takes its place.
    CFontDescription& operator=(const CFontDescription&) = delete;

    /// Copies all fields and notifies at most once.
    void Assign(const IFontDescription& other);

    void SetFaceName(const char* name) override;
    const char* GetFaceName() const override { return fields_.faceName.GetString(); }
    void SetWidth(int width) override {
        // The field already holds the new value when listeners run, so they can read it back.
        if (Core::Change(fields_.width, width)) changed_.Notify();
    }
    int GetWidth() const override { return fields_.width; }
    void SetHeight(int height) override {
        if (Core::Change(fields_.height, height)) changed_.Notify();
    }
    int GetHeight() const override { return fields_.height; }
    void SetQuality(int quality) override {
        if (Core::Change(fields_.quality, quality)) changed_.Notify();
    }
    int GetQuality() const override { return fields_.quality; }
    void SetWeight(int weight) override {
        if (Core::Change(fields_.weight, weight)) changed_.Notify();
    }
    int GetWeight() const override { return fields_.weight; }
    void SetItalic(bool italic) override {
        if (Core::Change(fields_.isItalic, italic)) changed_.Notify();
    }
    bool IsItalic() const override { return fields_.isItalic; }
    void SetUnderline(bool underline) override {
        if (Core::Change(fields_.isUnderline, underline)) changed_.Notify();
    }
    bool IsUnderline() const override { return fields_.isUnderline; }
    void SetStrikeOut(bool strikeOut) override {
        if (Core::Change(fields_.isStrikeOut, strikeOut)) changed_.Notify();
    }
    bool IsStrikeOut() const override { return fields_.isStrikeOut; }
    /// Values that are not finite count as 0.
    void SetEscapement(float degrees) override;
    float GetEscapement() const override { return fields_.escapement; }

    // The provider is a member, so the reference must not be used after this object is destroyed.
    Core::IEventProvider& GetChangedEventProvider() { return changed_; }

private:
    CFontFields fields_;
    Core::CEventProvider changed_;
};

}  // namespace Orvel::Graphics
