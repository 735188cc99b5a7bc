#include "client/match/engine/phases/AbilityStart.h"

#include "client/match/engine/abilities/AbilityData.h"
#include "client/match/engine/abilities/AbilityManager.h"
#include "client/match/engine/abilities/BaseEquipmentData.h"
#include "client/match/engine/abilities/EquipmentManager.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/match/engine/cards/EquipmentTuning.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/match/presentation/hud/AbilityHud.h"
#include "client/match/presentation/hud/MatchHud.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"

namespace {

using RollingCard = MatchManager::RollingCard;

enum class Source { Pitcher, Batter, Jersey, Boost };

constexpr float kPresentationSeconds = 2.5f;

Routine Present(Ref<MatchManager> m, std::shared_ptr<AbilityBase> ability, Ref<AbilityData> data, int side,
                Source source)
{
    if (!ability)
        co_return;
    m->MatchHud->ClearPitches();
    if (source != Source::Boost)
        co_await Seconds{kPresentationSeconds};
    m->OnAbilityTrigger(data, side, source == Source::Jersey);
    m->PlayAbilityTriggerSound(source == Source::Pitcher);
    ability->OnActivate(data, *m);
    co_await Seconds{kPresentationSeconds};
    ability->OnActivatePostPresentation(*m);
}

// From 0 to 1. The tuning and the equipment all speak in percent. The bat's share is left out: it makes an ability fire
// more often than its dial promises.
float ShownChance(const MatchManager& m, const RollingCard& card)
{
    float percent = Tuning::cards()->GetAbilityProcChance(card.id, card.level) +
                    m.EquipmentManager->GetAbilityChanceCalculation(card.ability, card.id, card.side);
    const auto& hindrance =
        m.EquipmentManager->GetEquipment(EquipmentOperations::OpponentAbilityActivationChance, card.side);
    if (hindrance.Valid)
        percent -= hindrance.GetMultiplier();
    return std::max(percent / 100, 0.0f);
}

void ShowSpinner(const MatchManager& m, const RollingCard& card)
{
    if (!card.ability)
        return m.MatchHud->ResetCardPosition(card.side);
    m.MatchHud->MoveCardToAbiltySpin(card.side);
    AbilitySpinner& spinner = *m.MatchHud->GetAbilityHud(card.side)->spinner;
    spinner.Show(true);
    spinner.SetAbilityIcon(card.ability->abilityIcon);
    spinner.SetPositiveOutcomePercentage(ShownChance(m, card));
}

Routine Roll(Ref<MatchManager> m, Source source, bool withSpinner)
{
    const bool isPitcher = source == Source::Pitcher;
    const RollingCard card = m->GetRollingCard(isPitcher);
    if (!card.ability)
        co_return;
    const auto ability =
        AbilityManager::AttemptTriggerAbility(card.ability, card.id, card.level, *m, isPitcher, card.side);
    if (withSpinner) {
        const Ref<AbilitySpinner> spinner = m->MatchHud->GetAbilityHud(card.side)->spinner;
        spinner->SpinArrow(ability != nullptr);
        co_await Seconds{0.75f};
        spinner->AnimateOut();
        if (!ability)
            m->MatchHud->ResetCardPosition(card.side);
    }
    co_await Present(m, ability, card.ability, card.side, source);
}

Routine TriggerJersey(Ref<MatchManager> m)
{
    if (!m->RollEquipment(EquipmentOperations::HitIncreaseEveryThirdHit))
        co_return;
    const std::string id = m->GetCurrentEquipment(m->currentPlayerIndex, GameServer::EquipmentType::Jersey);
    const auto jersey = Tuning::equipmentTuning()->GetEquipmentById(id).equipmentData.As<JerseyAbilityEquipmentData>();
    const Ref<AbilityData> data = jersey->affectedAbility;
    const auto ability = AbilityManager::TriggerJerseyAbility(data, *m);
    co_await Present(m, ability, data, m->currentPlayerIndex, Source::Jersey);
}

} // namespace

Routine StartAbilities(Ref<MatchManager> m)
{
    AbilityManager::ClearAbilities();
    const bool withSpinner = !MatchManager::Gamestate()->Game().SkipAbilitySpinner();
    if (withSpinner) {
        ShowSpinner(*m, m->GetRollingCard(true));
        ShowSpinner(*m, m->GetRollingCard(false));
        co_await Seconds{0.2f};
    }
    co_await Roll(m, Source::Pitcher, withSpinner);
    co_await Roll(m, Source::Batter, withSpinner);
    co_await TriggerJersey(m);
    const std::vector<MatchManager::BoostAbility> boosts = m->TakeDueBoosts();
    for (const MatchManager::BoostAbility& boost : boosts)
        co_await Present(m, boost.Ability, boost.AbilityData, boost.PlayerID, Source::Boost);
    AbilityManager::AbilityHook(AbilityTriggerMoments::TURN_START, *m);
    if (!withSpinner)
        co_await NextFrame{};
    // The bonus doors are drawn next, from those that are no outs.
    while (AbilityManager::AreDoorsChanging())
        co_await NextFrame{};
}
