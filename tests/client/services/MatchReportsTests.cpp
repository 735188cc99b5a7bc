#include "client/match/engine/MatchEvents.h"
#include "client/match/engine/PostMatchData.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/presentation/modes/GameModeData.h"
#include "client/session/GameManager.h"
#include "tests/client/services/ReportStage.h"

namespace {

using namespace GameEvents::Match;
using namespace GameServer;
using namespace testing;

struct MatchReports : ReportStage {
    MatchReports()
    {
        gamestate->CreateBotOpponent(std::nullopt, 1);
        match.matchType = MatchType::BOT;
        match.worldId = 1;
        match.matchUID = results.matchUID = "7713";
        match.matchCost = {{"Regular", 100}};
        calls.Take();
    }

    static engine::Ref<GameManager> Manager(Stage& stage)
    {
        const engine::Ref<GameManager> manager = stage.Add<GameManager>();
        manager->preMatchData = std::make_shared<PreMatchData>();
        manager->postMatchData = std::make_shared<PostMatchData>();
        return manager;
    }

    static void BeginAtBat(const std::string& batter)
    {
        const std::vector<DoorState> doors{
            {ScoreTypes::SINGLE, 1.9f}, {ScoreTypes::OUT, 2}, {ScoreTypes::HOME_RUN, 0.5f}};
        EventManager::Raise(StartAtBat(0, batter, doors, "Pitcher2", 3, "Curve"));
    }

