#pragma once

#include <ft2build.h>
#include FT_FREETYPE_H

#include <memory>
#include <mutex>
#include <string>
#include <vector>

struct _FcConfig;

namespace Platform {

/// A face as it was found, and what it lacks of the style that was asked for.
struct CFoundFace {
    /// The finder closes it. Null when no face with outlines was found.
    FT_Face face = nullptr;
    bool mustEmbolden = false;
    bool mustSlant = false;
};

/// The faces of the desktop and of the files that this process added. The host may use the same two
/// libraries, so this keeps a configuration and a renderer of its own. Any thread may use it; a
/// face belongs to one at a time.
class CFontLibrary {
public:
    /// Whoever holds a face also holds the library, which at exit could otherwise go first.
    static const std::shared_ptr<CFontLibrary>& Get();

    ~CFontLibrary();
    CFontLibrary(const CFontLibrary&) = delete;
    CFontLibrary& operator=(const CFontLibrary&) = delete;

    /// The number of faces that the file brought. One that is there already is not read again.
    int AddFile(const std::string& nativePath);
    /// Ends one `AddFile`; faces that were found stay open.
    bool RemoveFile(const std::string& nativePath);

    /// The face that fits best, among those with the character unless that is 0.
    CFoundFace FindFace(const char* name, int weight, bool italic, char32_t character) const;
    void CloseFace(FT_Face face) const;

    void DrawOutline(FT_Outline& outline, const FT_Bitmap& bitmap) const;

private:
    struct CAddedFile {
        std::string path;
        int faces;
        int users;
    };

    CFontLibrary();

    mutable std::recursive_mutex lock_;
    _FcConfig* configuration_;
    FT_Library renderer_ = nullptr;
    std::vector<CAddedFile> addedFiles_;
};

}  // namespace Platform
