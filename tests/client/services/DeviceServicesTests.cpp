#include "client/services/CrashlyticsManager.h"
#include "client/services/SingularManager.h"
#include "client/spare/ChromebookDeviceEvent.h"
#include "engine/device/Device.h"
#include "platform/attribution/LocalAttribution.h"
#include "tests/client/services/ReportStage.h"

namespace {

using namespace testing;

struct Attribution : ReportStage {
    const engine::Ref<SingularManager> manager = Add<SingularManager>();
};

TEST_F(Attribution, FollowsTheConsentFromItsStartOn)
{
    Add<Vantor::IAPManager>();
    SingularManager::Instance()->SetGDPRStatus(true);
    EXPECT_THAT(TakeAll(), IsEmpty());

    manager->Initialize(false);
    EXPECT_THAT(TakeAll(),
                ElementsAre(Format("Start user={0}", kTeamId), "TrackingOptIn", "LimitDataSharing limit=false"));

    for (const bool accepted : {false, false, true})
        manager->SetGDPRStatus(accepted);
    EXPECT_THAT(TakeAll(), ElementsAre("StopAllTracking", "LimitDataSharing limit=true", "LimitDataSharing limit=true",
                                       "ResumeAllTracking", "TrackingOptIn", "LimitDataSharing limit=false"));

    manager->OnPurchaseComplete(false, {});
    manager->OnPurchaseComplete(true, {});
    EXPECT_THAT(TakeAll(), ElementsAre(StartsWith("InAppPurchase")));
}

TEST_F(Attribution, StartsWithTheKeyOfItsBuildAndFailsNoBoot)
{
    struct Refusing : platform::LocalAttribution {
        void Start(std::string_view key, std::string_view secret, std::string_view) override
        {
            throw Error(Format("Refused {0} {1}", key, secret));
        }
    };
    platform::Attribution::Install(std::make_unique<Refusing>());
    manager->apiKey = "a";
    manager->apiSecret = "b";
    manager->devApiKey = "c";
    manager->devApiSecret = "d";

    manager->Initialize(true);
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Refused c d"), HasSubstr("the IAP manager does not exist")));
    Add<Vantor::IAPManager>();
    manager->Initialize(false);
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Refused a b")));
}

TEST(DeviceInformation, OnlyAChromebookRunsItsActionsAndSaysSo)
{
    const std::pair<const char*, bool> cases[] = {{"eve_cheets", true}, {"cheets_x86", true}, {"cheets", false},
                                                  {"_cheets", false},   {"cheets_", false},   {"", false}};
    for (const auto& [name, isChromebook] : cases) {
        Stage stage;
        Device::Current().buildName = name;
        const engine::Ref<SceneObject> object = SceneObject::Create("Device");
        object->SetActive(false);
        const engine::Ref<ChromebookDeviceEvent> event = object->AddComponent<ChromebookDeviceEvent>();
        std::string ran;
        event->WakeActions.Add([&] { ran += "wake "; });
        event->StartActions.Add([&] { ran += "start "; });
        object->SetActive(true);
        stage.Frame();
        EXPECT_EQ(ran + Analytics::GetDeviceOSType(), isChromebook ? "wake start chromebook" : "android") << name;
    }
}

TEST(DeviceInformation, TheCompressionNeedsAllThreeBlockSizes)
{
    Stage stage;
    std::vector<std::string>& formats = Device::Current().graphics.textureFormats;
    formats = {"ASTC_4x4", "ASTC_6x6"};
    EXPECT_FALSE(CrashlyticsManager::ASTC_Supported());
    formats.push_back("ASTC_5x5");
    EXPECT_TRUE(CrashlyticsManager::ASTC_Supported());
}

} // namespace
