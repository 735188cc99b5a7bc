#pragma once

#include "client/ui/framework/GameMenuWidget.h"

class ClubLogoWidget;
class PlayerNameWidget;

namespace GameServer {
struct ClubStateData;
}

namespace engine {
class Text;
}

// The player's name and club in the header.
class UserInfoWidget : public GameMenuWidget {
public:
    void OnClickPlayerName();

private:
    void OnEnable() override;
    void OnDisable() override;
    void OnOpen() override;

    // The club comes later than the hub, and may change while that is on show.
    void OnClubStateData(const std::shared_ptr<GameServer::ClubStateData>&) { ShowClub(); }
    void ShowClub();

    Ref<PlayerNameWidget> m_playerNameText;
    Ref<Text> m_clanName;
    Ref<ClubLogoWidget> m_clanLogo;

    BOOST_DESCRIBE_CLASS(UserInfoWidget, (GameMenuWidget), (OnClickPlayerName), (),
                         (m_playerNameText, m_clanName, m_clanLogo))
};
