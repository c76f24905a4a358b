#pragma once

#include "SkinEngine/UI/SkinUIElementsHandler.h"

namespace Orvel::SkinEngine {

/// Turns skin files into the content of one window. It handles the root element; all others are
/// those of `CSkinUIElementsHandler`.
class CSkinUIFactory {
public:
    /// All must outlive the factory; the log may be null.
    CSkinUIFactory(Core::IMessageLog* log, CSkinParser& parser, ISkinWindow& window,
                   GUI::CResourcesManager& resources)
        : window_(window), elements_(log, parser, window.GetSkinUI(), resources) {}

    /// What skins find as "$name$".
    Containers::INamedAttributes& GetPredefinedVariables() {
        return elements_.GetModelFactory().GetPredefinedVariables();
    }

    /// Notes the names that the skin uses. Whoever offers objects publishes them after it.
    bool PreParseSkin(const char* path);
    /// Does both passes, or the second one when the first was just made.
    bool ParseSkin(const char* path);
    /// Forgets what a pass has left, after each.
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
