/*
 * Walks a folder through a single search handle, whose invalid value also marks the end, before
 * the first `MoveToBegin` as well.
 */
#include "core/system/DirectoryWalker.h"

#include "core/Paths.h"

namespace Orvel::System {

void CDirectoryWalker::MoveToEnd() {
    if (IsAtEnd()) return;
    FindClose(search_);
    search_ = INVALID_HANDLE_VALUE;
    entry_ = {};
}

void CDirectoryWalker::MoveToBegin() {
    // Closes the handle of any earlier walk.
    MoveToEnd();
    Core::CCharString everything(folder_);
    CoreUtilities::AppendToPath(everything, "*");
    search_ = FindFirstFileA(everything.GetString(), &entry_);
}

void CDirectoryWalker::MoveNext() {
    if (!IsAtEnd() && !FindNextFileA(search_, &entry_)) MoveToEnd();
}

}  // namespace Orvel::System
