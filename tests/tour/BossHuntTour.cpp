#include "client/match/engine/field/Door.h"
#include "client/match/presentation/modes/boss/BossHuntHud.h"
#include "tests/support/BossHunts.h"
#include "tests/tour/Tour.h"

namespace {

using enum GameServer::OpsTuningType;
using Kind = GameServer::OpsTuningType;

Tour::Story Newcomer(Kind kind, std::vector<std::string> taps = {})
{
    return [=](GameStage& game) {
        EventEntry::Open(AwaitHunt(game, kind));
        for (const std::string& label : taps)
            game.Tap(label);
    };
}

// A day into the hunt, after one match that did this much.
Tour::Story Hunter(Kind kind, int damage, std::string tap = {})
{
    return [=](GameStage& game) {
        const GameServer::OpEventInfo hunt = EnterHunt(game, kind);
        game.Run(1);
        HubScreen::Show();
        game.Wait(TimeSpan::FromDays(1));
        RulesStage::Do("StartBossHuntMatch", kind == ClanBossHunt);
        RulesStage::Do("FinishBossHuntMatch", damage, kind == ClanBossHunt);
        EventEntry::Open(hunt);
        if (!tap.empty())
            game.Tap(tap);
    };
}

Tour::Story OnTheField(Kind kind, std::function<void(MatchStage&, BossHuntField&)> then, int huntsToSkip = 0)
{
    return [=](GameStage& stage) {
        auto& game = static_cast<MatchStage&>(stage);
        for (int i = 0; i < huntsToSkip; ++i) {
            AwaitHunt(game, kind);
            game.Wait(TimeSpan::FromDays(4));
        }
        EnterHunt(game, kind);
        then(game, *StartHuntMatch(game));
    };
}

void Crowded(MatchStage& game, BossHuntField& field)
{
    using enum BossHuntField::MinionSizes;
    game.Run(6);
    field.SpawnMinion(SMALL);
    game.Run(3);
    field.SpawnMinion(MEDIUM);
    field.GetBoss()->Damage(2400);
}

void AbilityWon(MatchStage& game, BossHuntField&)
{
    EXPECT_TRUE(game.RunUntil([&] { return game.match->Field->HasDoorOfScoreType(ScoreTypes::ABILITY); }));
    game.Run(1);
    for (const Ref<Door>& door : game.match->Field->fieldDoors)
        door->Hit();
}

void KnockedDown(MatchStage& game, BossHuntField&)
{
    game.See("Second Chance", 60);
}

void Forfeit(GameStage& game)
{
    static_cast<MatchStage&>(game).match->RaiseForfeitEvent();
    game.Run(1);
}

auto Ended(int damage, std::string awaited)
{
    return [=](MatchStage& game, BossHuntField& field) {
        field.GetBoss()->Damage(damage);
        Forfeit(game);
        game.See(awaited, 30);
    };
}

void Continue(GameStage& game)
{
    game.Tap("Continue");
}

void GoHome(GameStage&)
{
    HubScreen::Show();
}

// clang-format off
const Tour kBossHunt{"BossHunt", {
    {"BossHuntRulesPopupScreen", "for a newcomer", Player::Rich, Newcomer(BossHunt)},
    {"BossHuntSelectDifficultyScreen", "one locked", Player::Calm, Newcomer(BossHunt, {"Join the Hunt"})},
    {"SelectDifficultyConfirmPopup", "asking", Player::Rich, Newcomer(BossHunt, {"Join the Hunt", "Select"})},
    {"BossHuntScreen", "under way", Player::Rich, Hunter(BossHunt, 3000)},
    {"BossHuntScreen", "the boss is beaten", Player::Rich, Hunter(BossHunt, 10'000)},
    {"BossHuntHud", "minions come", Player::Rich, OnTheField(BossHunt, Crowded), Forfeit},
    {"BossHuntHud", "the other boss", Player::Rich, OnTheField(BossHunt, Crowded, 1), Forfeit},
    {"BossHuntHud", "the bars of a club", Player::Rich, OnTheField(ClanBossHunt, Crowded), Forfeit},
    {"BossHuntHud", "an ability", Player::Rich, OnTheField(BossHunt, AbilityWon), Forfeit, 1.5},
    {"BossHuntSecondChanceOfferPopupWidget", "offering", Player::Rich, OnTheField(BossHunt, KnockedDown), Forfeit},
    {"BossHuntResultScreen", "the banner", Player::Rich, OnTheField(BossHunt, Ended(10'000, "Defeated")), GoHome, 1},
    {"BossHuntResultScreen", "a reward", Player::Rich, OnTheField(BossHunt, Ended(3000, "Claim")), GoHome},
    {"ClanBossHuntResultScreen", "counted", Player::Rich, OnTheField(ClanBossHunt, Ended(1200, "Continue")), Continue},
    {"ClanBossHuntRulesPopupScreen", "for a newcomer", Player::Rich, Newcomer(ClanBossHunt)},
    {"ClanBossHuntSelectDifficultyScreen", "the league decides", Player::Rich, Newcomer(ClanBossHunt, {"Join the Hunt"})},
    {"ClanBossHuntScreen", "under way", Player::Rich, Hunter(ClanBossHunt, 15'000)},
    {"ClanBossHuntScreen", "every boss is beaten", Player::Rich, Hunter(ClanBossHunt, 100'000)},
    {"ClanBossHuntPreviousRewardsScreen", "claimable", Player::Rich, Hunter(ClanBossHunt, 15'000, "#rewardsButton")},
    {"ClanBossHuntTopContributionsScreen", "the club", Player::Rich, Hunter(ClanBossHunt, 1500, "#contributions")},
}};
// clang-format on

} // namespace
