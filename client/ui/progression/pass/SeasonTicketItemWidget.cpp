/*
 * Shows a ticket gain as a currency item with a bar towards the next pass tier. Setup reads the
 * balance, which already holds the gain, and works out the value and level to start from. Animate
 * then counts from there up to the balance, changing level on the way, so Setup has to run first.
 * Both draw through ShowProgress.
 */
#include "client/ui/progression/pass/SeasonTicketItemWidget.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/widgets/ProgressBar.h"
#include "engine/base/Rounding.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(SeasonTicketItemWidget);

void SeasonTicketItemWidget::MarkFields(Marks<SeasonTicketItemWidget>& marks)
{
    // The label may be left unset, hence the tests before each use of it. The slider has no such
    // mark and is used untested.
    marks[&SeasonTicketItemWidget::m_sliderNextGoal].EmptyByDefault();
}

void SeasonTicketItemWidget::Setup(GameServer::CurrencyType currency, int64_t amount, bool willAnimate,
                                   bool showTotalProgress)
{
    const std::string key(EnumName(currency));
    Show(key, Format("+{0}", amount), true);
    ShowTunedName(key);

    const auto progress =
        gamestate()->SeasonPass().GetProgress().value_or(GameServer::SeasonPassFunctions::ProgressData());
    m_targets = progress;
    m_level = progress.CurrentLevel;
    m_maxLevel = static_cast<int>(progress.FreeRewards.size());
    m_currentValue = progress.Current;
    // A balance of 120 with a gain of 30 starts at 90. A gain larger than the balance starts at 0
    // instead of below it.
    m_previousValue = willAnimate ? std::max<int64_t>(m_currentValue - amount, 0) : m_currentValue;
    // The level read above fits the full balance, so it is lowered until its lower bound no longer
    // exceeds the starting value, stopping at level 1.
    while (m_previousValue < m_targets.PrevTarget && m_level > 1)
        GoToLevel(m_level - 1);
    ShowProgress(m_previousValue);
    if (m_sliderNextGoal)
        m_sliderNextGoal->Owner()->Parent()->SetActive(showTotalProgress);
}

Tween SeasonTicketItemWidget::Animate()
{
    const auto step = [this](float value) {
        const auto tickets = RoundTowardZero<int64_t>(value);
        // A single step may pass several tiers; each one moves the bounds on and plays the unlock
        // sound.
        while (tickets >= m_targets.NextTarget && m_level < m_maxLevel) {
            GoToLevel(m_level + 1);
            Tuning::menuAudio()->presentation.UnlockSeasonPassTier.Play();
        }
        ShowProgress(tickets);
    };
    return Tweens::Number(m_previousValue, m_currentValue, 0.5f, {this, step}).With(Ease::InSine).Pause();
}

void SeasonTicketItemWidget::GoToLevel(int level)
{
    m_level = level;
    m_targets = TargetsOf(level);
}

GameServer::SeasonPassFunctions::IndexProgressData SeasonTicketItemWidget::TargetsOf(int level) const
{
    // A level without requirements falls back on the current bounds, so callers always get a pair
    // to draw with.
    return gamestate()->SeasonPass().GetProgressRequirementsForIndex(level).value_or(m_targets);
}

void SeasonTicketItemWidget::ShowProgress(int64_t tickets)
{
    // A gain that ends with a tier leaves its bar full: the next one's is empty, as if nothing had come.
    const bool endsWithTier = tickets == m_currentValue && tickets == m_targets.PrevTarget && m_level > 1;
    // With a balance of 150 and current bounds 150 to 200, the bounds of the level below are used,
    // say 100 to 150, and the bar shows 50 of 50.
    const auto [start, end] = endsWithTier ? TargetsOf(m_level - 1) : m_targets;
    // There is no way on from the last tier, and none outside a season.
    m_progressSlider->Owner()->SetActive(end > start);
    m_progressSlider->SetProgress(tickets - start, int64_t{end - start});
    if (m_sliderNextGoal)
        m_sliderNextGoal->SetText(Format("{0}", std::min(m_level + 1, m_maxLevel)));
}
