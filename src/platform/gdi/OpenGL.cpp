/*
 * Draws OpenGL into framebuffers in memory through a surfaceless EGL display and hands the result
 * out as pixels. A context is taken from a list of released ones or newly created. Making it
 * current first saves whatever EGL or GLX context the thread has, then binds the new one and sizes
 * its picture. After drawing, the caller reads the picture while the context is still current, and
 * releasing the context puts the saved one back. The list of released contexts is shared by all
 * threads under its own lock.
 */
#define GL_GLEXT_PROTOTYPES
#include "platform/gdi/OpenGL.h"

#include <algorithm>
#include <atomic>
#include <memory>
#include <mutex>
#include <vector>

#define EGL_NO_X11
#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <GL/glx.h>

namespace Platform {

namespace {

// Checked by both `GetDisplay` and `CGLContext::MakeCurrent`, so a refusal also affects contexts
// that already exist. It is atomic because threads read it without a lock.
std::atomic<bool> isRefused = false;

/// Returns EGL_NO_DISPLAY if there is no OpenGL.
EGLDisplay GetDisplay() {
    // The display is initialized once, on the first call, and a failure is remembered as
    // EGL_NO_DISPLAY. The refusal is tested outside this initializer, so it can be switched on and
    // off later.
    static const EGLDisplay display = [] {
        const EGLDisplay found =
            eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, nullptr, nullptr);
        return eglInitialize(found, nullptr, nullptr) ? found : EGL_NO_DISPLAY;
    }();
    return isRefused ? EGL_NO_DISPLAY : display;
}

/// Saves the OpenGL context that is current on this thread, made with either EGL or GLX. The
/// destructor restores it.
class CCurrentContext {
public:
    // The member initializers have already saved the state when this body runs. The GLX context is
    // then detached, so that an EGL context can take its place on this thread.
    CCurrentContext() {
        if (glxContext_) glXMakeContextCurrent(glxDisplay_, None, None, nullptr);
    }
    // The order mirrors the constructor: the EGL binding is restored or cleared first, and the GLX
    // context becomes current again last.
    ~CCurrentContext() {
        if (display_) {
            eglMakeCurrent(display_, draw_, read_, context_);
        } else {
            eglMakeCurrent(GetDisplay(), EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
        }
        if (glxContext_) glXMakeContextCurrent(glxDisplay_, glxDraw_, glxRead_, glxContext_);
    }

private:
    const EGLDisplay display_ = eglGetCurrentDisplay();
    const EGLSurface draw_ = eglGetCurrentSurface(EGL_DRAW);
    const EGLSurface read_ = eglGetCurrentSurface(EGL_READ);
    const EGLContext context_ = eglGetCurrentContext();
    // Must be declared before the three GLX members below, whose initializers test it. Without a
    // GLX context, they stay empty and GLX is not asked for them.
    const GLXContext glxContext_ = glXGetCurrentContext();
    ::Display* const glxDisplay_ = glxContext_ ? glXGetCurrentDisplay() : nullptr;
    const GLXDrawable glxDraw_ = glxContext_ ? glXGetCurrentDrawable() : None;
    const GLXDrawable glxRead_ = glxContext_ ? glXGetCurrentReadDrawable() : None;
};

EGLConfig ChooseConfig(EGLDisplay display) {
    const EGLint wanted[] = {EGL_SURFACE_TYPE, EGL_PBUFFER_BIT, EGL_RENDERABLE_TYPE, EGL_OPENGL_BIT,
                             EGL_NONE};
    EGLConfig config = nullptr;
    EGLint count = 0;
    // eglChooseConfig also succeeds if nothing matches, so the count has to be tested as well.
    return eglChooseConfig(display, wanted, &config, 1, &count) && count > 0 ? config : nullptr;
}

/// The framebuffers into which a context draws. Mesa's offscreen surfaces cannot be used: they
/// claim to have several samples for each pixel, but draw only one.
class CPicture {
public:
    /// Returns false if a picture of this size cannot be created.
    bool SetSize(int width, int height) {
        // The names are created here and not in a constructor, because that needs a current
        // context, which a new `CGLContext` does not have yet.
        if (!framebuffers_[0]) Create();
        // Storage is allocated again only if the size changes. A failed size is remembered too:
        // asking for it again returns false without another attempt.
        if (width != width_ || height != height_) {
            width_ = width;
            height_ = height;
            isComplete_ = Allocate();
        }
        // `Allocate` leaves other framebuffers bound, so the one for drawing is bound after it.
        glBindFramebuffer(GL_FRAMEBUFFER, framebuffers_[kSamples]);
        return isComplete_;
    }

