#include "client/pvp/matchmaking/MatchmakingScreen.h"
#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/core/commands/DebugCommands.h"
#include "client/rules/core/state/InboxStateData.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/GrantedRewards.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKLocalCache.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/cosmetics/CustomizationScreen.h"
#include "client/ui/framework/BottomPanelWidget.h"
#include "client/ui/framework/CurrencyHeaderWidget.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/layout/RectMatchers.h"
#include "client/ui/hub/callouts/CalloutTuning.h"
#include "client/ui/social/inbox/InboxPopupScreen.h"
#include "client/ui/social/profile/SocialsPopupScreen.h"
#include "engine/base/Strings.h"
#include "engine/device/InputScript.h"
#include "engine/onlooker/Onlooker.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"
#include "tests/support/Balance.h"
#include "tests/support/Clubs.h"
#include "tests/support/GameStage.h"
#include "tests/support/RulesStage.h"
#include "tests/support/Sounds.h"
#include "tests/support/TopScreen.h"

#include <gmock/gmock.h>

namespace {

using namespace testing;
using engine::Ref;
using engine::Sequence;
using GameServer::CurrencyDict;
using GameServer::CurrencyType;

constexpr Vector3 kMiddle{540, 960, 0};

void Swipe(GameStage& game, float fromX, float toX)
{
    game.Play(InputScript().Drag({fromX, 900}, {toX, 900}));
    game.Run(1);
}

TEST(BottomBar, ButtonsAndSwipesTurnThePagesAndTheBackButtonLeadsHome)
{
    GameStage game(Player::Rich);
    game.See("Slugger");
    EXPECT_FALSE(game.CanTap("#backButton"));

    for (const auto& [button, screen] : {std::pair("#clubsButton", "ClubsScreen"),
                                         {"#leaderboardButton", "LeaderboardScreen"},
                                         {"#storeButton", "StoreScreen"},
                                         {"#rosterButton", "RosterScreen"},
                                         {"#homeButton", "HubScreen"}}) {
        game.Tap(button);
        game.Run(1);
        EXPECT_EQ(TopScreen(), screen);
        EXPECT_NEAR(MenuManager::GetTopMenu()->GetTransform()->Position().x, kMiddle.x, 1) << screen;
    }

    Swipe(game, 900, 200);
    EXPECT_EQ(TopScreen(), "LeaderboardScreen");
    // On the rows of the standings, which scroll only up and down.
    Swipe(game, 900, 200);
    EXPECT_EQ(TopScreen(), "StoreScreen");
    game.Tap("#backButton");
    EXPECT_EQ(TopScreen(), "HubScreen");
}

TEST(BottomBar, LockedClubsExplainThemselvesAndTheirPageSpringsBack)
{
    GameStage game(Player::Calm);
    game.Tap("#rosterButton");
    game.Run(1);
    Swipe(game, 200, 900);
    game.See("Clubs open at team level 5");
    game.Tap("OK");
    game.Run(1);
    EXPECT_EQ(TopScreen(), "RosterScreen");
    EXPECT_NEAR(MenuManager::GetTopMenu()->GetTransform()->Position().x, kMiddle.x, 1);
}

std::string ScreenAfter(GameStage& game, std::string_view button)
{
    game.Tap(button);
    game.Run(1);
    return TopScreen();
}

// The shipped table holds neither of the next two back.
void MakeDueInMatches(const std::string& callout, int matches)
{
    Tuning::callouts()->ById.At(callout).requiredMatchesToShow = GameStage::State()->Match().GamesPlayed() + matches;
}

TEST(BottomBar, ALockedStoreOpensNeitherByItsButtonNorByAPlus)
{
    GameStage game(Player::Calm);
    MakeDueInMatches("StoreLock", 1);
    BottomPanelWidget::Show();
    for (const char* button : {"#storeButton", "#coins/plusButton", "#gems/plusButton"})
        EXPECT_EQ(ScreenAfter(game, button), "HubScreen") << button;

    MakeDueInMatches("StoreLock", 0);
    EXPECT_EQ(ScreenAfter(game, "#gems/plusButton"), "StoreScreen");
}

TEST(BottomBar, WhileTheFreeCrateIsDueOnlyTheStoreLeadsAwayFromTheHub)
{
    GameStage game(Player::Calm);
    RulesStage::Do("Debug_ResetCallouts");
    MakeDueInMatches("FreeCrate", 0);
    GameServerManager::LoadGameState(false, false);
    EXPECT_EQ(ScreenAfter(game, "#rosterButton"), "HubScreen");
    EXPECT_EQ(ScreenAfter(game, "#storeButton"), "StoreScreen");
}

TEST(BottomBar, TheAreaBetweenTheBarsEndsWhereTheyBegin)
{
    GameStage game(Player::Calm);
    const auto area = SpecialRectTransformReference::Instance()->GetRequiredTransform(
        SpecialRectTransformMatcher::RectType::WITHOUT_XP_BOTTOM);
    const Rect between = Onlooker::BoundsOf(*area->Owner());
    EXPECT_EQ(between.min.y, Onlooker::BoundsOf(*BottomPanelWidget::Instance()->Owner()).size.y);
    EXPECT_EQ(between.min.y + between.size.y,
              Onlooker::BoundsOf(*HeaderPanelWidget::Instance()->Owner()->FindChild("bar")).min.y);
}

TEST(BottomBar, AnEmptiedInboxTakesItsBadgeAway)
{
    GameStage game(Player::Calm);
    // A club invites a team that is this good.
    RulesStage::Do("Debug_AddTeamXP", 750);
    RulesStage::Do("Debug_OffsetWeeklyRank", 3);
    QSDKLocalCache::ForceUpdate<GameServer::InboxStateData>(false);
    const Ref<SceneObject> badge = BottomPanelWidget::Instance()->Owner()->FindChild("clubsButton/badge");
    ASSERT_TRUE(game.RunUntil([&] { return badge->IsActiveSelf(); }));

    // The list of read messages is empty.
    GameServer::InboxStateData::ShowRead();
    QSDKLocalCache::ForceUpdate<GameServer::InboxStateData>(false);
    EXPECT_TRUE(game.RunUntil([&] { return !badge->IsActiveSelf(); }, 5));
}

TEST(BottomBar, TheClubsButtonChangesWithTheClubWhileItShows)
{
    GameStage game(Player::Rich);
    const Ref<SceneObject> button = BottomPanelWidget::Instance()->Owner()->FindChild("clubsButton");
    const auto showsEmblem = [&] { return button->FindChild("inClubWidget")->IsActiveSelf(); };
    EXPECT_TRUE(game.RunUntil(showsEmblem, 5));
    Clubs::Leave(game);
    EXPECT_FALSE(showsEmblem());
}

struct Header : Test {

