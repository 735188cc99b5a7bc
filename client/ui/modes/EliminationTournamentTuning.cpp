/*
 * Finds a tournament's look by its key, and a ladder within it by its difficulty, by searching the
 * asset's lists from the front.
 */
#include "client/ui/modes/EliminationTournamentTuning.h"

#include "engine/base/Format.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(EliminationTournamentTuning);

// The reference leads into Visuals, so it must not be kept across a change to that list.
const EliminationTournamentTuning::EliminationTournamentInfo&
EliminationTournamentTuning::GetVisual(std::string_view key) const
{
    const auto found = std::ranges::find(Visuals, key, &EliminationTournamentInfo::Id);
    if (found == Visuals.end())
        throw LookupError(Format("No tournament has the look \"{0}\"", key));
    return *found;
}

const EliminationTournamentTuning::DifficultyInfo&
EliminationTournamentTuning::GetVisualDifficultyInfo(std::string_view key, std::string_view difficultyKey) const
{
    // An unknown tournament already throws here, so the error below always means that the
    // tournament exists but lacks that ladder.
    const std::vector<DifficultyInfo>& ladders = GetVisual(key).Difficulties;
    const auto found = std::ranges::find(ladders, difficultyKey, &DifficultyInfo::Difficulty);
    if (found == ladders.end())
        throw LookupError(Format("The tournament \"{0}\" has no ladder \"{1}\"", key, difficultyKey));
    return *found;
}
