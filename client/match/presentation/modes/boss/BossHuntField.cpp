#include "client/match/presentation/modes/boss/BossHuntField.h"

#include "client/match/presentation/modes/boss/BossHuntHud.h"
#include "engine/assets/Instantiate.h"
#include "engine/base/Lists.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/core/RegisterClass.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(MinionSpawnMarker);
REGISTER_CLASS(BossHuntField);

bool MinionSpawnMarker::IsAvailable() const
{
    return Clock::GameTime() > lastUsed + kRestSeconds;
}

void MinionSpawnMarker::TagAsUsed()
{
    lastUsed = Clock::GameTime();
}

void BossHuntField::SetData(Ref<BossHuntTuning> visualData, std::string difficulty)
{
    visualData->MatchData->Validate();
    m_visuals = visualData;
    m_difficulty = std::move(difficulty);
}

Ref<Boss> BossHuntField::CreateBoss()
{
    const BossHuntTuning::BossGameplayData& data = m_visuals->GameplayDisplayData.BossData;
    const Ref<Transform> spot = GetBossWalkSpot(0);
    m_boss = Instantiate(data.BossTemplate, spot->Position(), spot->Rotation(), Owner())->GetComponent<Boss>();
    m_boss->DisplayData = data;
    return m_boss;
}

Ref<BossHuntHud> BossHuntField::CreateHud()
{
    return m_hud = Instantiate(bossHudTemplate, Owner())->GetComponent<BossHuntHud>();
}

void BossHuntField::ShowMarkers(bool show)
{
    for (const Ref<MinionSpawnMarker>& marker : spawnMarkers)
        marker->Owner()->SetActive(show);
}

Ref<Transform> BossHuntField::GetBossWalkSpot(int index) const
{
    return At(bossWalkSpots, index);
}

std::vector<Ref<Minion>> BossHuntField::GetActiveMinions() const
{
    std::vector<Ref<Minion>> living = m_minions;
    std::erase_if(living, [](Ref<Minion> minion) { return !minion || minion->isDead; });
    return living;
}

Ref<Minion> BossHuntField::SpawnMinion(MinionSizes size)
{
    const Ref<MinionSpawnMarker> marker = ChooseMarker();
    marker->TagAsUsed();
    const Ref<Minion> minion = CreateMinion(size, *marker->spawnPosition);
    minion->OnMinionReachedTarget.Add(this, &BossHuntField::OnMinionReachedTarget);
    minion->DisplayData.Spawn.Play();
    m_minions = GetActiveMinions();
    m_minions.push_back(minion);
    return minion;
}

Ref<MinionSpawnMarker> BossHuntField::ChooseMarker() const
{
    std::vector<Ref<MinionSpawnMarker>> free = spawnMarkers;
    std::erase_if(free, [](Ref<MinionSpawnMarker> marker) { return !marker->IsAvailable(); });
    if (free.empty())
        return std::ranges::min(spawnMarkers, {}, [](Ref<MinionSpawnMarker> marker) { return marker->lastUsed; });
    return free[Random().Integer(0, static_cast<int>(free.size()))];
}

Ref<Minion> BossHuntField::CreateMinion(MinionSizes size, const Transform& pose)
{
    const BossHuntTuning::GameplayData& looks = m_visuals->GameplayDisplayData;
    const BossHuntTuning::MinionGameplayData& data = size == MinionSizes::SMALL    ? looks.MinionSmallData
                                                     : size == MinionSizes::MEDIUM ? looks.MinionRegularData
                                                                                   : looks.MinionBigData;
    const Ref<Minion> minion =
        Instantiate(data.MinionTemplate, pose.Position(), pose.Rotation(), Owner())->GetComponent<Minion>();
    minion->DisplayData = data;
    minion->MinionSize = size;
    minion->ShowGlove(false);
    minion->ShowHelmet(false);
    minion->walkSpeed = m_visuals->MatchData->GetMinionSpeed(m_difficulty, size);
    minion->Move(MinionMoveTarget);
    minion->GetTransform()->SetLocalScale({});
    minion->ChangeSize(m_visuals->MatchData->GetMinionSize(m_difficulty, size));
    return minion;
}

Ref<Minion> BossHuntField::CreateResizedMinion(Ref<Minion> oldMinion)
{
    if (oldMinion->MinionSize == MinionSizes::BIG)
        return oldMinion;
    const MinionSizes size = oldMinion->MinionSize == MinionSizes::SMALL ? MinionSizes::MEDIUM : MinionSizes::BIG;
    const Ref<Minion> minion = CreateMinion(size, *oldMinion->GetTransform());
    minion->OnKilled = std::move(oldMinion->OnKilled);
    minion->OnMinionReachedTarget = std::move(oldMinion->OnMinionReachedTarget);
    std::ranges::replace(m_minions, oldMinion, minion);
    Tweens::KillAll(oldMinion->GetTransform());
    oldMinion->Owner()->Destroy();
    return minion;
}

void BossHuntField::UpdateMinionsMoveDirection()
{
    for (const Ref<Minion>& minion : GetActiveMinions())
        minion->Move(MinionMoveTarget);
}
