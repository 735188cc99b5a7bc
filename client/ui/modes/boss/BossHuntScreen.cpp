#include "client/ui/modes/boss/BossHuntScreen.h"

#include "client/audio/AudioManagerBehaviour.h"
#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/common/events/AppEvents.h"
#include "client/match/engine/PreMatchData.h"
#include "client/rules/competition/BossHuntFunctions.h"
#include "client/rules/competition/OpScheduler.h"
#include "client/rules/core/commands/EventCommands.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/lineup/BatWidgets.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/framework/currency/CurrencyText.h"
#include "client/ui/framework/texts/FormattedIntText.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/framework/visuals/ItemVisuals.h"
#include "client/ui/hub/worlds/ModeSelectScreen.h"
#include "client/ui/modes/BossHuntTuning.h"
#include "client/ui/modes/boss/BossHuntEntry.h"
#include "client/ui/modes/boss/BossHuntProgressBar.h"
#include "client/ui/store/BatPurchasePopupScreen.h"
#include "client/ui/store/CurrencyConversionDynamicOfferPopupScreen.h"
#include "client/ui/store/StoreScreen.h"
#include "client/ui/store/videos/BoostVideoOfferButton.h"
#include "engine/assets/SceneLoader.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(BossHuntScreen);

using namespace GameServer;

namespace {

// All but the boss's health and its pitcher.
PreMatchData& PrepareMatch(const std::string& eventKey, OpsTuningType type, const std::string& batId)
{
    const BossHuntFunctions hunt = gamestate()->BossHunt();
    PreMatchData& match = GameManager::PreMatch().EnterEvent(batId);
    match.opsTuningKey = eventKey;
    match.opsTuningType = type;
    match.startingMatchPhase = MatchPhases::BOSS_HUNT_MATCH_SETUP;
    match.fieldScene =
        Tuning::GetBossHuntVisualTuning(hunt.GetVisualKey(eventKey, type == OpsTuningType::ClanBossHunt))->sceneName;
    match.bossHuntInfo.baseDamage = hunt.GetBaseBatDamage(eventKey);
    match.bossHuntInfo.bonusDamage = hunt.GetBatBonusDamage(eventKey, batId);
    return match;
}

void LoadField(const PreMatchData& match)
{
    EventManager::Raise(GameEvents::GameStatusChangedEvent(GameStatus::PLAYING_MATCH, true));
    // The pitcher must not wear the gear of whoever was met last.
    GameServerManager::ResetOpponent();
    MenuManager::Hide();
    SceneLoader::LoadAsync(match.fieldScene);
    AudioManagerBehaviour::FadeMusic(5);
}

} // namespace

void BossHuntScreenBase::DEBUG_LoadBossHunt()
{
    const OpEventInfo next = OpScheduler().GetNextUpcomingEventMode(OpsTuningType::BossHunt);
    CurrentEvent(false) = {next.modeKey, next.modeId, next.modeType};
    PreMatchData& match = PrepareMatch(next.modeKey, next.modeType, gamestate()->Bats().GetDefaultBat());
    match.players[1].pitcher = "Pitcher0";
    match.bossHuntInfo.currentBossHealth = match.bossHuntInfo.totalBossHealth = Hunt().GetTotalBossHealth(next.modeKey);
    LoadField(match);
}

void BossHuntScreenBase::SetupScreen()
{
    BossHuntMenu::SetupScreen();
    audioEvents()->CheckAndStartMenuMusic();
    const HuntEvent& event = Current();
    m_difficultyText->SetText(Translations::Text(Visuals()->GetVisualDifficultyInfo(Difficulty()).TitleLoc));
    UpdateFeaturedBat();
    UpdateActiveBatDisplay();
    const bool isBossAlive = Hunt().GetRemainingBossHealth(event.id, IsClanEvent()) > 0;
    m_boostVideoOfferButton->ShowOffer(Hunt().IsVideoBoostAvailable() && isBossAlive, event.key, event.id, event.type);
    RefreshBoss();
    m_eventCostButtonText->SetPrice(MatchCost(), gamestate()->Currency().CanAfford(MatchCost()));

    m_isLoading = false;
    m_timer.Stop();
    m_timer = StartRoutine(UpdateTimer());
}

void BossHuntScreenBase::RefreshBoss()
{
    UpdateBoss();
    const bool isBeaten = !m_startButton->Owner()->IsActiveSelf();
    m_beatenSign->SetActive(isBeaten);
    ShowBoss(isBeaten);
    if (isBeaten)
        m_boostVideoOfferButton->Owner()->SetActive(false);
}

std::string BossHuntScreenBase::Difficulty() const
{
    return Hunt().GetSelectedDifficulty(Current().id, IsClanEvent());
}

CurrencyDict BossHuntScreenBase::MatchCost() const
{
    const std::string difficulty = Difficulty();
    return difficulty.empty() ? CurrencyDict()
                              : Hunt().GetMatchCostForDifficulty(Current().key, difficulty, IsClanEvent());
}

