#pragma once

#include "client/audio/FMODEventWrapper.h"
#include "client/rules/core/tuning/MinigamesTuningData.h"
#include "client/ui/framework/ILockHeader.h"
#include "engine/math/StandardGenerator.h"
#include "engine/tween/Tween.h"

namespace QSDK {
class JSONNode;
}

namespace engine {
class Collider;
class FlatBody;
struct Contact;
} // namespace engine

// The daily bonus game: one ball, batted up through pegs into a sliding strip of prizes. The rules deal the prizes,
// raise them for each peg and pay; the screen only tells them what was hit. PegballBoard.cpp has pegs and targets.
class PegballScreen : public GameMenu<PegballScreen>, public ILockHeader, public IOutlastAbsence {
public:
    // A debug game costs nothing, and no other is offered after it.
    static void Show(bool debug);

    void OnBackPressed() override;
    void HitBall();

private:
    using Reward = GameServer::MinigamesTuningData::Reward;

    void OnWake() override;
    void OnOpen() override;
    void OnRefresh() override;
    void OnClose() override;
    void OnApplicationPaused(bool paused) override;

    void Reset();
    void InitGameState(const QSDK::JSONNode&);
    Routine StartGame();
    void SwingArrow();
    void OnBallEnterTrigger(const Contact&);
    void HitPeg(Ref<Collider>);
    void HitTarget(Ref<RectTransform>);
    std::optional<GameServer::GrantedRewards> Claim(int targetIndex);
    Routine EndGame(Ref<RectTransform> target, std::optional<GameServer::GrantedRewards>);
    Ref<RectTransform> LiftOut(Ref<RectTransform> target) const;

    void SetPegs();
    Vector2 DrawPegPosition(int row, int column);
    static Routine Pulse(Ref<RectTransform> peg, float height, float seconds, float delay);
    void StopPegs();
    Sequence SetPrizeTargets();
    void ShowPrizes();
    void SetupTarget(Ref<RectTransform>, const Reward&) const;
    int EndTarget() const;
    Routine SlidePrizeTargets();
    void WrapTargets(Ref<RectTransform> end);

    struct Peg {
        Ref<RectTransform> rect;
        RoutineHandle pulse;
    };

    Ref<SceneObject> m_playButton;
    Ref<RectTransform> m_arrow;
    Ref<FlatBody> m_ball;
    Ref<RectTransform> m_bat;
    Ref<RectTransform> m_wheel;
    Ref<RectTransform> m_targetMask;
    Ref<RectTransform> m_targetContainer;
    Ref<SceneObject> m_targetTemplate;
    // Ball and pegs measure their places from the same point.
    Ref<RectTransform> m_pegArea;
    Ref<SceneObject> m_pegTemplate;
    Ref<SceneObject> m_celebration;
    Ref<RectTransform> m_prizeStand;
    // Of a peg that was hit, and of the target that was won.
    Color m_litColor;
    FMODEventWrapper m_ambience = "event:/SoundEffects/Crowd/Amb_Pegball";

    bool m_debug = false;
    GameServer::MinigamesTuningData::PegballMinigameData m_tuning;
    // Empty unless the rules hold a game open.
    std::string m_uid;
    int m_hits = 0;
    StandardGenerator m_rng{0};
    std::vector<Reward> m_rewards;
    bool m_playing = false;
    bool m_hasWon = false;

    std::vector<Peg> m_pegs;
    // In the order of the prizes.
    std::vector<Ref<RectTransform>> m_targets;
    // Comes in on the left while the end target leaves on the right.
    Ref<RectTransform> m_duplicate;
    Sequence m_entrance;

    BOOST_DESCRIBE_CLASS(PegballScreen, (GameMenu), (HitBall), (),
                         (m_playButton, m_arrow, m_ball, m_bat, m_wheel, m_targetMask, m_targetContainer,
                          m_targetTemplate, m_pegArea, m_pegTemplate, m_celebration, m_prizeStand, m_litColor))
};
