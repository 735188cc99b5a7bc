#pragma once

#include "client/ui/framework/MiniDisplayBase.h"

class PipWidget;
class PrizeDisplay;

namespace engine {
class Text;
}

// The hub's thumbnails of goals and calendars. One that has something to claim keeps the others away.
class RewardThumbnail : public MiniDisplayBase {
protected:
    void ShowClaimable(int64_t count);

private:
    Ref<SceneObject> m_claimState;
    Ref<PipWidget> m_badge;

    BOOST_DESCRIBE_CLASS(RewardThumbnail, (MiniDisplayBase), (), (), (m_claimState, m_badge))
};

class DailyLoginRewardsThumbnailMiniDisplay : public RewardThumbnail {
public:
    bool UpdateVisuals(const GameState&, const std::string& offerId, DateTime utcNow) override;
    void OnPressed();

private:
    BOOST_DESCRIBE_CLASS(DailyLoginRewardsThumbnailMiniDisplay, (RewardThumbnail), (OnPressed), (), ())
};

// With the prize of the next day to come.
class SevenDayLoginRewardsThumbnailMiniDisplay : public RewardThumbnail {
public:
    bool UpdateVisuals(const GameState&, const std::string& offerId, DateTime utcNow) override;
    void OnPressed();

private:
    Ref<Text> m_progressText;
    Ref<PrizeDisplay> m_prizeDisplay;

    BOOST_DESCRIBE_CLASS(SevenDayLoginRewardsThumbnailMiniDisplay, (RewardThumbnail), (OnPressed), (),
                         (m_progressText, m_prizeDisplay))
};

// With a goal to claim, or else the next one to reach.
class DayOneGoalsThumbnailMiniDisplay : public RewardThumbnail {
public:
    bool UpdateVisuals(const GameState&, const std::string& offerId, DateTime utcNow) override;
    void OnPressed();

private:
    Ref<Text> m_displayText, m_progressText;
    Ref<PrizeDisplay> m_prizeDisplay;

    BOOST_DESCRIBE_CLASS(DayOneGoalsThumbnailMiniDisplay, (RewardThumbnail), (OnPressed), (),
                         (m_displayText, m_progressText, m_prizeDisplay))
};
