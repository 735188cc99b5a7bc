#include "engine/display/OffscreenContext.h"

#include "engine/base/Error.h"
#include "engine/display/Gl.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>

namespace engine {

namespace {

// One for the whole process: making it takes longer than most tests, and each of them has an engine of its own.
struct Driver {
    Driver()
    {
        constexpr EGLint kWishes[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_NONE};
        if (eglInitialize(display, nullptr, nullptr) && eglBindAPI(EGL_OPENGL_ES_API))
            context = eglCreateContext(display, EGL_NO_CONFIG_KHR, EGL_NO_CONTEXT, kWishes);
    }

    EGLDisplay display = eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
    EGLContext context = EGL_NO_CONTEXT;
};

const Driver& GetDriver()
{
    static const Driver driver;
    return driver;
}

} // namespace

bool OffscreenContext::IsAnyCurrent()
{
    return eglGetCurrentContext() != EGL_NO_CONTEXT;
}

OffscreenContext::OffscreenContext()
{
    const auto& [display, context] = GetDriver();
    if (!context || !eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, context))
        throw Error("No picture can be made. " + std::string(gl::kPackagesNeeded));
}

OffscreenContext::~OffscreenContext()
{
    eglMakeCurrent(GetDriver().display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
}

} // namespace engine
