#include "client/ui/progression/logins/LoginCalendar.h"

#include "client/common/CommonUtils.h"
#include "client/common/Localization.h"
#include "client/rules/core/commands/LoginRewardsCommands.h"
#include "client/rules/economy/LoginRewardsFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/lineup/BatWidgets.h"
#include "client/ui/crates/progress/PrizeDisplay.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/visuals/ItemVisuals.h"
#include "engine/controls/Button.h"
#include "engine/controls/ScrollView.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/ui/Layout.h"

#include <algorithm>

REGISTER_CLASS(LoginReward7DayButton);
REGISTER_CLASS(LoginCalendar);

using namespace GameServer;

namespace {

struct RewardName {
    std::string term;
    bool isPlural = false;
};

// The first that a day has names it.
const std::pair<std::string_view, RewardName> kCurrencyNames[] = {
    {"Regular", {"CARD_COINS", true}},
    {"Premium", {"CARD_GEMS", true}},
    {"SeasonTicket", {"CARDPACK_NAME_TICKETS_PACK"}},
    {"Energy", {"ENERGY_LABEL"}},
    {"GenericToken", {"BASIC_TOKEN_CURRENCY", true}},
};

RewardName NameOf(const LoginRewardData::LoginRewards& rewards)
{
    if (!rewards.CrateKey.empty()) {
        const auto* visual = Tuning::crateVisual()->OfCrate(rewards.CrateKey);
        return {visual ? visual->NameLoc : ""};
    }
    for (const auto& [currency, name] : kCurrencyNames)
        if (rewards.Currency.Find(currency))
            return name;
    if (!rewards.Currency.empty() || rewards.BatRewards.empty())
        return {};
    const auto& [bat, count] = *rewards.BatRewards.begin();
    return {BatDisplay::VisualOf(bat).titleLoc, count > 1};
}

} // namespace

void LoginReward7DayButton::MarkFields(Marks<LoginReward7DayButton>& marks)
{
    marks[&LoginReward7DayButton::m_prizeDisplay].EmptyByDefault();
    marks[&LoginReward7DayButton::m_prizes].EmptyByDefault();
}

void LoginReward7DayButton::Setup(const LoginRewardData& day, BackgroundColor color, const Callback<>& onPressed)
{
    m_onPressed = onPressed;
    const bool takesTaps = LoginCalendar::CanClaim(day) && onPressed;
    GetComponent<Button>()->SetInteractable(takesTaps);
    m_TapToOpen->SetActive(takesTaps);
    m_ClaimEnabled->SetActive(LoginCalendar::CanClaim(day));
    m_ClaimedOverlay->SetActive(day.Claimed);
    m_dayText->SetText(Format(Localization::Get("DAY_FORMAT"), day.DayIndex + 1));
    const Color colors[] = {m_backgroundDefault, m_backgroundBlue, m_backgroundOrange};
    m_background->SetColor(colors[static_cast<int>(color)]);

    if (m_prizeDisplay)
        m_prizeDisplay->Setup(day.Rewards, gamestate());
    if (m_prizes)
        m_prizes->Populate(PrizeDisplay::GetMultiplePrizes(day.Rewards, gamestate()),
                           [](const PrizeDisplay::Prize& prize, Ref<SceneObject> item) {
                               item->GetComponent<PrizeDisplay>()->Setup(prize, gamestate());
                           });
}

void LoginReward7DayButton::OnPressed()
{
    // A copy, since the claim sets this day up again.
    const Callback<> onPressed = m_onPressed;
    onPressed();
}

LoginCalendar::Kind LoginCalendar::Current()
{
    return DaysOf(Kind::NewPlayer).empty() ? Kind::Daily : Kind::NewPlayer;
}

LoginCalendar::Days LoginCalendar::DaysOf(Kind kind)
{
    const LoginRewardsFunctions logins = gamestate()->LoginRewards();
    return kind == Kind::NewPlayer ? logins.GetFirstTimeLoginRewards() : logins.GetDailyLoginRewards();
}

