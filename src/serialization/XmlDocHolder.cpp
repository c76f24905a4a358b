#include "serialization/XmlDocHolder.h"

#include <cstring>
#include <memory>
#include <string_view>

namespace Orvel::Serialization {

namespace {

constexpr std::string_view kSignature = "\xEF\xBB\xBF";

bool IsUtf8(const std::string& text) {
    for (const char* p = text.c_str(); *p;) {
        const auto first = static_cast<unsigned char>(*p++);
        int length = TiXmlBase::utf8ByteTable[first];
        if (first >= 0x80 && length == 1) return false;
        while (--length > 0) {
            if ((*p++ & 0xC0) != 0x80) return false;
        }
    }
    return true;
}

/// Checks how deep the elements of a text are nested. It reads the text like the parser, but
/// without recursion, since the parser's recursion can overflow the stack even with a small file.
class CNesting : TiXmlDocument {
public:
    bool IsTooDeep(const char* p, TiXmlEncoding encoding) {
        constexpr int kMaxLevels = 2000;
        int level = 0;
        std::string skipped;
        while ((p = ReadText(p, &skipped, false, "<", false, encoding))) {  // past the "<"
            if (*p == '/') {
                p = std::strchr(p, '>');
                if (level > 0) --level;
                continue;
            }
            const std::unique_ptr<TiXmlNode> node(Identify(--p, encoding));
            if (!node->ToElement()) {
                p = node->Parse(p, nullptr, encoding);
            } else if ((p = FindTagEnd(p, encoding))) {
                if (level == kMaxLevels) return true;
                if (*p == '>') ++level;
            }
        }
        return false;
    }

private:
    /// Returns the position of the tag's ">" or "/>". Skips attributes with the parser's own
    /// function, since a damaged one may contain quotes and tags.
    static const char* FindTagEnd(const char* p, TiXmlEncoding encoding) {
        std::string name;
        p = ReadName(SkipWhiteSpace(p + 1, encoding), &name, encoding);
        while ((p = SkipWhiteSpace(p, encoding)) && *p && *p != '>' && *p != '/') {
            p = TiXmlAttribute().Parse(p, nullptr, encoding);
        }
        return p;
    }
};

bool Parse(const std::string& text, TiXmlDocument& document) {
    // Some hosts write 8-bit text. Read as UTF-8, the last letter of an attribute could look like
    // the start of a longer character, which would include the closing quote.
    const TiXmlEncoding encoding = IsUtf8(text) ? TIXML_ENCODING_UTF8 : TIXML_ENCODING_LEGACY;
    const char* const start = text.c_str() + (text.starts_with(kSignature) ? kSignature.size() : 0);
    if (CNesting().IsTooDeep(start, encoding)) return false;
    document.Parse(start, nullptr, encoding);
    return !document.Error() && document.RootElement();
}

}  // namespace

CXmlDocHolder::CXmlDocHolder(const char* rootName) {
    document_.LinkEndChild(new TiXmlDeclaration("1.0", "utf-8", ""));
    document_.LinkEndChild(new TiXmlElement(rootName));
}

TiXmlElement* CXmlDocHolder::Parse(const std::string& text) {
    document_.Clear();
    if (!Serialization::Parse(text, document_)) document_.Clear();
    return document_.RootElement();
}

std::string CXmlDocHolder::Print(bool compact) const {
    TiXmlPrinter printer;
    if (compact) printer.SetStreamPrinting();
    document_.Accept(&printer);
    TiXmlDocument readBack;
    return Serialization::Parse(printer.Str(), readBack) ? printer.Str() : "";
}

}  // namespace Orvel::Serialization
