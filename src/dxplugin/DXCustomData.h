#pragma once

#include "platform/Unknown.h"

namespace Orvel::Audio::Plugin {
class IPluginGUI;
class IPluginGUIConnections;
}  // namespace Orvel::Audio::Plugin

struct IPropertyPage;

namespace OrvelExt::DXPlugin {

/// Gives the plug-in's own property page access to the editor. The objects that `GetGUIConnections`
/// and `GetPluginGUI` return live as long as the plug-in, and have no reference counts.
struct IDXCustomData : IUnknown {
    static constexpr IID kId = "{211042CE-9592-4B18-A3CA-1D7E1C723620}"_guid;

    virtual Orvel::Audio::Plugin::IPluginGUIConnections* GetGUIConnections() = 0;
    virtual Orvel::Audio::Plugin::IPluginGUI* GetPluginGUI() = 0;
    /// The page that last opened the editor, or null. Pages set this before they open the editor.
    /// Only this page may move, hide or close the editor.
    virtual IPropertyPage*& GetEditorPage() = 0;
};

/// The page sends this status to its site when the size of the editor has changed.
constexpr DWORD kPageSizeChanged = 0x10000000;

}  // namespace OrvelExt::DXPlugin
