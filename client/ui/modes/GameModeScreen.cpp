#include "client/ui/modes/GameModeScreen.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/match/engine/PreMatchData.h"
#include "client/rules/competition/GameModeFunctions.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/CalloutStateCommands.h"
#include "client/rules/core/commands/EventCommands.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/EventRewardsFunction.h"
#include "client/session/GameManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/NetworkConnectionManager.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/currency/CurrencyText.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/framework/widgets/TabSystem.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/hub/worlds/ModeSelectScreen.h"
#include "client/ui/modes/GameModeTuning.h"
#include "client/ui/modes/Tournaments.h"
#include "client/ui/modes/gamemode/GameModeBatSelectScreen.h"
#include "client/ui/modes/gamemode/GameModeInfoPopupScreen.h"
#include "client/ui/modes/gamemode/GameModeRewards.h"
#include "client/ui/modes/gamemode/GameModeStartScreen.h"
#include "client/ui/modes/gamemode/GameModeTicket.h"
#include "client/ui/store/StoreScreen.h"
#include "engine/base/Format.h"
#include "engine/base/Lists.h"
#include "engine/core/RectTransform.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(GameModeScreen);

using namespace GameServer;

namespace {

constexpr int kRewardsTab = 0;
constexpr int kLeaderboardTab = 1;

GameModeFunctions Modes()
{
    return gamestate()->GameModes();
}

bool IsOnline()
{
    return NetworkConnectionManager::Instance()->IsOnline(false);
}

void LeaveForModeSelect()
{
    ModeSelectScreen::Show();
    if (!IsOnline())
        NetworkConnectionManager::ShowNetworkErrorDialog();
    else if (Modes().GetActiveGameMode().Key.empty())
        Tournaments::ShowTimeUp();
}

// The mascot says one thing, and after a tap points at the target with a second.
void LeadTo(Ref<RectTransform> target, const std::string& key, const Callback<>& onTapped)
{
    constexpr auto kCorner = CalloutItemOrientation::MASCOT_BOTTOM_LEFT;
    CalloutScreen::ShowMascot(kCorner, key, 0, true);
    CalloutScreen::ShowHighlight({}, 0, CalloutScreen::kTapToDismiss);
    CalloutScreen::ShowTapToContinue(true, true);
    CalloutScreen::Instance()->OnCalloutTapped = [=] {
        onTapped();
        CalloutScreen::ShowMascot(kCorner, key + "2", 0, false);
        CalloutScreen::ShowHighlight(target, 0);
        CalloutScreen::ShowTapToContinue(false, false);
    };
}

} // namespace

void GameModeScreen::Show(GameModeScreenTab startTab)
{
    if (Modes().GetActiveGameMode().Key.empty() || !IsOnline())
        return LeaveForModeSelect();
    (s_InstanceExists() ? Instance() : GetInstance())->m_startTab = startTab;
    Open();
}

Ref<GameModeData> GameModeScreen::InitializePreMatchData()
{
    const ActiveGameMode active = Modes().GetActiveGameMode();
    if (active.Key.empty())
        return {};
    const Ref<GameModeData> mode = Tuning::gameModes()->GetEventData(active.Key);
    mode->gameModeTuningKey = active.Key;
    mode->gameModeId = active.Id;
    mode->gameModeEndTime = active.EndTime;
    mode->highScore = Modes().GetHighScore();

    const BatFunctions bats = gamestate()->Bats();
    PreMatchData& record = GameManager::PreMatch().EnterEvent(bats.GetActiveBat());
    record.gameModeData = mode;
    record.startingMatchPhase = GameType() == GameModeType::HomerunBlast ? MatchPhases::HOMERUN_DERBY_MATCH_SETUP
                                                                         : MatchPhases::PENNANT_RACE_MATCH_SETUP;
    record.fieldScene = mode->fieldScene;
    record.players[1].equippedBat = bats.GetDefaultBat(true);
    for (MatchPlayer& side : record.players) {
        side.pitcher = mode->pitcherId;
        side.pitcherLevel = 1;
    }
    return mode;
}

