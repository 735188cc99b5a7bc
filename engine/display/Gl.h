#pragma once

#include "engine/math/Color.h"
#include "engine/math/Rect.h"

#include <GLES3/gl3.h>

#include <string>
#include <string_view>
#include <utility>

// Private to this folder. All of it needs a current context, from construction to destruction. Every colour on the
// graphics device is multiplied by its alpha, so that filtering and blending leave no fringe.
namespace engine::gl {

// For the message when no context can be made.
inline constexpr std::string_view kPackagesNeeded =
    "Drawing needs OpenGL ES 3: install the packages libegl-mesa0 and libgl1-mesa-dri, or your graphics card's driver.";

// One object of the context.
template<void (*Make)(GLsizei, GLuint*), void (*Free)(GLsizei, const GLuint*)>
class Name {
public:
    Name() { Make(1, &m_name); }
    Name(const Name&) = delete;
    Name& operator=(const Name&) = delete;
    ~Name() { Free(1, &m_name); }

    operator GLuint() const { return m_name; }

private:
    GLuint m_name = 0;
};

using TextureName = Name<glGenTextures, glDeleteTextures>;
using RenderbufferName = Name<glGenRenderbuffers, glDeleteRenderbuffers>;
using FramebufferName = Name<glGenFramebuffers, glDeleteFramebuffers>;

struct Size {
    int width = 0;
    int height = 0;

    Vector2 ToVector() const { return {static_cast<float>(width), static_cast<float>(height)}; }
    bool operator==(const Size&) const = default;
};

enum class Wrap { Clamp, Repeat };

// A texture, which can also be drawn on. Row 0 is the bottom one.
class Sheet {
public:
    explicit Sheet(GLenum format = GL_RGBA8);

    Size GetSize() const { return m_size; }
    // A change of size loses the pixels.
    void Resize(Size);
    // For one that serves pictures of several sizes in turn, each in its bottom left corner.
    void GrowTo(Size);
    void Write(int x, int y, Size, const void* rgbaBytes);

    void ReadThrough(int unit, Wrap = Wrap::Clamp) const;
    // What is drawn from now on goes into the bottom left corner of that size.
    void Aim(Size) const;
    void Aim() const { Aim(m_size); }
    GLuint Framebuffer() const { return m_framebuffer; }

private:
    GLenum m_format;
    Size m_size;
    TextureName m_texture;
    FramebufferName m_framebuffer;
};

// What solids are drawn on: it has depth, and perhaps several samples in each pixel.
class DeepSheet {
public:
    // With one sample it draws straight onto the picture.
    void Aim(const Sheet& picture, int samples);
    void Resolve(const Sheet& picture) const;

private:
    Size m_size;
    int m_samples = 0;
    RenderbufferName m_color;
    RenderbufferName m_depth;
    FramebufferName m_framebuffer;
};

class Program {
public:
    // Throws with the compiler's own words.
    Program(const std::string& vertexSource, const std::string& fragmentSource);
    Program(const Program&) = delete;
    ~Program() { glDeleteProgram(m_name); }

    void Use() const { glUseProgram(m_name); }
    // While it is in use. A name that it does not read is ignored.
    GLint Find(const char* name) const { return glGetUniformLocation(m_name, name); }
    void Set(const char* name, float value) const { glUniform1f(Find(name), value); }
    void Set(const char* name, Vector2 value) const { glUniform2f(Find(name), value.x, value.y); }
    void Set(const char* name, Vector3 value) const { glUniform3f(Find(name), value.x, value.y, value.z); }
    void Set(const char* name, Vector4 value) const { glUniform4f(Find(name), value.x, value.y, value.z, value.w); }
    void Set(const char* name, Color value) const { Set(name, Vector4{value.r, value.g, value.b, value.a}); }

private:
    GLuint m_name;
};

constexpr Color Premultiplied(Color color)
{
    return (color * color.a).WithAlpha(color.a);
}

void Switch(GLenum capability, bool on);
void Clear(Color);
// The scissors, in whole pixels.
void Cut(const Rect&);
// The bottom left corner of that size, to that place.
void Copy(GLuint fromFramebuffer, Size, GLuint toFramebuffer, int x = 0, int y = 0);
// Feeds an attribute from main memory, where it must stay until it is drawn. Null gives every vertex ones.
void Feed(GLuint attribute, const void* floats, int count, size_t stride);
// Throws if a call since the last check has failed, as for want of memory.
void CheckErrors();

} // namespace engine::gl
