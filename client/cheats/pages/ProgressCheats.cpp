/*
 * Lists the cheats for quests and for the first-time tutorial. The quest page combines three
 * commands with five quest types, and ForEach turns each combination into an action that runs one
 * command per type. The tutorial page is simpler: every entry runs a single callout command.
 * Neither page keeps any state, so the entries don't depend on the page object once they are
 * built.
 */
#include "client/cheats/pages/CheatBase.h"
#include "client/rules/core/commands/CalloutStateCommands.h"
#include "client/rules/core/commands/DebugCommands.h"

using namespace GameServer::CommandApi;

namespace Vantor::ScorcherCheats {

namespace {

using QuestTypes = std::vector<std::string>;

// These strings are sent as they stand in the questType of a command, so changing one here changes
// which quests the command asks for.
constexpr const char* QUESTTYPE_ACTIVEDAILYQUESTS = "ActiveDailyQuests";
constexpr const char* QUESTTYPE_ACTIVEWEEKLYQUESTS = "ActiveWeeklyQuests";
constexpr const char* QUESTTYPE_SEASONPASSDAILYQUESTS = "SeasonPassDailyQuests";
constexpr const char* QUESTTYPE_SEASONPASSWEEKLYQUESTS = "SeasonPassWeeklyQuests";
constexpr const char* QUESTTYPE_SEASONPASSQUESTS = "SeasonPassQuests";

// Works for any command that can be built from a questType alone. The result is an action to run
// later; calling ForEach itself executes nothing.
template<class Command>
Action ForEach(QuestTypes types)
{
    // Copies the list, since the caller's one is often a temporary that is gone by the time the
    // button is pressed.
    return [types] {
        // One command per type, in the order of the list. An empty list would make a button that
        // does nothing.
        for (const std::string& type : types)
            gamestate()->ExecuteCommand(Command{.questType = type});
    };
}

} // namespace

// Three blocks of seven entries: five for the single types, then one for the season and one for
// everything.
class QuestsCheats : public CheatBase {
    std::vector<CheatEntry> Entries() override;

    BOOST_DESCRIBE_CLASS(QuestsCheats, (CheatBase), (), (), ())
};

// Plain buttons, with one command behind each.
class FTUECheats : public CheatBase {
    std::vector<CheatEntry> Entries() override;