const LoginRewardData& LoginCalendar::NextDay(const Days& days)
{
    const auto next = std::ranges::find_if(days, [](const auto& day) { return !day.IsAvailable && !day.Claimed; });
    return next == days.end() ? days.back() : *next;
}

bool LoginCalendar::Setup(Kind kind, bool daysClaim)
{
    using enum LoginReward7DayButton::BackgroundColor;
    const Days days = DaysOf(kind);
    m_kind = kind;
    m_targetPanel = nullptr;
    if (days.empty())
        return false;

    const bool isWeek = kind == Kind::NewPlayer;
    const Callback<> onPressed = daysClaim ? Callback<>(this, &LoginCalendar::ClaimToday) : Callback<>();
    const auto show = [&](LoginReward7DayButton& button, const LoginRewardData& day, auto color) {
        button.Setup(day, color, onPressed);
        if (CanClaim(day)) {
            m_targetPanel = button.GetRectTransform();
            m_targetDayIndex = day.DayIndex;
        }
    };
    m_dayItemPanel->PopulateCount(static_cast<int>(days.size()) - isWeek, [&](int index, Ref<SceneObject> item) {
        show(*item->GetComponent<LoginReward7DayButton>(), days[index],
             !isWeek          ? Default
             : index % 2 == 0 ? Blue
                              : Orange);
    });
    m_finalDayReward->Owner()->SetActive(isWeek);
    if (isWeek) {
        show(*m_finalDayReward, days.back(), Default);
        ShowWeekHeader(days);
    } else {
        ShowDailyHeader(days);
    }
    m_header->SetColor(isWeek ? m_newPlayerColor : m_dailyLoginColor);
    return true;
}

void LoginCalendar::ShowWeekHeader(const Days& days)
{
    const LoginRewardData& day = NextDay(days);
    m_headerText->SetText(Localization::Get(
        day.DisplayText.empty() ? Format("DAILY_REWARDS_7_DAY_HEADER_{0}", day.DayIndex + 1) : day.DisplayText));
    m_headerPrize->Setup(day.Rewards, gamestate());
}

void LoginCalendar::ShowDailyHeader(const Days& days)
{
    const int highlight = gamestate()->LoginRewards().GetDailyLoginHighlightRewardIndex();
    const int today = gamestate()->LoginRewards().GetDailyLoginDayIndex();
    const int daysToGo = highlight - today + !days.at(std::min<size_t>(today, days.size() - 1)).IsAvailable;
    const LoginRewardData::LoginRewards& rewards = days.at(highlight).Rewards;
    const RewardName name = NameOf(rewards);
    const char* term = daysToGo == 0   ? "DAILY_REWARDS_DAILY_LOGIN_HEADER_TODAY"
                       : name.isPlural ? "DAILY_REWARDS_DAILY_LOGIN_HEADER_PLURAL"
                                       : "DAILY_REWARDS_DAILY_LOGIN_HEADER_SINGULAR";
    m_headerText->SetText(
        Format(Localization::Get(term), daysToGo, name.term.empty() ? "" : Localization::Get(name.term)));
    m_headerPrize->Setup(rewards, gamestate());
}

void LoginCalendar::ScrollToClaimable()
{
    if (!m_targetPanel)
        return;
    Layout::RebuildNow(m_content);
    const Vector2 centred =
        CommonUtils::GetCenteredNormalizedPosition(m_targetPanel, m_content, m_scrollRect->Viewport(), m_scrollRect);
    m_scrollRect->SetNormalizedPosition(Axis::Vertical, centred.y);
}

void LoginCalendar::ClaimToday()
{
    using namespace CommandApi::LoginRewardsCommands;
    if (!std::exchange(m_targetPanel, nullptr))
        return;
    const bool isWeek = m_kind == Kind::NewPlayer;
    const std::string id = isWeek ? gamestate()->ExecuteCommand(GrantFirstTimeActiveDailyReward{})
                                  : gamestate()->ExecuteCommand(GrantActiveDailyReward{});
    StartRoutine(GameServerManager::ClaimReward(id, gamestate(), isWeek ? "newbie_7d_event" : "regular_login_event",
                                                Format(isWeek ? "{0}" : "daily_{0}", m_targetDayIndex)));
}
