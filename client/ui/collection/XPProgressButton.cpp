#include "client/ui/collection/XPProgressButton.h"

#include "client/common/Localization.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/PendingRewardsFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/TeamLevelScreen.h"
#include "client/ui/framework/widgets/PipWidget.h"
#include "client/ui/framework/widgets/ProgressBar.h"
#include "engine/base/Format.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(XPProgressButton);

using namespace GameServer;

XPBar::Values XPBar::Values::Of(const GameState& gamestate)
{
    const CardFunctions cards = gamestate->Cards();
    const int level = cards.GetTeamLevel();
    const int target = cards.GetTeamProgress_NextLevelTargetXP();
    return {.target = target == 0 && level == 0 ? cards.GetTeamXPRequirementForLevel(1) : target,
            .xp = cards.GetCurrentTeamXP(),
            .level = level,
            .previous = cards.GetTeamXPRequirementForLevel(level)};
}

void XPBar::MarkFields(Marks<XPBar>& marks)
{
    marks[&XPBar::levelUpHighlight].EmptyByDefault();
}

void XPBar::OnWake()
{
    m_textStartingPos = xpGainedText->GetRectTransform()->AnchoredPosition();
    xpGainedText->Owner()->SetActive(false);
}

void XPBar::Show(const Values& values)
{
    const int64_t span = values.target - values.previous;
    xpProgressBar->ClearAnimations();
    xpProgressBar->SetOffset(values.previous);
    if (span >= 1) {
        xpProgressBar->SetProgress(values.xp - values.previous, span);
    } else {
        // The last level: no XP can come on top of what it took.
        xpProgressBar->SetProgress(1, 1);
        xpProgressBar->SetProgressText("");
    }
    levelText->SetText(ToText(values.level));
    xpGainedText->Owner()->SetActive(false);
    if (levelUpHighlight)
        levelUpHighlight->SetReadyForUpgrade(false);
}

void XPBar::AnimateGain(const Values& before, int xpAdded, Ref<Transform> source, const Style& style)
{
    xpGainedText->SetText(Format(style.gainFormat, xpAdded));
    FloatGainText(source, style.seconds);

    // At the last level the bar is full, and stays so.
    const int64_t span = before.target - before.previous;
    if (span < 1)
        return;
    const int64_t value = std::min(before.xp + xpAdded - before.previous, span);
    xpProgressBar->SetOffset(before.previous);
    xpProgressBar->AnimateProgress(value, span, style.fullBarSeconds,
                                   {this, [this, level = before.level + 1] { ShowLevelUp(level); }});
}

void XPBar::FloatGainText(Ref<Transform> source, float seconds)
{
    const Ref<RectTransform> rect = xpGainedText->GetRectTransform();
    Tweens::KillAllOnObject(xpGainedText->Owner());
    xpGainedText->Owner()->SetActive(true);
    xpGainedText->SetAlpha(source ? 1 : 0);
    if (source) {
        rect->SetPosition(source->Position());
        Tweens::Move(rect, xpProgressBar->GetTransform()->Position(), seconds);
        Tweens::Fade(xpGainedText, 0, 0.3f * seconds).Delay(seconds / 2);
    } else {
        rect->SetAnchoredPosition(m_textStartingPos - Vector2{0, 40});
        Tweens::MoveAnchored(rect, m_textStartingPos, seconds);
        Tweens::Fade(xpGainedText, 1, seconds);
    }
}

void XPBar::ShowLevelUp(int level)
{
    xpProgressBar->SetProgressText(Localization::Get("TEAM_LEVELED_UP_TEXT"));
    levelText->SetText(ToText(level));
    if (levelUpHighlight)
        levelUpHighlight->SetReadyForUpgrade(true);
}

void XPProgressButton::MarkFields(Marks<XPProgressButton>& marks)
{
    marks[&XPProgressButton::viewScreenPip].EmptyByDefault();
}

void XPProgressButton::OnEnable()
{
    SubscribeToBalanceChange();
    m_isSubscribed = true;
    UpdatePip();
}

void XPProgressButton::OnDisable()
{
    UnsubscribeToBalanceChange();
    m_isSubscribed = false;
}

void XPProgressButton::SubscribeToBalanceChange()
{
    if (!m_isSubscribed)
        CurrencyFunctions::onCurrencyBalanceChanged.Add(this, &XPProgressButton::OnCurrencyBalanceChanged);
}

void XPProgressButton::UnsubscribeToBalanceChange()
{
    if (m_isSubscribed)
        CurrencyFunctions::onCurrencyBalanceChanged.Remove(this, &XPProgressButton::OnCurrencyBalanceChanged);
}

void XPProgressButton::OnCurrencyBalanceChanged(const std::string& changeId, Balance, Balance, Balance change)
{
    if (m_gamestate && changeId == m_gamestate->Currency().CurrencyChangeId && change.Contains("XP"))
        UpdateXPDisplay();
}

void XPProgressButton::UpdateXPDisplay()
{
    m_gamestate = gamestate();
    Show(Values::Of(m_gamestate));
    UpdatePip();
}

void XPProgressButton::UpdatePip()
{
    if (viewScreenPip)
        viewScreenPip->Setup(m_gamestate ? m_gamestate->PendingRewards().GetPendingRewardsCount(PendingReward::Type::XP)
                                         : 0);
}

void XPProgressButton::OnClick()
{
    TeamLevelScreen::Show();
}

void XPProgressButton::DoXPAddedAnimation(const GameState& gamestate, int xpAdded, Ref<Transform> animateFromPos)
{
    DoXPAddedAnimation(Values::Of(gamestate), xpAdded, animateFromPos);
}

void XPProgressButton::DoXPAddedAnimation(const Values& before, int xpAdded, Ref<Transform> animateFromPos)
{
    AnimateGain(before, xpAdded, animateFromPos,
                {.gainFormat = "<sprite name=CurrencyXP> +{0}", .seconds = 2, .fullBarSeconds = 3});
}
