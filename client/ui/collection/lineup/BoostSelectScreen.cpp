#include "client/ui/collection/lineup/BoostSelectScreen.h"

#include "client/common/Localization.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/rules/core/commands/BoostCommands.h"
#include "client/rules/core/commands/CalloutStateCommands.h"
#include "client/rules/economy/BoostFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "engine/assets/Instantiate.h"
#include "engine/base/Enum.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/core/RegisterClass.h"
#include "engine/motion/SeenFirst.h"
#include "engine/text/Text.h"

REGISTER_CLASS(BoostSelectScreen);

using GameServer::BoostType;
namespace CommandApi = GameServer::CommandApi;

namespace {

void Explain(const std::string& textKey, const Callback<>& onTap)
{
    CalloutScreen::ShowMascot(CalloutItemOrientation::MASCOT_BOTTOM_LEFT, textKey, 0, true);
    CalloutScreen::ShowTapToContinue(true, true);
    MenuManager::EnableTouchBlocker(false, onTap);
}

} // namespace

void BoostSelectScreen::Show(const Callback<>& onPlayPressed)
{
    if (Tutorial::IsActive())
        return onPlayPressed();
    Open()->m_onPlayPressed = onPlayPressed;
}

void BoostSelectScreen::OnEnable()
{
    EventManager::AddListener(this, &BoostSelectScreen::OnBoostSelected);
    m_selectedOffensiveBooster.clear();
    m_selectedDefensiveBooster.clear();
    ShowCounters();

    for (const Ref<BoostSelectWidget>& entry : Owner()->GetComponentsInChildren<BoostSelectWidget>())
        entry->Owner()->Destroy();
    const GameServer::BoostFunctions boosts = gamestate()->Boosts();
    for (const std::string& id : boosts.EnabledBoosts()) {
        const bool isOffensive = boosts.GetBoostType(id) == EnumName(BoostType::Offensive);
        Instantiate(m_boosterSelectWidgetTemplate,
                    isOffensive ? m_offensiveWidgetContainer : m_defensiveWidgetContainer)
            ->GetComponent<BoostSelectWidget>()
            ->Setup(id, false);
    }
}

void BoostSelectScreen::OnDisable()
{
    EventManager::RemoveListener(this, &BoostSelectScreen::OnBoostSelected);
}

void BoostSelectScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    // It lies under the button that has just bought a boost.
    m_playButton->Sleep();
    for (const Ref<BoostSelectWidget>& entry : Owner()->GetComponentsInChildren<BoostSelectWidget>())
        entry->Refresh();
    CheckCallouts();
}

void BoostSelectScreen::OnClose()
{
    GamePopup::OnClose();
    // The back key also works while a hint waits for its tap.
    CalloutScreen::Hide();
    MenuManager::DisableTouchBlocker();
}

void BoostSelectScreen::OnBoostSelected(const BoostSelectWidget::BoostSelectedEvent& event)
{
    std::string& pick = event.Type == BoostType::Offensive ? m_selectedOffensiveBooster : m_selectedDefensiveBooster;
    pick = pick == event.BoostID ? "" : event.BoostID;
    ShowCounters();
}

void BoostSelectScreen::ShowCounters()
{
    m_offensiveBoostBannerText->SetText(
        Format(Localization::Get("OFFENSIVE_BOOSTER_COUNTER"), m_selectedOffensiveBooster.empty() ? 0 : 1));
    m_defensiveBoostBannerText->SetText(
        Format(Localization::Get("DEFENSIVE_BOOSTER_COUNTER"), m_selectedDefensiveBooster.empty() ? 0 : 1));
}

void BoostSelectScreen::CheckCallouts()
{
    CalloutScreen::Hide();
    if (!CalloutManager::BoostFTUE())
        return;
    Explain("BoostFTUE", [] { CalloutScreen::OnTapped(); });
    CalloutScreen::Instance()->OnCalloutTapped = [] {
        gamestate()->ExecuteCommand(CommandApi::CalloutState::BoostFTUE{});
        Explain("BoostFTUE2", [] {
            CalloutScreen::Hide();
            MenuManager::DisableTouchBlocker();
        });
    };
}

void BoostSelectScreen::PressPlayButton()
{
    // The player may have been further on, and have come back to think again.
    gamestate()->ExecuteCommand(CommandApi::Boost::ActivateBoost{});
    for (const std::string& id : {m_selectedOffensiveBooster, m_selectedDefensiveBooster})
        if (!id.empty() && !gamestate()->ExecuteCommand(CommandApi::Boost::ActivateBoost{._boostID = id}).Success)
            Log::Error("Failed to activate " + id);
    m_onPlayPressed();
}
