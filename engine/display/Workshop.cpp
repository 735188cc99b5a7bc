#include "engine/display/Workshop.h"

namespace engine {

Workshop::Workshop()
{
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glDepthFunc(GL_LEQUAL);
    glDisable(GL_DITHER);
}

void Workshop::DrawTriangles(std::span<const uint32_t> indices)
{
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(indices.size()), GL_UNSIGNED_INT, indices.data());
    ++cost.drawCalls;
}

void Workshop::Cover(const gl::Program& program, const gl::Sheet& sheet, gl::Size corner)
{
    sheet.ReadThrough(Programs::kTextureUnit);
    program.Set("uExtent", corner.ToVector() / sheet.GetSize().ToVector());
    glDrawArrays(GL_TRIANGLES, 0, 3);
    ++cost.drawCalls;
}

void Workshop::Cover(const gl::Sheet& sheet)
{
    Cover(programs.Use(Programs::Kind::Cover, {}), sheet, sheet.GetSize());
}

} // namespace engine
