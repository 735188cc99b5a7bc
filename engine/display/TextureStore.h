#pragma once

#include "engine/display/Gl.h"
#include "engine/math/Rect.h"
#include "engine/render/Texture.h"

#include <map>
#include <memory>
#include <optional>

namespace engine {

// The graphics device's copies of textures. Each is made when it is first needed, renewed when its texture has changed
// and freed when that has ended.
class TextureStore {
public:
    // Where a texture's pixels are.
    struct Place {
        const gl::Sheet* sheet = nullptr;
        Rect uv{{0, 0}, {1, 1}};
    };

    TextureStore();
    ~TextureStore();

    // Frees and tidies. Places and sheets are good until the next call.
    void BeginFrame();

    // A sheet of its own.
    gl::Sheet& SheetOf(Texture&);
    // The same, for a camera to draw on. What it draws stands for the texture until that is changed in main memory.
    gl::Sheet& TargetOf(Texture&);
    // On the one atlas if it fits there, so that many pictures go into one draw call.
    Place SharedPlaceOf(Texture&);

    // The texture gets the sheet's size.
    static void ReadBack(const gl::Sheet&, Texture&);

    size_t Count() const { return m_copies.size(); }

private:
    class Atlas;

    struct Copy {
        Ref<Texture> source;
        std::optional<gl::Sheet> sheet;
        std::optional<uint32_t> sheetVersion;
        bool isTarget = false;
        // In the atlas's pixels.
        std::optional<Rect> cell;
        std::optional<uint32_t> cellVersion;
        bool wasShared = false;
    };

    Copy& CopyOf(Texture&);
    Atlas& GetAtlas();

    // By the texture's id.
    std::map<int32_t, Copy> m_copies;
    std::unique_ptr<Atlas> m_atlas;
};

} // namespace engine
