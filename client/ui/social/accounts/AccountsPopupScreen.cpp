/*
 * Hosts the account recovery dialog in a popup: opening hands it the popup's Close, and both
 * opening and refreshing redraw it.
 */
#include "client/ui/social/accounts/AccountsPopupScreen.h"

#include "client/ui/social/accounts/AccountRecoveryDialog.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(AccountsPopupScreen);

void AccountsPopupScreen::OnOpen()
{
    GamePopup::OnOpen();
    m_dialog->Init(&Close);
    m_dialog->UpdateScreenDisplay();
}

void AccountsPopupScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    m_dialog->UpdateScreenDisplay();
}
