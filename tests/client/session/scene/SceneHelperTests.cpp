/*
 * Checks small scene components, mostly by adding one to a fresh stage and stepping frames or
 * raising an event. The effects are read from shared engine state such as the screen's
 * orientation, the physics step and the list of live cameras. That state is set before a component
 * is added where its start depends on it. The last tests cover replacing a placeholder object and
 * keeping one copy of an object across scene loads.
 */
#include "client/common/events/AppEvents.h"
#include "client/common/quality/QualitySettingsManager.h"
#include "client/session/scene/ProcessingManagers.h"
#include "client/session/scene/RenderingFallbackCamera.h"
#include "client/session/scene/ResourcesManager.h"
#include "client/spare/SingletonPersistentPreserver.h"
#include "engine/assets/Instantiate.h"
#include "engine/assets/SceneLoader.h"
#include "engine/assets/Templates.h"
#include "engine/core/RectTransform.h"
#include "engine/device/Device.h"
#include "engine/device/Quality.h"
#include "engine/device/Screen.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace {

using namespace testing;
using engine::Ref;
using enum QualitySettingsManager::SettingType;

TEST(BootOrientationFixer, OnlyADesktopThatRunsPhoneAppsLiesOnItsSide)
{
    // The marker counts at the end after an underscore or at the start before one, but only with
    // something on the other side: "eve_cheets" and "cheets_x86" match, "_cheets" and "cheets_" do
    // not.
    const std::pair<const char*, bool> devices[] = {{"eve_cheets", true}, {"cheets_x86", true}, {"_cheets", false},
                                                    {"cheets_", false},   {"linux", false},     {"", false}};
    for (const auto& [name, isArc] : devices) {
        Stage stage;
        Device::Current().buildName = name;
        // Neither expected result is LandscapeLeft, so the test fails if the component leaves the
        // orientation alone.
        Screen::SetOrientation(ScreenOrientation::LandscapeLeft);
        stage.Add<BootOrientationFixer>();
        EXPECT_EQ(Screen::Orientation(), isArc ? ScreenOrientation::LandscapeRight : ScreenOrientation::Portrait)
            << name;
    }
}

TEST(QualityProcessingManager, TheProfileIsAppliedAgainOnceTheScreenLiesRight)
{
    for (const bool isTurned : {false, true}) {
        Stage stage(Stage::Content::Shipped);
        int applied = 0;
        // Subscribed before the component is added, or a profile applied at its start would go
        // uncounted.
        QualitySettingsManager::Instance()->OnGraphicsProfileChanged.Add([&](auto) { ++applied; });
        Screen::SetOrientation(isTurned ? ScreenOrientation::LandscapeRight : ScreenOrientation::Portrait);
        stage.Add<QualityProcessingManager>();

        // On an upright screen the profile is applied early and not again. On a turned one nothing
        // has happened at 2.9, and by 3.1 it has been applied once and the screen is upright.
        stage.Run(2.9);
        EXPECT_EQ(applied, isTurned ? 0 : 1);
        stage.Run(0.2);
        EXPECT_EQ(applied, 1);
        EXPECT_EQ(Screen::Orientation(), ScreenOrientation::Portrait);
    }
}

TEST(PhysicsProcessingManager, AStepLastsAFifthLongerThanAFrame)
{
    Stage stage(Stage::Content::Shipped);
    const Ref<QualitySettingsManager> quality = QualitySettingsManager::Instance();
    // A sync count of 2 at 60 Hz gives frames of 1/30; a fifth longer is 1.2 / 30 = 0.04.
    Quality::Current().syncCount = 2;
    stage.Add<PhysicsProcessingManager>();
    stage.Frame();
    EXPECT_NEAR(Clock::PhysicsStep(), 0.04, 1e-6);

    Quality::Current() = {.syncCount = 0};
    // The sync count is already 0 here, but a shadow setting must not recompute the step, so it
    // stays at 0.04.
    quality->ApplyQualitySetting(ShadowsEnabled, "false");
    EXPECT_NEAR(Clock::PhysicsStep(), 0.04, 1e-6);
    // Without vsync the frame rate counts: 1.2 / 60 = 0.02, and below, with a target of 120, 1.2 /
    // 120 = 0.01.
    quality->ApplyQualitySetting(VsyncEnabled, "false");
    EXPECT_NEAR(Clock::PhysicsStep(), 0.02, 1e-6);
    quality->ApplyQualitySetting(TargetFramerate, "120");
    EXPECT_NEAR(Clock::PhysicsStep(), 0.01, 1e-6);
}

TEST(RenderingFallbackCamera, HidingTheScreensTwiceBringsOneCamera)
{
    Stage stage;
    // A parsed template is not a live camera, which is why the list is still empty before the
    // first event.
    stage.Add<RenderingFallbackCamera>()->fallbackCamera =
        Templates::Parse(R"({"Camera": {}})")->GetComponent<Camera>();
    EXPECT_THAT(Camera::All(), IsEmpty());
    EventManager::Raise(GameEvents::MenuSystemHideEvent());
    EventManager::Raise(GameEvents::MenuSystemHideEvent());
    EXPECT_THAT(Camera::All(), SizeIs(1));
}

TEST(ResourcesManager, ACopyTakesTheProxysPlace)
{
    Stage stage;
    const Ref<SceneObject> parent = SceneObject::Create("Parent", {}, TransformKind::Rect);
    const Ref<SceneObject> proxy = SceneObject::Create("Proxy", parent, TransformKind::Rect);
    // Anchors, pivot, offset and scale all differ from plain values, so the copy's corners match
    // only if each of them is carried over.
    proxy->GetRectTransform()->SetValues({.anchorMax = {1, 1}, .pivot = {0, 1}, .anchoredPosition = {3, 4}});
    proxy->GetTransform()->SetLocalScale({2, 2, 2});

    const Ref<SceneObject> copy =
        ResourcesManager::ReplaceProxyObject(proxy, SceneObject::CreateDormant("Offer", TransformKind::Rect));
    EXPECT_EQ(copy->Path(), "Parent/Offer");
    EXPECT_EQ(copy->GetRectTransform()->WorldCorners(), proxy->GetRectTransform()->WorldCorners());
    // The proxy is switched off rather than destroyed, so its corners could still be read above.
    EXPECT_FALSE(proxy->IsActiveSelf());
}

TEST(SingletonPersistentPreserver, ASceneThatIsLoadedAgainKeepsItsOneCopy)
{
    Stage stage;
    stage.WriteContent("resources/Eye.template", R"({"name": "Eye", "Camera": {}})");
    // The second preserver names no template and must add no camera.
    stage.WriteContent("scenes/Start.scene", R"({"objects": [
        {"SingletonPersistentPreserver": {"Template": "SceneObject:Eye"}}, {"SingletonPersistentPreserver": {}}]})");
    const auto load = [&] {
        SceneLoader::Load("Start");
        stage.Frame(2);
        return Camera::All();
    };

    const std::vector<Ref<Camera>> first = load();
    ASSERT_THAT(first, SizeIs(1));
    // Compares the cameras themselves, not just their number: a reload that destroyed the old copy
    // and made another would fail.
    EXPECT_EQ(load(), first);
    EXPECT_EQ(load(), first);

    // Destroying by name also forgets the copy, so the next load has to create a different camera.
    SingletonPersistentPreserver::Destroy("Eye");
    EXPECT_THAT(load(), ElementsAre(Ne(first.front())));
}

} // namespace
