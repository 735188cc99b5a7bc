#include "client/ui/social/clubs/ClubJoinRequestPopupScreen.h"

#include "client/backend_kit/Plugin.h"
#include "client/common/Localization.h"
#include "client/rules/core/ServerTime.h"
#include "client/session/QSDKLocalCache.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/framework/lists/DynamicScrollView.h"
#include "client/ui/social/clubs/ClubCreateClubWidget.h"
#include "client/ui/social/clubs/ClubDisplay.h"
#include "client/ui/social/clubs/ClubEntries.h"
#include "client/ui/social/clubs/ClubLogoWidget.h"
#include "client/ui/social/clubs/ClubMembership.h"
#include "client/ui/social/clubs/ClubPennants.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

using namespace GameServer;

REGISTER_CLASS(ClubJoinRequestPopupScreen);

void ClubJoinRequestPopupScreen::Show(std::shared_ptr<ClubStateData> club)
{
    const Ref<ClubJoinRequestPopupScreen> screen = Open();
    if (!screen)
        return;
    screen->m_clubData = club ? std::move(club) : std::make_shared<ClubStateData>();
    screen->Populate();
    screen->RequestClubState();
}

void ClubJoinRequestPopupScreen::Show(const std::string& clubId)
{
    Show(std::make_shared<ClubStateData>(ClubStateData{.ClanId = clubId}));
}

void ClubJoinRequestPopupScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    // A profile that lay on top may have changed the members.
    if (const auto own = ClubDisplay::OwnClub(); own && own->ClanId == m_clubData->ClanId)
        m_clubData = own;
    Populate();
    RequestClubState();
}

void ClubJoinRequestPopupScreen::Populate()
{
    m_details->SetActive(m_clubData->isValid());
    m_loadingPanel->SetActive(!m_clubData->isValid());
    if (!m_clubData->isValid())
        return;
    ShowButtons();
    ShowDetails();
    ClubMemberEntry::Populate(*m_dynamicMembersList, m_clubData);
    m_roomForMore->SetActive(ClubDisplay::IsPlayerAloneIn(*m_clubData));
}

void ClubJoinRequestPopupScreen::ShowButtons()
{
    const bool isMember = m_clubData->isInClub(Plugin::GetTeamId());
    const bool isOwner = m_clubData->isOwner(Plugin::GetTeamId());
    m_joinButton->Owner()->SetActive(!isMember);
    m_leaveButton->Owner()->SetActive(isMember);
    m_editButton->Owner()->SetActive(isOwner);
    m_joinButtonText->SetText(
        Localization::Get(m_clubData->Attributes.IsPublic() ? "JOIN_TEXT" : "CLUB_REQUEST_JOIN_TEXT"));

    const bool disbands = isOwner && m_clubData->Attributes.MemberCount <= 1;
    const bool lacksHeir = isOwner && !disbands && !m_clubData->HasManager();
    m_leaveButton->SetInteractable(!lacksHeir);
    m_leaveButtonText->SetText(Localization::Get(disbands    ? "DISBAND_TEXT"
                                                 : lacksHeir ? "LEAVE_WITHOUT_MANAGER"
                                                             : "LEAVE_TEXT"));
}

void ClubJoinRequestPopupScreen::ShowDetails()
{
    const ClubAttribute& club = m_clubData->Attributes;
    m_clubIcon->Setup(club.Emblem);
    m_clubNameText->SetText(ClubDisplay::Name(club.ClanName));
    m_clubDescriptionText->SetText(ClubDisplay::Description(club.Description));
    m_clubMedalText->SetText(ToText(club.Medals));
    m_memberCount->SetText(ClubDisplay::MembersText(club));
    m_clubPrivacyText->SetText(Replace(Localization::Get("CLUBS_ACCESS_COL_LABEL"), "[access]",
                                       ClubDisplay::PrivacyText(club.GetPrivacyLevel())));
    m_minLeagueTitle->SetText(ClubDisplay::League(club.MinLevel).DisplayName());
    m_leagueTitle->SetText(ClubDisplay::League(club.Division).DisplayName());
    m_leagueIcon->SetSpriteName(ClubDisplay::League(club.Division).spriteAsset);
    ClubDisplay::ShowFlag(*m_flagIcon, club.Location);
    m_pennant->ShowLatest(club);
}

void ClubJoinRequestPopupScreen::RequestClubState()
{
    const std::string id = m_clubData->ClanId;
    if (id.empty() || !m_clubData->Members.empty())
        return;
    const int64_t since = m_clubData->isValid() ? m_lastServerTime.ValueOr(id, 0) : 0;
    QSDKLocalCache::ManualQSDKRequest<ClubStateData>({this, &ClubJoinRequestPopupScreen::ScreenRenew}, "GetClanState",
                                                     {id}, "GetClanState", {id}, since);
}

void ClubJoinRequestPopupScreen::ScreenRenew(const std::shared_ptr<ClubStateData>& club)
{
    if (!club)
        return;
    m_lastServerTime.Set(club->ClanId, ServerTime::ServerEpoch());
    // By now the player may be looking at another club.
    if (MenuManager::GetTopMenu() != this || club->ClanId != m_clubData->ClanId)
        return;
    m_clubData = club;
    Populate();
}

void ClubJoinRequestPopupScreen::OnClickJoin()
{
    ClubMembership::AskToJoin(*m_clubData, [] { CloseIfOpen(); });
}

void ClubJoinRequestPopupScreen::OnClickLeave()
{
    ClubMembership::AskToLeave(*m_clubData, [] { CloseIfOpen(); });
}

void ClubJoinRequestPopupScreen::OnClickEdit()
{
    ClubEditPopupScreen::Show(m_clubData);
}
