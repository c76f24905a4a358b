/*
 * Finds and opens font faces through a Fontconfig configuration and a FreeType renderer that
 * belong to one shared object. `AddFile` copies a font file into memory and registers the path of
 * that copy, so that `FindFace` can match its faces together with the installed ones and open the
 * best. Files are known by their path and counted by their users, and the last `RemoveFile`
 * rebuilds the list of added faces. One lock guards all of this state. It must be recursive,
 * because `FindFace` calls itself while holding it.
 */
#include "platform/gdi/FontLibrary.h"

#include "platform/gdi/BitmapFile.h"

#include <fontconfig/fontconfig.h>

#include FT_OUTLINE_H

#include <algorithm>
#include <vector>

#include <sys/mman.h>

namespace Platform {

namespace {

using CPattern = std::unique_ptr<FcPattern, decltype(&FcPatternDestroy)>;

// From this requested weight on, a face that is too light gets an imitated bold.
constexpr int kBold = 700;

const FcChar8* ToText(const char* text) { return reinterpret_cast<const FcChar8*>(text); }

int GetInteger(const CPattern& pattern, const char* field) {
    // Stays 0 if the pattern lacks the field. For FC_INDEX, this is the first face in the file,
    // and for FC_SLANT, an upright one.
    int value = 0;
    FcPatternGetInteger(pattern.get(), field, 0, &value);
    return value;
}

// If a face has no bold or italic style, the desktop's usual font configuration requests an
// imitation (FC_EMBOLDEN, FC_MATRIX), and reports the face as if it had that style. Without such a
// configuration, the face's own weight and slant decide.

bool MustEmbolden(const CPattern& match) {
    FcBool embolden = FcFalse;
    FcPatternGetBool(match.get(), FC_EMBOLDEN, 0, &embolden);
    // Without a request to embolden, a regular face (80) is below medium (100) and must be
    // emboldened, while a semibold one (180) counts as bold enough.
    return embolden || GetInteger(match, FC_WEIGHT) <= FC_WEIGHT_MEDIUM;
}

bool MustSlant(const CPattern& match) {
    FcMatrix* matrix = nullptr;
    FcPatternGetMatrix(match.get(), FC_MATRIX, 0, &matrix);
    return matrix || GetInteger(match, FC_SLANT) == FC_SLANT_ROMAN;
}

void RequireCharacter(const CPattern& pattern, char32_t character) {
    FcCharSet* characters = FcCharSetCreate();
    FcCharSetAddChar(characters, character);
    FcPatternAddCharSet(pattern.get(), FC_CHARSET, characters);
    // The pattern holds its own reference to the set, so this only gives up ours.
    FcCharSetDestroy(characters);
}

int CountAddedFaces(FcConfig* configuration) {
    // Null as long as no file has been added.
    const FcFontSet* added = FcConfigGetFonts(configuration, FcSetApplication);
    return added ? added->nfont : 0;
}

FT_Face OpenFace(FT_Library renderer, const CPattern& match) {
    FcChar8* file = nullptr;
    FT_Face face = nullptr;
    // `file` belongs to the pattern and must not be freed. FreeType returns 0 on success, so any
    // other value means that there is no face to close.
    if (FcPatternGetString(match.get(), FC_FILE, 0, &file) != FcResultMatch ||
        FT_New_Face(renderer, reinterpret_cast<const char*>(file), GetInteger(match, FC_INDEX),
                    &face)) {
        return nullptr;
    }
    // The pattern's FC_OUTLINE is only a preference: the best match can still be a bitmap font,
    // which has no outlines to draw.
    if (FT_IS_SCALABLE(face)) return face;
    FT_Done_Face(face);
    return nullptr;
}

}  // namespace

const std::shared_ptr<CFontLibrary>& CFontLibrary::Get() {
    static const std::shared_ptr<CFontLibrary> library(new CFontLibrary);
    return library;
}

CFontLibrary::CFontLibrary() : configuration_(FcInitLoadConfigAndFonts()) {
    FT_Init_FreeType(&renderer_);
}

CFontLibrary::~CFontLibrary() {
    // Also closes faces that are still open, so none may be used or closed afterwards. The members
    // are destroyed after this body, so the copies of the files outlive the configuration that
    // names them.
    FT_Done_FreeType(renderer_);
    FcConfigDestroy(configuration_);
}

int CFontLibrary::AddFile(const std::string& nativePath) {
    const std::lock_guard lock(lock_);
    const auto known = std::ranges::find(addedFiles_, nativePath, &CAddedFile::path);
    if (known != addedFiles_.end()) {
        ++known->users;
        return known->faces;
    }
    ++readFiles_;
    CFile copy = CopyToMemory(nativePath);
    const int faces = copy ? AddFaces(copy.get()) : 0;
    // A file without usable faces is not remembered, so the next call with this path reads it
    // again.
    if (faces > 0) addedFiles_.push_back({nativePath, std::move(copy), faces, 1});
    return faces;
}

CFontLibrary::CFile CFontLibrary::CopyToMemory(const std::string& nativePath) {
    const std::vector<BYTE> content = ReadFile(nativePath.c_str());
    // If there is no descriptor, `fdopen` fails and `copy` is null, in which case fclose is not
    // called.
    CFile copy(fdopen(memfd_create("font", MFD_CLOEXEC), "wb"), std::fclose);
    // The flush matters because the copy is read through its path and not through this stream:
    // bytes left in the stream's buffer would be missing there.
    const bool isWhole =
        copy && !content.empty() &&
        std::fwrite(content.data(), 1, content.size(), copy.get()) == content.size() &&
        std::fflush(copy.get()) == 0;
    if (!isWhole) copy.reset();
    return copy;
}

int CFontLibrary::AddFaces(std::FILE* file) const {
    // Fontconfig does not report how many faces it adds, so compare the totals: 2 before and 5
    // after means 3 faces.
    const int before = CountAddedFaces(configuration_);
    // This path works only while the descriptor is open. `OpenFace` uses it later, so the copy
    // must stay open as long as the configuration lists it.
    const std::string path = "/proc/self/fd/" + std::to_string(fileno(file));
    FcConfigAppFontAddFile(configuration_, ToText(path.c_str()));
    return CountAddedFaces(configuration_) - before;
}

bool CFontLibrary::RemoveFile(const std::string& nativePath) {
    const std::lock_guard lock(lock_);
    const auto file = std::ranges::find(addedFiles_, nativePath, &CAddedFile::path);
    if (file == addedFiles_.end()) return false;
    if (--file->users > 0) return true;
    // This closes the copy, so its path becomes invalid. The lock keeps other threads from finding
    // it before the list is rebuilt below.
    addedFiles_.erase(file);
    // Added files can only be removed all at once, so add the others again.
    FcConfigAppFontClear(configuration_);
    for (const CAddedFile& other : addedFiles_) AddFaces(other.copy.get());
    return true;
}

CFoundFace CFontLibrary::FindFace(const char* name, int weight, bool italic,
                                  char32_t character) const {
    const std::lock_guard lock(lock_);
    const CPattern wanted(FcPatternCreate(), FcPatternDestroy);
    // Without a family, the substitutions below supply the default one.
    if (*name) FcPatternAddString(wanted.get(), FC_FAMILY, ToText(name));
    FcPatternAddInteger(wanted.get(), FC_WEIGHT, FcWeightFromOpenType(std::clamp(weight, 1, 1000)));
    FcPatternAddInteger(wanted.get(), FC_SLANT, italic ? FC_SLANT_ITALIC : FC_SLANT_ROMAN);
    FcPatternAddBool(wanted.get(), FC_OUTLINE, FcTrue);
    // The character only influences the ranking, so the face that is found may still lack it.
    if (character) RequireCharacter(wanted, character);
    // Both substitutions must precede `FcFontMatch`: they apply the configuration's rules and fill
    // in the fields that were not requested.
    FcConfigSubstitute(configuration_, wanted.get(), FcMatchPattern);
    FcDefaultSubstitute(wanted.get());

    FcResult result;
    const CPattern match(FcFontMatch(configuration_, wanted.get(), &result), FcPatternDestroy);
    const FT_Face face = match ? OpenFace(renderer_, match) : nullptr;
    // The font may have been uninstalled meanwhile. Then use any other one.
    if (!face) return *name ? FindFace("", weight, italic, character) : CFoundFace();

    // The style flags are set only if the style was requested: a regular face for weight 400 is
    // never emboldened.
    return {.face = face,
            .mustEmbolden = weight >= kBold && MustEmbolden(match),
            .mustSlant = italic && MustSlant(match)};
}

void CFontLibrary::CloseFace(FT_Face face) const {
    // FreeType requires that faces of the same renderer are not opened and closed at the same
    // time.
    const std::lock_guard lock(lock_);
    FT_Done_Face(face);
}

void CFontLibrary::DrawOutline(FT_Outline& outline, const FT_Bitmap& bitmap) const {
    const std::lock_guard lock(lock_);
    // FreeType does not allocate the bitmap. The caller must provide its buffer, which is written
    // to although the reference is const.
    FT_Outline_Get_Bitmap(renderer_, &outline, &bitmap);
}

}  // namespace Platform
