/*
 * Runs the debug commands: grants, resets, time travel and made-up matches. Many only pass their
 * values to one script function. Others are built from further commands, as Debug_SetupPvpRoster
 * is, and call Execute on them directly, past CommandSystem, so the inner ones get no stamp. Those
 * that need the tuning or the local state declare Execute with both parameters, and CommandSystem
 * supplies them.
 */
#include "client/rules/core/commands/DebugCommands.h"

#include "client/rules/competition/SeasonTournamentFunctions.h"
#include "client/rules/competition/TeamInfoFunctions.h"
#include "client/rules/core/commands/CollectionCommands.h"
#include "client/rules/core/commands/DefineCommand.h"
#include "client/rules/core/state/CardsStateData.h"
#include "client/rules/core/state/GameStateData.h"
#include "client/rules/core/state/SocialStateData.h"
#include "client/rules/core/tuning/CardsTuningData.h"
#include "client/rules/core/tuning/TuningData.h"
#include "client/rules/economy/UserDataCalloutState.h"

namespace GameServer::CommandApi {

REGISTER_COMMAND(DEBUG_GrantMaxPermanentSalaryCap);
REGISTER_COMMAND(Debug_SetDefaultCards);
REGISTER_COMMAND(Debug_ClearEquipmentData);
REGISTER_COMMAND(Debug_ClearCrateQueues);
REGISTER_COMMAND(Debug_ClearWeeklyTournament);
REGISTER_COMMAND(Debug_ClearBossHuntState);
REGISTER_COMMAND(Debug_ClearParticipatingGameModes);
REGISTER_COMMAND(Debug_TimeTravelReset);
REGISTER_COMMAND(Debug_ResetCallouts);
REGISTER_COMMAND(Debug_RefreshChainVideoRewards);
REGISTER_COMMAND(Debug_CloneGameData);
REGISTER_COMMAND(Debug_CreateDesync);

DEFINE_COMMAND(Debug_UnlockWorld, "Command_Debug_UnlockWorld", worldIndex);
DEFINE_COMMAND(Debug_GrantBats, "Command_Debug_GrantBats", batId, amount);
DEFINE_COMMAND(Debug_GrantCards, "Command_Debug_GrantCards", cards, count);
DEFINE_COMMAND(Debug_GrantMaxEquipment, "Command_Debug_GrantMaxEquipment");
DEFINE_COMMAND(Debug_GrantCrate, "Command_Debug_GrantCrate", crateId, add_adbonuscrate);
DEFINE_COMMAND(Debug_GrantAllCrates, "Command_Debug_GrantAllCrates", add_adbonuscrate);
DEFINE_COMMAND(Debug_GrantGacha, "Command_Debug_GrantGacha", poolId, add_adbonuscrate);
DEFINE_COMMAND(Debug_AddMatchWinCrate, "Command_Debug_AddMatchWinCrate", crateKey, division);
DEFINE_COMMAND(Debug_OpenMatchWinCrateSlot, "Command_Debug_OpenMatchWinCrateSlot", slotIndex, grantSkipCurrency);
DEFINE_COMMAND(Debug_IncrementHomeRunCrateProgress, "Command_Debug_IncrementHomeRunCrateProgress", amount);
DEFINE_COMMAND(Debug_StartMatch, "Command_Debug_StartMatch", divisionIndex, equippedBat, opKey);
DEFINE_COMMAND(Debug_IncreaseAchievement, "Command_Debug_IncreaseAchievement", achievementId);
DEFINE_COMMAND(Debug_RefreshStoreOffers, "Command_Debug_RefreshStoreOffers", ClearOffers, TriggerKey);
// The script name lacks the All of the class name.
DEFINE_COMMAND(DEBUG_SetAllCallouts, "Command_DEBUG_SetCallouts", calloutKeys);
DEFINE_COMMAND(Debug_SetRandomSeedBase, "Command_Debug_SetRandomSeedBase", randomSeedBase);

REGISTER_COMMAND(Debug_GrantCurrency, currency);
// The registered form keeps one dictionary, but the script gets two lists: 5 of A and 7 of B go as
// A, B and 5, 7.
DEFINE_EXECUTE(Debug_GrantCurrency, "Command_Debug_GrantCurrency", currency.Keys(), currency.Values());

REGISTER_COMMAND(Debug_AddTeamXP);
DEFINE_EXECUTE(Debug_AddTeamXP, "Command_Debug_AddTeamXP", xpAdded);

REGISTER_COMMAND(DEBUG_GrantPermanentSalaryCap);
DEFINE_EXECUTE(DEBUG_GrantPermanentSalaryCap, "Command_DEBUG_GrantPermanentSalaryCap", amount);

REGISTER_COMMAND(Debug_GrantAllEquipment);
DEFINE_EXECUTE(Debug_GrantAllEquipment, "Command_Debug_GrantAllEquipment", count);

REGISTER_COMMAND(Debug_GrantMaxEquipmentOfCardId);
// Debug in the class, DEBUG in the script name; the quest commands below differ in the same way.
// Replay compares the class name exactly, case included.
DEFINE_EXECUTE(Debug_GrantMaxEquipmentOfCardId, "Command_DEBUG_GrantMaxEquipmentOfCardId", cardId);

REGISTER_COMMAND(Debug_GrantMaxEquipmentOfRarity);
// Sent as a number, so renumbering the enum changes what the script receives.
DEFINE_EXECUTE(Debug_GrantMaxEquipmentOfRarity, "Command_Debug_GrantMaxEquipmentOfRarity", static_cast<int>(rarity));

REGISTER_COMMAND(Debug_PlayGameMode);
DEFINE_EXECUTE(Debug_PlayGameMode, "Command_Debug_PlayGameMode", gameModeId, finalScore);

REGISTER_COMMAND(Debug_OffsetWeeklyRank);
DEFINE_EXECUTE(Debug_OffsetWeeklyRank, "Command_Debug_OffsetWeeklyRank", rankOffset);

REGISTER_COMMAND(Debug_AlmostFinishQuests);
DEFINE_EXECUTE(Debug_AlmostFinishQuests, "Command_DEBUG_AlmostFinishQuests", questType);

REGISTER_COMMAND(Debug_CompleteQuests);
DEFINE_EXECUTE(Debug_CompleteQuests, "Command_DEBUG_CompleteQuests", questType);

REGISTER_COMMAND(Debug_SetQuestsToZero);
DEFINE_EXECUTE(Debug_SetQuestsToZero, "Command_DEBUG_SetQuestsToZero", questType);

REGISTER_COMMAND(Debug_TimeTravelAdd, offset);
// The script gets seconds: an offset of a minute and a half goes as 90.
DEFINE_EXECUTE(Debug_TimeTravelAdd, "Command_Debug_TimeTravelAdd", offset.Ticks() / TimeSpan::kTicksPerSecond);

REGISTER_COMMAND(Debug_TimeTravelSet, time);
DEFINE_EXECUTE(Debug_TimeTravelSet, "Command_Debug_TimeTravelSet", time.WholeUnixSeconds());

REGISTER_COMMAND(Debug_GrantAllCards, count);
REGISTER_COMMAND(Debug_SetCardsLevel, cards, level);
REGISTER_COMMAND(Debug_SetAllCardsLevel, level);
REGISTER_COMMAND(Debug_SetupPvpRoster);
REGISTER_COMMAND(Debug_GiveMatchCurrency, divisionIndex, isUser);
REGISTER_COMMAND(Debug_PlayMatch, result, divisionIndex, userMatchStats, opponentMatchStats, opKey);
REGISTER_COMMAND(Debug_ClearTournamentTeamInfo);
REGISTER_COMMAND(Debug_CreateAppRequestMessage, message_key, Reason, SocialNetwork, NimbusSenderId, Reward);

std::optional<GrantedRewards> Debug_GrantAllCards::Execute(GameStateData*, const CommandContext& context) const
{
    // Reads the ids from the tuning, so the context must hold one. The state is not used, and the
    // result is that of Debug_GrantCards.
    return Debug_GrantCards{.cards = context.tuning->cards->CardsInOrder, .count = count}.Execute();
}

void Debug_SetCardsLevel::Execute(GameStateData* gs, const CommandContext&) const
{
    // The script runs first, whether or not there is a local state to bring in line.
    CallScript("Command_Debug_SetCardsLevel", cards, level);
    // A session passes no state, and then the script call is all there is to do.
    if (!gs)
        return;
    // Ids that the player does not own are skipped here; the script still got the full list.
    for (const std::string& id : cards)
        if (CardsStateData::Card* card = gs->Cards->Owned.Find(id))
            card->Level = level;
}

void Debug_SetAllCardsLevel::Execute(GameStateData* gs, const CommandContext& context) const
{
    Debug_SetCardsLevel{.cards = context.tuning->cards->CardsInOrder, .level = level}.Execute(gs, context);
}

void Debug_SetupPvpRoster::Execute(GameStateData* gs, const CommandContext& context) const
{
    // The order matters: cards are granted before they are levelled, since the local update
    // touches owned cards only, and the deck is filled last.
    Debug_AddTeamXP{.xpAdded = 2100}.Execute();
    Debug_GrantAllCards{.count = 1}.Execute(gs, context);
    Debug_SetAllCardsLevel{.level = 2}.Execute(gs, context);
    // Ten ids, one for each position named. This is a fresh command, so a skip_qsdk_command set on
    // the outer one does not reach it.
    SetDeckContents{.cardIds = {"Pitcher6", "Catcher5", "FirstBase1", "SecondBase2", "ThirdBase1", "ShortStop2",
                                "LeftField2", "CenterField5", "RightField1", "DesignatedHitter8"}}
        .Execute();
}

void Debug_GiveMatchCurrency::Execute() const
{
    // For the opponent no script is called, and the command does nothing.
    if (isUser)
        CallScript("Command_Debug_GiveMatchCurrency", divisionIndex);
}

std::optional<MatchResults> Debug_PlayMatch::Execute() const
{
    constexpr int kWinningScore = 10;
    // Execute is const, so the scores go into a copy, which also carries the stamp and the other
    // values.
    Debug_PlayMatch played = *this;
    // Both sides start from fresh stats, so whatever the caller put in these two is dropped.
    played.userMatchStats = played.opponentMatchStats = MatchStats::Create();
    // A win gives the user 10 and a loss gives the opponent 10; any other result leaves both
    // scores as Create made them.
    if (result == MatchResult::Win)
        played.userMatchStats.score = kWinningScore;
    else if (result == MatchResult::Loss)
        played.opponentMatchStats.score = kWinningScore;
    return ParamExtensions::As<MatchResults>(
        CallScript("Command_Debug_PlayMatch", "debug", "debug", "debug", JsonForm(played)));
}

void Debug_ClearTournamentTeamInfo::Execute() const
{
    SeasonTournamentFunctions::ClearTeams();
    TeamInfoFunctions::ClearLeaderboardTeamInfo();
}

void Debug_CreateAppRequestMessage::Execute() const
{
    // The key stays out of the message body and goes to the script beside it.
    const SocialStateData::MessageData message{Reason, SocialNetwork, NimbusSenderId, {Reward}};
    CallScript("Command_Debug_CreateAppRequestMessage", message_key,
               WriteJson(message, Dialect::Plain).ToText(Json::Layout::Indented));
}

std::string DEBUG_SetAllCallouts::AllKeys()
{
    std::vector<std::string> keys;
    // The cast is unchecked and holds only while UserDataCalloutState is described as a record.
    // Reading its fields means that a newly described callout is picked up without a change here.
    for (const RecordField& field : static_cast<const RecordType&>(TypeOf<UserDataCalloutState>()).fields)
        keys.emplace_back(field.name);
    // Fields a and b give a;b, and no fields give an empty text.
    return Join(keys, ";");
}

} // namespace GameServer::CommandApi
