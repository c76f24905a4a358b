/*
 * Joins a parsed document to the data object interface. Both load functions pass text to `Parse`
 * and make its result the element that all reads and writes use. Both save functions print the
 * document and treat an empty result as failure.
 */
#include "serialization/XmlDataObject.h"

#include "core/CharString.h"
#include "platform/Files.h"
#include "platform/SaveFile.h"

#include <algorithm>
#include <memory>
#include <utility>

namespace Orvel::Serialization {

// `CXmlDocHolder` must stay the first base, because `document_` has to exist before its root is
// passed on.
CXmlDataObject::CXmlDataObject(const char* rootName, int)
    : CXmlDocHolder(rootName),
      CXmlBaseDataObject(document_.RootElement(), EXmlLayout::kAttributes) {}

bool CXmlDataObject::Load(const char* path) {
    std::string text;
    const std::unique_ptr<std::FILE, int (*)(std::FILE*)> file(Platform::OpenFile(path, "rb"),
                                                               std::fclose);
    if (file) {
        char part[1 << 14];
        while (const std::size_t length = std::fread(part, 1, sizeof part, file.get())) {
            text.append(part, length);
        }
        // A part of a file must not pass for the whole. Like a file that cannot be opened, it
        // continues as empty text.
        if (std::ferror(file.get())) text.clear();
    }
    // Accept the line ends of all systems.
    char last = 0;
    // Drops the `\n` of each `\r\n` before the remaining `\r` are replaced: "a\r\nb\rc" becomes
    // "a\rb\rc" and then "a\nb\nc". In the other order, `\r\n` would give two line ends.
    std::erase_if(text, [&last](char c) { return std::exchange(last, c) == '\r' && c == '\n'; });
    std::replace(text.begin(), text.end(), '\r', '\n');
    element_ = Parse(text);
    return element_;
}

bool CXmlDataObject::LoadFromText(const char* text, std::size_t length) {
    element_ = Parse({text, length});
    return element_;
}

bool CXmlDataObject::Save(const char* path) const {
    const std::string text = Print(false);
    return !text.empty() && Platform::SaveFile(path, text);
}

bool CXmlDataObject::SaveToText(Core::CCharString& text) const {
    const std::string printed = Print(true);
    // On failure, `text` keeps its old content.
    if (printed.empty()) return false;
    text = printed.c_str();
    return true;
}

}  // namespace Orvel::Serialization
