/*
 * Turns the name parts of an image attribute into a file path, going from the most specific name
 * to more general ones. `FindFile` resolves one attribute against the skin's root folder,
 * `FindVariant` derives file names from it and tests them in the shared file cache, and the two
 * image searches call `FindVariant` with ever shorter lists of parts.
 */
#include "SkinEngine/AttributeReaders.h"
#include "SkinEngine/SkinParser.h"
#include "core/TextUtilities.h"

// Finds the files that an element of a skin refers to.

namespace Orvel::SkinEngine {

using Containers::IConstNamedAttributes;
using Core::CCharString;
using CoreUtilities::Join;

std::optional<CCharString> CSkinParser::FindFile(const IConstNamedAttributes& attributes,
                                                 const char* name) const {
    return GetFilePathAttribute(attributes, name, rootFolder_.GetString());
}

/// For {"image", "_on", "_pushed"}, tries the path in "image_on_pushed", then the path in
/// "image_on" with "_pushed" before its extension, then the path in "image" with "_on_pushed".
/// Returns the first file that exists.
std::optional<CCharString> CSkinParser::FindVariant(const IConstNamedAttributes& attributes,
                                                    const CNameParts& parts) const {
    // The attribute name keeps at least the first part. In the first round nothing is inserted, so
    // the attribute's own path is tested.
    for (auto rest = parts.end(); rest != parts.begin(); --rest) {
        std::optional<CCharString> path =
            FindFile(attributes, Join({parts.begin(), rest}).GetString());
        if (!path) continue;
        const int point = path->ReverseFind('.', -1);
        path->Insert(Join({rest, parts.end()}).GetString(), point);
        if (shared_.files->Exists(path->GetString())) return path;
    }
    return std::nullopt;
}

std::optional<CCharString> CSkinParser::FindImageFile(const IConstNamedAttributes& attributes,
                                                      const CNameParts& parts) const {
    // A path under the full name wins at once, without a look into the file cache here.
    if (auto path = FindFile(attributes, Join(parts).GetString())) return path;
    for (auto end = parts.end(); end != parts.begin(); --end) {
        if (auto path = FindVariant(attributes, {parts.begin(), end})) return path;
    }
    return std::nullopt;
}

// Drops parts from the end and, for each remaining list, suffixes from the front. {"image", "_on"}
// with {"_a", "_b"} tries "image_on_a_b", "image_on_b", "image_a_b" and "image_b". Without
// suffixes, only the full name is tried.
std::optional<CCharString> CSkinParser::FindImageFileWithSuffixes(
    const IConstNamedAttributes& attributes, const CNameParts& parts,
    const CNameParts& suffixes) const {
    CNameParts all = parts;
    all.insert(all.end(), suffixes.begin(), suffixes.end());
    if (auto path = FindFile(attributes, Join(all).GetString())) return path;
    for (auto end = parts.end(); end != parts.begin(); --end) {
        for (auto suffix = suffixes.begin(); suffix != suffixes.end(); ++suffix) {
            CNameParts list(parts.begin(), end);
            list.insert(list.end(), suffix, suffixes.end());
            if (auto path = FindVariant(attributes, list)) return path;
        }
    }
    return std::nullopt;
}

}  // namespace Orvel::SkinEngine
