#include "client/common/CommonConfig.h"
#include "client/spare/LightCustomShadowResolution.h"
#include "client/spare/SmallControls.h"
#include "engine/assets/Templates.h"
#include "engine/controls/Button.h"
#include "engine/device/Device.h"
#include "engine/device/Quality.h"
#include "engine/device/Screen.h"
#include "engine/render/Light.h"
#include "engine/text/Text.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;
using enum QualitySettingsProfile::SettingType;
using Profile = Ref<QualitySettingsProfile>;

Profile MakeProfile(std::string name, std::vector<QualitySettingsProfile::QualitySetting> settings, Profile parent = {})
{
    const Profile profile = CreateAsset<QualitySettingsProfile>();
    profile->SetName(std::move(name));
    profile->QualitySettings = std::move(settings);
    profile->ParentProfile = parent;
    return profile;
}

struct QualityProfiles : testing::Test {
    QualityProfiles()
    {
        manager->OnGraphicsSettingChanged.Add(
            [this](auto setting, const std::string& value) { heard.push_back(EnumName(setting) + "=" + value); });
        manager->OnGraphicsProfileChanged.Add([this](Profile profile) { heard.push_back(profile->Name()); });
    }

    std::vector<std::string> Apply(Profile profile)
    {
        manager->ApplyQualityProfile(profile);
        return std::exchange(heard, {});
    }

    Stage stage;
    Ref<QualitySettingsManager> manager = QualitySettingsManager::Instance();
    std::vector<std::string> heard;
};

TEST(ShippedQuality, BootAppliesTheProfileOfTheDefaultRule)
{
    Stage stage(Stage::Content::Shipped);
    Engine::Current().Boot();

    const Quality& quality = Quality::Current();
    EXPECT_EQ(quality.targetFrameRate, 60);
    EXPECT_EQ(quality.syncCount, 0);
    EXPECT_EQ(quality.level, 2);
    EXPECT_EQ(quality.detailBias, 2);
    EXPECT_EQ(QualitySettingsManager::Instance()->LastAppliedProfile()->Name(), "HighQuality");

    const Ref<CommonConfig> config = ConfigSystem::GetConfig<CommonConfig>();
    EXPECT_EQ(config->RulesFor("Android")->Name(), "AndroidQualityRules");
    EXPECT_EQ(config->RulesFor("iOS")->Name(), "IOSQualityRules");
    config->IOSRules = nullptr;
    EXPECT_EQ(config->RulesFor("iOS")->Name(), "DefaultQualityRules");
}

TEST(ShippedQuality, TheDebugListHasAButtonForEachProfile)
{
    Stage stage(Stage::Content::Shipped);
    const Ref<SceneObject> page = Instantiate(Templates::Parse(R"({"at": "Center", "children": [
        {"id": "model", "Button": {"onClick": [
            {"on": "#list", "op": "ToggleObjectActive", "object": "#model"}]},
         "children": [{"Text": {}}]},
        {"id": "list", "QualitySettingsButtonListCreator": {"ButtonTemplate": "#model"},
                                      "GraphicsQualityDebugUIComponent": {}}]})"));
    stage.Frame();
    ASSERT_EQ(page->Child(1)->ChildCount(), 2);

    const Ref<SceneObject> low = page->Child(1)->Child(0);
    EXPECT_EQ(low->GetComponentInChildren<Text>()->GetText(), "LowQuality");
    low->GetComponent<Button>()->Press();
    EXPECT_EQ(QualitySettingsManager::Instance()->LastAppliedProfileIndex(), 0);
    EXPECT_FALSE(Quality::Current().shadows);
    EXPECT_FALSE(low->IsActiveSelf());
}

