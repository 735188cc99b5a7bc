/*
 * Shows how far the trophy count has come between the threshold of the current world and that of
 * the next. SetupWidget reads the game state and remembers the world; the two animations measure
 * against that remembered world and call SetupWidget when they end, so the widget moves on to a
 * new world only then. SetupWidget therefore has to run before either of them.
 */
#include "client/ui/crates/progress/TrophyInfoPanelWidget.h"

#include "client/common/Localization.h"
#include "client/rules/economy/TrophyFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/layout/RectTransformExtension.h"
#include "client/ui/framework/widgets/ProgressBar.h"
#include "client/ui/hub/worlds/WorldUnlockedScreen.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(TrophyInfoPanelWidget);

void TrophyInfoPanelWidget::SetupWidget()
{
    const GameServer::TrophyFunctions trophies = gamestate()->Trophies();
    m_currentWorld = trophies.GetCurrentWorldIndex();
    SetProgress(trophies.GetTrophyCount(), trophies.GetWorldUnlockThreshold(m_currentWorld + 1),
                trophies.GetWorldUnlockThreshold(m_currentWorld));
}

void TrophyInfoPanelWidget::SetProgress(int64_t count, int64_t required, int64_t previous)
{
    // With 130 trophies between 100 and 200, the text names 70 to go and the bar stands at 30 of
    // 100 with an offset of 100.
    const bool isLast = required == previous;
    m_descriptionText->SetText(isLast ? Localization::Get("WORLD_UNLOCK_PROGRESS_COMPLETE")
                                      : Format(Localization::Get("WORLD_UNLOCK_PROGRESS_MESSAGE"), required - count));
    // In the last world the range would be zero, so the bar counts from nothing: with both
    // thresholds at 500, a count of 620 is given as 620 of 500.
    if (isLast)
        previous = 0;
    m_progressBar->SetOffset(previous);
    m_progressBar->SetProgress(count - previous, required - previous);
}

// Uses the remembered world, not the one the game state now reports, and starts the last world
// from zero just as SetProgress does.
TrophyInfoPanelWidget::Stretch TrophyInfoPanelWidget::CurrentStretch() const
{
    const GameServer::TrophyFunctions trophies = gamestate()->Trophies();
    const int64_t previous = trophies.GetWorldUnlockThreshold(m_currentWorld);
    const int64_t next = trophies.GetWorldUnlockThreshold(m_currentWorld + 1);
    return {previous == next ? 0 : previous, next, previous == next};
}

Sequence TrophyInfoPanelWidget::AnimateTrophies(Vector3 startPosition, int64_t newCount, int64_t oldCount)
{
    const Stretch stretch = CurrentStretch();
    // Each icon stands for one trophy. The running count is shared, so copies of the callback go
    // on from the same number: from 130 to 133 above a threshold of 100, the bar gets 31, 32 and
    // 33.
    const auto arrive = [this, stretch, running = std::make_shared<int64_t>(oldCount - stretch.previous)] {
        m_progressBar->SetProgress(++*running, stretch.next - stretch.previous);
    };
    const auto end = [this] {
        Tweens::PunchScale(m_currencyImage->GetTransform(), 0.2f, 0.3f);
        // Reads the true count again, which replaces whatever the icons counted up to.
        SetupWidget();
    };
    return RectTransformExtension::TweenExplodeAndSeek(m_currencyImage->GetTransform(),
                                                       {.startPosition = startPosition,
                                                        .count = newCount - oldCount,
                                                        .seekTime = 0.4f,
                                                        .onItemReachedTarget = {this, arrive},
                                                        .onAnimationComplete = {this, end}});
}

void TrophyInfoPanelWidget::UpdateProgress(int newWorld, int64_t newCount)
{
    const Stretch stretch = CurrentStretch();
    // Capped so that the bar stops at full: 215 trophies between 100 and 200 give 100 of 100. The
    // last world has no next threshold to stop at.
    const int64_t count = stretch.isLast ? newCount : std::min(newCount, stretch.next);
    const auto onFull = [this, newWorld] {
        // Passed along for every count, full or not, so it compares the worlds itself. That has to
        // happen before SetupWidget overwrites the remembered one.
        if (newWorld != m_currentWorld)
            WorldUnlockedScreen::Show(newWorld);
        SetupWidget();
    };
    m_progressBar->AnimateProgress(count - stretch.previous, stretch.next - stretch.previous, 3, {this, onFull});
}
