#pragma once

#include "graphics/GraphicResourcesManager.h"

namespace Orvel::GUI {

/// The pictures that all skins of the process share.
class CResourcesManager {
public:
    static CResourcesManager& GetInstance() {
        static CResourcesManager manager;
        return manager;
    }

    Graphics::CGraphicResourcesManager& GetGraphicResources() { return graphicResources_; }

    /// Releases the pictures that are no longer used, or all of them.
    void ReleaseResources(bool all) { graphicResources_.ReleaseResources(all); }

private:
    CResourcesManager() = default;

    Graphics::CGraphicResourcesManager graphicResources_;
};

}  // namespace Orvel::GUI
