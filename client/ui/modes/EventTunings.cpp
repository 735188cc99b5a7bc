#include "client/ui/modes/BatTournamentTuning.h"
#include "client/ui/modes/GameModeTuning.h"
#include "engine/core/RegisterClass.h"
#include "engine/localisation/Translations.h"

REGISTER_CLASS(BatTournamentTuning);
REGISTER_CLASS(GameModeTuning);

namespace {

template<class Row>
vtDictionary<std::string, Row> Indexed(const std::vector<Row>& rows, std::string Row::*id)
{
    vtDictionary<std::string, Row> byId;
    for (const Row& row : rows)
        byId.Add(row.*id, row);
    return byId;
}

} // namespace

void BatTournamentTuning::OnLoaded()
{
    ById = Indexed(Visuals, &BatTournamentInfo::Id);
}

void GameModeTuning::OnLoaded()
{
    ById = Indexed(gameModes, &SerializedGameModeTuningItem::tuningId);
}

std::string GameModeTuning::GetGameModeIconName(std::string_view eventKey) const
{
    return Translations::Text(ById.At(eventKey).eventIcon);
}

std::string GameModeTuning::GetGameModeHubIconName(std::string_view eventKey) const
{
    return Translations::Text(ById.At(eventKey).hubScreenIcon);
}
