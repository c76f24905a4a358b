#pragma once

#include "platform/Unknown.h"

namespace Orvel::Audio::Plugin {
class IPluginGUI;
class IPluginGUIConnections;
}  // namespace Orvel::Audio::Plugin

struct IPropertyPage;

namespace OrvelExt::DXPlugin {

/// How the plug-in's own property page reaches the editor and what it shows. Nothing that it gives
/// is counted: it lives as long as the filter.
struct IDXCustomData : IUnknown {
    static constexpr IID kId = "{211042CE-9592-4B18-A3CA-1D7E1C723620}"_guid;

    virtual Orvel::Audio::Plugin::IPluginGUIConnections* GetGUIConnections() = 0;
    virtual Orvel::Audio::Plugin::IPluginGUI* GetPluginGUI() = 0;
    /// For the pages, each of which may show the editor: the last one that did. Only that one
    /// moves, hides and closes it.
    virtual IPropertyPage*& GetEditorPage() = 0;
};

/// With this status the page tells its site that it has another size.
constexpr DWORD kPageSizeChanged = 0x10000000;

}  // namespace OrvelExt::DXPlugin
