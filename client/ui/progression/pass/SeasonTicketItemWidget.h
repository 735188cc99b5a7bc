#pragma once

#include "client/rules/economy/SeasonPassFunctions.h"
#include "client/ui/framework/currency/CurrencyItems.h"
#include "engine/tween/Tween.h"

class ProgressSlider;

// A gain of season tickets, with the way to the pass's next tier.
class SeasonTicketItemWidget : public CurrencyItem {
public:
    static void MarkFields(Marks<SeasonTicketItemWidget>&);

    // The gain is already in the balance. For an animation the bar starts without it.
    void Setup(GameServer::CurrencyType, int64_t amount, bool willAnimate, bool showTotalProgress);
    // Paused.
    Tween Animate();

private:
    void GoToLevel(int level);
    GameServer::SeasonPassFunctions::IndexProgressData TargetsOf(int level) const;
    void ShowProgress(int64_t tickets);

    Ref<ProgressSlider> m_progressSlider;
    // It shows and hides with its parent.
    Ref<Text> m_sliderNextGoal;

    GameServer::SeasonPassFunctions::IndexProgressData m_targets;
    int64_t m_previousValue = 0;
    int64_t m_currentValue = 0;
    int m_level = 0;
    int m_maxLevel = 0;

    BOOST_DESCRIBE_CLASS(SeasonTicketItemWidget, (CurrencyItem), (), (), (m_progressSlider, m_sliderNextGoal))
};
