#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

// Connects the platforms' sign-ins and recovers a team that is linked to one. So far it only opens and closes.
class AccountRecoveryDialog : public Component {
public:
    void Init(Callback<> onClose) { m_onCloseCallback = std::move(onClose); }
    void UpdateScreenDisplay(Callback<> onLikedTeamListPopulated, Callback<bool> onRecoveryTeamPressed,
                             bool showLoadingScreen, Ref<SceneObject> loadingPanel);
    void OnCloseButtonClicked() { m_onCloseCallback(); }

private:
    void OnUpdate() override;

    Callback<> m_onCloseCallback;

    BOOST_DESCRIBE_CLASS(AccountRecoveryDialog, (Component), (OnCloseButtonClicked), (), ())
};
