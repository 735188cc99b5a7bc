#include "client/ui/collection/MatchSetupScreen.h"

#include "client/common/NotYetBuilt.h"

void MatchSetupScreen::Show(int, GameServer::OpsTuningType, bool)
{
    NotYetBuilt("MatchSetupScreen.Show");
}
