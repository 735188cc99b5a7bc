#include "engine/core/Transform.h"
#include "engine/render/Camera.h"
#include "engine/render/Capture.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using testing::ElementsAre;

struct Observer : Component, CameraObserver {
    void OnBeforeImage() override { beforeImage(); }
    Ref<Material> OnAfterImage() override { return afterImage(); }

    std::function<void()> beforeImage = [] {};
    std::function<Ref<Material>()> afterImage = [] { return nullptr; };
};

TEST(Camera, PutsWorldPointsWhereItsNumbersSay)
{
    Stage stage;
    const Ref<Camera> camera = stage.Add<Camera>();
    camera->fieldOfView = 90;
    camera->GetTransform()->SetPosition({0, 3, -4});
    camera->GetTransform()->SetLocalScale({2, 5, 7});

    const struct {
        const char* what;
        Vector3 eulerAngles;
        float flatSize;
        Vector3 world;
        Vector3 screen;
    } cases[] = {
        {"the home plate", {}, 0, {0, 0, 0}, {540, 240, 4}},
        {"the right edge", {}, 0, {9, 3, 12}, {1080, 960, 16}},
        {"straight ahead of a tilted camera", {45, 0, 0}, 0, {0, 0, -1}, {540, 960, 4.2426f}},
        {"behind", {}, 0, {0, 3, -6}, {540, 960, -2}},
        {"without perspective", {}, 6, {0, 0, 50}, {540, 480, 54}},
    };
    for (const auto& [what, eulerAngles, flatSize, world, screen] : cases) {
        camera->GetTransform()->SetEulerAngles(eulerAngles);
        camera->flatSize = flatSize;
        EXPECT_LT(Distance(camera->WorldToScreen(world), screen), 0.01f) << what << camera->WorldToScreen(world);
        EXPECT_LT(Distance(camera->ScreenToWorld(screen), world), 0.001f) << what;
    }
}

TEST(Camera, MeasuresInThePixelsOfItsTarget)
{
    Stage stage;
    const Ref<Camera> camera = stage.Add<Camera>();
    camera->fieldOfView = 90;
    camera->target = CreateAsset<Texture>(200, 100);

    EXPECT_LT(Distance(camera->WorldToScreen({1, 1, 1}), {150, 100, 1}), 0.01f);
}

TEST(Camera, MainIsTheFirstLiveOneWithTheTag)
{
    Stage stage;
    stage.Add<Camera>();
    EXPECT_FALSE(Camera::Main());

    const Ref<Camera> first = stage.Add<Camera>();
    const Ref<Camera> second = stage.Add<Camera>();
    first->Owner()->tag = second->Owner()->tag = Camera::kMainTag;
    EXPECT_EQ(Camera::Main(), first);
    first->Owner()->SetActive(false);
    EXPECT_EQ(Camera::Main(), second);
}

TEST(Camera, NoticesComeInOrderWithoutAWindow)
{
    Stage stage;
    std::vector<std::string> log;
    const Ref<Material> effect = CreateAsset<Material>("Vignette");
    for (const int order : {1, 0}) {
        const Ref<Camera> camera = SceneObject::Create(std::to_string(order))->AddComponent<Camera>();
        camera->order = order;
        const Ref<Observer> observer = camera->Owner()->AddComponent<Observer>();
        observer->beforeImage = [&] { log.push_back("before " + Camera::Current()->Name()); };
        observer->afterImage = [&] { return log.push_back("after"), effect; };
        observer->SetEnabled(order == 0);
    }
    Camera::OnFrameBegin().Add([&] { log.push_back("begin"); });
    Camera::OnBeforeCull().Add([&](Ref<Camera> camera) { log.push_back("cull " + camera->Name()); });

    stage.Frame();

    EXPECT_THAT(log, ElementsAre("begin", "cull 0", "before 0", "after", "cull 1"));
    EXPECT_THAT(Camera::All()[0]->ImageEffects(), ElementsAre(effect));
    EXPECT_FALSE(Camera::Current());
}

TEST(Camera, ANoticeMayRenderAHiddenCameraAndDestroyItsOwn)
{
    Stage stage;
    const Ref<Camera> hidden = stage.Add<Camera>();
    hidden->Owner()->SetActive(false);
    hidden->clearColor = Colors::kBlue;
    hidden->target = CreateAsset<Texture>(2, 2);
    const Ref<Camera> camera = stage.Add<Camera>();
    camera->Owner()->AddComponent<Observer>()->beforeImage = [&] {
        hidden->Render();
        EXPECT_EQ(Camera::Current(), camera);
        camera->Owner()->DestroyNow();
    };

    stage.Frame();

    EXPECT_EQ(hidden->target->PixelAt(1, 1), Colors::kBlue);
    EXPECT_TRUE(Camera::All().empty());
}

TEST(Camera, WithoutAPainterCapturesHoldTheClearColour)
{
    Stage stage;
    stage.Add<Camera>()->clearColor = Colors::kGreen;
    const Ref<Camera> preview = stage.Add<Camera>();
    preview->clearColor = Colors::kRed;
    preview->target = CreateAsset<Texture>(4, 4);
    EXPECT_FALSE(preview->target->HasPixels());

    stage.Frame();
    const Ref<Texture> screen = CreateAsset<Texture>(4, 4);
    Capture::WholeScreen(*screen);

    EXPECT_EQ(preview->target->PixelAt(0, 0), Colors::kRed);
    EXPECT_EQ(screen->PixelAt(0, 0), Colors::kGreen);
}

} // namespace
} // namespace engine
