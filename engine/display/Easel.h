#pragma once

#include "engine/display/Sdl.h"
#include "engine/math/Rect.h"
#include "engine/render/Shader.h"
#include "engine/render/Texture.h"

#include <map>
#include <span>
#include <vector>

namespace engine {

// Flat triangles with one texture. Places are fractions of the picture, from its bottom left.
struct Patch {
    struct Corner {
        Vector2 place;
        Color color;
        Vector2 uv;
    };

    // Three for each triangle.
    std::vector<Corner> corners;
    Ref<Texture> texture;
    Blending blending = Blending::Alpha;
    bool grey = false;
    Rect clip{{0, 0}, {1, 1}};
    // It shows only where that one covers the picture.
    const Patch* mask = nullptr;
};

// A picture that an SDL renderer paints: the window's, or one in software.
class Easel {
public:
    // In software.
    Easel();
    explicit Easel(SDL_Renderer&);

    // Starts a black picture.
    void Begin(int width, int height);
    // Stretched over all of it. Opaque replaces what is there, alpha included.
    void Cover(Ref<Texture>, Blending);
    void Clear(Color);
    void Paint(std::span<const Patch* const>);

    SDL_Texture& Picture() const { return *m_picture; }
    int Width() const { return m_width; }
    int Height() const { return m_height; }
    // The texture gets the picture's size.
    void CopyTo(Texture&);
    // For when the graphics device has lost them.
    void ForgetTextures();

private:
    struct Upload {
        Ref<Texture> source;
        uint32_t version = 0;
        Vector2 size;
        sdl::Owned<SDL_Texture> texture;
    };

    void PaintMasked(std::span<const Patch* const>);
    void PaintOn(SDL_Texture& sheet, std::span<const Patch* const>);
    void Copy(SDL_Texture& from, SDL_Texture& to, const SDL_Rect* area, SDL_BlendMode);
    void Aim(SDL_Texture& sheet, const SDL_Rect* clip = nullptr);
    void Fill(Color);
    SDL_FPoint ToPixels(Vector2) const;
    SDL_Rect ToPixels(const Rect&) const;
    std::vector<SDL_Vertex> VerticesOf(const Patch&) const;
    sdl::Owned<SDL_Texture> MakeSheet() const;
    SDL_Texture* Uploaded(Ref<Texture>, bool grey);

    sdl::Owned<SDL_Surface> m_softwareSurface;
    sdl::Owned<SDL_Renderer> m_softwareRenderer;
    SDL_Renderer* m_renderer;
    bool m_inSoftware = false;
    int m_width = 0;
    int m_height = 0;
    sdl::Owned<SDL_Texture> m_picture;
    // Two more of the same size, for masks.
    sdl::Owned<SDL_Texture> m_unmasked;
    sdl::Owned<SDL_Texture> m_cutOut;
    // By the texture's id and whether it is greyed.
    std::map<std::pair<int32_t, bool>, Upload> m_uploads;
    std::vector<Pixel> m_rows;
};

} // namespace engine
