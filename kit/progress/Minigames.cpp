// Pegball, whose prizes grow with each peg that the ball hits, and the prize wheel of the development page.

#include "kit/core/Rule.h"
#include "kit/session/Session.h"
#include "kit/shared/Defaults.h"
#include "kit/shared/Gacha.h"
#include "kit/shared/Grant.h"
#include "kit/shared/Notices.h"
#include "kit/shared/Pending.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace kit {
namespace {

constexpr Text kPegball = "Pegball";
constexpr Text kPrizeWheel = "PrizeWheel";
// Of a game's id.
constexpr Text kDebugPrefix = "d";

Node Rules(const Game& game, Text minigame)
{
    return game.Tuning("minigames")[minigame];
}

auto Record(auto& game, Text minigame)
{
    return game.Kit("Minigames")[minigame];
}

// Of the "Free" games or of the "Bonus" games, which cost a video each.
int64_t TakenToday(const Game& game, Text minigame, Text kind)
{
    const Node today = Record(game, minigame)["Today"];
    return today["Day"].Int(0) == DayOf(game.Now()) ? today[kind].Int(0) : 0;
}

void TakeToday(Game& game, Text minigame, Text kind)
{
    const Edit today = Record(game, minigame)["Today"];
    if (today["Day"].Int(0) != DayOf(game.Now()))
        today.Set(json::object{{"Day", DayOf(game.Now())}});
    today[kind].Add(1);
}

bool HasDailyGame(const Game& game, Text minigame)
{
    return TakenToday(game, minigame, "Free") < Rules(game, minigame)["MaxFreeGamesPerDay"].Int();
}

bool IsDebugGame(const Node& running)
{
    return running["UID"].Text().starts_with(kDebugPrefix);
}

// One that was left, or lost with the program, before it hit a peg. It goes on with the board that it had, so that
// nobody can draw prizes until they please.
bool HasOpenGame(const Game& game, Text minigame)
{
    const Node running = Record(game, minigame)["Game"];
    return running["Hits"].Int(1) == 0 && !IsDebugGame(running);
}

bool HasFreeGame(const Game& game, Text minigame)
{
    return Rules(game, minigame)["Enabled"].Bool(false) &&
           (HasOpenGame(game, minigame) || HasDailyGame(game, minigame));
}

bool HasBonusGame(const Game& game, Text minigame)
{
    const Node rules = Rules(game, minigame);
    return rules["Enabled"].Bool(false) &&
           TakenToday(game, minigame, "Bonus") < rules["MaxGamesPerDay"].Int() - rules["MaxFreeGamesPerDay"].Int();
}

// A game that a video has paid for does not lapse at midnight.
bool HasVideoGame(const Game& game, Text minigame)
{
    return Record(game, minigame)["Video"].Int(0) > 0;
}

int64_t NextFreeGameTime(const Game& game, Text minigame)
{
    return HasFreeGame(game, minigame) ? game.Now() : NextMidnight(game.Now());
}

void AddVideoGame(Game& game, Text minigame)
{
    Require(HasBonusGame(game, minigame), "No bonus game is left today");
    TakeToday(game, minigame, "Bonus");
    Record(game, minigame)["Video"].Add(1);
    Announce(game, VideoWatched{});
}

Node DrawPrize(Game& game, Text minigame)
{
    const Node prizes = Rules(game, minigame)["Rewards"];
    Require(prizes.Size() > 0, "There are no prizes");
    return game.Pool("Minigames").Weighted(prizes, "weight");
}

// The client seeds its board with this number, which must fit 32 bits.
std::string NewUid(Game& game)
{
    return std::to_string(game.Pool("Minigames").Below(INT32_MAX));
}

Edit Running(Game& game, Text minigame, Text uid)
{
    const Edit running = Record(game, minigame)["Game"];
    Require(running.Exists() && running["UID"].Text() == uid, "That game does not run");
    return running;
}

Rewards Finish(Game& game, const Edit& running, const Node& prize)
{
    Require(prize.Exists(), "No such prize");
    Rewards rewards;
    Random random = game.Pool("Minigames");
    AddGachaItem(rewards, prize, random);
    running.Erase();
    return rewards;
}

// That of the highest number of hits reached.
double HitBonus(const Game& game, int64_t hits)
{
    const Node factors = Rules(game, kPegball)["HitBonusFactors"];
    for (; hits > 0; --hits)
        if (const Node factor = factors[std::to_string(hits)]; factor.Exists())
            return factor.Number();
    return 1;
}

json::object DescribeBoard(const Game& game, const Node& running)
{
    json::object board = running.Json().as_object();
    const double factor = HitBonus(game, running["Hits"].Int());
    for (json::value& prize : board["Rewards"].as_array())
        prize.at("amount") = std::llround(ToNumber(prize.at("amount")) * factor);
    return board;
}

json::object SetUpBoard(Game& game, Text uidPrefix)
{
    json::array prizes;
    while (std::ssize(prizes) < Rules(game, kPegball)["Targets"].Int())
        prizes.push_back(DrawPrize(game, kPegball).Json());
    const Edit running = Record(game, kPegball)["Game"];
    running.Set({{"UID", std::string(uidPrefix) + NewUid(game)}, {"Hits", 0}, {"Rewards", prizes}});
    return DescribeBoard(game, running);
}

json::object StartPegball(Game& game)
{
    if (HasOpenGame(game, kPegball))
        return DescribeBoard(game, Record(game, kPegball)["Game"]);
    if (HasFreeGame(game, kPegball)) {
        TakeToday(game, kPegball, "Free");
    } else {
        Require(HasVideoGame(game, kPegball), "No game is left today");
        Record(game, kPegball)["Video"].Add(-1);
    }
    return SetUpBoard(game, "");
}

json::object HitPeg(Game& game, Text uid)
{
    const Edit running = Running(game, kPegball, uid);
    const std::vector<int64_t> rows = Rules(game, kPegball)["Pegs"].Ints();
    if (running["Hits"].Int() < std::reduce(rows.begin(), rows.end()))
        running["Hits"].Add(1);
    return DescribeBoard(game, running);
}

Rewards WinTarget(Game& game, int64_t target)
{
    const Edit running = Record(game, kPegball)["Game"];
    return Finish(game, running, Node(running.Path(), DescribeBoard(game, running))["Rewards"][target]);
}

json::object EndPegball(Game& game, Text uid, int64_t target)
{
    Running(game, kPegball, uid);
    return Grant(game, WinTarget(game, target));
}

// A ball that was left, or lost with the program, after it had hit a peg. It wins the widest target, which is the one
// that is worth the least.
void SettleLostBall(Game& game)
{
    const Edit running = Record(game, kPegball)["Game"];
    if (!running.Exists() || HasOpenGame(game, kPegball))
        return;
    if (IsDebugGame(running))
        return running.Erase();
    const std::vector<Edit> prizes = running["Rewards"].Children();
    const auto widest = std::ranges::max_element(prizes, {}, [](const Edit& prize) { return prize["size"].Number(); });
    LeaveForHub(game, WinTarget(game, widest->Index()));
}

void CancelPegball(Game& game, Text uid)
{
    Running(game, kPegball, uid);
    SettleLostBall(game);
}

// The wheel costs nothing, and its name does not mark it as a cheat.
json::value StartWheel(Session& session, Game& game)
{
    Require(session.settings.isDevelopment, "Only development builds have the wheel");
    const Edit running = Record(game, kPrizeWheel)["Game"];
    running.Set({{"UID", NewUid(game)}, {"Result", DrawPrize(game, kPrizeWheel).Index()}});
    return running;
}

json::object EndWheel(Game& game, Text uid)
{
    const Edit running = Running(game, kPrizeWheel, uid);
    return Grant(game, Finish(game, running, Rules(game, kPrizeWheel)["Rewards"][running["Result"].Int()]));
}

const Defaults kDefaults{R"({"KitData": {"Minigames": {}}})"};

const Module<"minigame_manager"> kManager{
    {"is_free_game_available", HasFreeGame},
    {"is_bonus_game_available", HasBonusGame},
    {"has_video_reward", HasVideoGame},
    {"get_remaining_time", NextFreeGameTime},
};

const Commands kCommands{
    {"Add_VideoReward", AddVideoGame},
    {"Start_Pegball", StartPegball},
    {"Hit_Pegball_Peg", HitPeg},
    {"End_Pegball", EndPegball, kRefusedReward},
    {"Cancel_Pegball", CancelPegball},
    {"Start_PrizeWheel", StartWheel},
    {"End_PrizeWheel", EndWheel, kRefusedReward},
    {"DEBUG_Start_Pegball", [](Game& game) { return SetUpBoard(game, kDebugPrefix); }},
};

const Listener<SessionStarted> kSettleLostBall{[](Game& game, const SessionStarted&) { SettleLostBall(game); }};

} // namespace
} // namespace kit
