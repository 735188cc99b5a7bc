/*
 * Registers the quest commands and names the script function of those with values. Progress
 * commands send a key with a number, quest rewards send a quest id, and the two progress rewards
 * send an index.
 */
#include "client/rules/core/commands/DailyQuestsCommands.h"

#include "client/rules/core/commands/DefineCommand.h"

namespace GameServer::CommandApi::DailyQuestsCommands {

REGISTER_COMMAND(AttemptUpdateQuests);

DEFINE_COMMAND(IncrementQuestProgress, "Command_IncrementQuestProgress", key, count);
DEFINE_COMMAND(SetMaxQuestProgress, "Command_SetMaxQuestProgress", key, value);
DEFINE_COMMAND(SetMinQuestProgress, "Command_SetMinQuestProgress", key, value);
// Each kind of quest has a script function of its own, so the kind is told by the command and not
// by a value.
DEFINE_COMMAND(GrantFirstTimeQuestReward, "Command_GrantFirstTimeQuestReward", quest_id);
DEFINE_COMMAND(GrantDailyQuestReward, "Command_GrantDailyQuestReward", quest_id);
DEFINE_COMMAND(GrantWeeklyQuestReward, "Command_GrantWeeklyQuestReward", quest_id);
DEFINE_COMMAND(GrantSeasonPassDayQuestReward, "Command_GrantSeasonPassDayQuestReward", quest_id);
DEFINE_COMMAND(GrantSeasonPassWeekQuestReward, "Command_GrantSeasonPassWeekQuestReward", quest_id);
DEFINE_COMMAND(GrantSeasonPassSeasonQuestReward, "Command_GrantSeasonPassSeasonQuestReward", quest_id);
DEFINE_COMMAND(GrantDailyProgressReward, "Command_GrantDailyProgressReward", index);
DEFINE_COMMAND(GrantWeeklyProgressReward, "Command_GrantWeeklyProgressReward", index);

} // namespace GameServer::CommandApi::DailyQuestsCommands
