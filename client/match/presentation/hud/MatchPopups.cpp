#include "client/match/presentation/hud/MatchPopups.h"

#include "client/common/NotYetBuilt.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(OpponentAtBatPopup);
REGISTER_CLASS(MatchSwapSidesBannerPopup);

void OpponentAtBatPopup::ShowOpponentAtBat()
{
    NotYetBuilt("OpponentAtBatPopup.ShowOpponentAtBat");
}

void OpponentAtBatPopup::AssertLocalConnectionAlert()
{
    NotYetBuilt("OpponentAtBatPopup.AssertLocalConnectionAlert");
}

void OpponentAtBatPopup::AssertConnectionAlert(bool)
{
    NotYetBuilt("OpponentAtBatPopup.AssertConnectionAlert");
}

void OpponentAtBatPopup::RetractConnectionAlert()
{
    NotYetBuilt("OpponentAtBatPopup.RetractConnectionAlert");
}

void OpponentAtBatPopup::SetOpponentNameText(const std::string&)
{
    NotYetBuilt("OpponentAtBatPopup.SetOpponentNameText");
}

void MatchSwapSidesBannerPopup::Setup(const std::string&, const std::string&, bool)
{
    NotYetBuilt("MatchSwapSidesBannerPopup.Setup");
}

void MatchSwapSidesBannerPopup::ShowSwapSides(bool, bool)
{
    NotYetBuilt("MatchSwapSidesBannerPopup.ShowSwapSides");
}
