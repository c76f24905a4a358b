#pragma once

#include "SkinEngine/ParserElementHandler.h"
#include "core/MessageLog.h"

#include <cstddef>
#include <memory>

namespace Orvel::SkinEngine {

/// Reads an XML file and sends its elements to a handler. Text between the elements is ignored.
/// Entities and document types are read from local files only.
class CSkinXmlReader {
public:
    /// `shownName` is the name of the file in messages.
    CSkinXmlReader(const char* path, const char* shownName, IParserElementHandler& handler,
                   Core::IMessageLog* log);
    ~CSkinXmlReader();

    /// Returns false if the file cannot be read or has errors. Stops at the first fatal error.
    bool Read();
    /// Makes `Read` stop, at the latest after the next start tag.
    void Stop();
    /// Returns the current line, or 0 if no file is being read.
    int GetLine() const;
    /// Returns how much was read: the bytes of the file and of its external entities, plus the
    /// characters of the text. An entity that is used several times counts each time.
    std::size_t GetLength() const;

private:
    class CHandler;

    const std::unique_ptr<CHandler> handler_;
};

}  // namespace Orvel::SkinEngine
