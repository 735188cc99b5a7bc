#pragma once

namespace engine {

// An OpenGL ES 3 context that needs no display and no graphics card. It is current while it lives.
class OffscreenContext {
public:
    // Whether any context is, such as a window's.
    static bool IsAnyCurrent();

    // Throws an error that names the packages needed.
    OffscreenContext();
    OffscreenContext(const OffscreenContext&) = delete;
    ~OffscreenContext();

private:
    void* m_display;
    void* m_context = nullptr;
};

} // namespace engine