    static void Grant(const CurrencyDict& gain)
    {
        GameStage::State()->ExecuteCommand(GameServer::CommandApi::Debug_GrantCurrency{.currency = gain});
    }

    static int64_t Shown(Ref<CurrencyHeaderWidget> counter)
    {
        return std::stoll(
            Replace(counter->Owner()->GetComponentInChildren<Text>(Inactive::Include)->GetText(), ",", ""));
    }

    static Sequence GrantAndPresent(const CurrencyDict& gain, bool forceShow = false)
    {
        Grant(gain);
        return HeaderPanelWidget::PresentCurrencyChange({.currency = gain}, kMiddle, forceShow);
    }

    void Claim(const CurrencyDict& gain)
    {
        Grant(gain);
        GameServerManager::ProcessRewards(game.State(), GameServer::GrantedRewards{.currency = gain}, {});
    }

    GameStage game{Player::Calm};
    const Ref<HeaderPanelWidget> header = HeaderPanelWidget::Instance();
    const Ref<CurrencyHeaderWidget> coins = HeaderPanelWidget::GetCoinsWidget();
    const int64_t coinsAtFirst = Balance("Regular");
};

TEST_F(Header, CountersFollowTheBalanceAndCountAGainUpAsItFliesIn)
{
    Grant({{"Regular", 7}});
    EXPECT_EQ(Shown(coins), coinsAtFirst + 7);

    TakePlayedSounds();
    GrantAndPresent({{"Regular", 250}, {"Premium", 3}, {"Trophy", 0}});
    EXPECT_EQ(Shown(coins), coinsAtFirst + 7);
    EXPECT_EQ(Shown(HeaderPanelWidget::GetGemsWidget()), Balance("Premium") - 3);
    game.Run(0.8);
    EXPECT_THAT(Shown(coins) - coinsAtFirst, AllOf(Gt(7), Lt(257)));
    EXPECT_TRUE(header->IsPresentingCurrencyChange());

    Grant({{"Regular", 1000}});
    game.Run(0.5);
    EXPECT_EQ(Shown(coins), coinsAtFirst + 1257);
    EXPECT_FALSE(header->IsPresentingCurrencyChange());
    EXPECT_THAT(TakePlayedSounds(), UnorderedElementsAre(EndsWith("TallyCoins"), EndsWith("TallyGems")));
}

TEST_F(Header, AClaimedCurrencyWithoutACrateFliesIn)
{
    Claim({{"Regular", 40}});
    ASSERT_TRUE(game.RunUntil([&] { return Shown(coins) == coinsAtFirst; }, 0.1));
    EXPECT_TRUE(game.RunUntil([&] { return Shown(coins) == coinsAtFirst + 40; }, 2));
}

TEST_F(Header, GainsThatOverlapNeverMakeTheCounterJump)
{
    for (const double pause : {0.0, 0.2, 0.6, 2.0}) {
        int64_t shown = Shown(coins);
        int64_t widestStep = 0;
        for (const double seconds : {pause, pause, 3.0}) {
            Claim({{"Regular", 40}});
            for (int frame = 0; frame < seconds * 60; ++frame) {
                game.Frame();
                widestStep = std::max(widestStep, std::abs(Shown(coins) - std::exchange(shown, Shown(coins))));
            }
        }
        EXPECT_LT(widestStep, 20) << pause;
        EXPECT_EQ(shown, Balance("Regular"));
    }
}

TEST_F(Header, ATokenIsNotCountedIntoTheOtherThatTakesItsSlot)
{
    const Ref<CurrencyHeaderWidget> slot = HeaderPanelWidget::GetCurrencyWidget(CurrencyType::Energy);
    const int64_t premiums = Balance("PremiumToken");
    Claim({{"EventToken", 20}});
    game.Run(0.5);
    Claim({{"PremiumToken", 1}});
    for (int frame = 0; frame < 60; ++frame) {
        game.Frame();
        EXPECT_THAT(Shown(slot), AllOf(Ge(premiums), Le(premiums + 1)));
    }
    EXPECT_EQ(Shown(slot), premiums + 1);
    game.Run(2);
    EXPECT_EQ(slot->GetCurrencyType(), CurrencyType::Energy);
}

TEST_F(Header, AGainThatIsSpentAlreadyCountsUpFromNothing)
{
    coins->HoldBack(coinsAtFirst + 40);
    EXPECT_EQ(Shown(coins), 0);
}

TEST_F(Header, ACounterThatIsHiddenInMidFlightCatchesUp)
{
    GrantAndPresent({{"Regular", 50}}).Pause();
    HeaderPanelWidget::Hide();
    Grant({{"Regular", 5}});
    HeaderPanelWidget::Show();
    EXPECT_EQ(Shown(coins), coinsAtFirst + 55);
}

TEST_F(Header, TokensThatShareTheSlotTakeTurns)
{
    const Ref<CurrencyHeaderWidget> slot = HeaderPanelWidget::GetCurrencyWidget(CurrencyType::Energy);
    const int64_t events = Balance("EventToken");
    const int64_t premiums = Balance("PremiumToken");
    for (const bool isShown : {true, false}) {
        slot->Owner()->SetActive(isShown);
        const int64_t earlier = isShown ? 0 : 1;
        const Sequence presentation = GrantAndPresent({{"EventToken", 1}, {"PremiumToken", 1}});

        std::vector<std::pair<CurrencyType, int64_t>> seen;
        while (presentation.Exists()) {
            if (const std::pair now(slot->GetCurrencyType(), Shown(slot)); seen.empty() || seen.back() != now)
                seen.push_back(now);
            game.Frame();
        }
        EXPECT_THAT(seen, IsSupersetOf({Pair(CurrencyType::EventToken, events + earlier),
                                        Pair(CurrencyType::PremiumToken, premiums + earlier)}));
        EXPECT_TRUE(std::ranges::is_sorted(seen));
        EXPECT_EQ(Shown(slot), premiums + earlier + 1);
        EXPECT_EQ(slot->Owner()->IsActiveSelf(), isShown);
        game.Run(2);
        EXPECT_EQ(slot->GetCurrencyType(), CurrencyType::Energy);
    }
}

TEST_F(Header, AForcedPresentationRisesOverADialogAndLetsGoHoweverItEnds)
{
    GenericPopupScreen::Show("", "Well done", false, false);
    for (const bool isKilled : {false, true}) {
        const Sequence presentation = GrantAndPresent({{"Regular", 5}, {"Premium", 5}}, true);
        game.Run(0.5);
        EXPECT_EQ(header->GetComponent<Canvas>()->SortOrder(), 101);
        EXPECT_FALSE(game.CanTap("OK"));

        if (isKilled)
            presentation.Kill();
        game.Run(2);
        EXPECT_EQ(header->GetComponent<Canvas>()->SortOrder(), 99);
        EXPECT_TRUE(game.CanTap("OK"));
        EXPECT_EQ(Shown(coins), Balance("Regular"));
    }
}

TEST_F(Header, AForcedPresentationLeavesItWhereTheScreensWantedItMeanwhile)
{
    SocialsPopupScreen::Show();
    ASSERT_EQ(header->GetComponent<Canvas>()->SortOrder(), 101);
    GrantAndPresent({{"Regular", 5}}, true);
    game.Run(0.5);
    game.PressBack();
    game.Run(3);
    EXPECT_EQ(header->GetComponent<Canvas>()->SortOrder(), 99);
}

TEST_F(Header, ItsArrowBelongsToTheScreenAndAPopupMayHideIt)
{
    const Ref<SceneObject> arrow = header->Owner()->FindChild("bar/backButton");
    const auto ask = [] { GenericPopupScreen::Show("", "Sure?", false, false); };
    const auto customise = [] { CustomizationScreen::Show(GameServer::CosmeticType::BallTrails); };
    const struct {
        std::function<void()> go;
        bool hasArrow;
    } steps[] = {
        {ask, false},
        {[&] { game.PressBack(); }, false},
        {[] { SocialsPopupScreen::Show(); }, false},
        {[&] { game.PressBack(); }, false},
        {customise, true},
        {ask, true},
        {[&] { game.PressBack(); }, true},
        {&InboxPopupScreen::Show, false},
        {ask, false},
        {[&] { game.PressBack(); }, false},
        {customise, true},
        {[&] { game.PressBack(); }, false},
        {[&] { game.PressBack(); }, true},
        {[&] { game.PressBack(); }, false},
    };
    for (const auto& step : steps) {
        step.go();
        game.Run(0.5);
        EXPECT_EQ(arrow->IsActiveSelf(), step.hasArrow) << &step - steps << " " << TopScreen();
    }
}

TEST_F(Header, ADialogGetsItBackFromAScreenThatHidIt)
{
    // A screen that a dialog leads to is drawn above the dialogs' place, and the bar above that.
    SocialsPopupScreen::Show();
    CustomizationScreen::Show(GameServer::CosmeticType::BallTrails);
    const int order = header->GetComponent<Canvas>()->SortOrder();
    GenericPopupScreen::Show("", "Ready?", false, false);
    MatchmakingScreen::Show(1, GameServer::OpsTuningType::Invalid, true, "");
    game.Run(0.5);
    EXPECT_FALSE(header->Owner()->IsActiveSelf());
    game.Tap("Cancel");
    EXPECT_TRUE(header->Owner()->IsActiveSelf());
    EXPECT_EQ(header->GetComponent<Canvas>()->SortOrder(), order);
    game.Tap("OK");
}

TEST_F(Header, AFeeComesOffTheEnergyAndAnUnknownCurrencyIsNamed)
{
    const Ref<CurrencyHeaderWidget> energy = HeaderPanelWidget::GetCurrencyWidget("Energy");
    energy->Owner()->SetActive(true);
    HeaderPanelWidget::PresentEnergyConsumption(2, nullptr);
    game.Frame(2);
    EXPECT_TRUE(game.Sees(std::to_string(Balance("Energy") - 2) + "/"));

    EXPECT_FALSE(HeaderPanelWidget::GetCurrencyWidget("Fame"));
    EXPECT_THAT(game.TakeErrors(), ElementsAre("No widget for currency Fame"));
}

} // namespace
