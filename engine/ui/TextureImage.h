#pragma once

#include "engine/ui/Graphic.h"

namespace engine {

// Shows a whole texture or a part of it: a download, a camera's picture. Without one it draws nothing.
class TextureImage : public Graphic {
public:
    Ref<Texture> GetTexture() const { return m_texture; }
    void SetTexture(Ref<Texture> texture) { m_texture = texture; }
    const Rect& UvRect() const { return m_uvRect; }
    void SetUvRect(const Rect& uv) { SetAndMarkMesh(m_uvRect, uv); }

    Ref<Texture> ShownTexture() const override { return m_texture; }
    bool IsDrawn() const override { return static_cast<bool>(m_texture); }

protected:
    void BuildMesh(VertexList&) override;

private:
    Ref<Texture> m_texture;
    Rect m_uvRect{{0, 0}, {1, 1}};

    BOOST_DESCRIBE_CLASS(TextureImage, (Graphic), (), (), (m_texture, m_uvRect))
};

} // namespace engine
