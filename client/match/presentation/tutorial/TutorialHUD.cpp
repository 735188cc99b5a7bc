#include "client/match/presentation/tutorial/TutorialHUD.h"

#include "client/common/NotYetBuilt.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(TutorialHUD);

void TutorialHUD::ShowMascotLeft()
{
    NotYetBuilt("TutorialHUD.ShowMascotLeft");
}

void TutorialHUD::HideMascotLeft()
{
    NotYetBuilt("TutorialHUD.HideMascotLeft");
}

void TutorialHUD::ShowMascotRight()
{
    NotYetBuilt("TutorialHUD.ShowMascotRight");
}

void TutorialHUD::HideMascotRight()
{
    NotYetBuilt("TutorialHUD.HideMascotRight");
}

void TutorialHUD::ShowMascotMessage(const std::string&, float, bool)
{
    NotYetBuilt("TutorialHUD.ShowMascotMessage");
}

void TutorialHUD::HideMascotMessage()
{
    NotYetBuilt("TutorialHUD.HideMascotMessage");
}

void TutorialHUD::ToggleTapToContinue(bool)
{
    NotYetBuilt("TutorialHUD.ToggleTapToContinue");
}

void TutorialHUD::ShowBallGuide(bool)
{
    NotYetBuilt("TutorialHUD.ShowBallGuide");
}

void TutorialHUD::HideBallGuide()
{
    NotYetBuilt("TutorialHUD.HideBallGuide");
}
