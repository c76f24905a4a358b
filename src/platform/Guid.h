#pragma once

#include "platform/Types.h"

#include <cstddef>
#include <string>
#include <string_view>

/// The unique id of a class, an interface or a kind of data.
struct GUID {
    DWORD Data1;
    WORD Data2, Data3;
    BYTE Data4[8];

    friend constexpr bool operator==(const GUID&, const GUID&) = default;
};
using IID = GUID;
using CLSID = GUID;

inline constexpr GUID GUID_NULL{};

namespace Platform {

/// Reads an id like "{1AAD9718-F920-440E-B7D5-583624E7326C}", in upper or lower case. Returns false
/// and changes nothing if the text has another form.
constexpr bool ReadGuid(std::string_view text, GUID& guid) {
    constexpr std::string_view kForm = "{xxxxxxxx-xxxx-xxxx-xxxx-xxxxxxxxxxxx}";
    if (text.size() != kForm.size()) return false;
    BYTE bytes[16]{};
    std::size_t digits = 0;
    for (std::size_t i = 0; i < kForm.size(); ++i) {
        const char c = text[i];
        if (kForm[i] != 'x') {
            if (c != kForm[i]) return false;
            continue;
        }
        const int digit = c >= '0' && c <= '9'   ? c - '0'
                          : c >= 'A' && c <= 'F' ? c - 'A' + 10
                          : c >= 'a' && c <= 'f' ? c - 'a' + 10
                                                 : -1;
        if (digit < 0) return false;
        BYTE& byte = bytes[digits++ / 2];
        byte = static_cast<BYTE>(byte << 4 | digit);
    }
    guid.Data1 = DWORD{bytes[0]} << 24 | bytes[1] << 16 | bytes[2] << 8 | bytes[3];
    guid.Data2 = static_cast<WORD>(bytes[4] << 8 | bytes[5]);
    guid.Data3 = static_cast<WORD>(bytes[6] << 8 | bytes[7]);
    for (int i = 0; i < 8; ++i) guid.Data4[i] = bytes[8 + i];
    return true;
}

/// For ids in the source code. An invalid one is a compile-time error.
consteval GUID MakeGuid(std::string_view text) {
    GUID guid{};
    if (!ReadGuid(text, guid)) throw "no GUID";
    return guid;
}

}  // namespace Platform

consteval GUID operator""_guid(const char* text, std::size_t length) {
    return Platform::MakeGuid({text, length});
}

/// Returns the id in braces, with upper-case letters.
std::string StringFromCLSID(const CLSID& id);
