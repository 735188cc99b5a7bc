#include "client/match/engine/PostMatchData.h"

#include <algorithm>

namespace {

int Sum(const PostMatchData::HitDataList& hits, int PostMatchData::HitData::* points)
{
    int sum = 0;
    for (const PostMatchData::HitData& hit : hits)
        sum += hit.*points;
    return sum;
}

} // namespace

PostMatchData& PostMatchData::Reset()
{
    // MatchStats::Reset would carry the extra innings and the best streak of one match into the next.
    return *this = {.screenshot = screenshot};
}

int PostMatchData::Score() const
{
    return Sum(hitdata, &HitData::score);
}

int PostMatchData::BonusScore() const
{
    return Sum(hitdata, &HitData::bonus);
}

int PostMatchData::Hits() const
{
    return static_cast<int>(std::ranges::count_if(hitdata, ScoreTypesE::IsHit, &HitData::type));
}

int PostMatchData::Count(ScoreTypes type) const
{
    return static_cast<int>(std::ranges::count(hitdata, type, &HitData::type));
}

int PostMatchData::CountHomeRuns(int runs) const
{
    const auto counts = [runs](const HitData& hit) { return hit.type == ScoreTypes::HOME_RUN && hit.score == runs; };
    return static_cast<int>(std::ranges::count_if(hitdata, counts));
}

bool PostMatchData::victory() const
{
    return forfeitedByPlayerIndex ? !forfeited() : playersMatchStats[0].score > playersMatchStats[1].score;
}

bool PostMatchData::tie() const
{
    return !forfeitedByPlayerIndex && playersMatchStats[0].score == playersMatchStats[1].score;
}

vtDictionary<std::string, int64_t> PostMatchData::PostMatchStats() const
{
    return {
        {"Forteits", forfeited()},
        {"OpponentForfeits", opponentForfeited()},
        {"Wins", victory()},
        {"Ties", tie()},
        {"Score", Score()},
        {"BonusScore", BonusScore()},
        {"FinalScore", FinalScore()},
        {"Hits", Hits()},
        {"Swings", Swings()},
        {"Misses", Misses()},
        {"Outs", Outs()},
        {"Singles", Singles()},
        {"Doubles", Doubles()},
        {"Triples", Triples()},
        {"HomeRuns", Count(ScoreTypes::HOME_RUN)},
        {"SingleHomeRuns", HomeRuns()},
        {"DoubleHomeRuns", DoubleHomeRuns()},
        {"TripleHomeRuns", TripleHomeRuns()},
        {"GrandSlams", GrandSlams()},
        {"DoubleOuts", DoubleOuts()},
        {"TripleOuts", TripleOuts()},
        {"Abilitys", Abilitys()},
        {"Strikes", Strikes()},
    };
}
