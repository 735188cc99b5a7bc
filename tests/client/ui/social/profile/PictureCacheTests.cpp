#include "client/rules/economy/UserFunctions.h"
#include "client/ui/social/profile/ProfilePicture.h"
#include "client/ui/social/profile/TextureCachingSystem.h"
#include "engine/assets/Templates.h"
#include "engine/base/Files.h"
#include "engine/core/Clock.h"
#include "engine/device/Folders.h"
#include "engine/render/Pictures.h"
#include "engine/render/Sprite.h"
#include "engine/ui/Image.h"
#include "platform/social_network/LocalSocialNetwork.h"
#include "tests/support/GameStage.h"
#include "tests/support/LocalService.h"
#include "tests/support/ServiceCalls.h"

#include <gtest/gtest.h>

using platform::LocalSocialNetwork;

namespace {

using Texts = std::vector<std::string>;

class PictureCache : public testing::Test {
protected:
    PictureCache()
    {
        Files::WriteBytes(served, Pictures::EncodePng(Texture(4, 4)));
        Local<LocalSocialNetwork>().pictureAddress = "https://pictures.example/face";
        TextureCachingSystem::Instance()->UrlToRequest = [this](const std::string&) {
            ++downloads;
            return WebRequest(std::string(kFileScheme) + served.string());
        };
    }

    void Ask(const std::string& key)
    {
        TextureCachingSystem::Prioritize(key, [this](bool success, const std::string& id, Ref<Sprite>) {
            answers.push_back(id + (success ? " came" : " failed"));
        });
    }

    Texts Answers(double afterSeconds = 0.5)
    {
        game.Run(afterSeconds);
        return std::exchange(answers, {});
    }

    static void Age(const std::string& key, int days)
    {
        const auto path = TextureCachingSystem::GetFilePath(key);
        const TimeSpan shift = Clock::UtcNow() - TimeSpan::FromDays(days) - Files::LastWriteTime(path);
        const std::chrono::seconds seconds(static_cast<int64_t>(shift.TotalSeconds()));
        std::filesystem::last_write_time(path, std::filesystem::last_write_time(path) + seconds);
    }

    GameStage game{Player::Calm};
    Files::Path served = Folders::Cache() / "served.png";
    int downloads = 0;
    Texts answers;
};

TEST_F(PictureCache, APictureIsFetchedAgainOnlyWhenItIsOldOrBroken)
{
    Ask("7");
    EXPECT_EQ(Answers(), Texts{"7 came"});
    Age("7", 6);
    Ask("7");
    EXPECT_EQ(Answers(0), Texts{"7 came"});
    EXPECT_EQ(downloads, 1);

    Age("7", 8);
    Ask("7");
    EXPECT_EQ(Answers(), Texts{"7 came"});
    Files::WriteText(TextureCachingSystem::GetFilePath("7"), "no picture");
    Age("7", 0);
    Ask("7");
    EXPECT_EQ(Answers(), Texts{"7 came"});
    EXPECT_EQ(downloads, 3);
}

TEST_F(PictureCache, WhatIsUnsafeIsNotFetchedAndWhatIsNoPictureIsNotKept)
{
    Ask("me/friends?x=");
    EXPECT_EQ(Answers(0), Texts{"me/friends?x= failed"});

    Files::WriteText(served, "no picture");
    Ask("7");
    EXPECT_EQ(Answers(), Texts{"7 failed"});
    EXPECT_FALSE(Files::Exists(TextureCachingSystem::GetFilePath("7")));

    Local<LocalSocialNetwork>().pictureAddress = "file:///etc/passwd";
    Ask("8");
    EXPECT_EQ(Answers(), Texts{"8 failed"});
    EXPECT_EQ(downloads, 1);
}

TEST_F(PictureCache, APictureThatCouldFillTheMemoryIsRefused)
{
    Bytes heavy = Pictures::EncodePng(Texture(4, 4));
    heavy.resize(200'000);
    for (const Bytes& picture : {heavy, Pictures::EncodePng(Texture(513, 1))}) {
        Files::WriteBytes(served, picture);
        Ask("7");
        EXPECT_EQ(Answers(), Texts{"7 failed"});
        Files::WriteBytes(TextureCachingSystem::GetFilePath("7"), picture);
    }
}

TEST_F(PictureCache, TheLastAskedComesFirstAndAWithdrawnRequestOnlyFillsTheDisk)
{
    for (const char* key : {"1", "2", "3", "1", "4"})
        Ask(key);
    TextureCachingSystem::Deprioritize("4", true);
    EXPECT_EQ(Answers(), (Texts{"1 came", "3 came", "2 came"}));
    EXPECT_TRUE(Files::Exists(TextureCachingSystem::GetFilePath("4")));
}

TEST_F(PictureCache, TheSixthWaitsUntilOneOfFiveDownloadsHasEnded)
{
    ServiceCalls calls;
    for (const char* key : {"1", "2", "3", "4", "5", "6"})
        Ask(key);
    for (int frame = 0; frame < 10; ++frame) {
        Local<LocalSocialNetwork>().SetNextReply("Get", {.frames = 20});
        game.Frame();
    }
    EXPECT_EQ(calls.Take("social network").size(), 5);
    EXPECT_EQ(Answers(2), (Texts{"6 came", "5 came", "4 came", "3 came", "2 came", "1 came"}));
}

TEST_F(PictureCache, AskingAgainMakesNoSecondCopyOfAPicture)
{
    std::vector<Ref<Sprite>> pictures;
    for (int time = 0; time < 2; ++time) {
        TextureCachingSystem::Prioritize(
            "7", [&](bool, const std::string&, Ref<Sprite> picture) { pictures.push_back(picture); });
        game.Run(0.5);
    }
    ASSERT_EQ(pictures.size(), 2);
    EXPECT_TRUE(pictures[0] && pictures[0] == pictures[1]);
}

TEST_F(PictureCache, ALatePictureIsNotDrawnOnARowThatShowsSomebodyElse)
{
    const auto row = Instantiate(Templates::Parse(R"({"template": "ProfilePicture"})"))->GetComponent<ProfilePicture>();
    row->OpponentSetup(GameStage::State(), "7", "Ann", "FACEBOOK", "");
    row->OpponentSetup(GameStage::State(), "8", "Bob", "none", "");
    game.Run(0.5);
    EXPECT_EQ(downloads, 1);
    EXPECT_FALSE(row->rosterIcon->GetSprite()->texture);

    row->OpponentSetup(GameStage::State(), "9", "Cy", "", "");
    game.Run(0.5);
    EXPECT_TRUE(row->rosterIcon->GetSprite()->texture);
}

} // namespace
