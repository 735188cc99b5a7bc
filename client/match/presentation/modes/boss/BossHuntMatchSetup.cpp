#include "client/common/scenery/EventDispatcher.h"
#include "client/match/engine/PostMatchData.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/engine/ball/Bat.h"
#include "client/match/engine/camera/IntenseMomentManager.h"
#include "client/match/engine/camera/MatchCamera.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/field/Ramp.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/match/engine/players/Pitcher.h"
#include "client/match/presentation/hud/AbilityHud.h"
#include "client/match/presentation/hud/CardVersusHud.h"
#include "client/match/presentation/hud/EmotePanel.h"
#include "client/match/presentation/hud/MatchGameModeHud.h"
#include "client/match/presentation/hud/MatchHud.h"
#include "client/match/presentation/hud/MatchScoreHud.h"
#include "client/match/presentation/modes/boss/BossHuntField.h"
#include "client/match/presentation/modes/boss/BossHuntHud.h"
#include "client/match/presentation/modes/boss/BossHuntMatch.h"
#include "client/rules/competition/BossHuntFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"

using GameServer::OpsTuningType;

void BossHuntMatchSetup::OnStart()
{
    MatchManager& m = *m_match;
    m.PostMatchData->Reset();
    m.PostMatchData->skipResultsScreen = true;

    const GameServer::BossHuntFunctions hunt = GameState()->BossHunt();
    const bool isClanEvent = m.PreMatchData->opsTuningType == OpsTuningType::ClanBossHunt;
    m.BossHuntField = m.Field->GetComponent<BossHuntField>();
    m.BossHuntField->SetData(
        Tuning::GetBossHuntVisualTuning(hunt.GetVisualKey(m.PreMatchData->opsTuningKey, isClanEvent)),
        hunt.GetParticipatingHuntDifficulty(isClanEvent));
    SetUpBoss();
    ReduceMatchHud();
    SetUpPlayers();

    BossHuntTuning::GameplayData& sounds = m.BossHuntField->GetData().GameplayDisplayData;
    for (const Ref<Ramp>& ramp : m.Field->ramps)
        ramp->SetAudioOverrides(sounds.RampUpSoundEvent, sounds.RampDownSoundEvent);
    sounds.StartMatchSoundEvent.Play();
    sounds.EventMatchMusic.Play();
}

void BossHuntMatchSetup::SetUpBoss() const
{
    const PreMatchData& record = *m_match->PreMatchData;
    const PreMatchData::BossHuntInfo& info = record.bossHuntInfo;
    const Ref<Boss> boss = m_match->BossHuntField->CreateBoss();
    boss->MaxHealth = info.totalBossHealth;
    boss->CurrentHealth = info.currentBossHealth;
    boss->HitBaseDamageAmount = info.baseDamage;
    boss->HitBonusDamageAmount = info.bonusDamage;

    BossHuntHud& hud = *m_match->BossHuntField->CreateHud();
    m_match->MatchHud->eventOffer = hud.SecondChanceOffer();
    if (const PreMatchData::ClanBossHuntInfo& club = info.clanBossInfo;
        record.opsTuningType == OpsTuningType::ClanBossHunt)
        hud.SetHealthBarData(boss, club.healthHighlightPercent, club.healthHighlightPercentIncreasePerBar,
                             club.damageIncreasePerHealthBarPercent);
    hud.SetHealthT(hud.GetConvertedBossHuntProgressBarRatio(boss->CurrentHealth, boss->GetHealthT()));
    hud.SetHealthDisplay(boss->CurrentHealth, boss->MaxHealth);
    hud.SetBossImage(m_match->BossHuntField->GetData().eventIcon_Mini);
    hud.SetBatImage(record.players[0].equippedBat);
    hud.SetBatExtraDamage(info.bonusDamage);
}

void BossHuntMatchSetup::ReduceMatchHud() const
{
    MatchHud& hud = *m_match->MatchHud;
    m_match->GameModeHud->SetActive(false);
    hud.SetActive(true);
    hud.versusHud->ForceHide();
    hud.scoreHud->ForceActive(false);
    for (const int side : {0, 1}) {
        hud.GetAbilityHud(side)->spinner->Show(false);
        hud.HidePlayerCard(side);
        hud.HideNextPlayerCard(side);
    }
    hud.ShowPlayerEquippedBat(-1);
    hud.emotePanel->ShowToggleButton(false);
    hud.topPannel->SetActive(false);
    hud.bottomPannel->SetActive(false);
    hud.ShowPracticeHud(false);
    m_match->MatchCamera->Reset();
}

void BossHuntMatchSetup::SetUpPlayers() const
{
    MatchManager& m = *m_match;
    m.Field->strikeCollider->onTriggerEnter.Add(&m, &MatchManager::OnStrikeOutTriggerEnter);
    m.Bat->OnHitBall.Add(&m, &MatchManager::OnBatterHit);
    m.Bat->OnSwing.Add(&m, &MatchManager::OnBatterSwing);
    // The rules of an earlier match must not slow this one down.
    IntenseMomentManager::Setup({});

    m.currentBatterCardIndex = {0, 0};
    m.currentPlayerIndex = 0;
    m.AddPitcher();
    m.SetupEquippedBats(m.Side(0).equippedBat, m.Side(1).equippedBat);
    m.UpdateBatter(false, false);
    m.UpdatePitcher();
    m.pitcher->ResetBall(m.Ball);
    m.UpdateBallTrail(GameState());
}