std::string GameModeScreen::gameModeTuningKey()
{
    if (const std::string running = Modes().GetActiveGameMode().Key; !running.empty())
        return running;
    const Ref<GameModeScreen> screen = Instance();
    return screen && screen->m_gameMode ? screen->m_activeGameMode.Key : Modes().GetFirstGameModeInScheduleOrder();
}

Ref<GameModeData> GameModeScreen::GameMode()
{
    return Tuning::gameModes()->GetEventData(gameModeTuningKey());
}

GameModeScreen::GameModeType GameModeScreen::GameType()
{
    const bool isDerby = Tuning::gameModes()->GetGameVariation(gameModeTuningKey()) == GameModeVariation::HOMERUN_DERBY;
    return isDerby ? GameModeType::HomerunBlast : GameModeType::PennantRace;
}

int GameModeScreen::EventCurrentDay()
{
    const auto hasPassed = [now = ServerTime::UtcNow()](DateTime reset) { return now >= reset; };
    return static_cast<int>(std::ranges::count_if(Modes().GetActiveGameMode().ResetTimes, hasPassed));
}

void GameModeScreen::SetShowingInfoPopup(bool isShowing)
{
    if (const Ref<GameModeScreen> screen = Instance())
        screen->ShowingInfoPopup = isShowing;
}

void GameModeScreen::OnFirstOpen()
{
    GameMenu::OnFirstOpen();
    m_tabSystem->onTabSwitched.Add(this, &GameModeScreen::OnTabSwitched);
    for (const Ref<GameModeRewardContainer>& container : m_rewardContainers)
        container->OnClickDelegate = {this, [this] { m_inCardPackDialog = true; }};
}

void GameModeScreen::OnOpen()
{
    GameMenu::OnOpen();
    m_inCardPackDialog = m_startedMatch = false;
    if (!TakeActiveMode())
        return;
    audioEvents()->CheckAndStartMenuMusic();
    PopulateIntro(false);
    SelectTab(TabToStartOn());
    CheckCallouts();
}

void GameModeScreen::OnRefresh()
{
    GameMenu::OnRefresh();
    if (std::exchange(m_inCardPackDialog, false) || !TakeActiveMode())
        return;
    PopulateIntro(true);
    SelectTab(m_currentTab);
    CheckCallouts();
}

void GameModeScreen::OnClose()
{
    GameMenu::OnClose();
    CalloutScreen::Hide();
    m_inCardPackDialog = false;
    // The leaderboard builds itself as it appears, which must wait until the screen knows its mode again.
    m_tabSystem->SetTab(kRewardsTab);
    if (!m_startedMatch && !ShowingInfoPopup)
        GameManager::PreMatch().Reset();
}

void GameModeScreen::OnUpdateOnTop()
{
    if (ServerTime::UtcNow() >= m_leaveTime)
        LeaveForModeSelect();
}

bool GameModeScreen::TakeActiveMode()
{
    const Ref<GameModeData> mode = InitializePreMatchData();
    if (!mode || !IsOnline()) {
        m_leaveTime = DateTime::Min();
        return false;
    }
    m_gameMode = mode;
    m_activeGameMode = Modes().GetActiveGameMode();
    ShowMode();
    return true;
}

void GameModeScreen::ShowMode()
{
    const std::string& key = m_activeGameMode.Key;
    const GameModeTuning::SerializedGameModeTuningItem& tuning = Tuning::gameModes()->ById.At(key);
    m_background->SetSprite(tuning.backgroundSprite);
    m_headerBackground->SetColor(tuning.panelColor);
    m_footerBackground->SetColor(tuning.panelColor);
    m_titleText->SetText(Localization::Get(tuning.name));
    m_eventIcon->SetSpriteName(Tuning::gameModes()->GetGameModeIconName(key));
    m_tabSystem->Owner()->SetActive(Modes().GetIsLeaderboardEnabled(key));
    m_leaderboardLabel->SetActive(m_gameMode->highScore > m_gameMode->GetMaxScore());

    const std::string pack = gamestate()->EventRewards().GetEventCardPack();
    m_cardPackIcon->SetSpriteName(Localization::Get(VisualOfReward(pack).spriteAssetLoc));
}