void BossHuntScreenBase::UpdateFeaturedBat()
{
    const std::string batId = Hunt().GetFeaturedBat(Current().key);
    m_featuredBat->SetActive(!batId.empty());
    if (batId.empty())
        return;
    BatDisplay::Show(batId, m_featuredBatTitle, m_featuredBatImage);
    m_featuredBatBonusText->SetFormat(Localization::Get("BOSS_HUNT_BONUS_BAT_DAMAGE_TEXT"),
                                      Hunt().GetBatBonusDamage(Current().key, batId));
    m_featuredBatCountText->SetFormat(Localization::Get("BOSS_HUNT_BAT_TOTAL_TEXT"),
                                      gamestate()->Bats().GetBatCount(batId));
}

// The bat may be changed in a popup, and a video's boost runs out.
void BossHuntScreenBase::OnUpdate()
{
    if (m_currentBatBoost && GameServerManager::IsReady())
        UpdateActiveBatDisplay();
}

void BossHuntScreenBase::UpdateActiveBatDisplay()
{
    const int boost = Hunt().GetBatBonusDamage(Current().key, gamestate()->Bats().GetActiveBat());
    if (std::exchange(m_currentBatBoost, boost) != boost)
        m_activeBatBonusText->SetFormat(Localization::Get("BOSS_HUNT_BONUS_BAT_DAMAGE_TEXT"), boost);
}

Routine BossHuntScreenBase::UpdateTimer()
{
    while (true) {
        const TimeSpan left = TimeLeft();
        m_eventCostButtonText->SetCanAfford(gamestate()->Currency().CanAfford(MatchCost()));
        m_timerText->SetTime(left, {.formatStringForFinalResult = Localization::Get("BOSS_HUNT_EVENT_END_TIMER")});
        if (left == TimeSpan())
            break;
        co_await Seconds{1};
    }
    co_await Until([&] { return MenuManager::GetTopMenu() == this && !m_isLoading; });
    // It leads away first, because the back key closes the message without an answer.
    ModeSelectScreen::Show();
    GenericPopupScreen::Show("EVENT_TIME_UP_TITLE", "EVENT_TIME_UP_DESCRIPTION", false, false);
}

void BossHuntScreenBase::OnClickGoHunt()
{
    if (m_isLoading)
        return;
    Visuals()->FrontEndDisplayData.EnterMatchSoundEvent.Play();
    if (!gamestate()->Currency().CanAfford(MatchCost()))
        return CurrencyConversionDynamicOfferPopupScreen::Show(MatchCost(), {this, &BossHuntScreenBase::OnClickGoHunt});
    if (!gamestate()->ExecuteCommand(CommandApi::StartBossHuntMatch{.isClanEvent = IsClanEvent()}))
        return ShowRefusal();
    LoadBossHunt();
}

void BossHuntScreenBase::LoadBossHunt()
{
    m_isLoading = true;
    const HuntEvent& event = Current();
    const std::string difficulty = Difficulty();
    PreMatchData& match = PrepareMatch(event.key, event.type, gamestate()->Bats().GetLastUsedBat());
    match.players[1].pitcher = Hunt().GetPitcher(event.key, difficulty, IsClanEvent());
    match.players[1].pitcherLevel = Hunt().GetPitcherLevel(event.key, difficulty, IsClanEvent());
    match.matchCost = MatchCost();
    DescribeBoss(match);
    LoadField(match);

    const PreMatchData::BossHuntInfo& info = match.bossHuntInfo;
    Analytics::startBossHuntMatch(match, event.key, event.id, difficulty, Hunt().GetFeaturedBat(event.key),
                                  info.bonusDamage, info.currentBossHealth, info.totalBossHealth);
}

void BossHuntScreenBase::OnClickGoToStore()
{
    const std::string batId = Hunt().GetFeaturedBat(Current().key);
    if (batId.empty())
        return StoreScreen::AttemptShow(true, StoreScreen::StoreSection::BatOffers);
    BatPurchasePopupScreen::ShowFeatured(batId);
}

void BossHuntScreenBase::OnBackPressed()
{
    if (!m_isLoading)
        ModeSelectScreen::Show();
}

void BossHuntScreen::OnClickShowRules()
{
    BossHuntRulesPopupScreen::Show(Current().key, Current().id, Current().type, false);
}

void BossHuntScreen::UpdateBoss()
{
    m_rewardProgress->Setup(Current().key, Current().id, false, -1);
    m_startButton->Owner()->SetActive(Hunt().GetRemainingBossHealth(Current().id, false) > 0);
}

void BossHuntScreen::DescribeBoss(PreMatchData& match) const
{
    match.bossHuntInfo.totalBossHealth = Hunt().GetTotalBossHealth(Current().key);
    match.bossHuntInfo.currentBossHealth = Hunt().GetRemainingBossHealth(Current().id, false);
}
