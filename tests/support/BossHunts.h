#pragma once

#include "client/match/engine/field/Field.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/match/presentation/modes/boss/BossHuntField.h"
#include "client/rules/competition/OpScheduler.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/modes/EventEntry.h"
#include "tests/support/MatchStage.h"
#include "tests/support/RulesStage.h"

// Moves the clock on until a hunt of that kind runs, and has its announcements seen.
inline GameServer::OpEventInfo AwaitHunt(GameStage& game, GameServer::OpsTuningType kind)
{
    using GameServer::OpScheduler;
    const OpScheduler schedule({}, {});
    if (!schedule.GetActiveEventMode(kind).IsValid())
        game.Wait(OpScheduler::GetEventTimeLeftToStart(schedule.GetNextUpcomingEventMode(kind)) +
                  TimeSpan::FromSeconds(1));
    const GameServer::OpEventInfo hunt = schedule.GetActiveEventMode(kind);
    RulesStage::Do("ViewedBossHuntEventUnlocked", hunt.modeKey);
    RulesStage::Do("ViewedNewActiveEventDialog", hunt.modeId);
    return hunt;
}

// Ends on the hunt's own screen.
inline GameServer::OpEventInfo EnterHunt(GameStage& game, GameServer::OpsTuningType kind)
{
    const GameServer::OpEventInfo hunt = AwaitHunt(game, kind);
    if (kind == GameServer::OpsTuningType::ClanBossHunt)
        RulesStage::Do("EnterClanBossHuntEvent");
    else
        RulesStage::Do("EnterBossHuntEvent", hunt.modeId, hunt.modeKey, "Rookie");
    EventEntry::Open(hunt);
    return hunt;
}

// From the hunt's screen onto its field. The batter aims at a minion that has come near, and else at the ramp.
inline Ref<BossHuntField> StartHuntMatch(MatchStage& game, int seed = 1)
{
    game.Tap("HUNT!");
    game.Join(seed);
    const Ref<BossHuntField> field = game.match->BossHuntField;
    game.batter.aim = [field](const MatchManager&) {
        Vector3 target = field->GetBoss()->GetTransform()->Position();
        float nearest = 1.3f;
        for (const Ref<Minion>& minion : field->GetActiveMinions()) {
            const Vector3 position = minion->GetTransform()->Position();
            if (position.z < nearest) {
                nearest = position.z;
                target = position;
            }
        }
        return target;
    };
    game.Frame(2);
    return field;
}
