/*
 * Shows the player's name and club in the header and opens the player's own statistics when the
 * name is tapped. The club is read from the shared ClubStateData::Instance both on opening and at
 * each club update, so the two take the same path.
 */
#include "client/ui/social/profile/UserInfoWidget.h"

#include "client/common/Localization.h"
#include "client/rules/core/state/ClubStateData.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKLocalCache.h"
#include "client/ui/social/clubs/ClubDisplay.h"
#include "client/ui/social/clubs/ClubLogoWidget.h"
#include "client/ui/social/profile/PlayerNameWidget.h"
#include "client/ui/social/profile/UserStatsScreen.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

using namespace GameServer;

REGISTER_CLASS(UserInfoWidget);

void UserInfoWidget::OnEnable()
{
    QSDKLocalCache::Listen<ClubStateData>({this, &UserInfoWidget::OnClubStateData});
}

void UserInfoWidget::OnDisable()
{
    QSDKLocalCache::Release<ClubStateData>({this, &UserInfoWidget::OnClubStateData});
}

void UserInfoWidget::OnOpen()
{
    m_playerNameText->SetName(gamestate()->User().GetName(), gamestate()->User().HasPurchasedSeasonPass());
    ShowClub();
}

void UserInfoWidget::ShowClub()
{
    const auto& club = ClubStateData::Instance;
    // A club state without a name counts as no club, just like a missing state: the label says so
    // and the logo is hidden.
    const bool hasClub = club && !club->Attributes.ClanName.empty();
    m_clanName->SetText(hasClub ? ClubDisplay::Name(club->Attributes.ClanName) : Localization::Get("NO_CLUB_LABEL"));
    m_clanLogo->Owner()->SetActive(hasClub);
    // Guards the dereference too, as hasClub implies that the pointer is set.
    if (hasClub)
        m_clanLogo->Setup(*club);
}

void UserInfoWidget::OnClickPlayerName()
{
    UserStatsScreen::Show();
}
