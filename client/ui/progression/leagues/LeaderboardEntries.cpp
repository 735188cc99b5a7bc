#include "client/ui/progression/leagues/LeaderboardEntries.h"

#include "client/rules/core/state/ClanLeaderboardStateData.h"
#include "client/rules/core/state/LeaderboardStateData.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/crates/packs/CardPackDetailsPopupScreen.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "client/ui/modes/Tournaments.h"
#include "client/ui/social/clubs/ClubDisplay.h"
#include "client/ui/social/clubs/ClubEntries.h"
#include "client/ui/social/profile/PlayerNameWidget.h"
#include "client/ui/social/profile/ProfilePicture.h"
#include "client/ui/social/profile/UserStatsScreen.h"
#include "engine/base/Rounding.h"
#include "engine/core/RegisterClass.h"
#include "engine/data/Marks.h"
#include "engine/render/Particles.h"
#include "engine/text/Text.h"
#include "engine/ui/Image.h"

using GameServer::ClubStateData;
using GameServer::TeamLeaderboardEntry;
using GameServer::TeamMetaData;

REGISTER_CLASS(WeeklyLeaderboardEntry);
REGISTER_CLASS(GlobalTeamLeaderboardEntry);

void LeaderboardRow::ShowTeam(const TeamLeaderboardEntry& entry, bool isUser)
{
    const TeamMetaData team = entry.team_metadata.value_or(TeamMetaData());
    m_isUser = isUser;
    m_userTeamId = entry.user_id;
    m_userClubId = team.club_metadata ? team.club_metadata->ClanId : "";

    m_nameText->SetName(team.Name, team.HasSeasonPass);
    m_scoreText->SetText(ToText(entry.score));
    m_rankText->SetText(ToText(entry.rank));
    ClubDisplay::ShowPicture(*m_playerAvatar,
                             {.Name = team.Name,
                              .ProfilePicture = team.ProfilePicture,
                              .PortraitFrame = team.ProfilePortrait,
                              .fbid = team.Social_facebook},
                             isUser);
    m_clubLogoInfo->Setup(isUser ? ClubStateData::Instance
                                 : ClubStateData::CreateDummyIncompleteClubStateData(team.club_metadata));

    const auto& styles = Tuning::uiVisual()->screen.leaderboard;
    const auto& style = isUser ? styles.userEntry : styles.entry;
    m_entryBg->SetColor(style.EntryBgColor);
    m_nameText->OverrideBaseColor(style.EntryTextColor);
    m_scoreBg->SetColor(style.ScoreBgColor);
    m_scoreText->SetColor(style.ScoreTextColor);
}

void LeaderboardRow::OnEntryClicked()
{
    UserStatsScreen::ShowForRow(m_isUser, m_userTeamId, m_userClubId);
}

void WeeklyLeaderboardEntry::MarkFields(Marks<WeeklyLeaderboardEntry>& marks)
{
    marks[&WeeklyLeaderboardEntry::m_noRewardImage].EmptyByDefault();
    marks[&WeeklyLeaderboardEntry::m_vfxEffect].EmptyByDefault();
}

void WeeklyLeaderboardEntry::SetData(const TeamLeaderboardEntry& entry, bool isUser)
{
    if (m_vfxEffect)
        m_vfxEffect->Owner()->SetActive(false);
    ShowTeam(entry, isUser);
    m_rewardId = GameServer::TeamLeaderboardStateData::GetRewardForRank(gamestate()->TournamentTuning(), entry.rank);
    const auto* visual = Tournaments::VisualOfCrate(m_rewardId);
    Tournaments::ShowSmallCrate(m_rewardImage, visual);
    if (m_noRewardImage)
        m_noRewardImage->SetActive(!m_rewardImage->IsEnabled());
    if (visual)
        m_rankBg->SetColor(visual->bgColor);
}

void WeeklyLeaderboardEntry::PlayVFXEffect()
{
    if (!m_vfxEffect)
        return;
    m_vfxEffect->Owner()->SetActive(true);
    m_vfxEffect->Play();
}

void WeeklyLeaderboardEntry::OnRewardClicked()
{
    if (!m_rewardId.empty())
        CardPackDetailsPopupScreen::Show(m_rewardId);
}

void GlobalTeamLeaderboardEntry::SetData(const GameServer::GlobalTeamLeaderboardEntry& entry, bool isUser, int index)
{
    const auto& user = entry.user_data;
    const TeamMetaData team{
        .Name = user.name,
        .Social_facebook = user.fbid,
        .ProfilePicture = user.ProfilePicture,
        .ProfilePortrait = user.ProfilePortrait,
        .HasSeasonPass = isUser && gamestate()->User().HasPurchasedSeasonPass(),
        .club_metadata = GameServer::ClubMetaData{.ClanId = user.club_id},
    };
    // This board alone counts its ranks from 0.
    ShowTeam({.user_id = entry.id,
              .rank = entry.rank + 1,
              .score = RoundTowardZero<int64_t>(entry.score),
              .team_metadata = team},
             isUser);
    if (!isUser)
        m_clubLogoInfo->Setup(user.club_id, entry.club_metadata);

    constexpr const char* kPlaces[] = {"first", "second", "third", "participation"};
    m_rankBg->SetColor(Tuning::crateVisual()->GetRewardVisuals(kPlaces[std::min(index, 3)])->bgColor);
}
