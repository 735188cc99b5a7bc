#include "client/ui/social/ClubLeagueScreens.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/rules/core/state/ClanLeaderboardStateData.h"
#include "client/rules/economy/ClubFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKLocalCache.h"
#include "client/startup/Localization.h"
#include "client/ui/crates/PerksInfoWidget.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/DynamicImageSlamPresentation.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/social/ClubDisplay.h"
#include "client/ui/social/ClubLogoWidget.h"
#include "client/ui/social/ClubPennants.h"
#include "engine/base/Finally.h"
#include "engine/controls/PageSnap.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Particles.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

using namespace GameServer;
using GameNimbusRequests::TopClanInfo;

REGISTER_CLASS(ClubLeagueEntry);
REGISTER_CLASS(ReigningChampionEntry);
REGISTER_CLASS(ClubLeagueDetailsPopupScreen);
REGISTER_CLASS(ReigningChampionsPopupScreen);
REGISTER_CLASS(ClubLeagueChangeScreen);

void ClubLeagueEntry::SetData(int leagueIndex, bool showUserBanner)
{
    const LeagueVisualTuning::Data& league = ClubDisplay::League(leagueIndex);
    m_leagueNameText->SetText(league.DisplayName());
    m_leagueIcon->SetSpriteName(league.spriteAsset);
    m_leagueBanner->SetColor(league.bgColor);
    m_youBanner->SetActive(showUserBanner);
    m_directionIcon->SetActive(leagueIndex < GameServerManager::GetGameStateApi()->Clubs().GetLeagueCount() - 1);

    const std::optional<CardRarities> rarity = PopulateClubPerks(*m_perkCardsItems, leagueIndex);
    m_hasPerksDisplay->SetActive(rarity.has_value());
    m_noPerksDisplay->SetActive(!rarity);
    m_perkHeaderText->SetText(rarity ? DescribeClubPerks(*rarity) : Localization::Get("CLUB_NO_PERKS_TEXT"));
}

void ReigningChampionEntry::SetData(const TopClanInfo& champion)
{
    m_clanName->SetText(ClubDisplay::Name(champion.ClanName));
    m_seasonNumber->SetText(Format(Localization::Get("LABEL_SEASON_INDEX"), champion.LeagueIndex));
    m_medalNumber->SetText(ToText(champion.Score));
    m_clubEmblem->Setup(champion.ClubEmblem);
}

void ClubLeagueDetailsPopupScreen::OnOpen()
{
    GamePopup::OnOpen();
    SetupScreen();
    Tweens::CompleteAll(m_dialogPanel);
    Tweens::CompleteAll(m_dimmerPanel);
    Tweens::Scale(m_dialogPanel, 0.2f, 0.4f).From().With(Ease::OutBack);
    Tweens::Fade(m_dimmerPanel, 0, 0.2f).From();
}

void ClubLeagueDetailsPopupScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    SetupScreen();
}

void ClubLeagueDetailsPopupScreen::SetupScreen()
{
    HeaderPanelWidget::Instance()->ForceShowBackButton(false);
    QSDKLocalCache::UpdateData<ClanLeaderboardStateData>(true);
    const int ownLeague = ClubStateData::GetCurrentDivision();
    const int count = gamestate()->Clubs().GetLeagueCount();
    const auto fill = [&](int index, Ref<SceneObject> card) {
        card->GetComponent<ClubLeagueEntry>()->SetData(index, index == ownLeague);
    };
    m_leaguePanel->PopulateCount(count, fill, true);

    OnChampion(true, m_previousReigningChampion);
    if (!m_previousReigningChampion)
        GameNimbusRequests::FetchTopClanLeaderboardRecord({this, &ClubLeagueDetailsPopupScreen::OnChampion});
    StopAllRoutines();
    StartRoutine(ScrollToPage(std::max(count - 1 - ownLeague, 0)));
}

void ClubLeagueDetailsPopupScreen::OnChampion(bool success, const std::optional<TopClanInfo>& champion)
{
    m_hallOfFameContainer->SetActive(success && champion);
    if (!success || !champion)
        return;
    m_previousReigningChampion = champion;
    m_winner->SetData(*champion);
}

Routine ClubLeagueDetailsPopupScreen::ScrollToPage(int page)
{
    co_await NextFrame{};
    m_scrollSnap->ChangePage(0, PageMove::Snap);
    co_await Seconds{1};
    m_scrollSnap->ChangePage(page);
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
    HeaderPanelWidget::Instance()->ForceShowBackButton(false);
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
    screen->StopAllRoutines();
    screen->StartRoutine(screen->Present(leagueChange, newLeagueIndex));
}

Routine ClubLeagueChangeScreen::Present(int leagueChange, int newLeagueIndex)
{
    m_complete = false;
    // Also when another screen cuts it short.
    const Finally end([&] { m_complete = true; });
    const bool isPromoted = leagueChange > 0;
    const std::string terms = Format("TOURNAMENT_LEAGUE_CHANGE_{0}", isPromoted         ? "PROMOTION"
                                                                     : leagueChange < 0 ? "DEMOTION"
                                                                                        : "NOCHANGE");
    const LeagueVisualTuning::Data& league = ClubDisplay::League(newLeagueIndex);
    m_leagueChangeTitle->SetText(Localization::Get(terms + "_TITLE"));
    m_leagueChangeMessage->SetText(Format(Localization::Get(terms + "_MESSAGE"), league.DisplayName()));
    m_leagueWidget->SetData(newLeagueIndex, false);
    m_modeInfoPanel->SetLocalScale({});
    m_tapToContinueText->SetLocalScale({});
    m_presentation->SetSprite(league.spriteAsset);
    m_presentation->StartTweenPresentation(isPromoted);

    co_await Seconds{0.3f};
    auto& sounds = audioEvents()->tournamentLeagueChangeScreen;
    if (isPromoted)
        sounds.promoted.Play();
    else
        (leagueChange < 0 ? sounds.demoted : sounds.nochange).Play();
    co_await Seconds{0.5f};
    if (isPromoted) {
        m_confetti->Play();
        co_await Seconds{1};
    }
    co_await Tweens::Scale(m_modeInfoPanel, 1, 0.3f);
    co_await Tweens::Scale(m_tapToContinueText, 1, 0.3f).With(Ease::OutBack);
}

void ClubLeagueChangeScreen::OnTapped()
{
    if (!m_complete)
        return;
    const std::optional<PennantData> pennant = m_newPennant;
    Close();
    if (pennant)
        ClubPennantInfoScreen::Show(*pennant);
}
