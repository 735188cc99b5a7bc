#pragma once

#include "client/ui/framework/GameMenuWidget.h"

class PlayerNameWidget;

// The player's name and club in the header.
class UserInfoWidget : public GameMenuWidget {
public:
    void OnClickPlayerName();

private:
    void OnOpen() override;

    Ref<PlayerNameWidget> m_playerNameText;

    BOOST_DESCRIBE_CLASS(UserInfoWidget, (GameMenuWidget), (OnClickPlayerName), (), (m_playerNameText))
};
