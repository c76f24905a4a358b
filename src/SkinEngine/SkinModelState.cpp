/*
 * Stores the values of persistent objects as five named lists with a version number, and reads
 * them back. `DeSerialize` replaces the former content and leaves the lists sorted. A new kind of
 * value has to be added to `Clear`, `GetNames`, `Sort` and both stream methods, and read only from
 * the version that introduced it.
 */
#include "SkinEngine/SkinModelState.h"

#include "math/Function.h"
#include "serialization/ContainerSerializer.h"

#include <algorithm>

namespace Orvel::SkinEngine {

namespace {

/// Version 1 had no `collectionCounts`.
constexpr int kVersion = 2;

template <class T>
bool WriteList(Serialization::IWriteDataStream& stream, const char* name, const T& list,
               const char* item) {
    return stream.WriteObject(name, Serialization::TStdContainerSerializer<T>(list, item));
}

template <class T>
bool ReadList(const Serialization::IReadDataStream& stream, const char* name, T& list,
              const char* item) {
    Serialization::TStdContainerDeSerializer<typename T::value_type, T> reader(list, item);
    return stream.ReadObject(name, reader);
}

template <class T>
void ClearFunctions(T& functions) {
    // The state owns the functions, so they are destroyed while the entries still point to them.
    for (auto& function : functions) function.DestroyObject();
    functions.clear();
}

template <class T>
void SortByName(T& list) {
    // Entries with equal names keep their relative order.
    std::ranges::stable_sort(list, [](const auto& a, const auto& b) { return a.name < b.name; });
}

}  // namespace

void CSkinModelState::Clear() {
    params.clear();
    ClearFunctions(curves);
    ClearFunctions(surfaces);
    strings.clear();
    collectionCounts.clear();
}

std::set<std::string> CSkinModelState::GetNames() const {
    // A name that occurs in several lists, or twice in one, is returned once.
    std::set<std::string> names;
    const auto add = [&](const auto& list) {
        for (const auto& entry : list) names.insert(entry.name.GetString());
    };
    add(params);
    add(curves);
    add(surfaces);
    add(strings);
    add(collectionCounts);
    return names;
}

void CSkinModelState::Sort() {
    SortByName(params);
    SortByName(curves);
    SortByName(surfaces);
    SortByName(strings);
    SortByName(collectionCounts);
}

bool CSkinModelState::Serialize(Serialization::IWriteDataStream& stream) const {
    // A failure is remembered, but the remaining lists are still written.
    bool written = stream.WriteInt("version", kVersion);
    written &= WriteList(stream, "params", params, "p");
    written &= WriteList(stream, "curves", curves, "c");
    written &= WriteList(stream, "surfaces", surfaces, "s");
    // The entry names "s" and "c" are used twice, which is no clash, since each belongs to its own
    // list.
    written &= WriteList(stream, "strings", strings, "s");
    written &= WriteList(stream, "collectionCounts", collectionCounts, "c");
    return written;
}

bool CSkinModelState::DeSerialize(const Serialization::IReadDataStream& stream) {
    Clear();
    // Data without a version leaves 0 here and is read like version 1: `collectionCounts` stays
    // empty, which is no error.
    int version = 0;
    stream.ReadInt("version", version);
    bool read = ReadList(stream, "params", params, "p");
    read &= ReadList(stream, "curves", curves, "c");
    read &= ReadList(stream, "surfaces", surfaces, "s");
    read &= ReadList(stream, "strings", strings, "s");
    if (version >= 2) read &= ReadList(stream, "collectionCounts", collectionCounts, "c");
    // Whatever could be read is sorted, even if a list failed.
    Sort();
    return read;
}

}  // namespace Orvel::SkinEngine
