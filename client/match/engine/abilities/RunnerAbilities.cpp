// Abilities that put runners on base, move them on or throw them out.

#include "client/audio/GameplayAudioEvents.h"
#include "client/match/engine/abilities/AbilityBase.h"
#include "client/match/engine/ball/Ball.h"
#include "client/match/engine/field/Door.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/match/engine/players/Batter.h"
#include "client/match/engine/players/Pitcher.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/rules/competition/MatchPlayer.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "engine/core/RegisterClass.h"
#include "engine/localisation/Translations.h"
#include "engine/tween/Tweens.h"

#include <algorithm>
#include <ranges>

namespace {

bool IsOnBase(Ref<Batter> batter, const MatchManager& match)
{
    return batter && std::ranges::find(match.batters, batter) != match.batters.end();
}

// No ability may make the inning's last out, since the pitch would still be thrown.
bool HasRunnerAndOutToSpare(const MatchManager& match)
{
    return !match.batters.empty() && match.outs < match.Gamestate()->Game().Outs() - 1;
}

struct LoadBaseAbilityData : DataOf<class LoadBaseAbility> {
    float basesToLoad = 3;

    BOOST_DESCRIBE_CLASS(LoadBaseAbilityData, (AbilityData), (basesToLoad), (), ())
};

// Fills the free bases with those who bat before the current batter, nearest first.
class LoadBaseAbility : public AbilityWith<LoadBaseAbilityData> {
    bool SpecialTriggerCriteria(Ref<AbilityData>, MatchManager& match) override
    {
        return !match.HasRunnerAtBaseIndex(1) || !match.HasRunnerAtBaseIndex(2);
    }

    void OnActivate(Ref<AbilityData>, MatchManager& match) override
    {
        std::vector<std::string> remaining = match.Side(match.currentPlayerIndex).battingOrder;
        for (const Ref<Batter>& runner : match.batters)
            std::erase(remaining, runner->linkedCardId);
        if (remaining.empty())
            return;

        auto card = std::ranges::find(remaining, match.GetCurrentBatterId());
        float placed = 0;
        for (int base = 1; base <= Batter::kThirdBase && placed < m_data->basesToLoad; ++base) {
            if (match.HasRunnerAtBaseIndex(base))
                continue;
            card = std::prev(card == remaining.begin() ? remaining.end() : card);
            match.LoadRunnerAtBase(base - 1, *card);
            ++placed;
        }
    }
};

struct DistractionAbilityData : DataOf<class DistractionAbility> {
    BOOST_DESCRIBE_CLASS(DistractionAbilityData, (AbilityData), (), (), ())
};

// Runners steal a base, but never home.
class DistractionAbility : public AbilityWith<DistractionAbilityData> {
    bool SpecialTriggerCriteria(Ref<AbilityData>, MatchManager& match) override
    {
        if (match.HasRunnerAtBaseIndex(2))
            return !match.HasRunnerAtBaseIndex(Batter::kThirdBase);
        return match.HasRunnerAtBaseIndex(1);
    }

    void OnActivatePostPresentation(MatchManager& match) override
    {
        Tuning::gameplayAudioEvents()->abilityDistraction.Play();
        const std::vector<Ref<Batter>> runners = match.batters;
        for (const Ref<Batter>& runner : runners | std::views::reverse)
            if (runner->currentBase != Batter::kThirdBase)
                match.MoveBatter(runner, 1);
    }
};

struct CleanupAbilityData : DataOf<class CleanupAbility> {
    BOOST_DESCRIBE_CLASS(CleanupAbilityData, (AbilityData), (), (), ())
};

// On a hit every runner scores.
class CleanupAbility : public AbilityWith<CleanupAbilityData> {
    bool SpecialTriggerCriteria(Ref<AbilityData>, MatchManager& match) override { return !match.batters.empty(); }

    void OnActivate(Ref<AbilityData>, MatchManager& match) override
    {
        m_batter = match.currentBatter;
        for (const Ref<Batter>& runner : match.batters)
            runner->PlayPowerUpParticle(true);
        match.CleanupAbilityActive = true;
    }

    void OnBallHitMoment(MatchManager& match) override { LetRunnersGo(Batter::kHome, match); }

    void OnBatterOutMoment(MatchManager& match) override
    {
        if (!IsOnBase(m_batter, match))
            LetRunnersGo(0, match);
        match.CleanupAbilityActive = false;
    }

