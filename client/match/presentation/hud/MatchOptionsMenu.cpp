#include "client/match/presentation/hud/MatchOptionsMenu.h"

#include "client/audio/AudioSettings.h"
#include "client/common/Localization.h"
#include "client/match/engine/MatchEvents.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/engine/camera/MatchCamera.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/rules/competition/BossHuntFunctions.h"
#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/competition/SeasonTournamentFunctions.h"
#include "client/services/AndroidUtils.h"
#include "client/session/GameManager.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/PanelMotion.h"
#include "client/ui/framework/widgets/Toggles.h"
#include "engine/core/RectTransform.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Input.h"
#include "engine/device/Preferences.h"
#include "engine/text/Text.h"

REGISTER_CLASS(MatchOptionsMenu);

namespace {

using GameServer::OpsTuningType;

struct Stake {
    int64_t coins = 0;
    int64_t trophies = 0;
    bool canForfeit = true;
    bool warnsOfLoss = true;
    bool standardForfeit = true;
    const char* lossTerm = "MATCH_OPTIONS_FORFEIT_LOSS";
};

int64_t CoinsOf(const GameServer::CurrencyDict& cost)
{
    return cost.ValueOr("Regular", 0);
}

Stake StakeAgainstOpponent(const PreMatchData& match)
{
    const auto state = gamestate();
    if (match.opsTuningType == OpsTuningType::SeasonTournament) {
        const auto season = state->SeasonTournament();
        return {.coins = CoinsOf(season.GetTournamentMatchEntryCost(match.opsTuningKey, season.GetDifficulty()))};
    }
    // A bat tournament only adds coins to ordinary matches.
    const GameServer::MatchFunctions rules = state->Match();
    return {.coins = rules.GetEntryFeeCurrencyType() == "Energy" ? 0 : rules.GetEntryFee(match.worldId),
            .trophies = rules.GetTrophyLoseAmount(match.worldId)};
}

Stake StakeInEvent(const PreMatchData& match)
{
    switch (match.startingMatchPhase) {
    case MatchPhases::BOSS_HUNT_MATCH_SETUP: {
        const auto hunt = gamestate()->BossHunt();
        const bool isClan = match.opsTuningType == OpsTuningType::ClanBossHunt;
        const GameServer::CurrencyDict cost = hunt.GetMatchCostForDifficulty(
            hunt.GetParticipatingHuntKey(isClan), hunt.GetParticipatingHuntDifficulty(isClan), isClan);
        return {.coins = CoinsOf(cost), .standardForfeit = false, .lossTerm = "MATCH_OPTIONS_FORFEIT_HUNT"};
    }
    case MatchPhases::HOMERUN_DERBY_MATCH_SETUP:
    case MatchPhases::PENNANT_RACE_MATCH_SETUP:
        return {.warnsOfLoss = false, .standardForfeit = false};
    default:
        return {};
    }
}

Stake StakeOf(const PreMatchData& match)
{
    switch (match.matchType) {
    case MatchType::PRACTICE:
        return {.canForfeit = false};
    case MatchType::LOCAL_PVP:
    case MatchType::ONLINE_PVP:
    case MatchType::BOT:
        return StakeAgainstOpponent(match);
    case MatchType::EVENT:
        return StakeInEvent(match);
    default:
        return {};
    }
}

void ShowAmount(Ref<SceneObject> line, Ref<Text> text, int64_t amount)
{
    line->SetActive(amount != 0);
    text->SetText(std::to_string(std::abs(amount)));
}

} // namespace

void MatchOptionsMenu::OnWake()
{
    musicToggle->onValueChange.Add(this, [](bool isOn) { AudioSettings::Music.Set(isOn); });
    soundFxToggle->onValueChange.Add(this, [](bool isOn) { AudioSettings::SoundFx.Set(isOn); });
    vibrationToggle->onValueChange.Add(this, [](bool isOn) { AudioSettings::Vibration.Set(isOn); });
    cameraToggle->onValueChange.Add(this, &MatchOptionsMenu::OnCameraToggleValueChanged);
}

void MatchOptionsMenu::OnUpdate()
{
    // The back key also opens the menu, so one press must not do both, whoever looks first.
    if (!m_isOpen || Clock::FrameCount() == m_openedInFrame || !Input::WentDown(Key::Escape))
        return;
    Input::TakePress(Key::Escape);
    Close();
}

void MatchOptionsMenu::Open(OnForfeitDelegate onForfeitConfirmed)
{
    m_isOpen = true;
    m_openedInFrame = Clock::FrameCount();
    m_onForfeitConfirmed = onForfeitConfirmed;
    modalRoot->SetActive(true);
    ShowSettings();
    ShowStake();
    ShowPage(false);
    // Nobody else waits in a race, a derby or a hunt.
    if (!m_standardForfeit)
        m_timeStop.emplace();
    PanelMotion::PopIn(rectTransform).Unscaled();
}

void MatchOptionsMenu::Close()
{
    m_isOpen = false;
    m_onForfeitConfirmed = nullptr;
    PanelMotion::PopOut(rectTransform).Unscaled().OnComplete(this, [this] {
        modalRoot->SetActive(false);
        // Only now does the player see the ball again.
        m_timeStop.reset();
    });
}

void MatchOptionsMenu::ShowSettings()
{
    musicToggle->SetInitialState(AudioSettings::Music.IsEnabled());
    soundFxToggle->SetInitialState(AudioSettings::SoundFx.IsEnabled());
    vibrationToggle->SetInitialState(AudioSettings::Vibration.IsEnabled());
    cameraToggle->SetInitialState(Preferences::GetBool(MatchCamera::kAnchorPreference));
    if (AndroidUtils::IsArc())
        CallLater(0, [this] { musicToggle->Select(); });
}

void MatchOptionsMenu::ShowStake()
{
    const Stake stake = StakeOf(GameManager::PreMatch());
    m_standardForfeit = stake.standardForfeit;
    forfeitButton->SetActive(m_onForfeitConfirmed && stake.canForfeit && !Tutorial::IsInOtisMatch());
    confirmPanelLose->SetActive(stake.warnsOfLoss);
    confirmPanelNoLose->SetActive(!stake.warnsOfLoss);
    lossText->SetText(Localization::Get(stake.lossTerm));
    ShowAmount(coinsTransform, coinsCountText, stake.coins);
    ShowAmount(trophiesTransform, trophiesCountText, stake.trophies);
}

void MatchOptionsMenu::ShowPage(bool confirmation)
{
    m_confirmPanelOpen = confirmation;
    settingsPanel->SetActive(!confirmation);
    confirmationPanel->SetActive(confirmation);
}

void MatchOptionsMenu::OnForfeitButtonPressed()
{
    std::exchange(m_onForfeitConfirmed, nullptr)(m_standardForfeit);
}

void MatchOptionsMenu::OnCameraToggleValueChanged(bool isOn)
{
    // A switch also reports the state in which it starts.
    if (isOn == Preferences::GetBool(MatchCamera::kAnchorPreference))
        return;
    Preferences::SetBool(MatchCamera::kAnchorPreference, isOn);
    EventManager::Raise(GameEvents::Match::CameraToggledEvent(isOn));
    matchCamera->Reset();
}
