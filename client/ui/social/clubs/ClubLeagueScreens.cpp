#include "client/ui/social/clubs/ClubLeagueScreens.h"

#include "client/common/Localization.h"
#include "client/rules/core/state/ClanLeaderboardStateData.h"
#include "client/rules/economy/ClubFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKLocalCache.h"
#include "client/ui/crates/packs/PerksInfoWidget.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/social/clubs/ClubDisplay.h"
#include "client/ui/social/clubs/ClubLogoWidget.h"
#include "client/ui/social/clubs/ClubPennants.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

using namespace GameServer;
using GameNimbusRequests::TopClanInfo;

REGISTER_CLASS(ClubLeagueEntry);
REGISTER_CLASS(ReigningChampionEntry);
REGISTER_CLASS(ClubLeagueDetailsPopupScreen);
REGISTER_CLASS(ReigningChampionsPopupScreen);
REGISTER_CLASS(TopLeagueLeaderboardScreen);
REGISTER_CLASS(ClubLeagueChangeScreen);

void ClubLeagueEntry::SetData(int leagueIndex, bool showUserBanner)
{
    const int count = gamestate()->Clubs().GetLeagueCount();
    ShowLeague(ClubDisplay::League(leagueIndex), showUserBanner, leagueIndex < count - 1);
    const std::optional<CardRarities> rarity = PopulateClubPerks(*m_perkCardsItems, leagueIndex);
    ShowPerks(rarity.has_value(), rarity ? DescribeClubPerks(*rarity) : Localization::Get("CLUB_NO_PERKS_TEXT"));
}

void ReigningChampionEntry::SetData(const TopClanInfo& champion)
{
    m_clanName->SetText(ClubDisplay::Name(champion.ClanName));
    m_seasonNumber->SetText(Format(Localization::Get("LABEL_SEASON_INDEX"), champion.LeagueIndex));
    m_medalNumber->SetText(ToText(champion.Score));
    m_clubEmblem->Setup(champion.ClubEmblem);
}

void ClubLeagueDetailsPopupScreen::SetupScreen()
{
    QSDKLocalCache::UpdateData<ClanLeaderboardStateData>(true);
    ShowLadder(gamestate()->Clubs().GetLeagueCount(), ClubStateData::GetCurrentDivision());
    OnChampion(true, m_previousReigningChampion);
    if (!m_previousReigningChampion)
        GameNimbusRequests::FetchTopClanLeaderboardRecord({this, &ClubLeagueDetailsPopupScreen::OnChampion});
}

void ClubLeagueDetailsPopupScreen::OnChampion(bool success, const std::optional<TopClanInfo>& champion)
{
    m_hallOfFameContainer->SetActive(success && champion);
    if (!success || !champion)
        return;
    m_previousReigningChampion = champion;
    m_winner->SetData(*champion);
}

void ClubLeagueDetailsPopupScreen::OnClickChampions()
{
    ReigningChampionsPopupScreen::Show();
}

void ReigningChampionsPopupScreen::OnOpen()
{
    GamePopup::OnOpen();
    SetupScreen();
}

void ReigningChampionsPopupScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    SetupScreen();
}

void ReigningChampionsPopupScreen::SetupScreen()
{
    ShowChampions();
    if (m_topClans.empty())
        GameNimbusRequests::FetchTopClanLeaderboardRecords(m_maxReigningChampionsToDisplay,
                                                           {this, &ReigningChampionsPopupScreen::OnChampions});
}

void ReigningChampionsPopupScreen::OnChampions(bool success, const std::vector<std::optional<TopClanInfo>>& champions)
{
    if (!success)
        return;
    m_topClans.clear();
    for (const std::optional<TopClanInfo>& champion : champions)
        if (champion)
            m_topClans.push_back(*champion);
    ShowChampions();
}

void ReigningChampionsPopupScreen::ShowChampions()
{
    m_championsPanel->Owner()->SetActive(!m_topClans.empty());
    const auto fill = [&](int index, Ref<SceneObject> row) {
        row->GetComponent<ReigningChampionEntry>()->SetData(m_topClans[index]);
    };
    m_championsPanel->PopulateCount(static_cast<int>(m_topClans.size()), fill, true);
}

void ClubLeagueChangeScreen::Show(int leagueChange, int newLeagueIndex, const std::shared_ptr<ClubStateData>& userData)
{
    const Ref<ClubLeagueChangeScreen> screen = Open();
    if (!screen)
        return;
    screen->m_newPennant.reset();
    if (leagueChange > 0 && userData && !userData->Attributes.Pennants.empty())
        screen->m_newPennant = userData->Attributes.Pennants.back();
    LeagueVisualTuning::Data league = ClubDisplay::League(newLeagueIndex);
    league.spriteAsset += "_large";
    screen->Present(leagueChange, newLeagueIndex, league);
}

void ClubLeagueChangeScreen::Continue()
{
    const std::optional<PennantData> pennant = m_newPennant;
    Close();
    if (pennant)
        ClubPennantInfoScreen::Show(*pennant);
}
