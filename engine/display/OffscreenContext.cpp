#include "engine/display/OffscreenContext.h"

#include "engine/base/Error.h"
#include "engine/display/Gl.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>

namespace engine {

bool OffscreenContext::IsAnyCurrent()
{
    return eglGetCurrentContext() != EGL_NO_CONTEXT;
}

OffscreenContext::OffscreenContext()
    : m_display(eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr))
{
    constexpr EGLint kWishes[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_NONE};
    if (eglInitialize(m_display, nullptr, nullptr) && eglBindAPI(EGL_OPENGL_ES_API))
        m_context = eglCreateContext(m_display, EGL_NO_CONFIG_KHR, EGL_NO_CONTEXT, kWishes);
    if (!m_context || !eglMakeCurrent(m_display, EGL_NO_SURFACE, EGL_NO_SURFACE, m_context))
        throw Error("No picture can be made. " + std::string(gl::kPackagesNeeded));
}

// The display stays initialised: loading the driver is the slow part, and the next engine would do it again.
OffscreenContext::~OffscreenContext()
{
    eglMakeCurrent(m_display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
    eglDestroyContext(m_display, m_context);
}

} // namespace engine
