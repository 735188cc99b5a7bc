#include "tests/support/RulesStage.h"

#include "client/rules/competition/OpScheduler.h"
#include "client/rules/core/Registry.h"
#include "client/ui/collection/TeamLevelScreen.h"
#include "engine/data/Json.h"
#include "engine/device/Preferences.h"

using namespace GameServer;

namespace {

std::shared_ptr<TuningData> ReadTuning()
{
    const auto tuning = std::make_shared<TuningData>();
    for (const std::string_view name : TuningData::DocumentNames())
        tuning->ReadDocument(name, JSONNode::GetJSONTuningRoot(std::string(name)).ToJson());
    return tuning;
}

} // namespace

RulesStage::RulesStage()
    : tuning(ReadTuning())
    , api(nullptr, std::make_shared<CommandSystem>(nullptr, CommandContext{.tuning = tuning}), tuning)
{
    Registry::Initialize();
}

void RulesStage::WinMatch(int world)
{
    const std::string scores = R"("userMatchStats": {"score": 4}, "opponentMatchStats": {"score": 1})";
    Do("Debug_PlayMatch", "", "", "", R"({"divisionIndex": )" + std::to_string(world) + ", " + scores + "}");
    // Or a new level would come up in every story that wins a few.
    Preferences::Delete(TeamLevelScreen::kKnownPreference);
}

void RulesStage::PlayUntilAllIsOpen()
{
    for (int match = 0; match < 32; ++match)
        Do("Debug_PlayMatch", "", "", "",
           R"({"divisionIndex": 0, "userMatchStats": {"score": 1}, "opponentMatchStats": {"score": 4}})");
    Do("ViewedBossHuntEventUnlocked", "GameMode");
    // Or what they have earned would come up on the next day.
    for (const char* quests : {"ActiveFirstDayQuests", "ActiveDailyQuests", "ActiveWeeklyQuests",
                               "SeasonPassDailyQuests", "SeasonPassWeeklyQuests", "SeasonPassQuests"})
        Do("DEBUG_SetQuestsToZero", quests);
}

OpEventInfo RulesStage::WaitFor(OpsTuningType kind)
{
    const OpEventInfo event = OpScheduler().GetNextUpcomingEventMode(kind);
    Wait(OpScheduler::GetEventTimeLeftToStart(event));
    return event;
}

void RulesStage::Restart()
{
    KitStage::Restart();
    Registry::Initialize();
}

RichPlayer::RichPlayer()
{
    // Every feature is open. After many losses, five wins leave crates in the slots. Team level 6. World 2 is reached
    // and waits to be claimed.
    Do("UpdatePlayerName", "Slugger");
    Do("Debug_AddTeamXP", 904);
    PlayUntilAllIsOpen();
    for (int match = 0; match < 5; ++match)
        WinMatch();
    Do("Debug_UnlockWorld", 2);
    Do("SetHighestUnlockedStadium");
    Do("Debug_GrantCurrency", "Regular", "100000");
    Do("Debug_GrantCurrency", "Premium", "5000");
    Do("ClaimAchievementCommand", "wins");

    // A pitcher of level 2 plays. A catcher and a legend wait on the bench.
    Do("Debug_GrantCards", "Pitcher1", 10);
    Do("Debug_GrantCards", "Catcher1", 1);
    Do("Debug_GrantCards", "Pitcher7", 1);
    Do("LevelUpCard", "Pitcher1");
    Do("SwapActiveDeckCard", "Pitcher1", "Pitcher0");
    Do("DEBUG_GrantPermanentSalaryCap", 3);

    Do("Debug_GrantBats", "maple_bat", 3);
    Do("Debug_GrantBats", "comet_bat", 2);
    Do("SwapActiveBat", "maple_bat");

    Do("Debug_GrantAllEquipment", 5);
    Do("LevelUpEquipment", "glove_leather");
    Do("SetActiveEquipment", "glove_leather");
    Do("SetEquipmentViewed", "glove_leather");

    Do("PurchaseBoost", "power_surge", 2, false);
    Do("ActivateBoost", "power_surge");

    for (const char* kind : {"Emotes", "HomeRuns", "BallTrails", "PortraitFrames"})
        Do(std::string("DEBUG_GrantAll") + kind);
    Do("SetProfilePicture", "Pitcher1");
    Do("SetProfilePortrait", "portrait_gold");

    Do("AttemptUpdateSeasonPass");
    Do("DEBUG_PurchaseSeasonPass");

    // A friend's gift waits under the key "gift".
    Do("ConnectFacebook", "slugger", "token");
    Do("Debug_CreateAppRequestMessage", "gift", R"({"Reason": "Gift", "SocialNetwork": "facebook",
        "NimbusSenderId": "pal", "Reward": {"Currency": {"Regular": 50}}})");
    Do("ProcessAppRequestMessages");

    Plugin::CallQSDKFunction("UpdateClan", "Join", "club_willow", "{}");
    Frame();
}
