#include "client/match/presentation/hud/MatchScoreHud.h"

#include "client/common/NotYetBuilt.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(MatchScoreHud);

void MatchScoreHud::SetFirstPlayer(int)
{
    NotYetBuilt("MatchScoreHud.SetFirstPlayer");
}

void MatchScoreHud::ForceActive(bool)
{
    NotYetBuilt("MatchScoreHud.ForceActive");
}

void MatchScoreHud::FadeIn(bool)
{
    NotYetBuilt("MatchScoreHud.FadeIn");
}

void MatchScoreHud::ShowGameOverContainer(bool)
{
    NotYetBuilt("MatchScoreHud.ShowGameOverContainer");
}

void MatchScoreHud::ShowExtraInningsContainer(bool)
{
    NotYetBuilt("MatchScoreHud.ShowExtraInningsContainer");
}

void MatchScoreHud::ShowNextupCardsContainer(bool)
{
    NotYetBuilt("MatchScoreHud.ShowNextupCardsContainer");
}

void MatchScoreHud::SetupNextUpText(int)
{
    NotYetBuilt("MatchScoreHud.SetupNextUpText");
}

void MatchScoreHud::SetupNextupCards(int, const std::vector<MatchManager::BatterCard>&)
{
    NotYetBuilt("MatchScoreHud.SetupNextupCards");
}

void MatchScoreHud::UpdateScoreGrid(MatchManager&)
{
    NotYetBuilt("MatchScoreHud.UpdateScoreGrid");
}

void MatchScoreHud::ShowSkipContainer()
{
    NotYetBuilt("MatchScoreHud.ShowSkipContainer");
}

void MatchScoreHud::HideSkipContainer()
{
    NotYetBuilt("MatchScoreHud.HideSkipContainer");
}

Routine MatchScoreHud::WaitForCompletion()
{
    NotYetBuilt("MatchScoreHud.WaitForCompletion");
    co_return;
}

void MatchScoreHud::EndSequence(Callback<> halfwayCallback, Callback<> endCallback)
{
    NotYetBuilt("MatchScoreHud.EndSequence");
    endCallback();
    halfwayCallback();
}