GameModeScreen::GameModeScreenTab GameModeScreen::TabToStartOn() const
{
    if (m_startTab != GameModeScreenTab::None)
        return m_startTab;
    const std::string& id = m_activeGameMode.Id;
    const bool isAboutRewards = Modes().HasRewardsLeft(id) || CalloutManager::PennantRaceRewardsFTUE(id);
    return isAboutRewards ? GameModeScreenTab::Rewards : GameModeScreenTab::Leaderboard;
}

void GameModeScreen::SelectTab(GameModeScreenTab tab)
{
    const bool isBoard = tab == GameModeScreenTab::Leaderboard && Modes().GetIsLeaderboardEnabled(m_activeGameMode.Key);
    const int index = isBoard ? kLeaderboardTab : kRewardsTab;
    OnTabSwitched(index, m_tabSystem->CurrentTabIndex());
    m_tabSystem->SetTab(index);
}

void GameModeScreen::OnTabSwitched(int tabIndex, int)
{
    m_currentTab = tabIndex == kLeaderboardTab ? GameModeScreenTab::Leaderboard : GameModeScreenTab::Rewards;
    m_currentDayContainer->SetActive(tabIndex == kLeaderboardTab);
    m_currentDayText->SetText(Format(Localization::Get("DAY_TRACKER"), EventCurrentDay() + 1, kEventDays));
}

void GameModeScreen::CheckCallouts()
{
    CalloutScreen::Hide();
    if (!Modes().HasVisitedCurrentGameMode()) {
        ShowingInfoPopup = true;
        gamestate()->ExecuteCommand(CommandApi::SetVisitedCurrentGameMode{});
        GameModeInfoPopupScreen::Show(false);
    } else if (CalloutManager::EventTokenFTUE()) {
        LeadTo(m_goToStoreRect, "EventTokenFTUE",
               [] { gamestate()->ExecuteCommand(CommandApi::CalloutState::EventTokenFTUE{}); });
    } else if (GameType() == GameModeType::PennantRace && m_tabSystem->Owner()->IsActiveSelf() &&
               CalloutManager::PennantRaceRewardsFTUE(m_activeGameMode.Id)) {
        LeadTo(m_leaderboardTab, "PennantRaceRewardsFTUE", {});
    }
}

void GameModeScreen::PopulateIntro(bool skipAnimation)
{
    for (const RoutineHandle& routine : std::exchange(m_routines, {}))
        routine.Stop();
    m_leaveTime = m_activeGameMode.EndTime;
    m_routines.push_back(StartRoutine(
        Tournaments::CountDown(m_eventTimer, m_leaveTime, Localization::Get("GAMEMODE_EVENT_ENDS_IN_TEXT"))));
    m_routines.push_back(StartRoutine(DoIntro(skipAnimation)));
}

Routine GameModeScreen::DoIntro(bool skipAnimation)
{
    for (const Ref<SceneObject>& entry : {m_playButton, m_videoButton, m_premiumButton->Owner(), m_noEntriesContainer})
        entry->SetActive(false);
    const int count = m_gameMode->GetThreshouldCount();
    for (int i = 0; i < std::ssize(m_rewardProgress); ++i) {
        m_rewardProgress[i]->Owner()->Parent()->SetActive(i < count);
        m_rewardProgress[i]->Owner()->SetActive(false);
        At(m_rewardContainers, i)->ShowInfo(false, false);
    }
    if (!skipAnimation)
        co_await Seconds{0.5f};

    for (int i = 0; i < count; ++i) {
        At(m_rewardContainers, i)->Present(*m_gameMode, i);
        m_rewardProgress[i]->Owner()->SetActive(true);
        m_rewardProgress[i]->Initialize(m_gameMode->GetScoreBelowThreshold(i), m_gameMode->GetThresholdScore(i),
                                        m_gameMode->highScore, "", false);
        if (!skipAnimation)
            co_await Seconds{0.1f};
    }
    ShowEntry();

    // Or the button would still ask a price for what the next day gives free.
    while (!Modes().CanResetDailyEntryCount(m_activeGameMode.Id))
        co_await Seconds{1};
    m_playButtonText->SetText(PlayButtonText(true));
}

