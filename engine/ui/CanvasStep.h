#pragma once

#include "engine/base/Ref.h"

#include <vector>

namespace engine {

class Canvas;
class Graphic;
class Image;
class SceneObject;

// The service that does the toolkit's work in each frame: scalers, then the marked layouts, then the marked meshes.
struct CanvasStep {
    CanvasStep();

    void Run();

    std::vector<Ref<Canvas>> enabledCanvases;
    std::vector<Ref<SceneObject>> markedLayouts;
    std::vector<Ref<Graphic>> markedGraphics;
    std::vector<Ref<Image>> imagesWithoutTexture;
    bool isLayingOut = false;
};

} // namespace engine
