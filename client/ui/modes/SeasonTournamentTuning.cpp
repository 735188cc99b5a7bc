/*
 * Searches the asset's lists for the look of a difficulty or of a round, and throws where nothing
 * matches, so that callers need no null check.
 */
#include "client/ui/modes/SeasonTournamentTuning.h"

#include "engine/base/Format.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(SeasonTournamentTuning);

const SeasonTournamentTuning::DifficultyInfo&
SeasonTournamentTuning::GetVisualDifficultyInfo(std::string_view difficultyKey) const
{
    // An exact, case-sensitive match. The result refers into the vector itself, so it holds only
    // while the list stays unchanged.
    const auto found = std::ranges::find(Difficulties, difficultyKey, &DifficultyInfo::Difficulty);
    if (found == Difficulties.end())
        throw LookupError(Format("The season has no look for the difficulty \"{0}\"", difficultyKey));
    return *found;
}

const SeasonTournamentTuning::RoundInfo& SeasonTournamentTuning::GetVisualRoundInfo(RoundFormat roundType) const
{
    const auto found = std::ranges::find(Rounds, roundType, &RoundInfo::RoundType);
    if (found == Rounds.end())
        throw LookupError(Format("The season has no look for the round {0}", EnumName(roundType)));
    return *found;
}