    const engine::Ref<GameManager> manager = Manager(*this);
    PreMatchData& match = *manager->preMatchData;
    PostMatchData& outcome = *manager->postMatchData;
    MatchResults results{.matchType = "BOT"};
};

TEST_F(MatchReports, AStartTellsOfBothSidesAlsoWithoutABot)
{
    match.players[0] = {.pitcher = "p",
                        .battingOrder = {"a", "b"},
                        .pitcherLevel = 1,
                        .battingOrderLevels = {2, 3},
                        .activeEquipment = {"cap", "glove"}};
    match.players[1] = {.pitcher = "q", .battingOrder = {"c"}, .pitcherLevel = 4, .battingOrderLevels = {5}};
    Analytics::startMatch(match);
    EXPECT_THAT(
        TakeRecords(),
        ElementsAre(AllOf(
            StartsWith("MatchStart BOT RepeatCount=1 attribution_mission=7713 Regular=-100 starting_player_index=0 "
                       "player_cards=p a b player_cards_levels=1 2 3 enemy_cards=q c enemy_cards_levels=4 5 "
                       "player_sum_of_card_levels=6 enemy_sum_of_card_levels=9 enemy_strategy= world_index=1"),
            HasSubstr("opponent_type=bot"), EndsWith("player_equipment_used=cap glove opponent_equipment_used="))));
}

TEST_F(MatchReports, TheEntryIsSpentOnceAndInTheFirstWorldOnlyForAnEvent)
{
    const std::tuple<const char*, int, size_t> cases[] = {
        {"", 0, 0}, {"", 1, 1}, {"battournament_000", 0, 1}, {"battournament_000", 1, 1}};
    for (const auto& [key, world, times] : cases) {
        match.opsTuningKey = key;
        match.worldId = world;
        Analytics::startMatch(match);
        EXPECT_EQ(TakeEvents(), Lines(times, "spend currency Regular -100")) << key << world;
    }
}

TEST_F(MatchReports, ABatTournamentTellsWhetherItsBatWasUsed)
{
    match.opsTuningKey = "battournament_000";
    match.players[0].equippedBat = "thunder_bat";
    Analytics::startMatch(match);
    EXPECT_THAT(TakeRecords(),
                ElementsAre(AllOf(StartsWith("MatchStart EVENT"),
                                  HasSubstr("basic=BatTournament bonus_bat0=maple_bat bonus_bat1=thunder_bat"),
                                  HasSubstr("player_used_bonus_bat_binary=1"))));
}

TEST_F(MatchReports, AnEndTellsOfTheResultTheBoostsAndTheTournament)
{
    outcome.playersMatchStats[0].score = 3;
    outcome.playersMatchStats[0].IncrementBatterStats("a", BatterStatKey::OutCount, 5);
    outcome.playersMatchStats[0].IncrementBatterStats("b", BatterStatKey::FielderHitCount, 2);
    results.boostsWinRate = {{"iron_wall", {}}};
    results.tournamentData = {.tournamentScore = 12.9, .tournamentScoreChange = 2.9};
    Analytics::endMatch(results);
    EXPECT_THAT(
        TakeAll(),
        ElementsAre(
            "spend boost iron_wall -1", "earn iron_wall 1", "earn iron_wall 1",
            AllOf(StartsWith("MatchEnd BOT RepeatCount=1 result=win result_type=normal user_score=3 opp_score=0"),
                  HasSubstr("hit_out_wall=3 num_player_hit_out_fielder=2"),
                  HasSubstr("attribution_mission=7713 num_enemy_fielders=0 boost_used_Defensive=iron_wall")),
            "coin tournament currentProgress=12 maxProgress=-1 delta=2 repeatCount=1"));

    outcome.disconnected = true;
    outcome.forfeitedByPlayerIndex = 0;
    Analytics::endMatch(results);
    EXPECT_THAT(TakeAll(), IsSupersetOf<Matcher<std::string>>(
                               {"earn iron_wall 0", ContainsRegex("result=loss .* attribution_mission=disconnect")}));
}

TEST_F(MatchReports, EachAtBatWithAnOutcomeOfTheLastMatchGivesOneRecord)
{
    Analytics::startMatch(match);
    EventManager::Raise(HitOutcomeEvent(0, ScoreTypes::TRIPLE));
    Analytics::startMatch(match);

    BeginAtBat("Pitcher1");
    BeginAtBat("Pitcher0");
    EventManager::Raise(HitOutcomeEvent(2, ScoreTypes::HOME_RUN));
    EventManager::Raise(BatterStatEvent(BatterStatKey::RBI, 1));
    EventManager::Raise(BatterStatEvent(BatterStatKey::RunsScored, 9));
    EventManager::Raise(BatterStatEvent(BatterStatKey::RBI, 2));
    BeginAtBat("");
    EventManager::Raise(HitOutcomeEvent(1, ScoreTypes::OUT));
    calls.Take();

    Analytics::endMatch(results);
    EXPECT_THAT(TakeRecords(),
                ElementsAre(StartsWith("MatchEnd"),
                            "battingResult HOME_RUN wall_layout=SINGLE-OUT-HOME_RUN wall_widths=1-2-0 "
                            "card_at_bat=Pitcher0 card_at_bat_level=1 card_pitching=Pitcher2 card_pitching_level=3 "
                            "pitcher_level=1 pitch_name=Curve attribution_mission=7713 wall_index=2 runs_scored=3",
                            "battingResult OUT wall_index=1 runs_scored=0"));
}

TEST_F(MatchReports, NoRecordHoldsTheKeyOfAnOnlineMatch)
{
    match.matchType = MatchType::ONLINE_PVP;
    match.matchUID = results.matchUID = "secret";
    Analytics::startMatch(match);
    BeginAtBat("Pitcher0");
    EventManager::Raise(HitOutcomeEvent(1, ScoreTypes::OUT));
    Analytics::endMatch(results);
    EXPECT_THAT(TakeRecords(), AllOf(SizeIs(3), Each(Not(HasSubstr("secret")))));
}

TEST_F(MatchReports, AGameModeThatTheTuningLacksIsReportedAsFarAsItIsKnown)
{
    match.gameModeData = CreateAsset<PennantRaceGameModeData>();
    match.gameModeData->fieldScene = "field";
    match.gameModeData->gameModeId = "run";
    match.gameModeData->gameModeTuningKey = "unknown";
    Analytics::startGameModeMatch(match);
    EXPECT_THAT(TakeErrors(), SizeIs(1));
    Analytics::EndGameModeMatch(12, {std::nullopt});
    EXPECT_THAT(TakeRecords(),
                ElementsAre("MatchStart BOT RepeatCount=1 map_id=field attribution_event=run "
                            "attribution_event_simple=unknown attribution_mission=7713 Regular=-100",
                            "MatchEnd BOT RepeatCount=1 finalScore=12 attribution_mission=7713 attribution_event=run",
                            "CollectEarnings null RepeatCount=1"));
}

TEST_F(MatchReports, OnlyTheClubsHuntTellsOfLeagueAndMascots)
{
    match.bossHuntInfo = {.currentBossHealth = 80, .clanBossInfo = {.currentBossIndex = 2, .clanLeague = "gold"}};
    const auto hunt = [&](OpsTuningType kind) {
        match.opsTuningType = kind;
        Analytics::startBossHuntMatch(match, "key", "id", "Pro", "maple_bat", 5, 80, 100);
        Analytics::endBossHuntMatch(match, 1, 2, 3, 4, 5, 6, 7, 30, 1, true);
        return TakeRecords();
    };
    EXPECT_THAT(hunt(OpsTuningType::BossHunt), ElementsAre(MatchesRegex("MatchStart EVENT .*_binary=0"),
                                                           MatchesRegex("MatchEnd EVENT .* final_health=50")));
    EXPECT_THAT(hunt(OpsTuningType::ClanBossHunt),
                ElementsAre(MatchesRegex("MatchStart club_mascot_hunt .* league=gold mascot_count=3"),
                            EndsWith("mascot_count=3 num_bars_cleared=1 mascot_killed=true")));
}

} // namespace
