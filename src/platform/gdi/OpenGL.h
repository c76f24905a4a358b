#pragma once

#include "platform/Types.h"

#include <GL/gl.h>
#include <GL/glu.h>

namespace Platform {
class CGLContext;
}
using HGLRC = Platform::CGLContext*;

// OpenGL draws into pictures in memory. No display is needed.

/// Creates a context with 4 samples for each pixel, or fewer if more are not supported. Returns
/// null if there is no OpenGL.
HGLRC wglCreateContext();
BOOL wglDeleteContext(HGLRC context);
/// Until `wglReleaseCurrent`, the thread's OpenGL calls draw into a picture of this size. Returns
/// false and changes nothing on failure.
BOOL wglMakeCurrent(HGLRC context, int width, int height);
/// Restores the context that the thread had before, which may belong to the host.
void wglReleaseCurrent(HGLRC context);
/// The context must be current. Each pixel has 4 bytes, the first of which is blue. The bottom row
/// comes first.
void wglReadPicture(HGLRC context, void* pixels);

namespace Platform {

/// For tests: if true, OpenGL is not available.
void RefuseOpenGL(bool refused);

}  // namespace Platform
