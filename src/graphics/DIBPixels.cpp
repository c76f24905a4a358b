#include "graphics/DIBPixels.h"

namespace Orvel::Graphics {

HBITMAP CreateDIB(const Core::C2DSize& size, int bitsPerPixel) {
    BITMAPINFO info{size.GetWidth(), size.GetHeight(), static_cast<WORD>(bitsPerPixel), {}};
    // Entry 0 stays black through the empty initializer.
    if (bitsPerPixel == 1) info.bmiColors[1] = {255, 255, 255, 0};
    if (bitsPerPixel == 8) {
        BYTE level = 0;
        // Entry i becomes grey i, so a pixel's value is its grey level, as CDIB8MonoIterator
        // assumes.
        for (RGBQUAD& color : info.bmiColors) {
            color = {level, level, level, 0};
            ++level;
        }
    }
    return CreateDIBSection(&info);
}

}  // namespace Orvel::Graphics
