// The race that runs beside the ordinary matches: wins and home runs earn fame.

#include "kit/core/Rule.h"
#include "kit/events/Prizes.h"
#include "kit/match/Records.h"
#include "kit/shared/Contests.h"
#include "kit/shared/Player.h"
#include "kit/shared/Wallet.h"

#include <algorithm>

namespace kit {
namespace {

constexpr Text kHomeRunsByStrength[] = {"HomeRuns", "DoubleHomeRuns", "TripleHomeRuns", "GrandSlams"};

std::optional<ContestRun> OpenRace(const Game& game, std::optional<int64_t> time = {})
{
    const bool isUnlocked = GamesPlayed(game) >= game.Tuning("metagames")["Settings"]["MinGP"].Int();
    return isUnlocked ? CurrentRun(game, Contest::Race, time) : std::nullopt;
}

// All zeros and empty texts while none is open.
ContestRun OpenRaceOrNothing(const Game& game)
{
    return OpenRace(game).value_or(ContestRun());
}

std::string RunId(const Game& game, Text key)
{
    const auto run = LatestRun(game, Contest::Race);
    return run && run->key == key ? run->id : "";
}

json::object RaceData(const Game& game, Text key)
{
    const std::string id = RunId(game, key);
    if (id.empty())
        return {};
    const Bag counts(RunRecord(game, Contest::Race, id)["MatchData"]);
    json::object complete{{"Wins", counts["Wins"]}};
    for (const Text strength : kHomeRunsByStrength)
        complete[strength] = counts[strength];
    return {{id, {{"MatchData", complete}}}};
}

// A side's home runs by strength. Of the two- and three-run ones that are left, it takes as many as its batters' runs
// can account for.
Bag TakeHomeRuns(const Node& side, Bag& left)
{
    int64_t grandSlams = 0;
    int64_t others = 0;
    int64_t runners = 0;
    for (const Node& batter : side["battersStats"].Children()) {
        const Node row = batter["stats"];
        const int64_t slams = row[BatterColumn::kGrandSlams].Int(0);
        const int64_t rest = std::max<int64_t>(row[BatterColumn::kHomeRuns].Int(0) - slams, 0);
        grandSlams += slams;
        others += rest;
        runners += std::clamp<int64_t>(row[BatterColumn::kRunsBattedIn].Int(0) - 4 * slams - rest, 0, 2 * rest);
    }

    Bag homeRuns{{"GrandSlams", grandSlams}};
    for (const int64_t onBase : {2, 1}) {
        const Text strength = kHomeRunsByStrength[onBase];
        const int64_t count = std::min({left[strength], others, runners / onBase});
        left.Add(strength, -count);
        homeRuns.Add(strength, count);
        others -= count;
        runners -= count * onBase;
    }
    homeRuns.Add("HomeRuns", others);
    return homeRuns;
}

// Only the match's statistics tell the strengths apart, and they count both sides together. What either side could
// have hit goes to the opponent.
Bag FeatsOf(const MatchEnded& match)
{
    Bag ofBothSides(match.statistics);
    TakeHomeRuns(match.opponent, ofBothSides);
    Bag feats = TakeHomeRuns(match.own, ofBothSides);
    feats.Add("Wins", match.result == MatchEnded::Win);
    return feats;
}

// A challenge for home runs takes the stronger ones too.
int64_t Progress(const Bag& feats, Text challenge)
{
    const auto weakest = std::ranges::find(kHomeRunsByStrength, challenge);
    if (weakest == std::end(kHomeRunsByStrength))
        return feats[challenge];
    int64_t count = 0;
    for (const Text strength : std::span(weakest, std::end(kHomeRunsByStrength)))
        count += feats[strength];
    return count;
}

// Each challenge pays its tier's rewards, as the client's rows promise. Answers the fame among them.
int64_t PayChallenges(Game& game, const MatchEnded& match, const Node& race, const Bag& before, const Bag& after)
{
    int64_t fame = 0;
    Bag paid;
    for (const Node& tier : race["Tiers"].Children())
        for (const auto& [challenge, target] : Bag(tier["Challenges"]))
            if (Progress(before, challenge) < target && Progress(after, challenge) >= target) {
                paid += Earn(game, Bag(tier["Rewards"]["Currency"]));
                fame += tier["Rewards"]["Score"].Int();
            }
    match.answer["challengeCoins"] = paid["Regular"];
    return fame;
}

int64_t FameFor(const Game& game, const Node& race, const Bag& feats)
{
    const Node winAndLossBonus = race["BatBonuses"][game.Data("Bats")["LastUsedBat"].Text()];
    int64_t fame = winAndLossBonus[feats["Wins"] > 0 ? 0 : 1].Int(0);
    for (const auto& [feat, count] : feats)
        fame += count * race["ScoreRewards"][feat].Int(0);
    return fame;
}

// A match counts for the race in which it began, even if that has ended since.
void CountMatch(Game& game, const MatchEnded& match)
{
    const auto run = OpenRace(game, game.Kit("MatchStart").Int(game.Now()));
    if (!run || !match.input["shouldTrackUserStats"].Bool())
        return;

    const Node race = ModesOf(game, Contest::Race)[run->key];
    const Edit record = JoinRun(game, Contest::Race, run->id);
    const Bag feats = FeatsOf(match);
    const Bag before(record["MatchData"]);
    Bag after = before;
    after += feats;

    const int64_t fame = FameFor(game, race, feats) + PayChallenges(game, match, race, before, after);
    record["MatchData"].Set(after);
    record["Score"].Set(record["Score"].Number(0) + fame);
    AddMatchEarnings(game, match, {{"Fame", fame}});
}

const Module<"metagame_manager"> kManager{
    {"get_active_metagame", [](const Game& game) { return OpenRaceOrNothing(game).key; }},
    {"is_metagame_active", [](const Game& game, Text key) { return OpenRace(game) && !RunId(game, key).empty(); }},
    {"get_uid", RunId},
    {"get_active_start_time", [](const Game& game) { return OpenRaceOrNothing(game).start; }},
    {"get_active_end_time", [](const Game& game) { return OpenRaceOrNothing(game).end; }},
    {"get_active_duration",
     [](const Game& game) {
         const ContestRun run = OpenRaceOrNothing(game);
         return static_cast<double>(run.end - run.start);
     }},
    {"get_active_time_remaining",
     [](const Game& game) { return std::max<double>(OpenRaceOrNothing(game).end - game.Now(), 0); }},
    {"get_score",
     [](const Game& game, Text key) { return RunRecord(game, Contest::Race, RunId(game, key))["Score"].Number(0); }},
    {"get_metagame_data", RaceData},
};

const Listener<MatchEnded> kCountMatch{CountMatch};

} // namespace
} // namespace kit
