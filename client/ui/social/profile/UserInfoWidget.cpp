#include "client/ui/social/profile/UserInfoWidget.h"

#include "client/rules/core/state/ClubStateData.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/social/clubs/ClubLogoWidget.h"
#include "client/ui/social/profile/PlayerNameWidget.h"
#include "client/ui/social/profile/UserStatsScreen.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(UserInfoWidget);

void UserInfoWidget::OnOpen()
{
    m_playerNameText->SetName(gamestate()->User().GetName(), gamestate()->User().HasPurchasedSeasonPass());
    const auto& club = GameServer::ClubStateData::Instance;
    const bool hasClub = club && !club->Attributes.ClanName.empty();
    m_clanLogo->Owner()->SetActive(hasClub);
    if (hasClub)
        m_clanLogo->Setup(*club);
}

void UserInfoWidget::OnClickPlayerName()
{
    UserStatsScreen::Show();
}
