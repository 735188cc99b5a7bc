#include "client/match/engine/ball/Ball.h"
#include "client/match/engine/players/Batter.h"
#include "client/rules/economy/EmotesFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/spare/HomeRunSelectPanel.h"
#include "client/ui/collection/cosmetics/CustomizationScreen.h"
#include "client/ui/collection/cosmetics/EffectDemoField.h"
#include "client/ui/collection/cosmetics/EffectInfoScreens.h"
#include "client/ui/hub/worlds/LevelSelectScreen.h"
#include "client/ui/store/BallTrailEffectPurchaseScreen.h"
#include "engine/assets/SceneLoader.h"
#include "engine/localisation/Translations.h"
#include "tests/support/GameStage.h"

#include <gtest/gtest.h>

using enum GameServer::CosmeticType;

namespace {

bool IsDemoFieldLoaded()
{
    return SceneLoader::IsLoaded(EffectDemoField::kSceneName);
}

bool IsTrailFlying()
{
    const Ref<Ball> ball = Scenes::FindComponent<Ball>();
    return ball && ball->hit && ball->ballTrailEffect->IsActiveSelf();
}

TEST(Customization, ByTapsAnEmoteATrailAndACelebrationAreEquippedForGood)
{
    GameStage game(Player::Rich);
    game.Tap("#rosterButton");
    game.Tap("#customizeTab");
    game.Tap("#emotes");
    game.Tap("Hooray!");
    game.Tap("#slot2");
    game.SeeNo("Cancel");
    EXPECT_FALSE(game.CanTap("Hooray!"));

    game.Tap("Trails");
    game.Tap("Frost");
    ASSERT_TRUE(game.RunUntil(IsTrailFlying));
    game.Tap("Activate");
    game.See("Rainbow");
    EXPECT_FALSE(IsDemoFieldLoaded());

    game.Tap("Celebrations");
    game.Tap("Fireworks Show");
    ASSERT_TRUE(game.RunUntil([] { return static_cast<bool>(Scenes::FindComponent<Batter>()); }));
    game.Tap("Activate");
    game.See("Confetti Party");
    EXPECT_FALSE(IsDemoFieldLoaded());

    game.Restart();
    EXPECT_EQ(game.State()->Emotes().GetActiveEmotes().at(2), "emoji_fox_cheer");
    EXPECT_EQ(game.State()->Cosmetics().GetActive(BallTrails), "trail_frost");
    EXPECT_EQ(game.State()->Cosmetics().GetActive(HomeRunCelebrations), "homerun_fireworks");

    HomeRunEffectInfoScreen::Show("");
    game.Tap("Activate");
    game.SeeNo("Activate");
    EXPECT_EQ(game.State()->Cosmetics().GetActive(HomeRunCelebrations), "");
}

TEST(Customization, OnlyTheKindThatWasLookedAtStopsBeingNew)
{
    GameStage game(Player::Rich);
    const auto hasNew = [&](auto kind) { return game.State()->Cosmetics().GetNewCount(kind) > 0; };
    CustomizationScreen::Show(BallTrails);
    game.Run(1);
    EXPECT_FALSE(hasNew(BallTrails));
    EXPECT_TRUE(hasNew(HomeRunCelebrations));
    EXPECT_TRUE(hasNew(Emotes));

    game.Tap("Celebrations");
    EXPECT_FALSE(hasNew(HomeRunCelebrations));
}

TEST(Customization, AListOfCelebrationsCanMarkThemAsSeenByItself)
{
    GameStage game(Player::Rich);
    CustomizationScreen::Show(Emotes);
    const auto shown =
        CustomizationScreen::Instance()->Owner()->GetComponentInChildren<CosmeticSelectPanel>(Inactive::Include);
    const auto list = shown->Owner()->AddComponent<HomeRunSelectPanel>();
    list->cosmeticsItemPanel = shown->cosmeticsItemPanel;
    list->Open();
    EXPECT_EQ(game.State()->Cosmetics().GetNewCount(HomeRunCelebrations), 0);
}

TEST(Customization, AnEmoteIsPlacedOnlyWhenChosenAndOnlyOnce)
{
    GameStage game(Player::Rich);
    std::vector<std::string> wheel = game.State()->Emotes().GetActiveEmotes();
    CustomizationScreen::Show(Emotes);
    game.Tap("#slot0");
    game.Tap("Hooray!");
    game.Tap("Cancel");
    game.Tap("#slot1");
    game.Run(1);
    EXPECT_EQ(game.State()->Emotes().GetActiveEmotes(), wheel);

    game.Tap("Hooray!");
    game.Tap("#slot3");
    Scenes::FindObject("slot4")->GetComponent<Button>()->onClick();
    game.Run(1);
    wheel[3] = "emoji_fox_cheer";
    EXPECT_EQ(game.State()->Emotes().GetActiveEmotes(), wheel);
    EXPECT_EQ(game.State()->Emotes().GetNewEmotesCount(), 0);
}

TEST(Customization, EveryEffectIsPreviewedButOnlyAnOwnedOneCanBeEquipped)
{
    GameStage game(Player::Calm);
    for (const auto kind : {HomeRunCelebrations, BallTrails}) {
        std::vector<std::string> ids = game.State()->Cosmetics().GetAll(kind);
        ids.emplace_back();
        for (const std::string& id : ids) {
            SCOPED_TRACE(id);
            (kind == BallTrails ? BallTrailEffectInfoScreen::Show : HomeRunEffectInfoScreen::Show)(id);
            const char* label = id.empty() ? "Active" : "Locked";
            game.See(label);
            game.Run(3);
            EXPECT_FALSE(game.CanTap(label));
            EXPECT_TRUE(IsDemoFieldLoaded());
            game.PressBack();
            game.SeeNo(label);
        }
    }
}

TEST(Customization, EveryEmoteHasADescription)
{
    const GameStage game(Player::Rich);
    const auto emotes = game.State()->Emotes();
    for (const std::string& id : emotes.GetOwnedEmotes())
        EXPECT_TRUE(Translations::Find(emotes.GetEmote(id)->TextLoc + "_DESCRIPTION")) << id;
}

TEST(Customization, LeavingWhileTheFieldLoadsLeavesNoFieldBehind)
{
    GameStage game(Player::Calm);
    BallTrailEffectInfoScreen::Show("trail_flame");
    BallTrailEffectInfoScreen::Instance()->OnBackPressed();
    game.Run(1);
    EXPECT_FALSE(game.Sees("Locked"));
    EXPECT_FALSE(IsDemoFieldLoaded());

    HomeRunEffectInfoScreen::Show("homerun_confetti");
    HomeRunEffectInfoScreen::Instance()->OnBackPressed();
    game.Run(1);
    EXPECT_TRUE(game.Sees("Locked"));
}

TEST(Customization, APreviewThatWasCoveredWhileItClosedCanStillBeClosed)
{
    GameStage game(Player::Calm);
    const auto coverAndReturn = [&](auto& preview) {
        preview.OnBackPressed();
        LevelSelectScreen::Show();
        game.Run(1);
        game.PressBack();
        game.Run(1);
        game.PressBack();
        game.Run(1);
        EXPECT_FALSE(preview.Owner()->IsActiveSelf()) << preview.ClassName();
    };
    BallTrailEffectInfoScreen::Show("trail_flame");
    game.Run(1);
    coverAndReturn(*BallTrailEffectInfoScreen::Instance());
    HomeRunEffectInfoScreen::Show("homerun_confetti");
    game.Run(1);
    coverAndReturn(*HomeRunEffectInfoScreen::Instance());
    BallTrailEffectPurchaseScreen::Show(BallTrails, "trail_flame", 0);
    game.Run(1);
    coverAndReturn(*BallTrailEffectPurchaseScreen::Instance());
}

} // namespace
