#pragma once

#include "client/ui/modes/SeasonTournamentTuning.h"

class CurrencyText;
class DynamicImage;

namespace engine {
class Graphic;
class Text;
} // namespace engine

// What several screens of the season show or report in the same way.
namespace SeasonDisplay {

Ref<SeasonTournamentTuning> VisualOf(std::string_view eventKey);
// A screen without a banner leaves it out.
void ShowArt(const SeasonTournamentTuning&, Ref<DynamicImage> border, Ref<DynamicImage> background,
             Ref<DynamicImage> banner = nullptr);
void ShowRound(const SeasonTournamentTuning::RoundInfo&, Ref<Text> title, Ref<Graphic> background);
void ShowDifficulty(const SeasonTournamentTuning::DifficultyInfo&, Ref<Text> title, Ref<Graphic> background);
void ShowFee(CurrencyText&, const GameServer::CurrencyDict&, std::optional<bool> canAfford = {});
// The term's text, with the numbers for "[tries]" and "[maxrounds]".
std::string TriesText(std::string_view term, int tries, int maxRounds);
// The term that stands before the time until such a round.
const char* RoundStartsTerm(SeasonTournamentTuning::RoundFormat);

// For the quest that asks for a place among the best.
void ReportPlacement(int rank);

} // namespace SeasonDisplay