void GameModeScreen::ShowEntry()
{
    const std::string& id = m_activeGameMode.Id;
    const std::string& key = m_activeGameMode.Key;
    const bool isNewDay = Modes().CanResetDailyEntryCount(id);
    if (!isNewDay && Modes().NumEntriesAvailable(id, key) <= 0)
        return ShowNoEntries();
    if (!isNewDay && !Modes().CanAfford(id, key))
        return SellEntry();
    m_playButton->SetActive(true);
    m_playButtonText->SetText(PlayButtonText(isNewDay));
}

void GameModeScreen::SellEntry()
{
    // A new day brings free ones.
    if (const int day = EventCurrentDay(); day < std::ssize(m_activeGameMode.ResetTimes))
        m_leaveTime = m_activeGameMode.ResetTimes[day];
    // The start screen gives one for a video, as long as there is a reward to play for.
    m_videoButton->SetActive(Modes().GetRewardedVideoAllowed(m_activeGameMode.Key) &&
                             Modes().HasVideoLeft(m_activeGameMode.Id) && Modes().HasRewardsLeft(m_activeGameMode.Id));
    GameModeTicket::ShowPrice(*m_gameMode, *m_premiumButton, "PENNANT_RACE_ENTRY_BUTTON");
}

std::string GameModeScreen::PlayButtonText(bool isNewDay) const
{
    const std::string& key = m_activeGameMode.Key;
    const int free =
        isNewDay ? Modes().GetDailyFreeEntriesCount(key) : Modes().NumFreeEntriesAvailable(m_activeGameMode.Id, key);
    const CurrencyDict cost = Modes().GetGameModeEntryCost(key);
    if (free > 0 || cost.empty())
        return Format(Localization::Get("PENNANT_RACE_FREE_ENTRY_BUTTON"), free);

    // Of coins and gems the header shows the balance, and the player needs to know the price.
    const auto& [currency, price] = *cost.begin();
    const bool isMoney = currency == "Regular" || currency == "Premium";
    const std::string amount = isMoney ? Format("<sprite name=Currency{0}>{1}", currency, price)
                                       : Format("X{0}", gamestate()->Currency().GetBalance(currency));
    return Format(Localization::Get("PENNANT_RACE_ENTRY_BUTTON"), amount);
}

void GameModeScreen::ShowNoEntries()
{
    const int day = EventCurrentDay();
    const bool isLastDay = day >= std::ssize(m_activeGameMode.ResetTimes);
    m_noEntriesContainer->SetActive(true);
    m_noEntriesTimerText->Owner()->Parent()->SetActive(!isLastDay);
    if (isLastDay)
        return m_noEntriesText->SetText(Localization::Get(GameType() == GameModeType::HomerunBlast
                                                              ? "HOME_RUN_BLAST_EVENT_ENDED_ENTRY_TEXT"
                                                              : "PENNANT_RACE_EVENT_ENDED_ENTRY_TEXT"));
    m_noEntriesText->SetText(Localization::Get("PENNANT_RACE_MORE_GAME_TOMORROW_TEXT"));
    m_leaveTime = m_activeGameMode.ResetTimes[day];
    m_routines.push_back(StartRoutine(
        Tournaments::CountDown(m_noEntriesTimerText, m_leaveTime, Localization::Get("PENNANT_RACE_NEXT_PLAY_IN"))));
}

void GameModeScreen::PressPlayButton()
{
    GameModeBatSelectScreen::Show();
}

void GameModeScreen::PressInfoButton()
{
    ShowingInfoPopup = true;
    GameModeInfoPopupScreen::Show(true);
}

void GameModeScreen::PressPremiumButton()
{
    if (!GameModeTicket::Buy(*m_gameMode, {this, &GameModeScreen::OnPurchaseCallback}))
        return;
    PopulateIntro(true);
    PressPlayButton();
}

void GameModeScreen::PressVideoButton()
{
    GameModeStartScreen::Show();
}

void GameModeScreen::PurchasePlayTicket()
{
    if (GameModeTicket::Buy(*m_gameMode, {this, &GameModeScreen::OnPurchaseCallback}))
        PopulateIntro(true);
}

void GameModeScreen::PressShopButton()
{
    CalloutScreen::Hide();
    StoreScreen::Show(false, StoreScreen::StoreSection::EventPack, false);
}

void GameModeScreen::PressQuitButton()
{
    ModeSelectScreen::Show();
}
