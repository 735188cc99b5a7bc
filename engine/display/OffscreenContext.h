#pragma once

namespace engine {

// While it lives, an OpenGL ES 3 context is current that needs no display and no graphics card.
class OffscreenContext {
public:
    // Whether any context is, such as a window's.
    static bool IsAnyCurrent();

    // Throws an error that names the packages needed.
    OffscreenContext();
    OffscreenContext(const OffscreenContext&) = delete;
    ~OffscreenContext();
};

} // namespace engine