TEST(QualityRules, TheFirstRuleWhoseTestsAllHoldIsTheDevices)
{
    const std::pair<std::string, bool> cases[] = {
        {"", true},
        {R"({"CompareField": "DeviceModel", "CompareType": "Regex", "Pattern": "Tab \\d"})", true},
        {R"({"CompareField": "DeviceModel", "CompareType": "Regex", "Pattern": "tab"})", false},
        {R"({"CompareField": "DeviceModel", "CompareType": "Equal", "Pattern": "Tab 7"})", false},
        {R"({"CompareField": "ShaderLevel", "CompareType": "NotEqual", "Pattern": "50"})", false},
        {R"({"CompareField": "ShaderLevel", "CompareType": "NotEqual", "Pattern": "45"},
            {"CompareField": "MemorySize", "Pattern": "2048"})",
         true},
        {R"({"CompareField": "DeviceType", "Pattern": "Other"}, {"CompareType": "Regex", "Pattern": "("})", false},
    };
    for (const auto& [tests, matches] : cases) {
        Stage stage;
        Device::Current().model = "Big Tab 7";
        stage.WriteContent("resources/Vantor.CommonConfig.asset",
                           R"({"class": "Vantor.CommonConfig", "DefaultRules": "QualitySettingsMatchRuleSet:Own"})");
        stage.WriteContent("resources/Own.asset", R"({"class": "QualitySettingsMatchRuleSet", "RulesInOrder": [
            {"Name": "first", "MatchRules": [)" + tests +
                                                      R"(]}, {"Name": "rest"}]})");
        EXPECT_EQ(QualitySettingsManager::Instance()->MatchedRule().value().Name, matches ? "first" : "rest") << tests;
    }
}

TEST_F(QualityProfiles, AnIndexOutsideTheMatchedRuleAppliesNothing)
{
    manager->ApplyQualityProfileByIndex(0);
    EXPECT_EQ(manager->GetNumQualityProfiles(), 0);
    EXPECT_FALSE(Quality::Current().targetFrameRate);

    const Profile only = MakeProfile("only", {});
    manager->SetMatchedRule(QualitySettingsMatchRule{.QualityProfiles = {only}});
    for (const int index : {-1, 1}) {
        manager->ApplyQualityProfileByIndex(index);
        EXPECT_FALSE(manager->GetQualityProfileByIndex(index));
    }
    EXPECT_THAT(heard, ElementsAre());
    EXPECT_EQ(manager->LastAppliedProfileIndex(), -1);
    EXPECT_EQ(manager->GetQualityProfileIndexByProfile(only), 0);
}

TEST_F(QualityProfiles, ChildrenOverrideParentsAndEarlierSettingsAreAppliedAgain)
{
    const Profile a = MakeProfile("A", {{LodBias, "1.5"}, {TargetFramerate, "30"}});
    a->BaseQualityTier = QualitySettingsProfile::QualitySettingsTier::High;
    EXPECT_THAT(Apply(MakeProfile("B", {{TargetFramerate, "60"}}, a)),
                ElementsAre("LodBias=1.5", "TargetFramerate=60", "B"));
    EXPECT_EQ(Quality::Current().level, 1);

    EXPECT_THAT(Apply(MakeProfile("C", {{ShadowsEnabled, "FALSE"}})),
                ElementsAre("LodBias=1.5", "TargetFramerate=60", "ShadowsEnabled=FALSE", "C"));
    EXPECT_FALSE(Quality::Current().shadows);
}

TEST_F(QualityProfiles, ACycleOfParentsIsCutWithAWarning)
{
    const Profile a = MakeProfile("A", {{LodBias, "1"}});
    a->ParentProfile = MakeProfile("B", {{ShadowNumCascades, "4"}, {LodBias, "3"}}, a);
    EXPECT_THAT(Apply(a), ElementsAre("ShadowNumCascades=4", "LodBias=1", "A"));
    EXPECT_THAT(stage.LogEntries(), testing::Contains(testing::Field(
                                        &LogEntry::text, testing::EndsWith("Circular reference: A references B"))));
}

TEST_F(QualityProfiles, ABadValueEndsTheApplication)
{
    EXPECT_THROW(Apply(MakeProfile("A", {{LodBias, "3"}, {PostBloomEnabled, "yes"}, {TargetFramerate, "30"}})),
                 FormatError);
    EXPECT_THAT(heard, ElementsAre("LodBias=3"));
}

TEST_F(QualityProfiles, TheScreenShrinksInItsShapeAndNeverGrows)
{
    manager->SetOriginalScreenResolution({2400, 1080, 60});
    const std::tuple<ScreenOrientation, int, Vector2> cases[] = {
        {ScreenOrientation::LandscapeLeft, 720, {1600, 720}}, {ScreenOrientation::LandscapeLeft, 1440, {2400, 1080}},
        {ScreenOrientation::Portrait, 721, {721, 1602}},      {ScreenOrientation::Portrait, -1, {1080, 2400}},
        {ScreenOrientation::Portrait, 0, {1080, 2400}},
    };
    for (const auto& [orientation, height, expected] : cases) {
        Screen::SetOrientation(orientation);
        manager->SetScreenResolution(height);
        EXPECT_EQ(Screen::Size(), expected) << height;
    }
}

TEST_F(QualityProfiles, APortraitScreenIsRememberedAsLandscape)
{
    manager->ApplyQualitySetting(ScreenResolution, "540");
    EXPECT_EQ(Screen::Size(), (Vector2{540, 960}));
}

TEST_F(QualityProfiles, ALightFollowsOnlyAllowedShadowResolutions)
{
    const Ref<Light> light = stage.Add<Light>();
    light->Owner()->AddComponent<LightCustomShadowResolution>();
    EXPECT_EQ(light->shadowResolution, 1024);
    Apply(MakeProfile("sharp", {{ShadowResolution, "2048"}}));
    EXPECT_EQ(light->shadowResolution, 2048);
    Apply(MakeProfile("odd", {{ShadowResolution, "300"}}));
    EXPECT_EQ(light->shadowResolution, 1024);
}

} // namespace
