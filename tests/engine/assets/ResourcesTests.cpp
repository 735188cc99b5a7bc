/*
 * Loads assets and templates by path and class from content files written for each test, and
 * checks sharing, error logging and unloading. Paths leave out the extension, and the class
 * decides which file is meant. A loaded asset is shared until it is unloaded. What survives
 * UnloadUnused depends on who still refers to it: code that got it from Load, a scene, or another
 * asset that is itself in use.
 */
#include "engine/assets/Resources.h"
#include "engine/assets/SceneLoader.h"
#include "engine/assets/Templates.h"
#include "engine/assets/TextAsset.h"
#include "tests/engine/assets/Samples.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using namespace testing;

TEST(Resources, FindsOneSharedAssetByPathAndClassAndMissesSilently)
{
    Stage stage;
    stage.WriteContent("resources/Tuning/Game.Shop.asset", R"({"class": "Prices"})");
    stage.WriteContent("resources/Tuning/Game.Shop.txt", "\xEF\xBB\xBFnotes");
    stage.WriteContent("Secret.txt", "no");

    EXPECT_EQ(Resources::Load<Prices>("Tuning/Game.Shop")->Name(), "Game.Shop");
    EXPECT_EQ(Resources::Load<Prices>("Tuning/Game.Shop"), Resources::Load<Prices>("Tuning/Game.Shop"));
    // The three bytes before "notes" are a UTF-8 byte order mark, which Text leaves out.
    EXPECT_EQ(Resources::Load<TextAsset>("Tuning/Game.Shop")->Text(), "notes");
    EXPECT_FALSE(Resources::Load<SceneObject>("Tuning/Game.Shop"));
    // In turn: no folder, an extension that does not belong, a path out of resources to a file
    // that exists, and no name at all.
    for (const char* path : {"Game.Shop", "Tuning/Game.Shop.txt", "../Secret", ""})
        EXPECT_FALSE(Resources::Load<TextAsset>(path)) << path;

    const AssetRequest request = Resources::LoadAsync<Prices>("Tuning/Game.Shop");
    // The asset has been loaded already, but an asynchronous load still takes a frame.
    EXPECT_TRUE(request.KeepWaiting());
    stage.Frame();
    EXPECT_FALSE(request.KeepWaiting());
    EXPECT_TRUE(request.Result<Prices>());
}

TEST(Resources, LogsADoubleKeyAndKeepsTheRowsBeforeIt)
{
    Stage stage;
    stage.WriteContent(
        "resources/Shop.asset",
        R"({"class": "Prices", "rows": [{"key": "bat"}, {"key": "cap"}, {"key": "bat"}, {"key": "glove"}]})");

    // The second "bat" ends the loop in OnLoaded, so "glove" is never added, but the asset itself
    // is still handed out.
    EXPECT_THAT(Resources::Load<Prices>("Shop")->byKey.Keys(), ElementsAre("bat", "cap"));
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(AllOf(HasSubstr("resources/Shop.asset"), HasSubstr("bat"))));
}

TEST(Resources, LogsABrokenFileOnlyOnce)
{
    Stage stage;
    stage.WriteContent("resources/Shop.asset", R"([["Sound", {"class": "Prices"}], ["Faulty", {"class": "Probe"}]])");

    // One faulty entry spoils the file: the good "Sound" is not given either. The failure is
    // remembered, so the second call stays quiet.
    EXPECT_FALSE(Resources::Load<Prices>("Shop"));
    EXPECT_FALSE(Resources::Load<Prices>("Shop"));
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(StartsWith("resources/Shop.asset: ")));
}

TEST(Resources, LoadsFilesThatReferToEachOther)
{
    Stage stage;
    stage.WriteContent("resources/Shop.asset", R"({"class": "Prices", "other": "Probe:Stall"})");
    stage.WriteContent("resources/Stall.template", R"({"Probe": {"prices": "Prices:Shop"}})");

    const Ref<Prices> shop = Resources::Load<Prices>("Shop");
    // The shop has to be known before its references are followed, or each file would load the
    // other without end.
    EXPECT_EQ(shop->other.As<Probe>()->prices, shop);
}

TEST(Resources, ReadsAnUnloadedAssetAnewButSparesOneThatAFileRefersTo)
{
    Stage stage;
    stage.WriteContent("resources/Shop.asset", R"({"class": "Prices"})");
    const Ref<Prices> first = Resources::Load<Prices>("Shop");
    Resources::Unload(first);
    // The reference is already empty here, and a second call with it must do no harm.
    Resources::Unload(first);
    EXPECT_FALSE(first);

    const Ref<Probe> user = Templates::Parse(R"({"Probe": {"prices": "Prices:Shop"}})")->GetComponent<Probe>();
    Resources::Unload(Resources::Load<Prices>("Shop"));
    Resources::UnloadUnused();
    // The parsed template still refers to the asset, so neither the direct call nor the sweep may
    // take it.
    EXPECT_TRUE(user->prices);
}

TEST(Resources, UnloadsOnlyWhatNeitherCodeNorASceneStillUses)
{
    Stage stage;
    stage.WriteContent("resources/Held.asset", R"({"class": "Prices", "other": "Prices:Indirect"})");
    stage.WriteContent("resources/Indirect.asset", R"({"class": "Prices"})");
    stage.WriteContent("resources/OfScene.asset",
                       R"([["A", {"class": "Prices"}], ["B", {"class": "Prices", "other": "#A"}]])");
    stage.WriteContent("scenes/Empty.scene", R"({"objects": []})");
    // The probe sits on a child, so the search for users has to go below the root objects.
    stage.WriteContent("scenes/Hub.scene",
                       R"({"objects": [{"children": [{"Probe": {"prices": "Prices:OfScene#B"}}]}]})");
    const Ref<Prices> held = Resources::Load<Prices>("Held");
    SceneLoader::Load("Hub");
    const Ref<Prices> ofScene = Scenes::FindComponent<Probe>()->prices;

    Resources::UnloadUnused();
    // "A" is held only through "B", which the scene uses.
    EXPECT_EQ(ofScene->other->Name(), "A");

    SceneLoader::Load("Empty");
    Resources::UnloadUnused();
    // A Ref read from a component keeps nothing alive; with the scene gone, nobody holds this
    // asset.
    EXPECT_FALSE(ofScene);
    EXPECT_TRUE(held->other);

    // GiveBack ends only the claim that Load set up. The asset itself goes with the next
    // UnloadUnused.
    EXPECT_FALSE(Resources::GiveBack(held));
    Resources::UnloadUnused();
    EXPECT_FALSE(held);
}

} // namespace
} // namespace engine
