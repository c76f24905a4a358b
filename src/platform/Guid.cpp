/*
 * Writes an id as text in braces.
 */
#include "platform/Guid.h"

#include <cstdio>

std::string StringFromCLSID(const CLSID& id) {
    // The text has 38 characters, and the terminating zero needs one more.
    char text[39];
    const BYTE* const rest = id.Data4;
    std::snprintf(text, sizeof text, "{%08X-%04X-%04X-%02X%02X-%02X%02X%02X%02X%02X%02X}", id.Data1,
                  id.Data2, id.Data3, rest[0], rest[1], rest[2], rest[3], rest[4], rest[5], rest[6],
                  rest[7]);
    return text;
}
