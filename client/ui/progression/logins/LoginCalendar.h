#pragma once

#include "client/rules/economy/LoginRewardData.h"
#include "client/session/GameServerManager.h"
#include "engine/math/Color.h"

class ItemPanel;
class PrizeDisplay;

namespace engine {
class Graphic;
class RectTransform;
class ScrollView;
class Text;
} // namespace engine

// One day of either calendar: the template LoginDay.
class LoginReward7DayButton : public Component {
public:
    static constexpr bool kNeedsRect = true;

    enum class BackgroundColor { Default, Blue, Orange };

    // Without `onPressed` it only shows the day.
    void Setup(const GameServer::LoginRewardData&, BackgroundColor, const Callback<>& onPressed);
    void OnPressed();

    static void MarkFields(Marks<LoginReward7DayButton>&);

private:
    Ref<SceneObject> m_ClaimedOverlay, m_ClaimEnabled, m_TapToOpen;
    Ref<Text> m_dayText;
    // The first prize, or all of them.
    Ref<PrizeDisplay> m_prizeDisplay;
    Ref<ItemPanel> m_prizes;
    Ref<Graphic> m_background;
    Color m_backgroundDefault, m_backgroundBlue, m_backgroundOrange;

    Callback<> m_onPressed;

    BOOST_DESCRIBE_CLASS(LoginReward7DayButton, (Component), (OnPressed), (),
                         (m_ClaimedOverlay, m_ClaimEnabled, m_TapToOpen, m_dayText, m_prizeDisplay, m_prizes,
                          m_background, m_backgroundDefault, m_backgroundBlue, m_backgroundOrange))
};

// A calendar's days, under a header that looks forward to a prize. Its template has the same name.
class LoginCalendar : public Component {
public:
    static constexpr bool kNeedsRect = true;

    using Days = std::vector<GameServer::LoginRewardData>;

    // A new player's week, or the calendar that follows it and comes round again.
    enum class Kind { NewPlayer, Daily };

    // The week while it lasts.
    static Kind Current();
    static Days DaysOf(Kind);
    // The first that is still to come, or else the last. There must be one.
    static const GameServer::LoginRewardData& NextDay(const Days&);
    static bool CanClaim(const GameServer::LoginRewardData& day) { return day.IsAvailable && !day.Claimed; }

    // False for a calendar that has no days. With `daysClaim`, a tap on today claims it.
    bool Setup(Kind, bool daysClaim);
    void ScrollToClaimable();
    void ClaimToday();

private:
    void ShowWeekHeader(const Days&);
    void ShowDailyHeader(const Days&);

    Ref<ItemPanel> m_dayItemPanel;
    Ref<LoginReward7DayButton> m_finalDayReward;
    Ref<PrizeDisplay> m_headerPrize;
    Ref<Text> m_headerText;
    Ref<Graphic> m_header;
    Color m_newPlayerColor, m_dailyLoginColor;
    Ref<ScrollView> m_scrollRect;
    Ref<RectTransform> m_content;

    Kind m_kind = Kind::NewPlayer;
    // Of the day that can be claimed.
    Ref<RectTransform> m_targetPanel;
    int m_targetDayIndex = 0;

    BOOST_DESCRIBE_CLASS(LoginCalendar, (Component), (), (),
                         (m_dayItemPanel, m_finalDayReward, m_headerPrize, m_headerText, m_header, m_newPlayerColor,
                          m_dailyLoginColor, m_scrollRect, m_content))
};
