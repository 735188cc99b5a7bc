#include "client/audio/GameplayAudioEvents.h"
#include "client/common/Localization.h"
#include "client/match/engine/PostMatchData.h"
#include "client/match/engine/abilities/EquipmentManager.h"
#include "client/match/engine/abilities/EquipmentOperations.h"
#include "client/match/engine/ball/Bat.h"
#include "client/match/engine/camera/MatchCamera.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/match/engine/players/Batter.h"
#include "client/match/presentation/hud/HomeRunEffectSpawner.h"
#include "client/match/presentation/hud/MatchHud.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/startup/AssetBundleLoader.h"
#include "engine/animation/AnimationClip.h"
#include "engine/base/Finally.h"
#include "engine/base/Lists.h"
#include "engine/core/Transform.h"
#include "engine/render/MeshRenderer.h"

using GameServer::BatterStatKey;
using GameServer::PitcherStatKey;

namespace {

void WalkOff(Ref<Batter> batter, float size, Ref<Transform> exit)
{
    batter->destroyAfterWalk = true;
    batter->ChangeSize(size);
    batter->WalkToTargets({exit});
}

} // namespace

void MatchManager::MoveBatters(int movePoints, ScoreTypes scoreType)
{
    if (movePoints < 1)
        return;
    if (const Ref<Batter> batter = std::exchange(currentBatter, nullptr)) {
        batters.push_back(batter);
        if (scoreType == ScoreTypes::HOME_RUN)
            m_homeRunBatter = batter;
    }
    for (const Ref<Batter>& runner : std::vector(batters.rbegin(), batters.rend()))
        MoveBatter(runner, movePoints);
}

void MatchManager::MoveBatter(Ref<Batter> runner, int movePoints)
{
    const int from = runner->currentBase;
    runner->currentBase = std::min(from + movePoints + runner->walkExtraBases, Batter::kHome);
    runner->resetRotationOnArrival = true;

    std::vector<Ref<Transform>> path;
    for (int base = from; base < runner->currentBase; ++base)
        path.push_back(At(Field->basesTransforms, base));
    if (runner->currentBase == Batter::kHome) {
        SendHome(runner);
        path.push_back(Field->batterExitTransform);
    }
    runner->WalkToTargets(path);
}

void MatchManager::SendHome(Ref<Batter> runner)
{
    RemoveFirst(batters, runner);
    m_runnersGoingHome.push_back(runner);
    runner->destroyAfterWalk = true;
    runner->OnReachedATargetDelegate.Add(this, &MatchManager::OnBatterReachedTarget);
    MatchHud->ShowTotalScores(true);
    if (practiceMatch)
        return;
    IncreasePitcherStats(PitcherStatKey::RunsAllowed, 1);
    IncreaseBatterStats(BatterStatKey::RBI, 1);
    IncreaseBatterStats(runner->linkedCardId, BatterStatKey::RunsScored, 1);
}

void MatchManager::OnBatterReachedTarget(Ref<BaseballPlayer> runner, Ref<Transform> target)
{
    const int base = IndexOf(Field->basesTransforms, target) + 1;
    if (base == Batter::kHome)
        return SettleRunOf(runner);
    if (base != Batter::kThirdBase || runner != m_homeRunBatter)
        return;
    m_homeRunBatter = nullptr;
    if (const auto* effect = HomeRunEffectSpawner->HomeRunInfo; effect && !effect->mainPlayerAnimation_2.empty())
        StartRoutine(PlayHomeRunAnimation(runner));
}

void MatchManager::SettleRunOf(Ref<BaseballPlayer> runner)
{
    if (RemoveFirst(m_runnersGoingHome, runner))
        UpdateScore();
}

int MatchManager::RunsOf(int playerIndex) const
{
    const size_t openRuns = playerIndex == currentPlayerIndex ? m_runnersGoingHome.size() : 0;
    return At(scores, playerIndex) + static_cast<int>(openRuns);
}

void MatchManager::SettleOpenRuns()
{
    m_homeRunBatter = nullptr;
    while (!m_runnersGoingHome.empty())
        SettleRunOf(m_runnersGoingHome.front());
}

void MatchManager::UpdateScore()
{
    const int runs = RollEquipment(EquipmentOperations::ChanceToScoreTwoPoints) ? 2 : 1;
    scores[currentPlayerIndex] += runs;
    RunsOfThisHalfInning() += runs;
    MatchHud->UpdateScores(true, scores);
    GameplayAudioEvents& sounds = *Tuning::gameplayAudioEvents();
    (currentPlayerIndex == 0 ? sounds.crowdScoreHome : sounds.crowdScoreAway).Play();
}

bool MatchManager::RollEquipment(EquipmentOperations operation)
{
    const auto& equipment = EquipmentManager->GetEquipment(operation, currentPlayerIndex);
    return equipment.Valid && equipment.GetMultiplier() > static_cast<float>(NetRandom().Equipment.Next(100));
}

void MatchManager::NameHomeRun() const
{
    constexpr std::array kNames{"HOMERUN_LABEL", "TWO_RUN_HOMER_LABEL", "THREE_RUN_HOMER_LABEL", "GRAND_SLAM_LABEL"};
    MatchHud->SetHomeRunText(Localization::Get(kNames[batters.size() < kNames.size() ? batters.size() : 0]));
}

void MatchManager::ShowHomeRunPresentation()
{
    // They would stand under the banner.
    Bat->HideBallGuides();
    MatchHud->SetHomeRunSide(currentPlayerIndex);
    StartRoutine(HomeRunEffectSpawner->StartInWorldEffect());
    StartRoutine(MatchHud->ShowHomeRunPresentation());
}

