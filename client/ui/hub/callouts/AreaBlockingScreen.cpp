#include "client/ui/hub/callouts/AreaBlockingScreen.h"

#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/rules/core/commands/UserCommands.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/RosterScreen.h"
#include "client/ui/collection/lineup/BatSwapPopupScreen.h"
#include "client/ui/crates/slots/OpenMatchWinCratePopupScreen.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/hub/worlds/ModeSelectScreen.h"
#include "client/ui/hub/worlds/WorldSelectScreen.h"
#include "client/ui/progression/leagues/LeaderboardScreen.h"
#include "client/ui/progression/logins/DailyLoginRewardsScreen.h"
#include "client/ui/progression/pass/SeasonPassScreen.h"
#include "client/ui/progression/quests/AchievementsScreen.h"
#include "client/ui/progression/quests/DailyQuestScreen.h"
#include "client/ui/social/clubs/ClubsScreen.h"
#include "client/ui/social/profile/ProfilePictureSelectScreen.h"
#include "client/ui/social/profile/UserStatsScreen.h"
#include "client/ui/store/StoreScreen.h"
#include "engine/base/Finally.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Application.h"

REGISTER_CLASS(AreaBlockingScreen);

namespace {

constexpr float kStartSeconds = 2;
constexpr float kStepSeconds = 0.5f;
constexpr std::string_view kBack = "Back";

constexpr const char* kWalk[] = {
    "HubScreen",
    "RosterScreen",
    "BatSwapPopupScreen",
    "Back",
    "ClubsScreen",
    "LeaderboardScreen",
    "StoreScreen",
    "HubScreen",
    "ModeSelectScreen",
    "WorldSelectScreen",
    "Back",
    "HubScreen",
    "UserStatsScreen",
    "ProfilePictureSelectScreen",
    "Back",
    "AchievementsScreen",
    "Back",
    "HubScreen",
    "SeasonPassScreen",
    "Back",
    "DailyLoginRewardsScreen",
    "Back",
    "DailyQuestScreen",
    "HubScreen",
};

struct Stop {
    std::string_view name;
    // As the player would open it: with its card, its tab or its own checks.
    void (*show)();
    // What the player may touch while it is presented.
    Ref<RectTransform> (*area)() = [] { return Ref<RectTransform>(); };
};

constexpr Stop kStops[] = {
    {"HubScreen", [] { HubScreen::Show(); }},
    {"RosterScreen", [] { RosterScreen::Show(); }, [] { return RosterScreen::GetBlockingArea(1); }},
    {"BatSwapPopupScreen", [] { BatSwapPopupScreen::Show(); }, [] { return BatSwapPopupScreen::GetBlockingArea(0); }},
    {"ClubsScreen", [] { ClubsScreen::Show(); }},
    {"LeaderboardScreen", [] { LeaderboardScreen::Show(); }},
    {"StoreScreen", [] { StoreScreen::AttemptShow(false, StoreScreen::StoreSection::None); }},
    {"ModeSelectScreen", [] { ModeSelectScreen::Show(); }},
    {"WorldSelectScreen", [] { WorldSelectScreen::Show(); }, [] { return WorldSelectScreen::GetBlockingArea(0); }},
    {"UserStatsScreen", [] { UserStatsScreen::Show(); }},
    {"ProfilePictureSelectScreen", [] { ProfilePictureSelectScreen::Show(); }},
    {"AchievementsScreen", [] { AchievementsScreen::Show(); }},
    {"SeasonPassScreen", [] { SeasonPassScreen::Show(); }},
    {"DailyLoginRewardsScreen", [] { DailyLoginRewardsScreen::Show(DailyLoginRewardsScreen::TabScreen::DailyLogin); },
     [] { return DailyLoginRewardsScreen::GetBlockingArea(0); }},
    {"DailyQuestScreen", [] { DailyQuestScreen::Show(); }},
};

const Stop* StopNamed(std::string_view name)
{
    const Stop* const stop = std::ranges::find(kStops, name, &Stop::name);
    return stop == std::end(kStops) ? nullptr : stop;
}

void ShowScreenNamed(std::string_view name)
{
    const Stop* const stop = StopNamed(name);
    if (!stop)
        throw LookupError(Format("Unable to get screen named {0}! Make sure you spelled it correctly!", name));
    stop->show();
}

void Present(const Menu& menu)
{
    const Stop* const stop = StopNamed(menu.ClassName());
    CalloutScreen::ShowHighlight(stop ? stop->area() : nullptr, 0);
}

void RecordProgress(int step)
{
    gamestate()->ExecuteCommand(GameServer::CommandApi::UserCommands::SetBlockingTutorialProgress{.progress = step});
}

} // namespace

AreaBlockingScreen::AreaBlockingScreen()
{
    for (const char* name : kWalk)
        Screens.push_back({name});
}

