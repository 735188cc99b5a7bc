/*
 * Takes a login reward from its grant to the callback that delivers it. A command grants the
 * reward and yields an id, a routine started on a component claims that id, and stepping frames
 * lets the claim finish, fail or be refused. What remains visible is then compared: the routine's
 * state, the loading screen, the dialog, the log and the collected rewards. The last two tests
 * need no claim and feed plain reward values to the functions that choose a crate picture and a
 * header animation.
 */
#include "client/rules/core/commands/LoginRewardsCommands.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/session/RewardClaims.h"
#include "client/ui/framework/LoadingScreen.h"
#include "tests/client/session/FakeRoots.h"
#include "tests/client/session/PlayerStage.h"

namespace {

using namespace GameServer;
using namespace testing;
using engine::Ref;

struct Claims : PlayerStage {
    // Updates the login rewards first and grants second; the string that the grant returns is the
    // pending id that Claim expects.
    std::string GrantLoginReward()
    {
        gamestate->ExecuteCommand(CommandApi::LoginRewardsCommands::AttemptUpdateRewards{});
        return gamestate->ExecuteCommand(CommandApi::LoginRewardsCommands::GrantFirstTimeActiveDailyReward{});
    }

    // The callback captures the fixture and appends to `granted`, so a reward delivered twice
    // shows up as a second element. "login" and "1" come back in the log line for a refused claim.
    RoutineHandle Claim(const std::string& id)
    {
        return screen->StartRoutine(GameServerManager::ClaimReward(
            id, gamestate, "login", "1", [this](const GrantedRewards& reward) { granted.push_back(reward); }));
    }

    const Ref<Component> screen = Add<Component>();
    std::vector<GrantedRewards> granted;
};

TEST_F(Claims, TheLoadingScreenStaysUntilTheRewardHasCome)
{
    const RoutineHandle claim = Claim(GrantLoginReward());
    // No frame has been stepped yet, so the loading screen has to appear during the start of the
    // routine itself.
    EXPECT_TRUE(claim.IsRunning() && LoadingScreen::IsShowing());
    Frame(3);
    EXPECT_FALSE(claim.IsRunning() || LoadingScreen::IsShowing() || TakeDialog());
    EXPECT_THAT(granted, ElementsAre(Property(&GrantedRewards::Empty, false)));
}

TEST_F(Claims, AClaimOutlastsItsScreen)
{
    Claim(GrantLoginReward());
    // The routine was started on this component, yet switching off its owner must neither lose the
    // reward nor leave the loading screen up.
    screen->Owner()->SetActive(false);
    Frame(3);
    EXPECT_FALSE(LoadingScreen::IsShowing());
    EXPECT_THAT(granted, SizeIs(1));
}

TEST_F(Claims, WhatWasNotGrantedIsNotWaitedFor)
{
    for (const char* id : {"", "unknown"}) {
        // The check follows the start without a frame between them: an empty or unknown id has to
        // be refused at once, before anything is shown or waited for.
        EXPECT_FALSE(Claim(id).IsRunning() || LoadingScreen::IsShowing()) << id;
        EXPECT_THAT(LogEntries().back().text, HasSubstr("of login 1 cannot be claimed"));
    }
    Frame(3);
    EXPECT_THAT(granted, IsEmpty());
}

TEST_F(Claims, AFailedPostEndsInTheDialogThatReboots)
{
    const std::string id = GrantLoginReward();
    // Set before the claim starts, so that the claim's post is the one that fails.
    FailNextPost();
    const RoutineHandle claim = Claim(id);
    Frame(3);
    EXPECT_FALSE(claim.IsRunning() || LoadingScreen::IsShowing());
    EXPECT_THAT(granted, IsEmpty());

    const auto dialog = TakeDialog().value();
    EXPECT_THAT(dialog.message, HasSubstr("did not answer"));
    // With neither close nor cancel on offer, confirming is the way out, and it asks for the
    // reboot exactly once.
    EXPECT_FALSE(dialog.showsCloseButton || dialog.showsCancelButton);
    dialog.onConfirm();
    EXPECT_EQ(TimesAskedFor("BootFlow.StartReboot"), 1);
    ExpectTheFailedPostInTheLog();
}

TEST_F(Claims, ATeamThatCannotBeReloadedEndsInTheDialogToo)
{
    const RoutineHandle claim = Claim(GrantLoginReward());
    // Swapped while the claim is under way: the team document is now an array without the team, so
    // reloading it fails and the error names the team's id.
    FakeRoot("Team", "[]");
    Frame(3);
    EXPECT_FALSE(claim.IsRunning() || LoadingScreen::IsShowing());
    EXPECT_TRUE(TakeDialog());
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr(kTeamId)));
}

TEST_F(Claims, TheSourceChoosesTheCrate)
{
    const CurrencyDict token{{"GenericToken", 1}};
    const std::string icon = gamestate->Crates().GetCrateIconAssetId("bronze");
    // An empty icon would make the cases that expect the icon look the same as those that expect
    // nothing.
    ASSERT_NE(icon, "");
    // The override "Gift" wins for a reward with Regular currency, but with a GenericToken the
    // icon of the crate "bronze" is used instead. Without a crate key the token case yields an
    // empty string, even though an override is set.
    const std::pair<PendingReward, std::string> cases[] = {
        {{.crateKey = "bronze", .crateVisualKeyOverride = "Gift", .currency = {{"Regular", 1}}}, "Gift"},
        {{.crateKey = "bronze", .crateVisualKeyOverride = "Gift", .currency = token}, icon},
        {{.crateVisualKeyOverride = "Gift", .currency = token}, ""},
        {{.crateKey = "bronze"}, icon},
        {{}, ""},
    };
    for (const auto& [source, key] : cases)
        EXPECT_EQ(RewardClaims::CrateVisualKey(source, gamestate->Crates()), key);
}

TEST(RewardClaims, OnlyOneCurrencyWithoutCardsFliesIntoTheHeader)
{
    EXPECT_THAT(RewardClaims::HeaderChange({.currency = {{"Regular", 500}}}), Optional(Pair("Regular", 500)));
    // Each entry breaks the rule in one way: no currency, a card beside it, two currencies, or a
    // currency that is refused even when it stands alone.
    const GrantedRewards others[] = {
        {},
        {.currency = {{"Regular", 500}}, .totalCardCount = 1},
        {.currency = {{"Regular", 500}, {"Premium", 1}}},
        {.currency = {{"SeasonTicket", 20}}},
        {.currency = {{"DailyQuestPoint", 20}}},
        {.currency = {{"WeeklyQuestPoint", 20}}},
    };
    // Iterating by reference keeps `&reward - others` the index of the failing entry.
    for (const GrantedRewards& reward : others)
        EXPECT_FALSE(RewardClaims::HeaderChange(reward)) << &reward - others;
}

} // namespace
