#pragma once

#include "core/Listener.h"
#include "core/Ownership.h"
#include "graphics/FontDescription.h"

namespace Orvel::Graphics {

/// The caller must delete the new font with DeleteObject.
HFONT CreateGDIFont(const IFontDescription& description);
/// Copies the properties of the platform's font to the description. Does nothing if the font is
/// null.
void ReadFontDescription(HFONT font, IFontDescription& description);

/// Makes the fonts in a file available to this process, until the last copy of the returned pointer
/// is destroyed. Returns null if the file has no fonts.
std::shared_ptr<void> AddPrivateFont(const char* path);

/// A font that creates its handle when it is first needed, and again after the description has
/// changed.
class CLazyFont : public CFontDescription, public virtual IFont {
public:
    HFONT GetHandle() const override;

protected:
    CLazyFont() : CLazyFont(CFontDescription()) {}
    explicit CLazyFont(const IFontDescription& description) : CFontDescription(description) {}
    CLazyFont(const CLazyFont& other) : CLazyFont(static_cast<const IFontDescription&>(other)) {}

    /// Replaces the handle by one that matches the current description.
    virtual void RenewHandle() const = 0;

    mutable HFONT handle_ = nullptr;
    mutable bool isStale_ = true;

private:
    void OnDescriptionChanged() { isStale_ = true; }

    Core::TListener<CLazyFont> descriptionChanged_{GetChangedEventProvider(), this,
                                                   &CLazyFont::OnDescriptionChanged};
};

/// A font with its own handle.
class CFont : public CLazyFont {
public:
    explicit CFont(const IFontDescription& description) : CLazyFont(description) {}
    explicit CFont(HFONT handle, Core::EOwnership ownership = Core::kOwned) {
        Attach(handle, ownership);
    }
    CFont(const CFont& other) : CLazyFont(other) {}
    ~CFont() override { SetHandle(nullptr, Core::kBorrowed); }

    std::unique_ptr<IFont> Clone() const override { return std::make_unique<CFont>(*this); }

    /// Uses this handle from now on, and copies its properties to the description.
    void Attach(HFONT handle, Core::EOwnership ownership = Core::kOwned);
    /// Passes ownership of the handle to the caller. After that, `GetHandle` returns null until the
    /// description changes.
    HFONT Detach();

private:
    void RenewHandle() const override;
    void SetHandle(HFONT handle, Core::EOwnership ownership) const;

    mutable Core::EOwnership ownership_ = Core::kBorrowed;
};

}  // namespace Orvel::Graphics
