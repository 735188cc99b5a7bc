#include "client/ui/store/StoreScreen.h"

#include "client/common/NotYetBuilt.h"
#include "client/ui/framework/MainPanel.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(StoreScreen);

void StoreScreen::Show(bool, StoreSection, bool)
{
    NotYetBuilt("StoreScreen.Show");
    Open();
}

void StoreScreen::AttemptShow(bool, StoreSection)
{
    NotYetBuilt("StoreScreen.AttemptShow");
    Open();
}

void StoreScreen::OpenToSpecialOffer(bool playVendorVoice, const std::string& /*offerId*/, int /*offerIndex*/)
{
    NotYetBuilt("StoreScreen.OpenToSpecialOffer");
    AttemptShow(playVendorVoice, StoreSection::SpecialOffers);
}

void StoreScreen::ResetCurrentPackIndex()
{
    NotYetBuilt("StoreScreen.ResetCurrentPackIndex");
}

void StoreScreen::OnOpen()
{
    GameMenu::OnOpen();
    TakeItsPage();
    NotYetBuilt("StoreScreen");
}

void StoreScreen::OnRefresh()
{
    GameMenu::OnRefresh();
    TakeItsPage();
}

void StoreScreen::TakeItsPage()
{
    MainPanel::Highlight(MainPanel::Store);
    MainPanel::SnapToMenu(this);
}

void StoreScreen::RefreshItemsPanel()
{
    NotYetBuilt("StoreScreen.RefreshItemsPanel");
}
