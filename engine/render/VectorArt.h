#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/render/Texture.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {

// A picture that can be drawn at any size: SVG drawings one above the other, with some of their colours replaced.
class VectorArt {
public:
    // What the drawings paint in `key` is shown in `shown`.
    struct KeyColor {
        Color key;
        Color shown;
    };

    using KeyColors = OrderedMap<std::string, KeyColor>;

    // Only looks the text over. Throws unless it has a view box and consists of shapes: lettering would depend on the
    // machine's fonts, and nothing may lead to another file.
    explicit VectorArt(std::string svg);

    // The other is fitted into this one's size.
    void AddOnTop(const VectorArt&);
    void SetColor(std::string_view name, KeyColor color) { m_colors.Set(name, color); }

    Vector2 Size() const { return m_size; }
    const KeyColors& Colors() const { return m_colors; }
    // Equal for equal pictures.
    size_t Hash() const;

    // Stretched over the whole texture. Throws for a drawing that is broken.
    void Rasterise(Texture&) const;

private:
    struct Drawing {
        std::string svg;
        size_t hash;
    };

    std::string Recoloured(std::string svg) const;

    Vector2 m_size;
    std::vector<std::shared_ptr<const Drawing>> m_layers;
    KeyColors m_colors;
};

} // namespace engine
