#include "engine/display/Gl.h"

#include "engine/base/Error.h"
#include "engine/base/Rounding.h"

#include <algorithm>
#include <array>

namespace engine::gl {

namespace {

void Compile(GLuint program, GLenum stage, const std::string& source)
{
    const GLuint shader = glCreateShader(stage);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    glAttachShader(program, shader);
    // It lives on while it is attached.
    glDeleteShader(shader);

    GLint compiled = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
    if (compiled)
        return;
    std::array<char, 2048> reason{};
    glGetShaderInfoLog(shader, reason.size(), nullptr, reason.data());
    glDeleteProgram(program);
    throw Error(std::string("A shader does not compile: ") + reason.data());
}

Size Covering(Size a, Size b)
{
    return {std::max(a.width, b.width), std::max(a.height, b.height)};
}

void Allocate(GLuint renderbuffer, GLenum format, Size size, int samples)
{
    glBindRenderbuffer(GL_RENDERBUFFER, renderbuffer);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples > 1 ? samples : 0, format, size.width, size.height);
}

} // namespace

Sheet::Sheet(GLenum format)
    : m_format(format)
{
    glBindTexture(GL_TEXTURE_2D, m_texture);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
}

void Sheet::Resize(Size size)
{
    if (std::exchange(m_size, size) == size)
        return;
    glBindTexture(GL_TEXTURE_2D, m_texture);
    glTexImage2D(GL_TEXTURE_2D, 0, m_format, size.width, size.height, 0, m_format == GL_R8 ? GL_RED : GL_RGBA,
                 GL_UNSIGNED_BYTE, nullptr);
}

void Sheet::GrowTo(Size size)
{
    Resize(Covering(m_size, size));
}

void Sheet::Write(int x, int y, Size size, const void* rgbaBytes)
{
    glBindTexture(GL_TEXTURE_2D, m_texture);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, size.width, size.height, GL_RGBA, GL_UNSIGNED_BYTE, rgbaBytes);
}

void Sheet::ReadThrough(int unit, Wrap wrap) const
{
    glActiveTexture(GL_TEXTURE0 + unit);
    glBindTexture(GL_TEXTURE_2D, m_texture);
    for (const GLenum axis : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(GL_TEXTURE_2D, axis, wrap == Wrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE);
}

void Sheet::Aim(Size size) const
{
    glBindFramebuffer(GL_FRAMEBUFFER, m_framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, m_texture, 0);
    glViewport(0, 0, size.width, size.height);
}

void DeepSheet::Aim(const Sheet& picture, int samples)
{
    const Size size = Covering(m_size, picture.GetSize());
    if (size != m_size || samples != m_samples) {
        m_size = size;
        m_samples = samples;
        Allocate(m_depth, GL_DEPTH_COMPONENT24, size, samples);
        Allocate(m_color, GL_RGBA8, samples > 1 ? size : Size{}, samples);
    }

    picture.Aim();
    if (samples > 1) {
        glBindFramebuffer(GL_FRAMEBUFFER, m_framebuffer);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, m_color);
    }
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, m_depth);
    glDepthMask(GL_TRUE);
    glClear(GL_DEPTH_BUFFER_BIT);
}

void DeepSheet::Resolve(const Sheet& picture) const
{
    if (m_samples > 1)
        Copy(m_framebuffer, picture.GetSize(), picture.Framebuffer());
    picture.Aim();
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, 0);
}

Program::Program(const std::string& vertexSource, const std::string& fragmentSource)
    : m_name(glCreateProgram())
{
    Compile(m_name, GL_VERTEX_SHADER, vertexSource);
    Compile(m_name, GL_FRAGMENT_SHADER, fragmentSource);
    glLinkProgram(m_name);
}

void Switch(GLenum capability, bool on)
{
    on ? glEnable(capability) : glDisable(capability);
}

void Clear(Color color)
{
    const Color stored = Premultiplied(color);
    glClearColor(stored.r, stored.g, stored.b, stored.a);
    glClear(GL_COLOR_BUFFER_BIT);
}

void Cut(const Rect& area)
{
    glScissor(RoundDown(area.min.x), RoundDown(area.min.y), RoundDown(area.size.x), RoundDown(area.size.y));
}

void Copy(GLuint fromFramebuffer, Size size, GLuint toFramebuffer, int x, int y)
{
    glBindFramebuffer(GL_READ_FRAMEBUFFER, fromFramebuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, toFramebuffer);
    glBlitFramebuffer(0, 0, size.width, size.height, x, y, x + size.width, y + size.height, GL_COLOR_BUFFER_BIT,
                      GL_NEAREST);
}

void Feed(GLuint attribute, const void* floats, int count, size_t stride)
{
    if (!floats) {
        glDisableVertexAttribArray(attribute);
        glVertexAttrib4f(attribute, 1, 1, 1, 1);
        return;
    }
    glEnableVertexAttribArray(attribute);
    glVertexAttribPointer(attribute, count, GL_FLOAT, GL_FALSE, static_cast<GLsizei>(stride), floats);
}

void CheckErrors()
{
    if (const GLenum code = glGetError(); code != GL_NO_ERROR)
        throw Error("The graphics device reports error " + std::to_string(code));
}

} // namespace engine::gl
