#pragma once

#include "SkinEngine/ParserElementHandler.h"
#include "core/MessageLog.h"

#include <cstddef>
#include <memory>

namespace Orvel::SkinEngine {

/// Reads one XML file and hands its elements on; texts are ignored. Entities and DTDs come from
/// local files only.
class CSkinXmlReader {
public:
    /// Messages call the file `shownName`.
    CSkinXmlReader(const char* path, const char* shownName, IParserElementHandler& handler,
                   Core::IMessageLog* log);
    ~CSkinXmlReader();

    /// False when the file cannot be read or has errors. It ends at the first serious one.
    bool Read();
    /// Reads no further than the present element.
    void Stop();
    /// Where the reader is.
    int GetLine() const;
    /// How much it has read, in characters, with what entities have repeated.
    std::size_t GetLength() const;

private:
    class CHandler;

    const std::unique_ptr<CHandler> handler_;
};

}  // namespace Orvel::SkinEngine
