#pragma once

#include "engine/assets/Templates.h"
#include "engine/core/Transform.h"
#include "engine/device/Screen.h"
#include "engine/display/Display.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Pictures.h"
#include "tests/support/Stage.h"

#include <gtest/gtest.h>

namespace engine {

// A screen of 100 x 100 pixels. The camera stands at the origin and sees 20 units across at a distance of 10.
class Picture : public testing::Test {
protected:
    struct Spot {
        const char* what;
        int x;
        int y;
        Color color;
    };

    Picture()
    {
        Screen::SetResolution(100, 100);
        camera->fieldOfView = 90;
        camera->clearColor = Colors::kBlue;
        for (const std::string shader : {"Grey", "Toon"})
            stage.WriteContent("resources/" + shader + ".asset",
                               R"({"class": "Material", "shader": ")" + shader + "\"}");
        stage.WriteContent("resources/Upper.png", AsText(Pictures::EncodePng(*HalfWhite())));
    }

    // Its upper half is white and its lower half is clear.
    static Ref<Texture> HalfWhite()
    {
        const Ref<Texture> texture = CreateAsset<Texture>(16, 512, Colors::kWhite);
        std::ranges::fill(texture->EditPixels().first(16 * 256), Pixel{});
        return texture;
    }

    static Ref<SceneObject> Make(std::string_view json) { return Instantiate(Templates::Parse(json)); }

    static Ref<MeshRenderer> Put(BuiltInShape shape, Color color, Vector3 position, Vector3 scale,
                                 const char* shader = "Unlit")
    {
        const Ref<MeshRenderer> renderer = SceneObject::Create("Shape")->AddComponent<MeshRenderer>();
        renderer->SetMesh(Mesh::Of(shape));
        renderer->SetMaterial(CreateAsset<Material>(shader));
        renderer->color = color;
        renderer->GetTransform()->SetPosition(position);
        renderer->GetTransform()->SetLocalScale(scale);
        return renderer;
    }

    void Expect(std::initializer_list<Spot> spots)
    {
        stage.Frame();
        const Ref<Texture> picture = Display::TakePicture();
        for (const auto& [what, x, y, color] : spots) {
            const Color off = picture->PixelAt(x, y) - color;
            EXPECT_LT((Vector4{off.r, off.g, off.b, off.a}.Length()), 0.03f)
                << what << " is " << picture->PixelAt(x, y);
        }
    }

    Stage stage;
    const Ref<Camera> camera = stage.Add<Camera>();
};

} // namespace engine
