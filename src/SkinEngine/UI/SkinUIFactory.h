#pragma once

#include "SkinEngine/UI/SkinUIElementsHandler.h"

namespace Orvel::SkinEngine {

/// Builds the content of a window from skin files. It handles the root element itself, and leaves
/// all others to `CSkinUIElementsHandler`.
class CSkinUIFactory {
public:
    /// All arguments must outlive the factory; the log may be null.
    CSkinUIFactory(Core::IMessageLog* log, CSkinParser& parser, ISkinWindow& window,
                   GUI::CResourcesManager& resources)
        : window_(window), elements_(log, parser, window.GetSkinUI(), resources) {}

    /// Variables that skins can use as "$name$".
    Containers::INamedAttributes& GetPredefinedVariables() {
        return elements_.GetModelFactory().GetPredefinedVariables();
    }

    /// Records the names that the skin uses. After this, the caller can add the objects with these
    /// names to the model.
    bool PreParseSkin(const char* path);
    /// Runs both passes of the parser, or only the second one if `PreParseSkin` has just run the
    /// first one.
    bool ParseSkin(const char* path);
    /// Call this after `ParseSkin`, since a skin with errors can leave unfinished elements.
    void Reset() { elements_.Reset(); }

private:
    bool Parse(const char* path, const char* message, void (CSkinUIFactory::*registerHandlers)());
    void RegisterPreParseHandlers() { elements_.RegisterPreParseHandlers(); }
    void RegisterParseHandlers();

    bool OnSkinOpen(const Containers::IConstNamedAttributes& attributes);
    bool OnSkinClose();
    void ReadWindowAttributes(const Containers::IConstNamedAttributes& attributes);
    bool CreateRoot(const Containers::IConstNamedAttributes& attributes);
    bool ReadOpacity(const Containers::IConstNamedAttributes& attributes);

    ISkinWindow& window_;
    CSkinUIElementsHandler elements_;
    bool isPreParsed_ = false;
};

}  // namespace Orvel::SkinEngine