Routine MatchManager::PlayHomeRunAnimation(Ref<BaseballPlayer> batter)
{
    const HomeRunEffectTuning::HomeRunEffect effect = *HomeRunEffectSpawner->HomeRunInfo;
    std::vector<Ref<BaseballPlayer>> party{batter};
    std::vector<Ref<AnimationClip>> clips;
    IsDoingHomeRunAnimation = true;
    MatchHud->SetCloseUp(true);
    const Finally release([&] {
        IsDoingHomeRunAnimation = false;
        std::ranges::for_each(clips, AssetBundleLoader::ReferenceCountDecrease);
    });
    const auto perform = [&](Ref<BaseballPlayer> player, const std::string& clipName) {
        clips.push_back(AssetBundleLoader::Load<AnimationClip>(clipName));
        AssetBundleLoader::ReferenceCountIncrease(clips.back());
        player->StartAnimation(clips.back());
    };
    co_await Seconds{0.1f};

    const Ref<Transform> pose = batter->GetTransform();
    batter->StopWalkToTargets();
    pose->SetPosition(At(Field->basesTransforms, Batter::kHome - 1)->Position());
    pose->LookAt(At(Field->basesTransforms, Batter::kThirdBase - 1)->Position());
    perform(batter, effect.mainPlayerAnimation_2);
    HomeRunEffectSpawner->PerformCameraTransition(effect.CameraAnimation());
    StartRoutine(HomeRunEffectSpawner->StartInWorldEffect());
    for (int i = 0; i < std::ssize(effect.otherPlayerAnimations_2); ++i) {
        party.push_back(CreateTeamMate(i, *pose));
        perform(party.back(), effect.otherPlayerAnimations_2[i]);
    }
    co_await Seconds{effect.mainPlayerAnimation->length};

    MatchCamera->Reset();
    MatchHud->SetCloseUp(false);
    SettleRunOf(batter);
    for (const Ref<BaseballPlayer>& player : party)
        player->Owner()->Destroy();
}

Ref<Batter> MatchManager::CreateTeamMate(int number, const Transform& pose) const
{
    using enum GameServer::CardFieldPosition;
    constexpr CardFieldPosition kPositions[] = {FirstBase, SecondBase, ThirdBase, LeftField};
    const std::string card = Gamestate()->Cards().GetActiveCardByPosition(kPositions[std::min(number, 3)]);
    const Ref<Batter> mate = CreateBatter(pose.Position(), pose.Rotation(), card);
    mate->ShowGlove(false);
    mate->ShowHelmet(false);
    return mate;
}

void MatchManager::StrikeOutCurrentBatter(int outValue)
{
    if (const Ref<Batter> batter = std::exchange(currentBatter, nullptr)) {
        batter->resetRotationOnArrival = false;
        WalkOff(batter, 0.8f, Field->batterExitTransform);
    }
    MatchHud->UpdateOutText(outs += outValue);
    EndPlay();
}

void MatchManager::AddAnOut()
{
    MatchHud->UpdateOutText(++outs);
}

void MatchManager::ClearAllBatters()
{
    for (const Ref<Batter>& runner : std::exchange(batters, {}))
        WalkOff(runner, 0.9f, Field->pitcherExitTransform);
}

void MatchManager::LoadRunnerAtBase(int baseIndex, const std::string& runnerId)
{
    const Ref<Batter> runner = CreateBatter(At(Field->basesTransforms, baseIndex)->Position(),
                                            Field->batterEntryTransform->Rotation(), runnerId);
    runner->currentBase = baseIndex + 1;
    runner->DoDropEffect();
    SetCurrentHelmet(runner, currentPlayerIndex, runnerId);
    batters.push_back(runner);
}

std::optional<std::string> MatchManager::GetRunnerIDAtBaseIndex(int baseIndex) const
{
    for (const Ref<Batter>& runner : batters)
        if (runner->currentBase == baseIndex)
            return runner->linkedCardId;
    return std::nullopt;
}

void MatchManager::PlayOutSound()
{
    Tuning::gameplayAudioEvents()->umpireVoices[m_umpireVoice].umpireOut.Play();
}

void MatchManager::PlayStrikeSound()
{
    Tuning::gameplayAudioEvents()->umpireVoices[m_umpireVoice].umpireStrike.Play();
}

GameServer::MatchStats& MatchManager::Stats(int playerIndex) const
{
    return At(PostMatchData->playersMatchStats, playerIndex);
}

void MatchManager::IncreasePitcherStats(PitcherStatKey key, int value)
{
    Stats(GetNextPlayerIndex()).IncrementPitcherStat(key, value);
}

void MatchManager::IncreaseBatterStats(BatterStatKey key, int value)
{
    IncreaseBatterStats(GetCurrentBatterId(), key, value);
}

void MatchManager::IncreaseBatterStats(const std::string& batterId, BatterStatKey key, int value)
{
    if (batterId.empty())
        return;
    Stats(currentPlayerIndex).IncrementBatterStats(batterId, key, value);
    if (!IsBotTurn())
        EventManager::Raise(GameEvents::Match::BatterStatEvent(key, value));
}

void MatchManager::UpdateHitStreak(bool wasHit)
{
    int& streak = m_currentHitStreak[currentPlayerIndex];
    streak = wasHit ? streak + 1 : 0;
    int& highest = Stats(currentPlayerIndex).highestHitStreak;
    highest = std::max(highest, streak);
}
