#pragma once

#include "platform/Types.h"

#include <GL/gl.h>
#include <GL/glu.h>

namespace Platform {
class CGLContext;
}
using HGLRC = Platform::CGLContext*;

// OpenGL draws into pictures in memory. No display is needed.

/// It has 4 samples for each pixel, or as many as there are. Null when there is no OpenGL.
HGLRC wglCreateContext();
BOOL wglDeleteContext(HGLRC context);
/// Until `wglReleaseCurrent`, the thread's OpenGL calls draw into a picture of that size. False,
/// and nothing else happens, when that cannot be.
BOOL wglMakeCurrent(HGLRC context, int width, int height);
/// The thread has the context again that it had before; it may be somebody else's.
void wglReleaseCurrent(HGLRC context);
/// The context must be current. Pixels have 4 bytes, blue first; the last row comes first.
void wglReadPicture(HGLRC context, void* pixels);

namespace Platform {

/// For tests: as if the machine had no OpenGL.
void RefuseOpenGL(bool refused);

}  // namespace Platform
