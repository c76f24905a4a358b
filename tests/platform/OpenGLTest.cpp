/*
 * Checks that using an OpenGL context of the platform layer leaves the host's EGL state as it was,
 * both the current context and the bound API. The host is played by an OpenGL ES context without a
 * surface.
 */
#include "platform/gdi/OpenGL.h"

#include <gtest/gtest.h>

#define EGL_NO_X11
#include <EGL/egl.h>
#include <EGL/eglext.h>

namespace {

TEST(OpenGL, RestoresTheHostsContext) {
    const EGLDisplay display =
        eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, nullptr, nullptr);
    ASSERT_TRUE(eglInitialize(display, nullptr, nullptr));
    ASSERT_TRUE(eglBindAPI(EGL_OPENGL_ES_API));
    const EGLint version[] = {EGL_CONTEXT_CLIENT_VERSION, 2, EGL_NONE};
    const EGLContext own = eglCreateContext(display, EGL_NO_CONFIG_KHR, EGL_NO_CONTEXT, version);
    ASSERT_TRUE(own);
    // The host may have no context current or one of its own, and each must come back.
    for (const EGLContext current : {EGL_NO_CONTEXT, own}) {
        ASSERT_TRUE(eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, current));
        const HGLRC context = wglCreateContext();
        ASSERT_TRUE(context);
        EXPECT_EQ(eglQueryAPI(), EGLenum{EGL_OPENGL_ES_API});
        ASSERT_TRUE(wglMakeCurrent(context, 8, 8));
        EXPECT_NE(eglGetCurrentContext(), current);
        wglReleaseCurrent(context);
        EXPECT_EQ(eglGetCurrentContext(), current);
        EXPECT_EQ(eglQueryAPI(), EGLenum{EGL_OPENGL_ES_API});
        wglDeleteContext(context);
    }
    // EGL puts off destroying a context that is still current, so it is released first.
    eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
    eglDestroyContext(display, own);
}

}  // namespace
