#include "client/ui/hub/HubScreen.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/cheats/window/CheatUi.h"
#include "client/common/BuildConfig.h"
#include "client/common/Localization.h"
#include "client/common/events/AppEvents.h"
#include "client/common/events/BootEvents.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/pvp/matchmaking/MatchmakingScreen.h"
#include "client/rules/competition/MetagameFunctions.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/AccountCommands.h"
#include "client/rules/core/commands/DailyQuestsCommands.h"
#include "client/rules/core/commands/DailyRewardsCommands.h"
#include "client/rules/core/commands/EnergyCommands.h"
#include "client/rules/core/commands/LoginRewardsCommands.h"
#include "client/rules/core/commands/SeasonPassCommands.h"
#include "client/rules/core/commands/StoreCommands.h"
#include "client/rules/core/state/ClubStateData.h"
#include "client/rules/economy/AdFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/DailyQuestsFunctions.h"
#include "client/rules/economy/DailyRewardsFunctions.h"
#include "client/rules/economy/EnergyFunctions.h"
#include "client/rules/economy/LoginRewardsFunctions.h"
#include "client/rules/economy/SeasonPassFunctions.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/rules/economy/TrophyFunctions.h"
#include "client/services/Analytics.h"
#include "client/services/logins/FacebookManager.h"
#include "client/session/GameManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/NetworkConnectionManager.h"
#include "client/session/QSDKLocalCache.h"
#include "client/session/Tuning.h"
#include "client/startup/StartupQuestions.h"
#include "client/ui/collection/RosterScreen.h"
#include "client/ui/collection/TeamLevelScreen.h"
#include "client/ui/collection/lineup/MatchSetupScreen.h"
#include "client/ui/crates/slots/MatchWinCratePanel.h"
#include "client/ui/framework/BottomPanelWidget.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/MainPanel.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/framework/widgets/OverrideShader.h"
#include "client/ui/hub/SettingsScreen.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/hub/worlds/ModeSelectScreen.h"
#include "client/ui/hub/worlds/WorldDetailsScreen.h"
#include "client/ui/hub/worlds/WorldTuning.h"
#include "client/ui/hub/worlds/WorldUnlockedScreen.h"
#include "client/ui/modes/race/BigSwingRaceWidget.h"
#include "client/ui/progression/pass/SeasonPassHubWidget.h"
#include "client/ui/progression/pass/SeasonPassScreen.h"
#include "client/ui/store/BankButton.h"
#include "engine/assets/SceneLoader.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Application.h"
#include "engine/text/Text.h"

REGISTER_CLASS(HubScreen);

using namespace GameServer;

namespace {

// The practice, and the first match against a bot.
constexpr int kScriptedMatches = 2;
constexpr int kLastGuidedMatch = 4;

const StartupHook kReload{StartupHook::Reset, &HubScreen::Reload};

void RecordConsent(const GameServerManager::GameStateApi& gamestate)
{
    gamestate.ExecuteCommand(CommandApi::PrivacyPolicyAccepted{});
    Analytics::RecordUIView("GDPR");
    EventManager::Raise(GameEvents::GDPRAcceptedEvent());
    Analytics::recordGDPRAccept();
}

void StartFirstTutorialMatch()
{
    EventManager::Raise(GameEvents::GameStatusChangedEvent(GameStatus::PLAYING_MATCH, true));
    PreMatchData& match = GameManager::PreMatch();
    match.FaceTrainer(MatchType::TUTORIAL);
    MenuManager::Hide();
    SceneLoader::LoadAsync(match.fieldScene);
    Analytics::ftueStart();
}

void ShowNoConnection(const Callback<>& onConfirm)
{
    GenericPopupScreen::Show("NETWORK_ERROR_DIALOG_TITLE", "NETWORK_ERROR_DIALOG_MESSAGE", false, false);
    GenericPopupScreen::SetOnConfirmAction(onConfirm);
}

} // namespace

