#include "client/match/engine/ball/Ball.h"
#include "client/match/engine/ball/BallTrailEffectTuning.h"
#include "client/match/engine/ball/Bat.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/match/presentation/hud/BattersEye.h"
#include "client/rules/economy/CosmeticsFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/Transform.h"

void MatchManager::UpdateBallTrail(const GameStateView& batter)
{
    constexpr auto kTrails = GameServer::CosmeticType::BallTrails;
    const std::string trail = batter->I_Cosmetics()->GetActive(kTrails);
    const std::string key = trail.empty() ? "" : Gamestate()->Cosmetics().GetVisualKey(kTrails, trail);
    Ball->SetBallTrailEffect(key.empty() ? nullptr : Tuning::ballTrailEffectTuning()->GetEffect(key).WorldEffect);
}

void MatchManager::UpdateLastHitBallMarkerVisibility()
{
    Bat->showLastHitBallMarker = currentPlayerIndex == 0 || showLastHitMarkerForBothPlayers;
}

Ref<BattersEye> MatchManager::CreateBattersEye()
{
    battersEye = Instantiate(BattersEyeTemplate, WorldRoot->Owner())->GetComponent<BattersEye>();
    battersEye->SetPitcher(pitcher);
    return battersEye;
}
