#include "client/ui/modes/SeasonTournamentScreen.h"

#include "client/ui/hub/HubScreen.h"

void SeasonTournamentScreen::Show(const std::string&, const std::string&, GameServer::OpsTuningType)
{
    NotYetBuilt("SeasonTournamentScreen.Show");
    // The results of a season's match have no other way out.
    HubScreen::Show();
}
