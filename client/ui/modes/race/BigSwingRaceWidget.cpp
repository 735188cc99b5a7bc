/*
 * Picks one of four looks for a race widget: a countdown to a coming race, the player's tier with
 * a countdown to the end, an empty track, or nothing at all. Init makes the choice and runs at
 * most one countdown, stopping the previous one first. The start countdown leads back into Init,
 * while the end countdown shrinks the widget and switches its object off.
 */
#include "client/ui/modes/race/BigSwingRaceWidget.h"

#include "client/common/Localization.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/rules/competition/MetagameFunctions.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/state/LeaderboardStateData.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKLocalCache.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/modes/Tournaments.h"
#include "client/ui/modes/race/BigSwingRacePopupScreen.h"
#include "client/ui/modes/race/TrackWidget.h"
#include "engine/core/RegisterClass.h"
#include "engine/core/Scene.h"
#include "engine/device/Application.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(BigSwingRaceWidget);

using namespace GameServer;
using RaceBoard = MetagameLeaderboardStateData;

void BigSwingRaceWidget::AttemptInit()
{
    // Init may have switched a widget's own object off, so inactive ones are searched too and the
    // test looks at the parent. Each is switched on before Init, which may switch it off again.
    for (const Ref<SceneObject>& root : Scenes::Roots())
        for (const auto& widget : root->GetComponentsInChildren<BigSwingRaceWidget>(Inactive::Include))
            if (widget->Owner()->Parent()->IsActiveInHierarchy()) {
                widget->Owner()->SetActive(true);
                widget->Init(false, false);
            }
}

void BigSwingRaceWidget::Init(bool allowNoDataInit, bool forceUpdate)
{
    if (forceUpdate || Application::IsDevelopment())
        QSDKLocalCache::ForceUpdate<RaceBoard>(true);
    // A countdown left over from an earlier call would go on to change the look that is chosen
    // below.
    m_timeLeftRoutine.Stop();
    // Only this one, for the results may be sliding it in.
    m_shrink.Kill();
    // A shrink that was cut short or ran to its end leaves the scale changed, down to 0, and the
    // widget would stay invisible.
    GetTransform()->SetLocalScale({1, 1, 1});

    const auto state = gamestate();
    const MetagameFunctions race = state->Metagame();
    if (!race.IsMetagameEnabled() || Tutorial::IsActive())
        return Owner()->SetActive(false);

    const auto [comingId, timeUntilStart] = race.GetMetagamePreview();
    const std::string metagameId = race.GetActiveMetagame();
    const bool isRacing = !metagameId.empty() && RaceBoard::IsCurrentLeagueIndexAvailable();
    m_previewContainer->SetActive(!comingId.empty());
    m_widgetContainer->SetActive(comingId.empty());
    m_timerContainer->SetActive(isRacing);
    if (!comingId.empty()) {
        // The preview gives a remaining time but the countdown takes a moment: at 12:00 with 30
        // minutes left, it runs to 12:30.
        m_timeLeftRoutine = StartRoutine(CountToStart(ServerTime::UtcNow() + timeUntilStart));
    } else if (isRacing) {
        ShowTrack(metagameId);
        m_timeLeftRoutine = StartRoutine(CountToEnd(race.GetActiveEndTime()));
    } else if (allowNoDataInit) {
        m_track->SetupNoDataTrack();
    } else {
        Owner()->SetActive(false);
    }
}

void BigSwingRaceWidget::OnTrackButtonPressed()
{
    BigSwingRacePopupScreen::Show();
}

// Ranks count from 1 and places in the list from 0, so the tier is the one that holds the player's entry.
void BigSwingRaceWidget::ShowTrack(const std::string& metagameId) const
{
    const int rank = RaceBoard::GetCurrentLeagueRank();
    const auto tiers = RaceTiers::Divide(RaceBoard::Instance->CurrentSortedTeams(), RaceTiers::Thresholds(metagameId));
    // With ranks 1 to 10 in the first tier and 11 to 25 in the second, rank 12 gives tier 1. A
    // rank found in no tier falls through to the no-data track.
    for (int tier = 0; tier < std::ssize(tiers); ++tier)
        if (std::ranges::count(tiers[tier], rank, &MetagameLeaderboardEntry::rank) > 0)
            return m_track->SetupTrack(tiers[tier], tier, rank, false);
    m_track->SetupNoDataTrack();
}

Routine BigSwingRaceWidget::CountToStart(DateTime start)
{
    co_await Tournaments::CountDown(m_previewTimeText, start, Localization::Get("BIG_SWING_RACE_NOTIFICATION"));
    // Init stops this routine.
    CallLater(0, [this] { Init(false, false); });
}

Routine BigSwingRaceWidget::CountToEnd(DateTime end)
{
    co_await Tournaments::CountDown(m_timerText, end);
    // Kept in a member so that Init can kill the tween while this routine is still waiting for it.
    m_shrink = Tweens::Scale(GetTransform(), 0, 0.15f).With(Ease::OutBack);
    co_await m_shrink;
    Owner()->SetActive(false);
}