    static void LetRunnersGo(int extraBases, const MatchManager& match)
    {
        for (const Ref<Batter>& runner : match.batters) {
            runner->PlayPowerUpParticle(false);
            runner->walkExtraBases = extraBases;
        }
    }

    Ref<Batter> m_batter;
};

struct SacrifiseAbilityData : DataOf<class SacrifiseAbility> {
    BOOST_DESCRIBE_CLASS(SacrifiseAbilityData, (AbilityData), (), (), ())
};

// When the batter hits the ball and is put out, the runners still advance.
class SacrifiseAbility : public AbilityWith<SacrifiseAbilityData> {
    bool SpecialTriggerCriteria(Ref<AbilityData>, MatchManager& match) override
    {
        return match.Field->HasDoorOfScoreType(ScoreTypes::OUT) && HasRunnerAndOutToSpare(match);
    }

    void OnActivate(Ref<AbilityData>, MatchManager& match) override
    {
        m_batter = match.currentBatter;
        match.SacrifiseAbilityActive = true;
    }

    void OnActivatePostPresentation(MatchManager& match) override
    {
        Tuning::gameplayAudioEvents()->doorPoof.Play();
        for (const Ref<Door>& door : match.Field->fieldDoors) {
            if (door->scoreType != ScoreTypes::OUT)
                continue;
            door->SetDoorText(Translations::Text("DOOR_SCORE_TYPE_SF"));
            // The smoke would tell where a hidden one is.
            if (!door->IsSecretDoor())
                door->DoPoofEffect();
        }
    }

    void OnBallHitMoment(MatchManager&) override { m_hitTheBall = true; }

    void OnBatterOutMoment(MatchManager& match) override
    {
        if (std::exchange(m_goingOut, true))
            return;
        if (m_hitTheBall)
            match.StartRoutine(AdvanceRunnersIfOut(m_batter, &match));
        else
            match.SacrifiseAbilityActive = false;
    }

    static Routine AdvanceRunnersIfOut(Ref<Batter> batter, Ref<MatchManager> match)
    {
        // One who has scored is not on base either, but then nobody is.
        co_await NextFrame{};
        match->SacrifiseAbilityActive = false;
        if (match->batters.empty() || IsOnBase(batter, *match))
            co_return;
        match->MoveBatters(1, ScoreTypes::SINGLE);
        match->KeepDecisionIfOver();
        Tuning::gameplayAudioEvents()->abilitySacrifice.Play();
    }

    Ref<Batter> m_batter;
    bool m_hitTheBall = false;
    bool m_goingOut = false;
};

struct PickOffAbilityData : DataOf<class PickOffAbility> {
    int count = 1;

    BOOST_DESCRIBE_CLASS(PickOffAbilityData, (AbilityData), (count), (), ())
};

// Throws out the lead runner.
class PickOffAbility : public AbilityWith<PickOffAbilityData> {
    static constexpr float kThrowSeconds = 0.2f;
    static constexpr float kReturnSeconds = 0.3f;

    bool SpecialTriggerCriteria(Ref<AbilityData>, MatchManager& match) override
    {
        return HasRunnerAndOutToSpare(match);
    }

    void OnActivatePostPresentation(MatchManager& match) override
    {
        match.StartRoutine(PickOff(m_data->count, &match));
    }

    static Routine PickOff(int count, Ref<MatchManager> match)
    {
        for (int i = 0; i < count && HasRunnerAndOutToSpare(*match); ++i) {
            const Ref<Batter> target =
                std::ranges::max(match->batters, {}, [](const Ref<Batter>& runner) { return runner->currentBase; });
            Tuning::gameplayAudioEvents()->pickOff.Play();
            Tweens::Move(match->Ball->GetTransform(), target->GetTransform()->Position(), kThrowSeconds);
            target->canJump = false;
            co_await Seconds{kThrowSeconds};

            match->Ball->RemoveConstrains();
            target->destroyAfterWalk = true;
            target->WalkToTargets({match->Field->batterExitTransform});
            match->PlayOutSound();
            match->AddAnOut();
            std::erase(match->batters, target);
            co_await Seconds{kReturnSeconds};
            match->pitcher->ResetBall(match->Ball);
        }
    }
};

REGISTER_CLASS(LoadBaseAbilityData);
REGISTER_CLASS(DistractionAbilityData);
REGISTER_CLASS(CleanupAbilityData);
REGISTER_CLASS(SacrifiseAbilityData);
REGISTER_CLASS(PickOffAbilityData);

} // namespace
