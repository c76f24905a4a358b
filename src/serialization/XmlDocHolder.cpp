#include "serialization/XmlDocHolder.h"

#include <cstring>
#include <memory>

namespace Orvel::Serialization {

namespace {

constexpr char kSignature[] = "\xEF\xBB\xBF";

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

/// Sees a text as the parser does, without its recursion, which a small file could make too deep
/// for the stack.
class CNesting : TiXmlDocument {
public:
    bool IsTooDeep(const char* p, TiXmlEncoding encoding) {
        constexpr int kMostLevels = 2000;
        int level = 0;
        while (p && (p = std::strchr(p, '<'))) {
            if (p[1] == '/') {
                p = std::strchr(p, '>');
                if (level > 0) --level;
                continue;
            }
            const std::unique_ptr<TiXmlNode> node(Identify(p, encoding));
            if (!node->ToElement()) {
                p = node->Parse(p, nullptr, encoding);
            } else if ((p = FindTagEnd(p))) {
                if (level == kMostLevels) return true;
                if (p[-1] != '/') ++level;
            }
        }
        return false;
    }

private:
    static const char* FindTagEnd(const char* p) {
        char quote = 0;
        for (; *p && (quote || *p != '>'); ++p) {
            if (quote) {
                if (*p == quote) quote = 0;
            } else if (*p == '"' || *p == '\'') {
                quote = *p;
            }
        }
        return *p ? p : nullptr;
    }
};

bool Parse(const std::string& text, TiXmlDocument& document) {
    const char* start = text.c_str();
    TiXmlEncoding encoding = TIXML_DEFAULT_ENCODING;
    if (!IsUtf8(text)) {
        // Texts of 8-bit hosts: the end of one could be taken for the start of a longer character,
        // and its closing quote for the rest.
        encoding = TIXML_ENCODING_LEGACY;
        if (text.starts_with(kSignature)) start += std::strlen(kSignature);
    }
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
