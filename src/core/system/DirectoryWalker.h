#pragma once

#include "core/CharString.h"
#include "core/Iterator.h"
#include "platform/Files.h"

namespace Orvel::System {

/// Iterates over the names in a folder: first '.' and '..', then files and folders together, sorted
/// by name. A missing folder has no names.
class CDirectoryWalker : public virtual Containers::IConstValueIterator<const char*> {
public:
    explicit CDirectoryWalker(const char* folder) : folder_(folder) {}
    ~CDirectoryWalker() override { CDirectoryWalker::MoveToEnd(); }

    CDirectoryWalker(const CDirectoryWalker&) = delete;
    CDirectoryWalker& operator=(const CDirectoryWalker&) = delete;

    bool IsAtEnd() const override { return search_ == INVALID_HANDLE_VALUE; }
    void MoveToEnd() override;
    void MoveToBegin() override;
    void MoveNext() override;
    /// Valid until the walker moves.
    const char* GetCurrent() const override { return entry_.cFileName.c_str(); }
    bool IsFolder() const { return entry_.dwFileAttributes & FILE_ATTRIBUTE_DIRECTORY; }

private:
    HANDLE search_ = INVALID_HANDLE_VALUE;
    WIN32_FIND_DATAA entry_;
    Core::CCharString folder_;
};

}  // namespace Orvel::System
