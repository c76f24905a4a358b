/*
 * Provides OpenGL contexts that draw into off-screen EGL surfaces, without a window. Making one
 * current saves what the thread had current through EGL or GLX, and releasing it restores that.
 * Deleted contexts go to a shared list, from which the next creation takes one before it asks the
 * driver for another. RefuseOpenGL turns creation and MakeCurrent off and on for all threads.
 */
#include "platform/OpenGL.h"

#include <atomic>
#include <initializer_list>
#include <memory>
#include <mutex>
#include <utility>
#include <vector>

#define EGL_NO_X11
#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <GL/glx.h>

namespace Platform {

namespace {

std::atomic<bool> isRefused = false;

/// Null when there is none.
EGLDisplay GetDisplay() {
    // Initialized once, by the first call, even if several threads call at the same time. A
    // failure is remembered as well.
    static const EGLDisplay display = [] {
        const EGLDisplay found =
            eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, nullptr, nullptr);
        return eglInitialize(found, nullptr, nullptr) ? found : EGL_NO_DISPLAY;
    }();
    // The refusal is checked on each call and leaves the stored display alone, so it can be lifted
    // again.
    return isRefused ? EGL_NO_DISPLAY : display;
}

/// What the thread had made current, by either way to OpenGL.
class CCurrentContext {
public:
    // The members below have already saved the state when this body runs. GLX is released here so
    // that the EGL context can take its place.
    CCurrentContext() {
        if (glxContext_) glXMakeContextCurrent(glxDisplay_, None, None, nullptr);
    }
    ~CCurrentContext() {
        if (display_) {
            eglMakeCurrent(display_, draw_, read_, context_);
        } else {
            eglMakeCurrent(GetDisplay(), EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
        }
        // GLX comes back last, after the EGL context has been replaced or released.
        if (glxContext_) glXMakeContextCurrent(glxDisplay_, glxDraw_, glxRead_, glxContext_);
    }

private:
    const EGLDisplay display_ = eglGetCurrentDisplay();
    const EGLSurface draw_ = eglGetCurrentSurface(EGL_DRAW);
    const EGLSurface read_ = eglGetCurrentSurface(EGL_READ);
    const EGLContext context_ = eglGetCurrentContext();
    // This must be declared before the three members below, which read it while they are
    // initialized.
    const GLXContext glxContext_ = glXGetCurrentContext();
    ::Display* const glxDisplay_ = glxContext_ ? glXGetCurrentDisplay() : nullptr;
    const GLXDrawable glxDraw_ = glxContext_ ? glXGetCurrentDrawable() : None;
    const GLXDrawable glxRead_ = glxContext_ ? glXGetCurrentReadDrawable() : None;
};

EGLConfig ChooseConfig(EGLDisplay display) {
    // Prefers 4 samples per pixel, then 2, and settles for none. The sizes are minimums, so a
    // driver may offer more.
    for (const EGLint samples : {4, 2, 0}) {
        const EGLint wanted[] = {EGL_SURFACE_TYPE,
                                 EGL_PBUFFER_BIT,
                                 EGL_RENDERABLE_TYPE,
                                 EGL_OPENGL_BIT,
                                 EGL_RED_SIZE,
                                 8,
                                 EGL_GREEN_SIZE,
                                 8,
                                 EGL_BLUE_SIZE,
                                 8,
                                 EGL_ALPHA_SIZE,
                                 8,
                                 EGL_DEPTH_SIZE,
                                 16,
                                 EGL_SAMPLES,
                                 samples,
                                 EGL_NONE};
        EGLConfig config = nullptr;
        EGLint count = 0;
        if (eglChooseConfig(display, wanted, &config, 1, &count) && count > 0) return config;
    }
    return nullptr;
}

}  // namespace

class CGLContext {
public:
    CGLContext(EGLDisplay display, EGLConfig config, EGLContext context)
        : display_(display), config_(config), context_(context) {}
    CGLContext(const CGLContext&) = delete;
    CGLContext& operator=(const CGLContext&) = delete;

    // A success must be followed by ReleaseCurrent on the same thread before the next call,
    // because before_ holds one saved state and what is current belongs to the thread.
    bool MakeCurrent(int width, int height) {
        if (isRefused || !ResizeSurface(width, height)) return false;
        before_ = std::make_unique<CCurrentContext>();
        if (eglMakeCurrent(display_, surface_, surface_, context_)) return true;
        // The saved state is put back, so a failure leaves the thread as it was.
        before_.reset();
        return false;
    }
    void ReleaseCurrent() { before_.reset(); }
    void ReleaseSurface() {
        // The member is cleared along with the surface, so a second call does nothing.
        if (surface_) eglDestroySurface(display_, std::exchange(surface_, EGL_NO_SURFACE));
    }

private:
    bool ResizeSurface(int width, int height) {
        if (surface_ && width == width_ && height == height_) return true;
        // A pbuffer has a fixed size, so another size needs a new one. If that fails, surface_ is
        // null, and the next call tries again even with the same size.
        ReleaseSurface();
        const EGLint size[] = {EGL_WIDTH, width, EGL_HEIGHT, height, EGL_NONE};
        surface_ = eglCreatePbufferSurface(display_, config_, size);
        width_ = width;
        height_ = height;
        return surface_ != EGL_NO_SURFACE;
    }

    const EGLDisplay display_;
    const EGLConfig config_;
    const EGLContext context_;
    EGLSurface surface_ = EGL_NO_SURFACE;
    int width_ = 0;
    int height_ = 0;
    std::unique_ptr<CCurrentContext> before_;
};

namespace {

/// Contexts that wait for their next user: the driver never gives back all that one takes.
struct CFreeContexts {
    static CFreeContexts& Get() {
        static auto& contexts = *new CFreeContexts;  // the driver may end before us
        return contexts;
    }

    std::mutex lock;
    std::vector<HGLRC> contexts;
};

}  // namespace

// A context that is current stays so; this takes effect at the next creation or MakeCurrent.
void RefuseOpenGL(bool refused) { isRefused = refused; }

}  // namespace Platform

HGLRC wglCreateContext() {
    const EGLDisplay display = Platform::GetDisplay();
    if (!display) return nullptr;
    {
        Platform::CFreeContexts& free = Platform::CFreeContexts::Get();
        const std::lock_guard guard(free.lock);
        if (!free.contexts.empty()) {
            // The context still has the OpenGL state and objects that its last user left, so
            // callers must set what they rely on.
            const HGLRC context = free.contexts.back();
            free.contexts.pop_back();
            return context;
        }
    }
    const EGLConfig config = Platform::ChooseConfig(display);
    // The choice belongs to the thread and must come before eglCreateContext, which would
    // otherwise make an OpenGL ES context.
    eglBindAPI(EGL_OPENGL_API);
    const EGLContext context =
        config ? eglCreateContext(display, config, EGL_NO_CONTEXT, nullptr) : EGL_NO_CONTEXT;
    return context ? new Platform::CGLContext(display, config, context) : nullptr;
}

BOOL wglDeleteContext(HGLRC context) {
    if (!context) return FALSE;
    // This has to precede the push, after which another thread may take the context. The caller
    // must not use the handle any more, nor delete it twice, or two users would share it.
    context->ReleaseSurface();
    Platform::CFreeContexts& free = Platform::CFreeContexts::Get();
    const std::lock_guard guard(free.lock);
    free.contexts.push_back(context);
    return TRUE;
}

BOOL wglMakeCurrent(HGLRC context, int width, int height) {
    return context && context->MakeCurrent(width, height);
}

void wglReleaseCurrent(HGLRC context) { context->ReleaseCurrent(); }