    // Pixels cannot be read directly from a framebuffer with several samples. The blit first
    // merges the samples into the plain framebuffer, which is then read. It takes its source from
    // the current read binding, which `SetSize` has set to the framebuffer with samples. The
    // buffer must hold width * height * 4 bytes.
    void Read(void* pixels) const {
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, framebuffers_[kPixels]);
        glBlitFramebuffer(0, 0, width_, height_, 0, 0, width_, height_, GL_COLOR_BUFFER_BIT,
                          GL_NEAREST);
        glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffers_[kPixels]);
        glReadPixels(0, 0, width_, height_, GL_BGRA, GL_UNSIGNED_BYTE, pixels);
        // Binds both targets again, so that drawing can go on and a later `Read` finds its source.
        glBindFramebuffer(GL_FRAMEBUFFER, framebuffers_[kSamples]);
    }

private:
    // Indices for both arrays. `kDepth` applies to `buffers_` only, as there are just two
    // framebuffers.
    enum { kSamples, kPixels, kDepth };

    // Attaches the renderbuffers before they have storage. The attachments remain when `Allocate`
    // gives them storage of another size, so this is needed only once.
    void Create() {
        glGenFramebuffers(2, framebuffers_);
        glGenRenderbuffers(3, buffers_);
        const auto attach = [this](int framebuffer, GLenum place, int buffer) {
            glBindFramebuffer(GL_FRAMEBUFFER, framebuffers_[framebuffer]);
            glBindRenderbuffer(GL_RENDERBUFFER, buffers_[buffer]);
            glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffers_[buffer]);
        };
        attach(kPixels, GL_COLOR_ATTACHMENT0, kPixels);
        attach(kSamples, GL_COLOR_ATTACHMENT0, kSamples);
        attach(kSamples, GL_DEPTH_ATTACHMENT, kDepth);
    }

    bool Allocate() const {
        GLint longest = 0;
        GLint samples = 0;
        glGetIntegerv(GL_MAX_RENDERBUFFER_SIZE, &longest);
        glGetIntegerv(GL_MAX_SAMPLES, &samples);
        // Checked first, because asking for more than the limit is an OpenGL error and would leave
        // the old storage in place.
        if (std::max(width_, height_) > longest) return false;
        const auto allocate = [this](int buffer, int count, GLenum format) {
            glBindRenderbuffer(GL_RENDERBUFFER, buffers_[buffer]);
            glRenderbufferStorageMultisample(GL_RENDERBUFFER, count, format, width_, height_);
        };
        allocate(kPixels, 0, GL_RGBA8);
        // Colour and depth must have the same number of samples, or the framebuffer is incomplete.
        // A limit of 8 gives 4 samples, a limit of 2 gives 2.
        allocate(kSamples, std::min(samples, 4), GL_RGBA8);
        allocate(kDepth, std::min(samples, 4), GL_DEPTH_COMPONENT16);
        return std::ranges::all_of(framebuffers_, [](GLuint framebuffer) {
            glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
            return glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE;
        });
    }

    GLuint framebuffers_[2] = {};
    GLuint buffers_[3] = {};
    int width_ = 0;
    int height_ = 0;
    bool isComplete_ = false;
};

}  // namespace

