#include "client/pvp/matchmaking/ScoutingReport.h"

#include "client/match/presentation/hud/HudWidgets.h"
#include "client/rules/competition/MatchPlayer.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/TestInventoryIcon.h"
#include "client/ui/social/profile/PlayerNameWidget.h"
#include "client/ui/social/profile/ProfilePicture.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(ScoutingReport);

void ScoutingReport::Show(const GameServer::MatchPlayer& opponent)
{
    const auto state = GameServerManager::GetGameStateApi();
    const GameServer::CardFunctions cards = state->Cards();
    const auto rank = [&](size_t place) {
        return std::pair(cards.GetCardRarity(opponent.battingOrder[place]), opponent.battingOrderLevels[place]);
    };
    size_t best = 0;
    for (size_t place = 1; place < opponent.battingOrder.size(); ++place)
        if (rank(place) > rank(best))
            best = place;

    picture->OpponentMatchSetup(state, false);
    DressAvatar(*picture, 1);
    nameWidget->SetName(opponent.name, opponent.hasSeasonPass);
    pitcher->SetOpponentsCard(state, opponent.pitcher, opponent.pitcherLevel);
    bestBatter->SetOpponentsCard(state, opponent.battingOrder.at(best), opponent.battingOrderLevels.at(best));
    Owner()->SetActive(true);
}
