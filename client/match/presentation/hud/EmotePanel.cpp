#include "client/match/presentation/hud/EmotePanel.h"

#include "client/common/NotYetBuilt.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(EmotePanel);

void EmotePanel::ShowToggleButton(bool)
{
    NotYetBuilt("EmotePanel.ShowToggleButton");
}

void EmotePanel::PresenteEmote(int playerIndex, const std::string& emoteKey)
{
    NotYetBuilt("EmotePanel.PresenteEmote");
    OnEmoteShown(playerIndex, emoteKey);
}

void EmotePanel::HideEmote(int)
{
    NotYetBuilt("EmotePanel.HideEmote");
}

void EmotePanel::TryToggleOff()
{
    NotYetBuilt("EmotePanel.TryToggleOff");
}
