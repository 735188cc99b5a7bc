/*
 * Declares a popup that keeps no account logic of its own and passes its opening and refreshing to
 * one dialog.
 */
#pragma once

#include "client/ui/framework/GameMenu.h"

class AccountRecoveryDialog;

// Links the team to a login.
class AccountsPopupScreen : public GamePopup<AccountsPopupScreen> {
    void OnOpen() override;
    void OnRefresh() override;

    Ref<AccountRecoveryDialog> m_dialog;

    BOOST_DESCRIBE_CLASS(AccountsPopupScreen, (GamePopup), (), (), (m_dialog))
};
