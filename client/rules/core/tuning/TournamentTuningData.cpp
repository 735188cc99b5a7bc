/*
 * Reads a tournament schedule from JSON with a hand-written reader. MarkFields registers that
 * reader for Schedule, and it fetches one key after another through ReadMember. The explicit
 * instantiations at the end emit the type tables of two tuning roots.
 */
#include "client/rules/core/tuning/TournamentTuningData.h"

#include "client/rules/core/tuning/GameModeTournamentTuningData.h"
#include "engine/data/JsonMapping.h"

namespace GameServer {

namespace {

// A missing key resets the member to its default instead of keeping the old value, so a node
// without MaxGames gives 0.
template<class Member>
void ReadMember(const Json& node, std::string_view key, Member& member)
{
    const Json* value = node.Find(key);
    member = value ? ReadJson<Member>(*value, Dialect::Node) : Member{};
}

void ReadAnsweredSchedule(const Json& node, TournamentTuningData::Schedule& schedule)
{
    ReadMember(node, "NumTeams", schedule.NumTeams);
    ReadMember(node, "MaxGames", schedule.MaxGames);
    ReadMember(node, "MinFirstGamePlayDelay", schedule.MinFirstGamePlayDelay);
    ReadMember(node, "Duration", schedule.Duration);
    ReadMember(node, "PlaceRewards", schedule.PlaceRewards);
    ReadMember(node, "LeagueChangeThreshold", schedule.LeagueChangeThreshold);
    ReadMember(node, "Difficulty", schedule.Difficulty);

    // A round without a fixed start answers the empty text.
    std::string start;
    ReadMember(node, "StartTime", start);
    // Unlike the members above, StartTime keeps what the schedule already held when the text is
    // missing or empty.
    if (!start.empty())
        schedule.StartTime = DateTime::Parse(start);
}

} // namespace

void TournamentTuningData::Schedule::MarkFields(Marks<Schedule>& marks)
{
    marks.NodeReader(&ReadAnsweredSchedule);
}

} // namespace GameServer

template const engine::Type& engine::TypeOf<GameServer::TournamentTuningData>();
template const engine::Type& engine::TypeOf<GameServer::GameModeTournamentTuningData>();
