#pragma once

#include "platform/gdi/Gdi.h"

constexpr BYTE DEFAULT_QUALITY = 0;
constexpr BYTE PROOF_QUALITY = 2;
constexpr BYTE NONANTIALIASED_QUALITY = 3;
constexpr BYTE ANTIALIASED_QUALITY = 4;
constexpr BYTE CLEARTYPE_QUALITY = 5;

struct LOGFONTA {
    /// A positive value is the height of the line, a negative one that of the characters. 0 is the
    /// default height.
    LONG lfHeight;
    /// The average width of a character. 0 uses the normal width of the face.
    LONG lfWidth;
    /// The angle of the base line, counter-clockwise, in tenths of a degree.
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

/// Makes the faces of a font file available to this process. Returns their number.
int AddFontResourceExA(const char* path);
/// Undoes one call of `AddFontResourceExA`. Fonts that already use such a face keep it.
BOOL RemoveFontResourceExA(const char* path);

namespace Platform {

/// Returns a number that grows whenever `AddFontResourceExA` reads another file. Fonts that were
/// drawn with before keep their faces, even if the new file has better ones.
int CountReadFontFiles();

}  // namespace Platform

/// Draws one line of text with its top-left corner at (x, y).
BOOL TextOutA(HDC dc, int x, int y, const char* text, int length);
/// Returns the size that one line of text has without rotation.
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
/// Together with DT_WORDBREAK, also breaks words that are longer than a line.
constexpr UINT DT_EDITCONTROL = 0x2000;

/// Draws the text in the rectangle and clips it there. With DT_CALCRECT, it draws nothing, but
/// changes the rectangle's right and bottom edges to fit the text. Returns the text's height.
int DrawTextA(HDC dc, const char* text, int length, RECT* rectangle, UINT format);
