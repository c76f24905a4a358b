#include "host/Output.h"

#include <cstdio>

#include <fcntl.h>

#include "host/Options.h"
#include "platform/SaveFile.h"

void SaveFile(const std::string& kind, const std::string& path, std::string_view content) {
    if (!Platform::SaveNativeFile(path, content)) {
        throw CInputError("Cannot save the " + kind + " '" + path + "'");
    }
}

void KeepStandardFiles() {
    for (const int file : {0, 1, 2}) {
        // It gets the lowest free number, and cannot be written to.
        if (fcntl(file, F_GETFD) < 0) open("/dev/null", O_RDONLY);
    }
}

void FlushOutput() {
    if (std::fflush(stdout) != 0 || std::ferror(stdout)) {
        throw CInputError("Cannot write to the standard output");
    }
}
