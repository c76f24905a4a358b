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
    /// Returns a measure of the work, for limits: the bytes of all files that were read, plus the
    /// characters of all texts, since an entity can repeat a text many times.
    std::size_t GetLength() const;

private:
    class CHandler;

    const std::unique_ptr<CHandler> handler_;
};

}  // namespace Orvel::SkinEngine
