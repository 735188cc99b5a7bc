#pragma once

#include "client/ui/framework/GameMenuWidget.h"

class ClubLogoWidget;
class PlayerNameWidget;

// The player's name and the club's emblem in the header.
class UserInfoWidget : public GameMenuWidget {
public:
    void OnClickPlayerName();

private:
    void OnOpen() override;

    Ref<PlayerNameWidget> m_playerNameText;
    Ref<ClubLogoWidget> m_clanLogo;

    BOOST_DESCRIBE_CLASS(UserInfoWidget, (GameMenuWidget), (OnClickPlayerName), (), (m_playerNameText, m_clanLogo))
};
