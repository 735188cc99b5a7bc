#pragma once

#include "client/match/presentation/modes/boss/BossAndMinion.h"

class BossHuntHud;

// A place at which minions appear.
class MinionSpawnMarker : public Component {
public:
    static constexpr double kRestSeconds = 1;

    bool IsAvailable() const;
    void TagAsUsed();

    Ref<Transform> spawnPosition;
    // In game time, which stands still with the minion that would be in the way.
    double lastUsed = -kRestSeconds;

private:
    BOOST_DESCRIBE_CLASS(MinionSpawnMarker, (Component), (spawnPosition), (), ())
};

// Beside the Field of a hunt's scene. It owns the boss, the minions and the hunt's HUD.
class BossHuntField : public Component {
public:
    using MinionSizes = BossHuntMatchData::MinionSizes;

    void SetData(Ref<BossHuntTuning> visualData, std::string difficulty);
    Ref<Boss> CreateBoss();
    Ref<BossHuntHud> CreateHud();
    void ShowMarkers(bool show);

    BossHuntTuning& GetData() const { return *m_visuals; }
    const std::string& GetDifficulty() const { return m_difficulty; }
    Ref<Boss> GetBoss() const { return m_boss; }
    Ref<BossHuntHud> GetHud() const { return m_hud; }
    Ref<Transform> GetBossWalkSpot(int index) const;
    // Without those that are dying.
    std::vector<Ref<Minion>> GetActiveMinions() const;

    // The difficulty decides its scale and speed.
    Ref<Minion> SpawnMinion(MinionSizes);
    // Puts one of the next size in its place, which takes over its listeners. A big one stays.
    Ref<Minion> CreateResizedMinion(Ref<Minion> oldMinion);
    void UpdateMinionsMoveDirection();

    Ref<SceneObject> bossHudTemplate;
    std::vector<Ref<MinionSpawnMarker>> spawnMarkers;
    // One for each ramp.
    std::vector<Ref<Transform>> bossWalkSpots;
    // In the world.
    Vector3 MinionMoveTarget;
    bool HasMinionsAtBase = false;

private:
    void OnWake() override { ShowMarkers(false); }
    Ref<MinionSpawnMarker> ChooseMarker() const;
    Ref<Minion> CreateMinion(MinionSizes, const Transform& pose);
    void OnMinionReachedTarget(Ref<Minion>) { HasMinionsAtBase = true; }

    Ref<BossHuntTuning> m_visuals;
    std::string m_difficulty;
    std::vector<Ref<Minion>> m_minions;
    Ref<Boss> m_boss;
    Ref<BossHuntHud> m_hud;

    BOOST_DESCRIBE_CLASS(BossHuntField, (Component), (bossHudTemplate, spawnMarkers, bossWalkSpots, MinionMoveTarget),
                         (), ())
};
