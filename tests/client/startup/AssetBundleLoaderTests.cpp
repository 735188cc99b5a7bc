#include "client/backend_kit/Plugin.h"
#include "client/common/BuildConfig.h"
#include "client/common/Localization.h"
#include "client/common/events/BootEvents.h"
#include "client/startup/AssetBundleLoader.h"
#include "client/startup/BundleCatalogue.h"
#include "engine/assets/SceneLoader.h"
#include "engine/assets/TextAsset.h"
#include "engine/base/Format.h"
#include "engine/render/Sprite.h"
#include "tests/client/startup/OwnInstallation.h"
#include "tests/support/KitStage.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;

const std::string kOld(32, '1');
const std::string kNew(32, '2');

TEST(BundleCatalogue, ItTakesWhatSuitsTheLanguageInItsNewestVersion)
{
    KitStage stage;
    BuildConfig::Init();
    const auto builtIn =
        BundleManifest::Parse(Format(R"({"bundles": {"same_vantorgames": "{0}", "old_vantorgames": "{0}",
        "left_out_vantorgames": "{0}", "voice_en": "{0}", "voice_fr": "{0}", "nobodys": "{0}"} })",
                                     kOld));
    const auto whiteList = AssetBundleWhiteListTuning::Parse(R"({"strings": {"array": [
        {"bundle_name": "left_out_vantorgames", "included_in_build": false},
        {"bundle_name": "left_out_vantorgames", "included_in_build": true},
        {"bundle_name": "old_vantorgames", "included_in_build": false}]}})");
    DLCManifest dlc(
        JSONNode::ParseJSON(Format(R"({"DLCEnabled": true, "CRCs": {"same_vantorgames": 5, "old_vantorgames": 7},
        "Hashes": {"extra_vantorgames": "{1}", "same_vantorgames": "{0}", "old_vantorgames": "{1}"} })",
                                   kOld, kNew)));
    const auto chosen = [&] {
        std::vector<std::string> lines;
        for (const BundleSource& source : BundleCatalogue::Choose(builtIn, whiteList, dlc))
            lines.push_back(Format("{0} {1}", Files::Path(source.address).filename().string(), source.crc));
        return lines;
    };

    EXPECT_THAT(chosen(), ElementsAre("same_vantorgames 0", kNew + " 7", "voice_en 0", kNew + " 0"));
    dlc.DLCEnabled = false;
    EXPECT_THAT(chosen(), ElementsAre("same_vantorgames 0", "old_vantorgames 0", "voice_en 0", "extra_vantorgames 0"));
}

struct Bundles : testing::Test, OwnInstallation {
    // The shipped bundle and one more, "extra_vantorgames".
    static Files::Path AddBundle()
    {
        Files::WriteText(
            Folders::Streaming() / "AssetBundles/AssetBundles",
            Format(R"({"bundles": {"content_vantorgames": "{0}", "extra_vantorgames": "{1}"} })", kOld, kNew));
        return Folders::Streaming() / "AssetBundles/extra_vantorgames";
    }

    void Boot()
    {
        SceneLoader::Load(0);
        ASSERT_TRUE(
            RunUntil([] { return AssetBundleLoader::Instance() && AssetBundleLoader::Instance()->Finish_Loading; }));
    }
};

TEST_F(Bundles, ALaterOneReplacesShippedAssetsAndTerms)
{
    const Files::Path bundle = AddBundle();
    Files::WriteText(bundle / "coin.svg", R"(<svg viewBox="0 0 7 7" width="7" height="7"/>)");
    Files::WriteText(bundle / "Localization.csv",
                     Files::ReadText(Folders::Packaged() / "resources/startup/Terms.csv") + "GDPR_ACCEPT,Deal\n");
    const engine::Ref<Sprite> gem = AssetBundleLoader::Load<Sprite>("gem");
    Boot();

    EXPECT_EQ(AssetBundleLoader::Load<Sprite>("coin")->Size(), Vector2(7, 7));
    EXPECT_EQ(AssetBundleLoader::Load<Sprite>("gem"), gem);
    See("Deal");
}

TEST_F(Bundles, ADamagedOneIsTriedThreeTimes)
{
    Files::WriteText(AddBundle(), "no bundle");
    Boot();
    EXPECT_THAT(AssetBundleLoader::Instance()->Loading_Error,
                testing::AllOf(HasSubstr("[Parsing Error] "), EndsWith("extra_vantorgames")));
    const auto isRetry = [](const LogEntry& entry) { return entry.text.starts_with("[Asset Bundle] Retry"); };
    EXPECT_EQ(std::ranges::count_if(LogEntries(), isRetry), 2);
}

TEST_F(Bundles, ANewLoadDropsTheOneThatIsRunning)
{
    Boot();
    int announced = 0;
    int stored = 0;
    EventManager::AddListener<GameEvents::BundleTotalEvent>([&] { ++announced; });
    EventManager::AddListener<GameEvents::BundleFinishEvent>([&] { ++stored; });
    AssetBundleLoader::Instance()->Initialize();
    ASSERT_TRUE(RunUntil([&] { return announced == 1; }));

    AssetBundleLoader::Instance()->Initialize();
    Frame(10);
    EXPECT_EQ(stored, 1);
    EXPECT_TRUE(AssetBundleLoader::Instance()->Finish_Loading);
}

TEST(AssetBundleLoader, AnAssetIsUnloadedByTheLastWhoCountedItAndNeverByASurplusRelease)
{
    Stage stage(Stage::Content::Shipped);
    const engine::Ref<Sprite> sprite = AssetBundleLoader::Load<Sprite>("trophy");
    AssetBundleLoader::ReferenceCountDecrease(sprite);
    EXPECT_THAT(stage.TakeErrors(), ElementsAre("Cannot find asset: trophy to unload"));

    AssetBundleLoader::ReferenceCountIncrease(sprite);
    AssetBundleLoader::ReferenceCountIncrease(sprite);
    AssetBundleLoader::ReferenceCountDecrease(sprite);
    EXPECT_TRUE(sprite);
    AssetBundleLoader::ReferenceCountDecrease(sprite);
    EXPECT_FALSE(sprite);
    EXPECT_EQ(AssetBundleLoader::LoadAll<Sprite>("trophy").size(), 1u);

    EXPECT_FALSE(AssetBundleLoader::Load<TextAsset>("trophy"));
    EXPECT_THAT(stage.TakeErrors(), ElementsAre("Cannot find asset: trophy in asset bundles"));
}

} // namespace