// Joins an EGL context with its picture and with the state to restore afterwards. Objects of this
// class are not destroyed but go to `CFreeContexts`, so the picture's OpenGL names live as long as
// the context.
class CGLContext {
public:
    CGLContext(EGLDisplay display, EGLContext context) : display_(display), context_(context) {}
    CGLContext(const CGLContext&) = delete;
    CGLContext& operator=(const CGLContext&) = delete;

    bool MakeCurrent(int width, int height) {
        if (isRefused) return false;
        // The state must be saved before eglMakeCurrent replaces it. `SetSize` comes after that
        // call, because it needs the context. If either fails, `ReleaseCurrent` puts the saved
        // state back.
        before_ = std::make_unique<CCurrentContext>();
        if (eglMakeCurrent(display_, EGL_NO_SURFACE, EGL_NO_SURFACE, context_) &&
            picture_.SetSize(width, height)) {
            return true;
        }
        ReleaseCurrent();
        return false;
    }
    void ReleaseCurrent() { before_.reset(); }
    void ReadPicture(void* pixels) const { picture_.Read(pixels); }

private:
    const EGLDisplay display_;
    const EGLContext context_;
    CPicture picture_;
    std::unique_ptr<CCurrentContext> before_;
};

namespace {

/// Unused contexts, which are kept for reuse: the driver never frees all memory of a context.
struct CFreeContexts {
    static CFreeContexts& Get() {
        static auto& contexts = *new CFreeContexts;  // never destroyed: the driver may end first
        return contexts;
    }

    // Protects `contexts`, which any thread may use when it creates or deletes a context.
    std::mutex lock;
    std::vector<HGLRC> contexts;
};

}  // namespace

void RefuseOpenGL(bool refused) { isRefused = refused; }

}  // namespace Platform

HGLRC wglCreateContext() {
    const EGLDisplay display = Platform::GetDisplay();
    if (!display) return nullptr;
    {
        Platform::CFreeContexts& free = Platform::CFreeContexts::Get();
        const std::lock_guard guard(free.lock);
        if (!free.contexts.empty()) {
            // The context that was released last is reused first. It keeps its framebuffers, whose
            // storage `SetSize` adapts to the next size.
            const HGLRC context = free.contexts.back();
            free.contexts.pop_back();
            return context;
        }
    }
    const EGLConfig config = Platform::ChooseConfig(display);
    const EGLenum before = eglQueryAPI();  // the host may use another API on this thread
    // eglCreateContext creates a context for the API that is bound on this thread, which is OpenGL
    // ES by default.
    eglBindAPI(EGL_OPENGL_API);
    const EGLContext context =
        config ? eglCreateContext(display, config, EGL_NO_CONTEXT, nullptr) : EGL_NO_CONTEXT;
    eglBindAPI(before);
    return context ? new Platform::CGLContext(display, context) : nullptr;
}

// The context is kept for the next `wglCreateContext`, so the caller must not use it any more. It
// is added to the list even if it cannot be made current; its picture then keeps its size.
BOOL wglDeleteContext(HGLRC context) {
    if (!context) return FALSE;
    // A picture of 1 x 1 pixel replaces the large storage. This happens before the lock is taken,
    // so other threads do not wait for the driver.
    if (context->MakeCurrent(1, 1)) context->ReleaseCurrent();  // frees its picture
    Platform::CFreeContexts& free = Platform::CFreeContexts::Get();
    const std::lock_guard guard(free.lock);
    free.contexts.push_back(context);
    return TRUE;
}

BOOL wglMakeCurrent(HGLRC context, int width, int height) {
    return context && context->MakeCurrent(width, height);
}

// The context must not be null. Releasing it twice is harmless, since the saved state is already
// gone the second time.
void wglReleaseCurrent(HGLRC context) { context->ReleaseCurrent(); }

void wglReadPicture(HGLRC context, void* pixels) { context->ReadPicture(pixels); }
