/*
 * Passes the connected string to the shell if it begins like a web or mail address, and logs a
 * warning otherwise. The text is read anew at each execution; without a string or text, nothing
 * happens.
 */
#include "SkinEngine/OpenUrlCommand.h"

#include "SkinEngine/ParseMessages.h"
#include "core/system/Files.h"

#include <algorithm>
#include <array>
#include <string>
#include <string_view>

namespace Orvel::SkinEngine {

void COpenUrlCommand::Execute() {
    const char* const text = url_ ? url_->GetValue() : nullptr;
    if (!text || !*text) return;
    Core::CCharString lowerCase(text);
    lowerCase.ToLower();
    // Only the comparison ignores case. The shell gets the original text, because case can matter
    // in the rest of an address.
    const std::string_view start = lowerCase.GetString();
    const auto startsWith = [=](const char* prefix) { return start.starts_with(prefix); };
    if (startsWith("www.")) {
        System::ShellOpen((std::string("http://") + text).c_str());
    } else if (std::ranges::any_of(std::to_array({"http://", "https://", "mailto:"}), startsWith)) {
        System::ShellOpen(text);
    } else {
        LogWarning(objects_.GetMessageLog(),
                   {"'", text, "' : this is no web or mail address, and is not opened."});
    }
}

}  // namespace Orvel::SkinEngine
