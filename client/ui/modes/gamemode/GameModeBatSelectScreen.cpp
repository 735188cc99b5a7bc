#include "client/ui/modes/gamemode/GameModeBatSelectScreen.h"

#include "client/audio/AudioManagerBehaviour.h"
#include "client/common/Localization.h"
#include "client/common/events/AppEvents.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/presentation/modes/GameModeData.h"
#include "client/rules/competition/GameModeFunctions.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/session/GameManager.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/modes/GameModeScreen.h"
#include "client/ui/modes/gamemode/GameModeStartScreen.h"
#include "client/ui/modes/gamemode/GameModeTicket.h"
#include "engine/assets/SceneLoader.h"
#include "engine/base/Lists.h"
#include "engine/core/RegisterClass.h"
#include "engine/core/Transform.h"

REGISTER_CLASS(GameModeBatSelectScreen);

void GameModeBatSelectScreen::OnEnable()
{
    EventManager::AddListener(this, &GameModeBatSelectScreen::OnBatSelected);
}

void GameModeBatSelectScreen::OnDisable()
{
    EventManager::RemoveListener(this, &GameModeBatSelectScreen::OnBatSelected);
}

void GameModeBatSelectScreen::OnOpen()
{
    GamePopup::OnOpen();
    m_gameModeId = gamestate()->GameModes().GetActiveGameMode().Id;
    Populate();
}

void GameModeBatSelectScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    Populate();
}

void GameModeBatSelectScreen::Populate()
{
    m_selectBatCallout->Owner()->SetActive(false);
    m_selectedBat.clear();

    std::vector<std::string> bats = GameModeScreen::GameMode()->GetAvailableBats();
    const std::string own = gamestate()->Bats().GetActiveBat();
    bats.insert(bats.begin(), IndexOf(bats, own) < 0 ? own : gamestate()->Bats().GetDefaultBat(false));
    for (size_t i = 0; i < m_batCardWidgets.size(); ++i) {
        m_batCardWidgets[i]->Owner()->SetActive(i < bats.size());
        if (i < bats.size())
            m_batCardWidgets[i]->Setup(bats[i], false);
    }
}

void GameModeBatSelectScreen::OnBatSelected(const BatSelectWidget::BatSelectedEvent& event)
{
    m_selectedBat = event.BatId;
    m_selectBatCallout->Owner()->SetActive(false);
}

void GameModeBatSelectScreen::PressPlayButton()
{
    // Anew, since the day may have turned or the store have covered the mode's screen.
    const Ref<GameModeData> mode = GameModeScreen::InitializePreMatchData();
    if (!mode || mode->gameModeId != m_gameModeId)
        return Close();
    if (m_selectedBat.empty())
        return AskForBat();

    const GameServer::GameModeFunctions modes = gamestate()->GameModes();
    const std::string& key = mode->gameModeTuningKey;
    const bool canEnter = modes.CanResetDailyEntryCount(m_gameModeId) || modes.CanAfford(m_gameModeId, key);
    if (canEnter && gamestate()->StartGameModeMatch(GameManager::PreMatch(), m_gameModeId, key))
        return GoToField();
    Close();
    GameModeTicket::ShowRefusal();
}

void GameModeBatSelectScreen::AskForBat() const
{
    m_selectBatCallout->Owner()->SetActive(true);
    m_selectBatCallout->Show(m_selectBatCallout->GetTransform()->Position(),
                             Localization::Get("PENNANT_RACE_SELECT_A_BAT_TEXT"));
}

void GameModeBatSelectScreen::GoToField()
{
    // Or the screen that led here would drop the match as it closes.
    if (const Ref<GameModeScreen> screen = GameModeScreen::Instance())
        screen->SetStartedMatch(true);
    if (const Ref<GameModeStartScreen> screen = GameModeStartScreen::Instance())
        screen->SetStartedMatch(true);
    EventManager::Raise(GameEvents::GameStatusChangedEvent(GameStatus::PLAYING_MATCH, true));
    SceneLoader::LoadAsync(GameManager::PreMatch().fieldScene);
    MenuManager::Hide();
    AudioManagerBehaviour::FadeMusic(5);
}