void HubScreen::Reload()
{
    s_hasShownLeaderboardUpdate = false;
    s_givenHints.clear();
}

void HubScreen::OnEnable()
{
    MenuManager::EnableTouchBlocker(true);
}

void HubScreen::OnFirstOpen()
{
    GameMenu::OnFirstOpen();
    NetworkConnectionManager::RegisterErrorDialog(&ShowNetworkErrorDialog);
    Analytics::bootComplete(static_cast<float>(Clock::RealTime()));
    m_energyUpdateCheck = true;
    m_matchWinCratePanel->Owner()->SetActive(gamestate()->Crates().GetAreMatchWinCratesEnabled());
    m_debugButton->SetActive(BuildConfig::IsDevBuild());
}

void HubScreen::OnOpen()
{
    BookUnfinishedMatches();
    GameMenu::OnOpen();
    m_offeredChoices.clear();
    if (std::exchange(StartupGDPRUI::GDPRStateRenewed, false))
        RecordConsent(*gamestate());
    if (FacebookManager::IsLoggedIn())
        FacebookManager::AuthCallback();
    if (Owner()->IsActiveInHierarchy())
        Init();
}

void HubScreen::OnRefresh()
{
    QSDKLocalCache::UpdateData<ClubStateData>(true);
    BookUnfinishedMatches();
    GameMenu::OnRefresh();
    HeaderPanelWidget::SetUserInfoWidgetVisible(true);
    Init();
}

void HubScreen::OnClose()
{
    GameMenu::OnClose();
    MenuManager::DisableTouchBlocker();
    CalloutScreen::Hide();
    BankButton::Hide(true);
}

void HubScreen::OnApplicationPaused(bool paused)
{
    if (!paused)
        CheckForSupportItems();
}

void HubScreen::Init()
{
    ++m_visit;
    GameManager::PreMatch().Reset();
    UpdateDailyState();
    if (!Tutorial::IsActive() || Tutorial::GetMatchCount() >= kScriptedMatches)
        return SetupScreen();
    s_hasShownLeaderboardUpdate = true;
    BootToTutorial(false);
}

void HubScreen::UpdateDailyState()
{
    const auto player = gamestate();
    const DateTime now = ServerTime::UtcNow();
    if (player->LoginRewards().IsUpdateRequired(now))
        player->ExecuteCommand(CommandApi::LoginRewardsCommands::AttemptUpdateRewards{});
    if (player->DailyQuests().IsUpdateRequired(now))
        player->ExecuteCommand(CommandApi::DailyQuestsCommands::AttemptUpdateQuests{});
    if (player->DailyRewards().IsUpdateRequired(now))
        player->ExecuteCommand(CommandApi::DailyRewardsCommands::AttemptUpdateDailyRewards{});
    if (std::exchange(m_energyUpdateCheck, false) && player->Energy().IsUpdateRequired(now))
        player->ExecuteCommand(CommandApi::EnergyCommands::UpdateEnergyData{});
    if (player->DailyQuests().IsTrackingStat("Login"))
        player->ExecuteCommand(CommandApi::DailyQuestsCommands::IncrementQuestProgress{.key = "Login", .count = 1});
    if (player->SeasonPass().IsUpdateRequired(now))
        player->ExecuteCommand(CommandApi::SeasonPassCommands::AttemptUpdateSeasonPass{});
    m_seasonPassWidget->Refresh();
    HeaderPanelWidget::Instance()->UpdatePip();
}

void HubScreen::BootToTutorial(bool fromVersusMode)
{
    const int played = Tutorial::GetMatchCount();
    if (played == 0 && !fromVersusMode)
        return StartFirstTutorialMatch();
    if (fromVersusMode ? played < kScriptedMatches || played > kLastGuidedMatch : played != 1)
        return;
    m_blackOut->SetActive(true);
    HeaderPanelWidget::Hide();
    BottomPanelWidget::Hide();
    NetworkConnectionManager::Instance()->CheckInternetConnection({this, &HubScreen::TutorialMatchCallBack});
}