    BOOST_DESCRIBE_CLASS(FTUECheats, (CheatBase), (), (), ())
};

REGISTER_CLASS(QuestsCheats);
REGISTER_CLASS(FTUECheats);

std::vector<CheatEntry> QuestsCheats::Entries()
{
    // The season types are listed once and reused for the season entries as well as for all.
    const QuestTypes season{QUESTTYPE_SEASONPASSDAILYQUESTS, QUESTTYPE_SEASONPASSWEEKLYQUESTS,
                            QUESTTYPE_SEASONPASSQUESTS};
    // Starts with the two active types and appends the three of the season, so CompleteAllQuests
    // runs five commands and CompleteAllSeasonChallenges three. A new season type added above
    // reaches both.
    QuestTypes all{QUESTTYPE_ACTIVEDAILYQUESTS, QUESTTYPE_ACTIVEWEEKLYQUESTS};
    all.insert(all.end(), season.begin(), season.end());

    // These three name the instantiations of ForEach, so an entry below needs just its list of
    // types. The braces in a call such as complete({...}) build that list, even for a single type.
    const auto complete = ForEach<Debug_CompleteQuests>;
    const auto almostFinish = ForEach<Debug_AlmostFinishQuests>;
    const auto setToZero = ForEach<Debug_SetQuestsToZero>;
    // Colour tells the blocks apart: completing has the default look, almost finishing is purple
    // and setting to zero is red.
    const CommonAttributes purple{.Color = "#a83293"}, red{.Color = "#ff0000"};
    return {
        {"CompleteDailyQuests", complete({QUESTTYPE_ACTIVEDAILYQUESTS})},
        {"CompleteWeeklyQuests", complete({QUESTTYPE_ACTIVEWEEKLYQUESTS})},
        {"CompleteSeasonDailyChallenges", complete({QUESTTYPE_SEASONPASSDAILYQUESTS})},
        {"CompleteSeasonWeeklyChallenges", complete({QUESTTYPE_SEASONPASSWEEKLYQUESTS})},
        {"CompleteSeasonChallenges", complete({QUESTTYPE_SEASONPASSQUESTS})},
        {"CompleteAllSeasonChallenges", complete(season)},
        {"CompleteAllQuests", complete(all)},
        {"AlmostFinishDailyQuests", almostFinish({QUESTTYPE_ACTIVEDAILYQUESTS}), purple},
        {"AlmostFinishWeeklyQuests", almostFinish({QUESTTYPE_ACTIVEWEEKLYQUESTS}), purple},
        {"AlmostFinishDailySeasonChallenges", almostFinish({QUESTTYPE_SEASONPASSDAILYQUESTS}), purple},
        {"AlmostFinishWeeklySeasonChallenges", almostFinish({QUESTTYPE_SEASONPASSWEEKLYQUESTS}), purple},
        {"AlmostFinishSeasonChallenges", almostFinish({QUESTTYPE_SEASONPASSQUESTS}), purple},
        {"AlmostFinishAllSeasonChallenges", almostFinish(season), purple},
        {"AlmostFinishAllQuests", almostFinish(all), purple},
        {"SetDailyQuestsToZero", setToZero({QUESTTYPE_ACTIVEDAILYQUESTS}), red},
        {"SetWeeklyQuestsToZero", setToZero({QUESTTYPE_ACTIVEWEEKLYQUESTS}), red},
        {"SetSeasonPassDailyChallengesToZero", setToZero({QUESTTYPE_SEASONPASSDAILYQUESTS}), red},
        {"SetSeasonPassWeeklyChallengesToZero", setToZero({QUESTTYPE_SEASONPASSWEEKLYQUESTS}), red},
        {"SetSeasonPassChallengesToZero", setToZero({QUESTTYPE_SEASONPASSQUESTS}), red},
        {"SetAllSeasonChallengesToZero", setToZero(season), red},
        {"SetAllQuestsToZero", setToZero(all), red},
    };
}

// The button and its command often differ in name: SkipClubsScreen runs VisitedClubs, and
// SkipReturnToHub runs ShowedReturnToHub. Go by the command when looking for what an entry
// changes. The first entry runs the same SkipAllFTUE command that DebugQuitButton sends when it is
// set to skip the tutorial; the others deal with one step at a time.
std::vector<CheatEntry> FTUECheats::Entries()
{
    return {
        {"SkipAllFTUECallouts", Executes(CalloutState::SkipAllFTUE{})},
        {"SkipLocalNotification", Executes(CalloutState::PromptLocalNotification{})},
        {"SkipClaimFreeCrate", Executes(CalloutState::SkipFreeCrate{})},
        {"SkipReturnToHub", Executes(CalloutState::ShowedReturnToHub{})},
        {"SkipPlayMatchPrompt", Executes(CalloutState::SkipMatchPrompt{})},
        {"SkipPlayMatchPrompt2", Executes(CalloutState::SkipMatchPrompt2{})},
        {"SkipLoginRewardScreen", Executes(CalloutState::SkipLoginReward{})},
        {"SkipClaimGoldPack", Executes(CalloutState::ViewedGoldPack{})},
        {"SkipDailyQuestsScreen", Executes(CalloutState::VisitedDailyQuests{})},
        {"SkipWeeklyLeagueScreen", Executes(CalloutState::VisitedWeeklyLeague{})},
        {"SkipClubsScreen", Executes(CalloutState::VisitedClubs{})},
        {"SkipSeasonPassScreen", Executes(CalloutState::VisitedSeasonPass{})},
        {"SkipEventUnlockedPrompt", Executes(CalloutState::ShowedEventUnlock{})},
        {"SkipMatchFlowLineUpPanelClosed", Executes(CalloutState::SkipMatchFlowLineUpPanelClosed{})},
        {"SkipMatchFlowLineUpPanelOpen", Executes(CalloutState::SkipMatchFlowLineUpPanelOpen{})},
        {"SkipMatchFlowBattingOrder", Executes(CalloutState::VisitedMatchFlowBattingOrder{})},
        {"SkipChangeName", Executes(CalloutState::ChangeNameSkip{})},
        {"SkipEventTokenFTUE", Executes(CalloutState::EventTokenFTUE{})},
        {"SkipPennantRaceRewardsFTUE", Executes(CalloutState::PennantRaceRewardsFTUE{})},
        {"SkipBoostFTUE", Executes(CalloutState::BoostFTUE{})},
        {"SkipBigSwingRaceFTUE", Executes(CalloutState::VisitedBigSwingRaceScreen{})},
    };
}

} // namespace Vantor::ScorcherCheats
