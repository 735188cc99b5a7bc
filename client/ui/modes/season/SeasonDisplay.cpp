#include "client/ui/modes/season/SeasonDisplay.h"

#include "client/common/Localization.h"
#include "client/rules/competition/SeasonTournamentFunctions.h"
#include "client/rules/core/commands/DailyQuestsCommands.h"
#include "client/rules/economy/DailyQuestsFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/currency/CurrencyText.h"
#include "engine/base/Format.h"
#include "engine/base/Strings.h"
#include "engine/text/Text.h"

using namespace GameServer;

Ref<SeasonTournamentTuning> SeasonDisplay::VisualOf(std::string_view eventKey)
{
    return Tuning::GetSeasonTournamentVisualTuning(gamestate()->SeasonTournament().GetVisualKey(eventKey));
}

void SeasonDisplay::ShowArt(const SeasonTournamentTuning& visual, Ref<DynamicImage> border,
                            Ref<DynamicImage> background, Ref<DynamicImage> banner)
{
    border->SetSpriteName(visual.eventBorders);
    background->SetSpriteName(visual.eventBackground);
    if (banner)
        banner->SetSpriteName(Localization::Get(visual.eventBanner));
}

void SeasonDisplay::ShowRound(const SeasonTournamentTuning::RoundInfo& round, Ref<Text> title, Ref<Graphic> background)
{
    title->SetText(Localization::Get(round.TitleLoc));
    background->SetColor(round.BGColor);
}

void SeasonDisplay::ShowDifficulty(const SeasonTournamentTuning::DifficultyInfo& difficulty, Ref<Text> title,
                                   Ref<Graphic> background)
{
    title->SetText(Localization::Get(difficulty.TitleLoc));
    background->SetColor(difficulty.DifficultyColor);
}

void SeasonDisplay::ShowFee(CurrencyText& text, const CurrencyDict& fee, std::optional<bool> canAfford)
{
    if (fee.RemoveZeros().empty())
        // In no currency, and so without an icon.
        text.SetIAPPrice(Localization::Get("TOURNAMENT_FREE"));
    else
        text.SetPrice(fee, canAfford);
}

std::string SeasonDisplay::TriesText(std::string_view term, int tries, int maxRounds)
{
    return Replace(Replace(Localization::Get(term), "[tries]", ToText(tries)), "[maxrounds]", ToText(maxRounds));
}

const char* SeasonDisplay::RoundStartsTerm(SeasonTournamentTuning::RoundFormat format)
{
    constexpr const char* kByFormat[] = {"NEXT_ROUND_STARTS_TEXT", "SEASON_STARTS_TEXT", "PLAYOFFS_START_TEXT"};
    return kByFormat[static_cast<int>(format)];
}

void SeasonDisplay::ReportPlacement(int rank)
{
    constexpr int kWorstRank = 20;
    constexpr auto kStat = "MinSeasonPlacement_20";
    const auto player = gamestate();
    if (rank <= kWorstRank && player->DailyQuests().IsTrackingStat(kStat))
        player->ExecuteCommand(CommandApi::DailyQuestsCommands::IncrementQuestProgress{.key = kStat, .count = 1});
}
