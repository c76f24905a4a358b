#pragma once

#include <ft2build.h>
#include FT_FREETYPE_H

#include <cstdio>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

struct _FcConfig;

namespace Platform {

/// The face that was found, and which parts of the requested style it lacks.
struct CFoundFace {
    /// The caller must close it with `CloseFace`. Null if no face with outlines was found.
    FT_Face face = nullptr;
    bool mustEmbolden = false;
    bool mustSlant = false;
};

/// All font faces of the desktop and of the files that this process has added. The host may use
/// FreeType and Fontconfig, too, so this class has its own renderer and configuration. Its
/// functions can be called on any thread, but each face may be used by only one thread at a time.
class CFontLibrary {
public:
    /// Keep a copy of the pointer together with each open face. Otherwise, the library may be
    /// destroyed before the face at exit.
    static const std::shared_ptr<CFontLibrary>& Get();

    ~CFontLibrary();
    CFontLibrary(const CFontLibrary&) = delete;
    CFontLibrary& operator=(const CFontLibrary&) = delete;

    /// Returns the number of faces in the file. A file that was already added is not read again.
    int AddFile(const std::string& nativePath);
    /// Call this once for each `AddFile`. Faces that are already in use stay open.
    bool RemoveFile(const std::string& nativePath);
    /// Returns how many files have been read by `AddFile`.
    int CountReadFiles() const {
        const std::lock_guard lock(lock_);
        return readFiles_;
    }

    /// Returns the face that fits best. Unless `character` is 0, faces that have it are preferred.
    CFoundFace FindFace(const char* name, int weight, bool italic, char32_t character) const;
    void CloseFace(FT_Face face) const;

    void DrawOutline(FT_Outline& outline, const FT_Bitmap& bitmap) const;

private:
    using CFile = std::unique_ptr<std::FILE, int (*)(std::FILE*)>;
    struct CAddedFile {
        std::string path;
        /// In memory, since Fontconfig and FreeType map the files that they read: if the user saved
        /// the font meanwhile, they would crash the process.
        CFile copy;
        int faces;
        int users;
    };

    CFontLibrary();
    /// Returns null if the file cannot be read, or if there is no memory for it.
    static CFile CopyToMemory(const std::string& nativePath);
    /// Returns the number of faces in the file.
    int AddFaces(std::FILE* file) const;

    mutable std::recursive_mutex lock_;
    _FcConfig* configuration_;
    FT_Library renderer_ = nullptr;
    std::vector<CAddedFile> addedFiles_;
    int readFiles_ = 0;
};

}  // namespace Platform