Routine AreaBlockingScreen::WaitForRegistry()
{
    co_await Until([] { return GameServerManager::IsReady(); });
    // The first matches lead the player themselves.
    Begin(Tutorial::GetMatchCount() > 1 ? gamestate()->User().GetBlockingTutorialProgress() : kNotInWalk);
}

void AreaBlockingScreen::Begin(int step)
{
    // The step comes from the save.
    m_currentStep = step >= 0 && step < std::ssize(Screens) ? step : kNotInWalk;
    Owner()->SetActive(m_currentStep != kNotInWalk);
    if (m_currentStep != kNotInWalk)
        StartRoutine(Initialize());
}

Routine AreaBlockingScreen::Initialize()
{
    co_await RealSeconds{kStartSeconds};
    m_hasInitialized = true;
    Application::SetScreenNeverSleeps(true);
    BatSwapPopupScreen::OnSwapButtonEnabled.Add(this, &AreaBlockingScreen::SwapButtonEnabled);
    BatSwapPopupScreen::OnBatSwapPressed.Add(this, &AreaBlockingScreen::BatSwapPressed);
    OpenMatchWinCratePopupScreen::OnMainButtonPressed.Add(this, &AreaBlockingScreen::RecordNextCheckpoint);
}

void AreaBlockingScreen::OnUpdate()
{
    const Ref<Menu> top = MenuManager::PeekMenuStack();
    if (!m_hasInitialized || m_isAdvancing || !top || top == m_previousMenu)
        return;
    Close();
    if (m_currentStep + 2 >= std::ssize(Screens))
        return End();
    if (const std::optional<int> step = StepOf(*top))
        StartRoutine(AdvanceScreen(*step, top));
    else
        m_previousMenu = nullptr;
}

std::optional<int> AreaBlockingScreen::StepOf(const Menu& top) const
{
    const auto isAt = [&](int step) { return Screens[step].ScreenName == top.ClassName(); };
    if (!m_previousMenu && isAt(m_currentStep))
        return m_currentStep;
    if (!isAt(m_currentStep + 1) && Screens[m_currentStep].ScreenName == kBack)
        return m_currentStep;
    for (int step = m_currentStep + 1; step < std::ssize(Screens); ++step) {
        if (isAt(step))
            return step;
        if (!Screens[step].Skippable)
            break;
    }
    return std::nullopt;
}

Routine AreaBlockingScreen::AdvanceScreen(int screenIndex, Ref<Menu> newMenu)
{
    m_isAdvancing = true;
    const Finally done([&] { m_isAdvancing = false; });
    Present(*newMenu);
    co_await Seconds{kStepSeconds};
    m_previousMenu = newMenu;
    m_currentStep = screenIndex;
    if (screenIndex + 1 >= std::ssize(Screens)) {
        End();
    } else if (const std::string next = Screens[screenIndex + 1].ScreenName; next == kBack) {
        MenuManager::Instance()->CloseMenu(newMenu);
        co_await RealSeconds{kStepSeconds};
        ++m_currentStep;
    } else {
        isVisible = true;
        ShowScreenNamed(next);
    }
}

void AreaBlockingScreen::Close()
{
    isVisible = false;
    CalloutScreen::HideHighlight();
}

void AreaBlockingScreen::End()
{
    RecordProgress(kNotInWalk);
    Begin(kNotInWalk);
}

void AreaBlockingScreen::Skip()
{
    m_previousMenu = nullptr;
    m_currentStep = 0;
}

int AreaBlockingScreen::GetNamedStateIndex(std::string_view state) const
{
    const auto step =
        std::ranges::find_if(Screens, [&](const BlockingScreen& each) { return each.NamedState == state; });
    return step == Screens.end() ? -1 : static_cast<int>(step - Screens.begin());
}

void AreaBlockingScreen::SwapButtonEnabled()
{
    BatSwapPopupScreen::OnSwapButtonEnabled.Remove(this, &AreaBlockingScreen::SwapButtonEnabled);
    if (m_currentStep != kNotInWalk)
        StartRoutine(AdvanceScreen(m_currentStep + 1, BatSwapPopupScreen::Instance()));
}

void AreaBlockingScreen::BatSwapPressed(const std::string&)
{
    if (m_currentStep == kNotInWalk || std::exchange(m_batSwapped, true))
        return;
    StartRoutine(AdvanceScreen(m_currentStep + 1, BatSwapPopupScreen::Instance()));
    RecordNextCheckpoint();
}

void AreaBlockingScreen::RecordNextCheckpoint()
{
    for (int step = m_currentStep; step != kNotInWalk && step < std::ssize(Screens); ++step)
        if (Screens[step].IsCheckpoint)
            return RecordProgress(step);
}
