#include "client/ui/modes/BatTournamentTuning.h"
#include "client/ui/modes/GameModeTuning.h"
#include "engine/core/RegisterClass.h"
#include "engine/localisation/Translations.h"

REGISTER_CLASS(BatTournamentTuning);
REGISTER_CLASS(GameModeTuning);

// The first look of a key counts.
void BatTournamentTuning::OnLoaded()
{
    ById.Clear();
    for (const BatTournamentInfo& visual : Visuals)
        if (!ById.Find(visual.Id))
            ById.Add(visual.Id, visual);
}

// A second mode of a key is an error.
void GameModeTuning::OnLoaded()
{
    ById.Clear();
    for (const SerializedGameModeTuningItem& mode : gameModes)
        ById.Add(mode.tuningId, mode);
}

std::string GameModeTuning::GetGameModeIconName(std::string_view eventKey) const
{
    return Translations::Text(ById.At(eventKey).eventIcon);
}

std::string GameModeTuning::GetGameModeHubIconName(std::string_view eventKey) const
{
    return Translations::Text(ById.At(eventKey).hubScreenIcon);
}
