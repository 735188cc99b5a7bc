#pragma once

#include "client/Prelude.h"
#include "client/common/events/BootEvents.h"
#include "engine/core/Component.h"

class AccountRecoveryDialog;
class GenericPopupDialog;

namespace engine {
class Button;
}

// Asks for consent to the privacy policy, unless the team has given it.
class StartupGDPRUI : public Component {
public:
    // The question was shown. The hub records the answer when it next opens, and clears this.
    static inline bool GDPRStateRenewed = false;
    static void Reload() { GDPRStateRenewed = false; }

    Ref<GenericPopupDialog> dialog;
    Ref<SceneObject> bg;

private:
    void OnWake() override;
    void OnGDPRPresent(const GameEvents::GDPRPresentEvent&);
    void OnGDPRAccept();

    GameEvents::GDPRPresentEvent m_presentEvent;

    BOOST_DESCRIBE_CLASS(StartupGDPRUI, (Component), (dialog, bg), (), ())
};

// Asks a player without a game whether to begin a new team or to recover one.
class StartupAccountUI : public Component {
public:
    void OnNewUser();
    void OnRecovery();

    Ref<Button> loginButton;
    Ref<Button> guestButton;
    Ref<AccountRecoveryDialog> dialog;
    // There is no screen stack yet that could show a message.
    Ref<GenericPopupDialog> failure;
    Ref<SceneObject> loading;

private:
    void OnWake() override;
    void OnStartupAcccountUIPopup(const GameEvents::StartupAccountUIPopupEvent&);
    void OnStartupAccountConnect(const GameEvents::StartupAccountConnectEvent&);
    void OnRecoveryEnded(bool success);
    void OnDialogClose();
    void ShowButtons(bool);

    Callback<> m_onNewTeamClicked;
    Callback<> m_onRecoveryClicked;
    Callback<bool> m_onAccountRecovery;

    BOOST_DESCRIBE_CLASS(StartupAccountUI, (Component),
                         (loginButton, guestButton, dialog, failure, loading, OnNewUser, OnRecovery), (), ())
};
