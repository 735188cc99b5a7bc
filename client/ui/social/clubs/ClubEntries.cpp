/*
 * Fills the rows for clubs and for club members, and the small club badge of a team. ShowClub sets
 * what both kinds of club row have in common; ClubEntry then adds the league's icon, and
 * ClubLeaderboardEntry the place and perhaps a pennant. Rows and badge keep a shared pointer to
 * the club's record, from which a later tap opens a popup or a profile. ClubMemberEntry::Populate
 * gives a scroll list the member ids and lets it fill each row by id.
 */
#include "client/ui/social/clubs/ClubEntries.h"

#include "client/backend_kit/Plugin.h"
#include "client/common/Localization.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/economy/SeasonPassFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/lists/DynamicScrollView.h"
#include "client/ui/framework/visuals/ItemVisuals.h"
#include "client/ui/social/clubs/ClubDisplay.h"
#include "client/ui/social/clubs/ClubJoinRequestPopupScreen.h"
#include "client/ui/social/clubs/ClubLogoWidget.h"
#include "client/ui/social/clubs/ClubPennants.h"
#include "client/ui/social/profile/ProfilePicture.h"
#include "client/ui/social/profile/TextureCachingSystem.h"
#include "client/ui/social/profile/UserStatsScreen.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

using namespace GameServer;

REGISTER_CLASS(ClubEntry);
REGISTER_CLASS(ClubLeaderboardEntry);
REGISTER_CLASS(ClubMemberEntry);
REGISTER_CLASS(LeaderboardClubInfoWidget);

namespace {

// Indexed by place from zero. The last name serves all places after the third, so it has to stay
// at the end.
constexpr std::array kRewardsOfPlaces{"first", "second", "third", "participation"};

} // namespace

// The club must not be null, as its attributes are read without a test.
void ClubRow::ShowClub(std::shared_ptr<ClubStateData> club, bool isUser)
{
    // The argument is empty after the move, so everything below reads through m_clubData.
    m_clubData = std::move(club);
    const ClubAttribute& attributes = m_clubData->Attributes;
    m_nameText->SetText(ClubDisplay::Name(attributes.ClanName));
    m_membersText->SetText(ClubDisplay::MemberCount(attributes));
    UpdateMedalCount(attributes.Medals);
    m_logoIcon->Setup(attributes.Emblem);
    ClubDisplay::PaintRow(isUser, *m_entryBg, *m_nameText, *m_medalBg, *m_medalText);
}

// The number is kept beside its text so that GetMedalCount can return it. The count can be changed
// this way without filling the row again.
void ClubRow::UpdateMedalCount(int64_t medals)
{
    m_medalCount = medals;
    m_medalText->SetText(ToText(medals));
}

void ClubRow::OnClick()
{
    // Tested at the tap and not when the row is filled, because the record is shared and may have
    // changed since. A row that was never filled has no club at all.
    if (m_clubData && m_clubData->isValid())
        ClubJoinRequestPopupScreen::Show(m_clubData);
}

void ClubEntry::SetData(const std::shared_ptr<ClubStateData>& club, bool isUser)
{
    ShowClub(club, isUser);
    // The division can be passed as it is, since League picks the nearest league for one out of
    // range.
    m_leagueIcon->SetSpriteName(ClubDisplay::League(club->Attributes.Division).spriteAsset);
}

void ClubLeaderboardEntry::SetData(const std::shared_ptr<ClubStateData>& club, bool isUser, int index, bool movingUp,
                                   int globalDivision)
{
    ShowClub(club, isUser);
    m_rankText->SetText(ToText(index + 1));
    // Index 0 gives "first", 2 gives "third", and 3 or 57 both give "participation".
    const char* reward = kRewardsOfPlaces[std::min<size_t>(index, kRewardsOfPlaces.size() - 1)];
    m_rankBg->SetColor(Tuning::crateVisual()->GetRewardVisuals(reward)->bgColor);

    // Set in both cases, so that a row used again for a club that is not moving up loses its
    // former pennant.
    m_pennant->Owner()->SetActive(movingUp);
    if (!movingUp)
        return;
    const SeasonPassFunctions seasons = gamestate()->SeasonPass();
    // The pennant takes the place counted from one, like the rank's text, and the season that is
    // running by the server's clock.
    m_pennant->Setup(globalDivision, index + 1, seasons.GetSeasonForTimestamp(ServerTime::ServerEpochWithoutOffset()));
}

void ClubMemberEntry::Populate(DynamicScrollView& list, const std::shared_ptr<ClubStateData>& club)
{
    list.Owner()->SetActive(!club->Members.empty());
    // Both callbacks hold a share in the club, so the record lives as long as the list keeps them.
    // The row gets its member by id when it is filled.
    const auto fill = [club](int, const std::string& id, Ref<SceneObject> row) {
        row->GetComponent<ClubMemberEntry>()->SetData(id, club, club->Members.At(id), id == Plugin::GetTeamId());
    };
    // The counterpart of fill: it lowers the priority of the member's picture in the texture
    // cache. Members without an fbid have no such picture to look up and are passed over.
    const auto unFill = [club](int, const std::string& id, Ref<SceneObject>) {
        if (const std::string& facebookId = club->Members.At(id).fbid; !facebookId.empty())
            TextureCachingSystem::Deprioritize(facebookId, true);
    };
    list.Populate(club->Members.Keys(), fill, unFill);
}

void ClubMemberEntry::SetData(const std::string& teamId, std::shared_ptr<ClubStateData> club,
                              const ClubMemberData& member, bool isUser)
{
    m_teamId = teamId;
    // Only the pointer moves, not the record, so a member that lives inside this club can still be
    // read below.
    m_clubData = std::move(club);
    m_nameText->SetText(ClubDisplay::Name(member.Name));
    m_medalText->SetText(ToText(member.Medals));
    m_clubPositionText->SetText(ClubDisplay::RankText(member.Rank));
    ClubDisplay::PaintRow(isUser, *m_entryBg, *m_nameText, *m_medalBg, *m_medalText);
    ClubDisplay::ShowPicture(*m_playerAvatar, member, isUser);
}

void ClubMemberEntry::OnClick()
{
    UserStatsScreen::Show(m_teamId, m_clubData);
}

void LeaderboardClubInfoWidget::Setup(const std::shared_ptr<ClubStateData>& club)
{
    // A missing club and an invalid one are both stored as null, so the lines below and
    // OnClubClicked need just one test.
    m_clubData = club && club->isValid() ? club : nullptr;
    // Logo and button are set in both cases, so the widget can go from a team without a club to
    // one with a club and back.
    m_clubLogo->Owner()->SetActive(m_clubData != nullptr);
    m_clubButton->SetInteractable(m_clubData != nullptr);
    if (!m_clubData)
        return m_clubName->SetText(Localization::Get("NO_CLUB_TEXT"));
    m_clubLogo->Setup(*club);
    m_clubName->SetText(ClubDisplay::Name(club->Attributes.ClanName));
}

void LeaderboardClubInfoWidget::Setup(const std::string& clubId, const std::optional<ClubAttribute>& attribute)
{
    // Wraps the two values in a record whose other fields keep their defaults, then leaves it to
    // the other overload to decide whether that is a valid club. Missing attributes become default
    // ones.
    Setup(std::make_shared<ClubStateData>(
        ClubStateData{.ClanId = clubId, .Attributes = attribute.value_or(ClubAttribute())}));
}

void LeaderboardClubInfoWidget::OnClubClicked()
{
    if (m_clubData)
        ClubJoinRequestPopupScreen::Show(m_clubData);
}
