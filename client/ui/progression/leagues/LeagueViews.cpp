#include "client/ui/progression/leagues/LeagueViews.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/ui/collection/DetailsPopups.h"
#include "engine/base/Finally.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

void LeagueCard::ShowLeague(const LeagueVisualTuning::Data& league, bool showUserBanner, bool leadsHigher)
{
    m_leagueNameText->SetText(league.DisplayName());
    m_leagueIcon->SetSpriteName(league.spriteAsset);
    m_leagueBanner->SetColor(league.bgColor);
    m_youBanner->SetActive(showUserBanner);
    m_directionIcon->SetActive(leadsHigher);
}

void LeagueCard::ShowPerks(bool hasPerks, const std::string& description)
{
    m_hasPerksDisplay->SetActive(hasPerks);
    m_noPerksDisplay->SetActive(!hasPerks);
    m_perkHeaderText->SetText(description);
}

void LeagueDetailsPopup::OnOpen()
{
    GamePopupBase::OnOpen();
    SetupScreen();
    DetailsPopups::AnimateIn(m_dialogPanel, m_dimmerPanel);
}

void LeagueDetailsPopup::OnRefresh()
{
    GamePopupBase::OnRefresh();
    SetupScreen();
}

void LeagueDetailsPopup::ShowLadder(int leagueCount, int userLeagueIndex)
{
    const auto fill = [&](int index, Ref<SceneObject> card) {
        card->GetComponent<LeagueCard>()->SetData(index, index == userLeagueIndex);
    };
    m_leaguePanel->PopulateCount(leagueCount, fill, true);
    StopAllRoutines();
    StartRoutine(ScrollToPage(std::max(leagueCount - 1 - userLeagueIndex, 0)));
}

Routine LeagueDetailsPopup::ScrollToPage(int page)
{
    co_await NextFrame{};
    m_scrollSnap->ChangePage(0, PageMove::Snap);
    co_await Seconds{1};
    m_scrollSnap->ChangePage(page);
}

void LeagueChangeScreen::Present(int leagueChange, int newLeagueIndex, const LeagueVisualTuning::Data& league)
{
    StopAllRoutines();
    StartRoutine(PresentWorld(leagueChange, newLeagueIndex, league));
}

Routine LeagueChangeScreen::PresentWorld(int leagueChange, int newLeagueIndex, LeagueVisualTuning::Data league)
{
    m_complete = false;
    // Also when another screen cuts it short.
    const Finally end([&] { m_complete = true; });
    const bool isPromoted = leagueChange > 0;
    const std::string terms = Format("TOURNAMENT_LEAGUE_CHANGE_{0}", isPromoted         ? "PROMOTION"
                                                                     : leagueChange < 0 ? "DEMOTION"
                                                                                        : "NOCHANGE");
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

void LeagueChangeScreen::OnTapped()
{
    if (m_complete)
        Continue();
}
