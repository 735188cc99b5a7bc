// Abilities that add, resize or remove fielders.

#include "client/audio/GameplayAudioEvents.h"
#include "client/match/engine/abilities/AbilityBase.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/match/engine/players/Fielder.h"
#include "client/session/Tuning.h"
#include "engine/core/RegisterClass.h"
#include "engine/tween/Tweens.h"

namespace {

struct CreateFieldersAbilityData : DataOf<class CreateFieldersAbility> {
    // As far as spots are free.
    int fieldersToAdd = 100;

    BOOST_DESCRIBE_CLASS(CreateFieldersAbilityData, (AbilityData), (fieldersToAdd), (), ())
};

class CreateFieldersAbility : public AbilityWith<CreateFieldersAbilityData> {
    bool SpecialTriggerCriteria(Ref<AbilityData>, MatchManager& match) override
    {
        return match.fielders.size() < match.Field->fielderTransforms.size();
    }

    void OnActivatePostPresentation(MatchManager& match) override
    {
        match.StartRoutine(DropFielders(m_data->fieldersToAdd, &match));
    }

    static Routine DropFielders(int count, Ref<MatchManager> match)
    {
        for (int i = 0; i < count; ++i) {
            const GameServer::CardFieldPosition spot =
                Field::GetFreeFieldingPosition(match->NetRandom().FieldingPosition, match->fieldersFieldPositionMap);
            if (spot == GameServer::CardFieldPosition::Invalid)
                break;
            match->AddFielder(match->GetNextPlayerIndex(), spot);
            Tuning::gameplayAudioEvents()->abilityFielderArmyPop.Play();
            co_await Seconds{match->NetRandom().AddFielderDelay.NextFloat(0.05f, 0.2f)};
        }
        co_await NextFrame{};
        Tuning::gameplayAudioEvents()->abilityFielderArmyAnnouncer.Play();
    }
};

struct ResizeFieldersAbilityData : DataOf<class ResizeFieldersAbility> {
    // 0 leaves their size.
    float fielderScale = 1;
    // How far they sway.
    float oscilateAmount = 0;

    BOOST_DESCRIBE_CLASS(ResizeFieldersAbilityData, (AbilityData), (fielderScale, oscilateAmount), (), ())
};

class ResizeFieldersAbility : public AbilityWith<ResizeFieldersAbilityData> {
    struct StartingValues {
        Ref<Fielder> fielder;
        Vector3 position;
        float size;
    };

    bool SpecialTriggerCriteria(Ref<AbilityData>, MatchManager& match) override { return !match.fielders.empty(); }

    void OnActivatePostPresentation(MatchManager& match) override
    {
        if (m_data->fielderScale != 1)
            Tuning::gameplayAudioEvents()->changeFielderSize.Play();
        for (const Ref<Fielder>& fielder : match.fielders) {
            m_fieldersStartingValues.push_back({fielder, fielder->GetTransform()->Position(), fielder->GetSize()});
            if (m_data->fielderScale > 0)
                fielder->ChangeSize(m_data->fielderScale);
            if (m_data->oscilateAmount > 0)
                fielder->Osciallate(m_data->oscilateAmount);
        }
    }

    // Two peers throw the same pitch at different times, so only fielders who stand still are where both see them.
    void OnBallPitchMoment(MatchManager& match) override
    {
        if (match.IsPvpMatch())
            EndSway(0.15f);
    }

    void OnBatterOutMoment(MatchManager&) override
    {
        EndSway(0.5f);
        for (const auto& [fielder, position, size] : std::exchange(m_fieldersStartingValues, {}))
            if (fielder)
                fielder->ChangeSize(size);
    }

    void EndSway(float secondsToReturn) const
    {
        for (const auto& [fielder, position, size] : m_fieldersStartingValues) {
            if (!fielder || m_data->oscilateAmount <= 0)
                continue;
            fielder->StopOscilation();
            Tweens::Move(fielder->GetTransform(), position, secondsToReturn);
        }
    }

    std::vector<StartingValues> m_fieldersStartingValues;
};

struct ClearFieldersAbilityData : DataOf<class ClearFieldersAbility> {
    int numberOfFieldersToClear = 2;
    FMODEventWrapper onTriggerAudioEvent;

    BOOST_DESCRIBE_CLASS(ClearFieldersAbilityData, (AbilityData), (numberOfFieldersToClear, onTriggerAudioEvent), (),
                         ())
};

class ClearFieldersAbility : public AbilityWith<ClearFieldersAbilityData> {
    bool SpecialTriggerCriteria(Ref<AbilityData>, MatchManager& match) override { return !match.fielders.empty(); }

    void OnActivatePostPresentation(MatchManager& match) override
    {
        m_data->onTriggerAudioEvent.Play();
        match.RemoveFielders(m_data->numberOfFieldersToClear);
    }
};

REGISTER_CLASS(CreateFieldersAbilityData);
REGISTER_CLASS(ResizeFieldersAbilityData);
REGISTER_CLASS(ClearFieldersAbilityData);

} // namespace
