/*
 * Declares the commands that move quest progress and grant quest rewards. The progress commands
 * return nothing, whereas every grant answers with a PendingRewardId, which the caller must keep
 * to claim the reward.
 */
#pragma once

#include "client/Prelude.h"
#include "client/rules/core/commands/BaseCommand.h"

namespace GameServer::CommandApi::DailyQuestsCommands {

struct AttemptUpdateQuests : PlainCommand<"Command_AttemptUpdateQuests"> {};

struct IncrementQuestProgress : BaseCommand {
    std::string key;
    int count = 0;

    void Execute() const;
};

struct SetMaxQuestProgress : BaseCommand {
    std::string key;
    int value = 0;

    void Execute() const;
};

struct SetMinQuestProgress : BaseCommand {
    std::string key;
    int value = 0;

    void Execute() const;
};

struct GrantFirstTimeQuestReward : BaseCommand {
    std::string quest_id;

    PendingRewardId Execute() const;
};

struct GrantDailyQuestReward : BaseCommand {
    std::string quest_id;

    PendingRewardId Execute() const;
};

struct GrantWeeklyQuestReward : BaseCommand {
    std::string quest_id;

    PendingRewardId Execute() const;
};

// Same shape as the daily grant, but a type of its own, because the type picks the script
// function.
struct GrantSeasonPassDayQuestReward : BaseCommand {
    std::string quest_id;

    PendingRewardId Execute() const;
};

struct GrantSeasonPassWeekQuestReward : BaseCommand {
    std::string quest_id;

    PendingRewardId Execute() const;
};

struct GrantSeasonPassSeasonQuestReward : BaseCommand {
    std::string quest_id;

    PendingRewardId Execute() const;
};

struct GrantDailyProgressReward : BaseCommand {
    // Unlike the quest grants, this names its reward by a number; left unset, it sends 0.
    int index = 0;

    PendingRewardId Execute() const;
};

struct GrantWeeklyProgressReward : BaseCommand {
    int index = 0;

    PendingRewardId Execute() const;
};

} // namespace GameServer::CommandApi::DailyQuestsCommands