void HubScreen::TutorialMatchCallBack(bool hasConnection)
{
    m_blackOut->SetActive(false);
    if (!hasConnection) {
        // The dialog's closing refreshes the hub, which tries again.
        ShowNoConnection({});
        GenericPopupScreen::SetBackgroundType(GenericPopupScreen::BackgroundType::Black);
        return GenericPopupScreen::SetTextColorOverride(Colors::kWhite);
    }
    const int world = gamestate()->Trophies().GetCurrentWorldIndex();
    GameManager::PreMatch().worldId = world;
    if (Tutorial::IsInOtisMatch())
        MatchmakingScreen::Show(world, OpsTuningType::Invalid, false, Tuning::worlds()->GetFieldScenePath(0));
    else
        MatchSetupScreen::Show(world, OpsTuningType::Invalid, false);
}

void HubScreen::SetupScreen()
{
    CheckCallouts();
    QueueUrgentMatchMessage();
    Queue(&TeamLevelScreen::AttemptShowLevelUp);
    Queue(&WorldUnlockedScreen::ShowPromised);
    Queue([this] { m_calloutAction(); });

    HeaderPanelWidget::SetUserInfoWidgetVisible(true);
    EventManager::Raise(GameEvents::SetDynamicHeaderCurrencyEvent(CurrencyType::Energy));
    m_adPassButton->SetActive(!gamestate()->Ads().IsAdPassPurchased());
    SetupPegballButton();
    audioEvents()->CheckAndStartMenuMusic();
    audioEvents()->music.countdownLoop.Stop();
    MainPanel::Highlight(MainPanel::Hub);
    MainPanel::SnapToMenu(this);
    SetupSalaryCapBadge();

    if (gamestate()->Store().ShouldRefreshEventStartSalesOfferTriggers(ServerTime::UtcNow()))
        gamestate()->ExecuteCommand(CommandApi::Store::RefreshEventStartSalesOfferTriggers{});
    if (gamestate()->Metagame().IsMetagameEnabled())
        Queue([this] {
            m_bigSwingRaceWidget->Owner()->SetActive(true);
            m_bigSwingRaceWidget->Init(false, false);
        });
    else
        m_bigSwingRaceWidget->Owner()->SetActive(false);
    if (!m_blockingCallout)
        QueuePopups();
}

void HubScreen::SetupSalaryCapBadge()
{
    const CardFunctions cards = gamestate()->Cards();
    m_salaryCapPopup->SetActive(cards.HasExceededSalaryCap());
    if (!m_salaryCapPopup->IsActiveSelf())
        return;
    m_salaryCapPopupText->SetText(Format("{0}<color=#ff0000> ${1}</color>/${2}", Localization::Get("TEAM_COST_LABEL"),
                                         cards.GetCurrentSalaryCost(), cards.GetSalaryCap()));
    RosterScreen::CheckSalaryCap(gamestate());
}

void HubScreen::ShowNetworkErrorDialog()
{
    Log::Info("ShowNetworkErrorDialog");
    ShowNoConnection([] { NetworkConnectionManager::Instance()->CheckInternetConnection(); });
}

void HubScreen::OnPlayButton()
{
    if (!RosterScreen::CheckSalaryCap(gamestate()))
        ModeSelectScreen::Show();
}

void HubScreen::OnWorldDetailsButton()
{
    WorldDetailsScreen::Show(gamestate()->Trophies().GetCurrentWorldIndex());
}

void HubScreen::OnClickSetttingsButton()
{
    SettingsScreen::Show();
}

void HubScreen::OpenSeasonPassScreen()
{
    SeasonPassScreen::Show();
}

void HubScreen::DEBUG_LoadDebugLoaduot()
{
    CheatUi::Toggle();
}

void HubScreen::OnBackPressed()
{
    if (CalloutScreen::Instance() && CalloutScreen::Instance()->IsHighlightActive)
        return;
    CalloutScreen::Hide();
    Application::Minimise();
}
