#pragma once

#include "core/Listener.h"
#include "core/Ownership.h"
#include "graphics/FontDescription.h"

namespace Orvel::Graphics {

/// The caller deletes the new font with DeleteObject.
HFONT CreateGDIFont(const IFontDescription& description);
/// Describes the platform's font; null changes nothing.
void ReadFontDescription(HFONT font, IFontDescription& description);

/// Makes the faces of a font file known to this process alone, as long as somebody keeps the
/// result. Null when the file holds none.
std::shared_ptr<void> AddPrivateFont(const char* path);

/// A font that makes its handle when somebody asks for it, and anew after the description changed.
class CLazyFont : public CFontDescription, public virtual IFont {
public:
    HFONT GetHandle() const override;

protected:
    CLazyFont() : CLazyFont(CFontDescription()) {}
    explicit CLazyFont(const IFontDescription& description) : CFontDescription(description) {}
    CLazyFont(const CLazyFont& other) : CLazyFont(static_cast<const IFontDescription&>(other)) {}

    /// Replaces the handle by one for the description.
    virtual void RenewHandle() const = 0;

    mutable HFONT handle_ = nullptr;
    mutable bool isStale_ = true;

private:
    void OnDescriptionChanged() { isStale_ = true; }

    Core::TListener<CLazyFont> descriptionChanged_{GetChangedEventProvider(), this,
                                                   &CLazyFont::OnDescriptionChanged};
};

/// A font with a handle of its own.
class CFont : public CLazyFont {
public:
    explicit CFont(const IFontDescription& description) : CLazyFont(description) {}
    explicit CFont(HFONT handle, Core::EOwnership ownership = Core::kOwned) {
        Attach(handle, ownership);
    }
    CFont(const CFont& other) : CLazyFont(other) {}
    ~CFont() override { SetHandle(nullptr, Core::kBorrowed); }

    std::unique_ptr<IFont> Clone() const override { return std::make_unique<CFont>(*this); }

    /// Takes the handle and describes it.
    void Attach(HFONT handle, Core::EOwnership ownership = Core::kOwned);
    /// Gives the handle to the caller. There is none from then on until the description changes.
    HFONT Detach();

private:
    void RenewHandle() const override;
    void SetHandle(HFONT handle, Core::EOwnership ownership) const;

    mutable Core::EOwnership ownership_ = Core::kBorrowed;
};

}  // namespace Orvel::Graphics
