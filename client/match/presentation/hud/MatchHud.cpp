#include "client/match/presentation/hud/MatchHud.h"

#include "client/common/NotYetBuilt.h"
#include "client/match/presentation/hud/AbilityHud.h"
#include "client/match/presentation/hud/BoostHUD.h"
#include "client/match/presentation/hud/CardVersusHud.h"
#include "client/match/presentation/hud/EmotePanel.h"
#include "client/match/presentation/hud/MatchDialog.h"
#include "client/match/presentation/hud/MatchOptionsMenu.h"
#include "client/match/presentation/hud/MatchPopups.h"
#include "client/match/presentation/hud/MatchScoreHud.h"
#include "client/match/presentation/tutorial/TutorialHUD.h"
#include "engine/core/RectTransform.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(MatchHud);

void MatchHud::SetActive(bool)
{
    NotYetBuilt("MatchHud.SetActive");
}

void MatchHud::OnPhaseEnded(MatchManager&, MatchPhases, MatchPhases)
{
    NotYetBuilt("MatchHud.OnPhaseEnded");
}

void MatchHud::ShowPracticeHud(bool)
{
    NotYetBuilt("MatchHud.ShowPracticeHud");
}

void MatchHud::SetOnAimAssistToggleCallback(Callback<bool>)
{
    NotYetBuilt("MatchHud.SetOnAimAssistToggleCallback");
}

void MatchHud::HideEquipmentTabs()
{
    NotYetBuilt("MatchHud.HideEquipmentTabs");
}

void MatchHud::SetupEquipmentTabs(MatchManager&)
{
    NotYetBuilt("MatchHud.SetupEquipmentTabs");
}

void MatchHud::SetupBoostHUD(const std::string&, int)
{
    NotYetBuilt("MatchHud.SetupBoostHUD");
}

void MatchHud::ShowBoostAlreadyUsedPopup()
{
    NotYetBuilt("MatchHud.ShowBoostAlreadyUsedPopup");
}

void MatchHud::UpdateName(int, const std::string&, bool)
{
    NotYetBuilt("MatchHud.UpdateName");
}

void MatchHud::UpdateAvatarImage(int, const std::shared_ptr<GameServerManager::GameStateApi>&)
{
    NotYetBuilt("MatchHud.UpdateAvatarImage");
}

void MatchHud::UpdateTrophies(int, int64_t)
{
    NotYetBuilt("MatchHud.UpdateTrophies");
}

void MatchHud::SetPlayerCardImage(int, const std::string&, const std::string&, int, int, bool)
{
    NotYetBuilt("MatchHud.SetPlayerCardImage");
}

void MatchHud::HidePlayerCard(int)
{
    NotYetBuilt("MatchHud.HidePlayerCard");
}

void MatchHud::HideNextPlayerCard(int)
{
    NotYetBuilt("MatchHud.HideNextPlayerCard");
}

void MatchHud::ShowActiveBorder(int)
{
    NotYetBuilt("MatchHud.ShowActiveBorder");
}

void MatchHud::UpdateCardsActionText(int)
{
    NotYetBuilt("MatchHud.UpdateCardsActionText");
}

void MatchHud::ResetCardPosition(int)
{
    NotYetBuilt("MatchHud.ResetCardPosition");
}

void MatchHud::PunchScaleCard(int, float)
{
    NotYetBuilt("MatchHud.PunchScaleCard");
}

void MatchHud::MoveCardToAbiltySpin(int)
{
    NotYetBuilt("MatchHud.MoveCardToAbiltySpin");
}

void MatchHud::ShowPlayerEquippedBat(int)
{
    NotYetBuilt("MatchHud.ShowPlayerEquippedBat");
}

void MatchHud::SetEquippedPlayerBat(int, const std::string&)
{
    NotYetBuilt("MatchHud.SetEquippedPlayerBat");
}

void MatchHud::UpdateScores(bool, std::span<const int>)
{
    NotYetBuilt("MatchHud.UpdateScores");
}

void MatchHud::ShowTotalScores(bool)
{
    NotYetBuilt("MatchHud.ShowTotalScores");
}

void MatchHud::UpdateOutText(int)
{
    NotYetBuilt("MatchHud.UpdateOutText");
}

void MatchHud::UpdateStrikesText(int)
{
    NotYetBuilt("MatchHud.UpdateStrikesText");
}

void MatchHud::UpdateInningArrow(bool)
{
    NotYetBuilt("MatchHud.UpdateInningArrow");
}

void MatchHud::UpdateInningCountText(int)
{
    NotYetBuilt("MatchHud.UpdateInningCountText");
}

void MatchHud::ShowPitchCount(bool)
{
    NotYetBuilt("MatchHud.ShowPitchCount");
}

void MatchHud::UpdatePitchesRemaining(int)
{
    NotYetBuilt("MatchHud.UpdatePitchesRemaining");
}

void MatchHud::PopulatePitches(Ref<Pitcher>, Callback<>)
{
    NotYetBuilt("MatchHud.PopulatePitches");
}

void MatchHud::ClearPitches()
{
    NotYetBuilt("MatchHud.ClearPitches");
}

void MatchHud::ShowPitchTutorialText()
{
    NotYetBuilt("MatchHud.ShowPitchTutorialText");
}

void MatchHud::ShowPitchSelectTimer(TimeSpan)
{
    NotYetBuilt("MatchHud.ShowPitchSelectTimer");
}

void MatchHud::HidePitchSelectTimer()
{
    NotYetBuilt("MatchHud.HidePitchSelectTimer");
}

void MatchHud::ShowImportantMessage(const std::string&, float)
{
    NotYetBuilt("MatchHud.ShowImportantMessage");
}

void MatchHud::SetHomeRunText(const std::string&)
{
    NotYetBuilt("MatchHud.SetHomeRunText");
}

Routine MatchHud::ShowHomeRunPresentation()
{
    NotYetBuilt("MatchHud.ShowHomeRunPresentation");
    co_return;
}

Routine MatchHud::ShowBonusPitchText()
{
    NotYetBuilt("MatchHud.ShowBonusPitchText");
    co_return;
}

Routine MatchHud::ShowPitchingSpeed(int)
{
    NotYetBuilt("MatchHud.ShowPitchingSpeed");
    co_return;
}
