#pragma once

#include "platform/gdi/Gdi.h"

constexpr BYTE DEFAULT_QUALITY = 0;
constexpr BYTE PROOF_QUALITY = 2;
constexpr BYTE NONANTIALIASED_QUALITY = 3;
constexpr BYTE ANTIALIASED_QUALITY = 4;
constexpr BYTE CLEARTYPE_QUALITY = 5;

struct LOGFONTA {
    /// Above 0 that of the line, below 0 that of the characters, 0 the default.
    LONG lfHeight;
    /// The average width of a character; 0 leaves it to the face.
    LONG lfWidth;
    /// The angle of the base line, counter-clockwise in tenths of a degree.
    LONG lfEscapement;
    /// 400 is normal, 700 bold.
    LONG lfWeight;
    BYTE lfItalic;
    BYTE lfUnderline;
    BYTE lfStrikeOut;
    BYTE lfQuality;
    char lfFaceName[256];
};

HFONT CreateFontIndirectA(const LOGFONTA* font);
BOOL GetObject(HGDIOBJ object, LOGFONTA* font);

/// Makes the faces of a font file known to this process; returns their number.
int AddFontResourceExA(const char* path);
/// Takes back one call of that; what draws with such a face already keeps it.
BOOL RemoveFontResourceExA(const char* path);

/// The text's top-left corner lies at the point.
BOOL TextOutA(HDC dc, int x, int y, const char* text, int length);
/// The size of the text when it is not turned.
BOOL GetTextExtentPoint32A(HDC dc, const char* text, int length, SIZE* size);

constexpr UINT DT_TOP = 0;
constexpr UINT DT_LEFT = 0;
constexpr UINT DT_CENTER = 0x1;
constexpr UINT DT_RIGHT = 0x2;
constexpr UINT DT_VCENTER = 0x4;
constexpr UINT DT_BOTTOM = 0x8;
constexpr UINT DT_WORDBREAK = 0x10;
constexpr UINT DT_SINGLELINE = 0x20;
constexpr UINT DT_CALCRECT = 0x400;

/// Lays the text out in the rectangle, which cuts it off. With DT_CALCRECT it draws nothing and
/// changes the rectangle's right and bottom edges to fit the text. Returns the text's height.
int DrawTextA(HDC dc, const char* text, int length, RECT* rectangle, UINT format);
