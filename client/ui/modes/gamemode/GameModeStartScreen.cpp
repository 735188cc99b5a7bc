#include "client/ui/modes/gamemode/GameModeStartScreen.h"

#include "client/common/Localization.h"
#include "client/match/engine/PreMatchData.h"
#include "client/rules/competition/GameModeFunctions.h"
#include "client/rules/core/commands/RewardCommands.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/NetworkConnectionManager.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/framework/currency/CurrencyText.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/hub/worlds/ModeSelectScreen.h"
#include "client/ui/modes/GameModeScreen.h"
#include "client/ui/modes/GameModeTuning.h"
#include "client/ui/modes/Tournaments.h"
#include "client/ui/modes/gamemode/GameModeBatSelectScreen.h"
#include "client/ui/modes/gamemode/GameModeRewards.h"
#include "client/ui/modes/gamemode/GameModeTicket.h"
#include "client/ui/store/videos/RewardedVideo.h"
#include "engine/base/Format.h"
#include "engine/base/Lists.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(GameModeStartScreen);

using namespace GameServer;

void GameModeStartScreen::OnOpen()
{
    GameMenu::OnOpen();
    m_inCardPackDialog = m_startedMatch = false;
    PopulateIntro();
}

void GameModeStartScreen::OnRefresh()
{
    GameMenu::OnRefresh();
    if (!std::exchange(m_inCardPackDialog, false))
        PopulateIntro();
}

void GameModeStartScreen::OnClose()
{
    GameMenu::OnClose();
    m_inCardPackDialog = false;
    if (!m_startedMatch)
        GameManager::PreMatch().Reset();
}

void GameModeStartScreen::PopulateIntro()
{
    m_intro.Stop();
    m_timer.Stop();
    m_gameMode = GameModeScreen::InitializePreMatchData();
    if (!m_gameMode || !NetworkConnectionManager::Instance()->IsOnline(false)) {
        m_intro = StartRoutine(Leave());
        return;
    }
    m_timer = StartRoutine(TimeLeftUpdate());
    m_intro = StartRoutine(DoIntro());
}

// Not from within the step that opens it.
Routine GameModeStartScreen::Leave()
{
    co_await NextFrame{};
    ModeSelectScreen::Show();
    NetworkConnectionManager::Instance()->IsOnline(true);
}

Routine GameModeStartScreen::DoIntro()
{
    const std::string& key = m_gameMode->gameModeTuningKey;
    m_eventIcon->SetSpriteName(Tuning::gameModes()->GetGameModeIconName(key));
    m_entriesText->SetText(Format(Localization::Get("GAMEMODE_EVENT_DAILY_ATTEMPTS_LEFT_TEXT"),
                                  gamestate()->GameModes().NumEntriesAvailable(m_gameMode->gameModeId, key)));
    for (const Ref<SceneObject>& part : {m_playButton, m_adButton, m_premiumButton->Owner(), m_allRewardsClaimedText})
        part->SetActive(false);
    for (const Ref<GameModeRewardContainer>& container : m_rewardCointainers) {
        container->ShowInfo(false, false);
        container->OnClickDelegate = {this, [this] { m_inCardPackDialog = true; }};
    }
    co_await Seconds{0.5f};

    for (int i = 0; i < m_gameMode->GetThreshouldCount(); ++i) {
        At(m_rewardCointainers, i)->Present(*m_gameMode, i);
        co_await Seconds{0.1f};
    }
    ShowEntry();
}

void GameModeStartScreen::ShowEntry()
{
    const GameModeFunctions modes = gamestate()->GameModes();
    const std::string& id = m_gameMode->gameModeId;
    const std::string& key = m_gameMode->gameModeTuningKey;
    m_allRewardsClaimedText->SetActive(!modes.HasRewardsLeft(id));
    if (!modes.HasRewardsLeft(id) || !modes.HasEntryAvailable(id, key))
        return;
    if (!modes.CanAfford(id, key)) {
        m_adButton->SetActive(modes.GetRewardedVideoAllowed(key) && modes.HasVideoLeft(id));
        return GameModeTicket::ShowPrice(*m_gameMode, *m_premiumButton, {});
    }

    m_playButton->SetActive(true);
    const CurrencyDict& cost = modes.GetGameModeEntryCost(key);
    m_entriesLeftText->SetText(modes.HasFreeEntryAvailable(id, key) || cost.empty()
                                   ? Localization::Get("FOR_FREE_TEXT")
                                   : Format("x{0}", gamestate()->Currency().GetBalance(cost.begin()->first)));
}

Routine GameModeStartScreen::TimeLeftUpdate()
{
    const ActiveGameMode active = gamestate()->GameModes().GetActiveGameMode();
    const int day = GameModeScreen::EventCurrentDay();
    const bool isLastDay = day >= std::ssize(active.ResetTimes);
    const DateTime target = isLastDay ? active.EndTime : active.ResetTimes[day];
    const std::string label =
        Localization::Get(isLastDay ? "GAMEMODE_EVENT_ENDS_IN_TEXT" : "GAMEMODE_EVENT_DAILY_RESET_IN_TEXT");
    co_await Tournaments::CountDown(m_eventTimer, target, label);
    co_await NextFrame{};
    PopulateIntro();
}

void GameModeStartScreen::PressPlayButton()
{
    if (gamestate()->GameModes().CanAfford(m_gameMode->gameModeId, m_gameMode->gameModeTuningKey))
        GameModeBatSelectScreen::Show();
}

void GameModeStartScreen::PressQuitButton()
{
    ModeSelectScreen::Show();
}

void GameModeStartScreen::OnWatchVideoClicked()
{
    RewardedVideo::Show("GameModeEventReward", [key = m_gameMode->gameModeTuningKey] { OnVideoWatched(key); });
}

void GameModeStartScreen::OnVideoWatched(const std::string& modeKey)
{
    const auto reward = gamestate()->ExecuteCommand(CommandApi::GetAdViewReward{.rewardKey = modeKey});
    if (!reward)
        return GameModeTicket::ShowRefusal();
    Analytics::watchVideoReward(reward, reward->rewardId);
    RewardedVideo::ReportWatched();
    if (MenuManager::IsActive(Instance()))
        Instance()->PopulateIntro();
}

void GameModeStartScreen::OnPurchasePremiumClicked()
{
    if (GameModeTicket::Buy(*m_gameMode, {this, &GameModeStartScreen::OnPurchaseCallback}))
        PopulateIntro();
}
