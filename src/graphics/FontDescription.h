#pragma once

#include "core/CharString.h"
#include "core/EventProvider.h"
#include "graphics/Font.h"

namespace Orvel::Graphics {

/// The fields of a font description by value.
struct CFontFields {
    CFontFields() = default;
    explicit CFontFields(const IFontDescription& description);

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

/// A font description that can be watched.
class CFontDescription : public virtual IFontDescription {
public:
    CFontDescription() = default;
    explicit CFontDescription(const IFontDescription& other) : fields_(other) {}
    CFontDescription(const CFontDescription& other) : fields_(other.fields_) {}
    CFontDescription& operator=(const CFontDescription&) = delete;

    /// Copies all fields and notifies once.
    void Assign(const IFontDescription& other);

    void SetFaceName(const char* name) override;
    const char* GetFaceName() const override { return fields_.faceName.GetString(); }
    void SetWidth(int width) override { Change(fields_.width, width); }
    int GetWidth() const override { return fields_.width; }
    void SetHeight(int height) override { Change(fields_.height, height); }
    int GetHeight() const override { return fields_.height; }
    void SetQuality(int quality) override { Change(fields_.quality, quality); }
    int GetQuality() const override { return fields_.quality; }
    void SetWeight(int weight) override { Change(fields_.weight, weight); }
    int GetWeight() const override { return fields_.weight; }
    void SetItalic(bool italic) override { Change(fields_.isItalic, italic); }
    bool IsItalic() const override { return fields_.isItalic; }
    void SetUnderline(bool underline) override { Change(fields_.isUnderline, underline); }
    bool IsUnderline() const override { return fields_.isUnderline; }
    void SetStrikeOut(bool strikeOut) override { Change(fields_.isStrikeOut, strikeOut); }
    bool IsStrikeOut() const override { return fields_.isStrikeOut; }
    /// What is not finite counts as 0.
    void SetEscapement(float degrees) override;
    float GetEscapement() const override { return fields_.escapement; }

    Core::IEventProvider& GetChangedEventProvider() { return changed_; }

private:
    template <class T>
    void Change(T& field, const T& value) {
        if (field == value) return;
        field = value;
        changed_.Notify();
    }

    CFontFields fields_;
    Core::CEventProvider changed_;
};

}  // namespace Orvel::Graphics
