#pragma once

#include "client/ui/framework/GameMenuWidget.h"

class ClubLogoWidget;
class PlayerNameWidget;

namespace engine {
class Text;
}

// The player's name and club in the header.
class UserInfoWidget : public GameMenuWidget {
public:
    void OnClickPlayerName();

private:
    void OnOpen() override;

    Ref<PlayerNameWidget> m_playerNameText;
    Ref<Text> m_clanName;
    Ref<ClubLogoWidget> m_clanLogo;

    BOOST_DESCRIBE_CLASS(UserInfoWidget, (GameMenuWidget), (OnClickPlayerName), (),
                         (m_playerNameText, m_clanName, m_clanLogo))
};
