#include "engine/display/Easel.h"

#include "engine/display/Rasteriser.h"
#include "engine/display/SoftwareTriangles.h"
#include "engine/render/StandIn.h"

#include <algorithm>

namespace engine {

namespace {

// The one format for which SDL's software renderer has all its fast paths.
constexpr SDL_PixelFormatEnum kSheetFormat = SDL_PIXELFORMAT_ARGB8888;
constexpr SDL_PixelFormatEnum kPixelFormat = SDL_PIXELFORMAT_RGBA32;
constexpr Rect kWhole{{0, 0}, {1, 1}};

SDL_BlendMode ToSdl(Blending blending)
{
    constexpr SDL_BlendMode kModes[] = {SDL_BLENDMODE_NONE, SDL_BLENDMODE_BLEND, SDL_BLENDMODE_ADD};
    return kModes[static_cast<int>(blending)];
}

Rect CoveredArea(std::span<const Patch* const> patches)
{
    Vector2 min{1, 1};
    Vector2 max{0, 0};
    for (const Patch* patch : patches) {
        for (const Patch::Corner& corner : patch->corners) {
            const Vector2 shown = Max(patch->clip.min, Min(corner.place, patch->clip.Max()));
            min = Min(min, shown);
            max = Max(max, shown);
        }
    }
    return Rect::FromMinMax(min, Max(min, max));
}

// Only the alpha of its texture counts.
Patch ShadowOf(const Patch& mask, const Rect& area)
{
    Patch shadow{.corners = mask.corners, .texture = mask.texture, .clip = area};
    for (Patch::Corner& corner : shadow.corners)
        corner.color = Colors::kBlack;
    return shadow;
}

} // namespace

Easel::Easel()
    : m_softwareSurface(sdl::Own(SDL_CreateRGBSurfaceWithFormat(0, 1, 1, 32, kSheetFormat)))
    , m_softwareRenderer(sdl::Own(SDL_CreateSoftwareRenderer(m_softwareSurface.get())))
    , m_renderer(m_softwareRenderer.get())
    , m_inSoftware(true)
{}

Easel::Easel(SDL_Renderer& renderer)
    : m_renderer(&renderer)
{
    SDL_RendererInfo info{};
    SDL_GetRendererInfo(&renderer, &info);
    m_inSoftware = (info.flags & SDL_RENDERER_SOFTWARE) != 0;
}

void Easel::Begin(int width, int height)
{
    std::erase_if(m_uploads, [](const auto& entry) { return !entry.second.source; });
    if (!m_picture || width != m_width || height != m_height) {
        m_width = width;
        m_height = height;
        m_picture = MakeSheet();
        m_unmasked = nullptr;
        m_cutOut = nullptr;
    }
    Clear(Colors::kBlack);
}

void Easel::Cover(Ref<Texture> texture, Blending blending)
{
    if (SDL_Texture* uploaded = Uploaded(texture, false))
        Copy(*uploaded, *m_picture, nullptr, ToSdl(blending));
}

void Easel::Clear(Color color)
{
    Aim(*m_picture);
    Fill(color);
}

void Easel::Paint(std::span<const Patch* const> patches)
{
    while (!patches.empty()) {
        const Patch* mask = patches.front()->mask;
        const auto end = std::ranges::find_if(patches, [&](const Patch* patch) { return patch->mask != mask; });
        const std::span<const Patch* const> run(patches.begin(), end);
        if (mask)
            PaintMasked(run);
        else
            PaintOn(*m_picture, run);
        patches = patches.subspan(run.size());
    }
}

void Easel::CopyTo(Texture& texture)
{
    m_rows.resize(static_cast<size_t>(m_width) * m_height);
    Aim(*m_picture);
    if (SDL_RenderReadPixels(m_renderer, nullptr, kPixelFormat, m_rows.data(), m_width * sizeof(Pixel)) != 0)
        throw Error(std::string("The picture cannot be read back: ") + SDL_GetError());
    texture.Resize(m_width, m_height);
    CopyUpsideDown(m_rows, texture.EditPixels(), m_width);
}

void Easel::ForgetTextures()
{
    m_uploads.clear();
    m_picture = nullptr;
}

// SDL has no stencil. So the patches are painted on a copy of the picture, and that copy is blended back through each
// mask in turn: adding it to the mask's black shadow gives a sheet with the copy's colours and the mask's alpha.
void Easel::PaintMasked(std::span<const Patch* const> patches)
{
    const Rect covered = CoveredArea(patches);
    const SDL_Rect area = ToPixels(covered);
    if (SDL_RectEmpty(&area))
        return;
    if (!m_unmasked) {
        m_cutOut = MakeSheet();
        m_unmasked = MakeSheet();
    }

    Copy(*m_picture, *m_unmasked, &area, SDL_BLENDMODE_NONE);
    PaintOn(*m_unmasked, patches);
    for (const Patch* mask = patches.front()->mask; mask; mask = mask->mask) {
        const Patch shadow = ShadowOf(*mask, covered);
        Aim(*m_cutOut, &area);
        Fill(Colors::kClear);
        PaintOn(*m_cutOut, std::array{&shadow});
        Copy(*m_unmasked, *m_cutOut, &area, SDL_BLENDMODE_ADD);

        if (mask->mask)
            Copy(*m_picture, *m_unmasked, &area, SDL_BLENDMODE_NONE);
        Copy(*m_cutOut, mask->mask ? *m_unmasked : *m_picture, &area, SDL_BLENDMODE_BLEND);
    }
}

void Easel::PaintOn(SDL_Texture& sheet, std::span<const Patch* const> patches)
{
    for (const Patch* patch : patches) {
        const SDL_Rect clip = ToPixels(patch->clip);
        if (SDL_RectEmpty(&clip))
            continue;
        const std::vector<SDL_Vertex> vertices = VerticesOf(*patch);
        if (vertices.empty())
            continue;

        SDL_Texture* texture = Uploaded(patch->texture, patch->grey);
        if (texture)
            SDL_SetTextureBlendMode(texture, ToSdl(patch->blending));
        SDL_SetRenderDrawBlendMode(m_renderer, ToSdl(patch->blending));
        Aim(sheet, &clip);
        SDL_RenderGeometry(m_renderer, texture, vertices.data(), static_cast<int>(vertices.size()), nullptr, 0);
    }
}

void Easel::Copy(SDL_Texture& from, SDL_Texture& to, const SDL_Rect* area, SDL_BlendMode mode)
{
    Aim(to);
    SDL_SetTextureBlendMode(&from, mode);
    SDL_RenderCopy(m_renderer, &from, area, area);
}

void Easel::Aim(SDL_Texture& sheet, const SDL_Rect* clip)
{
    if (SDL_GetRenderTarget(m_renderer) != &sheet)
        SDL_SetRenderTarget(m_renderer, &sheet);
    SDL_RenderSetClipRect(m_renderer, clip);
}

void Easel::Fill(Color color)
{
    const Pixel pixel = Pixel::From(color);
    SDL_SetRenderDrawColor(m_renderer, pixel.r, pixel.g, pixel.b, pixel.a);
    SDL_SetRenderDrawBlendMode(m_renderer, SDL_BLENDMODE_NONE);
    SDL_RenderFillRect(m_renderer, nullptr);
}

SDL_FPoint Easel::ToPixels(Vector2 place) const
{
    return {place.x * static_cast<float>(m_width), (1 - place.y) * static_cast<float>(m_height)};
}

SDL_Rect Easel::ToPixels(const Rect& area) const
{
    const Rect inside = area.Intersection(kWhole);
    if (!(inside.size.x > 0 && inside.size.y > 0))
        return {};
    const SDL_FPoint low = NearestPixel(ToPixels(inside.min));
    const SDL_FPoint high = NearestPixel(ToPixels(inside.Max()));
    return {static_cast<int>(low.x), static_cast<int>(high.y), static_cast<int>(high.x - low.x),
            static_cast<int>(low.y - high.y)};
}

std::vector<SDL_Vertex> Easel::VerticesOf(const Patch& patch) const
{
    std::vector<SDL_Vertex> vertices;
    for (const Patch::Corner& corner : patch.corners) {
        const Pixel color = patch.grey ? Greyed(Pixel::From(corner.color)) : Pixel::From(corner.color);
        // SDL refuses coordinates outside the texture.
        const SDL_FPoint uv{Clamp01(corner.uv.x), 1 - Clamp01(corner.uv.y)};
        vertices.push_back({ToPixels(corner.place), {color.r, color.g, color.b, color.a}, uv});
    }
    if (!m_inSoftware)
        return vertices;
    return FitForSoftware(std::move(vertices), patch.texture ? patch.texture->Size() : Vector2{},
                          {static_cast<float>(m_width), static_cast<float>(m_height)});
}

sdl::Owned<SDL_Texture> Easel::MakeSheet() const
{
    return sdl::Own(SDL_CreateTexture(m_renderer, kSheetFormat, SDL_TEXTUREACCESS_TARGET, m_width, m_height));
}

SDL_Texture* Easel::Uploaded(Ref<Texture> source, bool grey)
{
    if (!source)
        return nullptr;
    Upload& upload = m_uploads[{source->InstanceId(), grey}];
    if (upload.source && upload.version == source->Version())
        return upload.texture.get();

    if (!upload.source || upload.size != source->Size())
        upload.texture.reset(
            SDL_CreateTexture(m_renderer, kPixelFormat, SDL_TEXTUREACCESS_STATIC, source->Width(), source->Height()));
    upload.source = source;
    upload.version = source->Version();
    upload.size = source->Size();
    if (!upload.texture) {
        NoteStandIn("the picture", source->Name());
        return nullptr;
    }

    m_rows.resize(source->Pixels().size());
    CopyUpsideDown(source->Pixels(), m_rows, source->Width());
    if (grey)
        std::ranges::transform(m_rows, m_rows.begin(), Greyed);
    SDL_UpdateTexture(upload.texture.get(), nullptr, m_rows.data(), source->Width() * sizeof(Pixel));
    SDL_SetTextureScaleMode(upload.texture.get(), SDL_ScaleModeLinear);
    return upload.texture.get();
}

} // namespace engine
