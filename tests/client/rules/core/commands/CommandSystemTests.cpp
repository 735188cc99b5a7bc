#include "client/rules/core/GameStateApi.h"
#include "client/rules/core/InvalidCommandException.h"
#include "client/rules/core/Registry.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/AccountCommands.h"
#include "client/rules/core/commands/DebugCommands.h"
#include "client/rules/core/commands/DefineCommand.h"
#include "client/rules/core/commands/LoginRewardsCommands.h"
#include "client/rules/core/tuning/TuningData.h"
#include "client/rules/economy/PendingReward.h"
#include "tests/support/KitStage.h"

namespace GameServer::CommandApi {
namespace {

using LoginRewardsCommands::GrantFirstTimeActiveDailyReward;

namespace Probes {

std::string s_lastForm;

struct SendsItself : LiveCommand {
    TimeSpan offset;
    std::string secret;

    const TuningData* Execute(GameStateData*, const CommandContext&) const;
};
REGISTER_COMMAND(SendsItself, offset);

const TuningData* SendsItself::Execute(GameStateData*, const CommandContext& context) const
{
    s_lastForm = JsonForm(*this);
    return context.tuning.get();
}

} // namespace Probes

struct Commands : testing::Test {
    Commands() { Registry::Initialize(); }

    static JSONNode GameData() { return JSONNode::GetJSONDocRoot("Team", Plugin::GetTeamId())["GameData"]; }
    static std::string PlayerName() { return GameData().Get("User", "Id").GetString(); }
    static int64_t Coins() { return Registry::currencies_manager.Call("get_balance", "Regular").GetLong(); }

    static void BootWithoutAGame()
    {
        Plugin::DeleteTeam();
        Plugin::CallQSDKFunction("BootFlow_Start", "Reboot", "Reboot");
    }

    KitStage stage;
    std::shared_ptr<const TuningData> tuning = std::make_shared<TuningData>();
    GameStateApi api{nullptr, std::make_shared<CommandSystem>(nullptr, CommandContext{tuning}), tuning};
};

TEST_F(Commands, OneWithoutAResultChangesTheSavedDocument)
{
    EXPECT_FALSE(Plugin::CallQSDKFunction("IsPrivacyPolicyAccepted").GetBool());
    api.ExecuteCommand(PrivacyPolicyAccepted{});
    stage.Restart();
    EXPECT_TRUE(Plugin::CallQSDKFunction("IsPrivacyPolicyAccepted").GetBool());
}

TEST_F(Commands, OneAnswersARecord)
{
    const auto renamed = api.ExecuteCommand(UpdatePlayerName{.name = "Ann\xFF"});
    EXPECT_TRUE(renamed.value().success);
    EXPECT_EQ(renamed->name, "Ann\uFFFD");
    EXPECT_FALSE(api.ExecuteCommand(UpdatePlayerName{.name = " "}).value().success);

    UpdatePlayerName skipped{.name = "Bo"};
    skipped.skip_qsdk_command = true;
    EXPECT_FALSE(api.ExecuteCommand(skipped));
    EXPECT_EQ(PlayerName(), "Ann\uFFFD");
}

TEST_F(Commands, OneAnswersRewards)
{
    const int64_t before = Coins();
    const CurrencyDict bag{{"Regular", 70}, {"Premium", 3}};
    EXPECT_EQ(api.ExecuteCommand(Debug_GrantCurrency{.currency = bag}).value().currency, bag);
    EXPECT_EQ(Coins(), before + 70);
}

TEST_F(Commands, OneAnswersTheIdOfAPendingReward)
{
    api.ExecuteCommand(LoginRewardsCommands::AttemptUpdateRewards{});
    const std::string id = api.ExecuteCommand(GrantFirstTimeActiveDailyReward{});

    const auto pending = ParamExtensions::AsArray<PendingReward>(Registry::pending_rewards_core.Call("get_values"));
    ASSERT_EQ(pending.value().size(), 1u);
    EXPECT_EQ(pending->front().id, id);
    EXPECT_EQ(pending->front().type, PendingReward::Type::LoginReward);
    EXPECT_EQ(api.ExecuteCommand(GrantFirstTimeActiveDailyReward{}), "");

    for (const Param& other :
         {Param(), Param("id"), Param(JSONNode::ParseJSON("null")), Param(JSONNode::ParseJSON("{}"))})
        EXPECT_EQ(PendingRewardIdOf(other), "");
}

TEST_F(Commands, WithoutAGameOnlyTheReaderOfRewardsRaises)
{
    BootWithoutAGame();
    EXPECT_FALSE(api.ExecuteCommand(UpdatePlayerName{.name = "Ann"}));
    EXPECT_EQ(api.ExecuteCommand(GrantFirstTimeActiveDailyReward{}), "");
    EXPECT_THAT([&] { api.ExecuteCommand(Debug_GrantCurrency{.currency = {{"Regular", 1}}}); },
                testing::ThrowsMessage<InvalidCommandException>("rewards_node is null"));
    EXPECT_EQ(stage.TakeErrors().size(), 3u);
}

TEST_F(Commands, ANewGameIsMadeForThePlayerOnly)
{
    BootWithoutAGame();
    api.ExecuteCommand(CreateNewGameState{.nimbusTeamId = Plugin::GetTeamId(), .isUser = false});
    EXPECT_FALSE(GameData().IsValid());
    api.ExecuteCommand(CreateNewGameState{.nimbusTeamId = Plugin::GetTeamId(), .isUser = true});
    EXPECT_NE(PlayerName(), "");
}

TEST_F(Commands, ARepairFillsInWhatIsMissing)
{
    BootWithoutAGame();
    api.ExecuteCommand(FixupGameState{.fallbackAnalyticsId = "fallback"});
    EXPECT_EQ(GameData().Get("User", "AnalyticsId").GetString(), "fallback");
}

TEST_F(Commands, EachExecutionIsStampedButAReplayKeepsItsStamp)
{
    Probes::SendsItself command{.offset = TimeSpan::FromSeconds(90), .secret = "unlisted"};
    api.ExecuteCommand(command);
    stage.Wait(TimeSpan::FromHours(1));
    EXPECT_EQ(api.ExecuteCommand(command), tuning.get());
    const std::string form = std::exchange(Probes::s_lastForm, "");
    EXPECT_EQ(form, R"({"commandTime":")" + ServerTime::UtcNow().ToIso() +
                        R"(","version":null,"offset":"00:01:30","_name":"GameServer.CommandApi+Probes+SendsItself"})");

    stage.Wait(TimeSpan::FromHours(1));
    api.ReplayCommand(form);
    EXPECT_EQ(Probes::s_lastForm, form);
}

TEST_F(Commands, OnlyRegisteredCommandsAreReplayed)
{
    api.ReplayCommand(Json::Parse(R"({"_name":"GameServer.CommandApi+UpdatePlayerName","name":"Ann"})"));
    EXPECT_EQ(PlayerName(), "Ann");

    for (const std::string name : {"GameServer.GrantedRewards", "GameServer.BaseCommand", "UpdatePlayerName", ""})
        EXPECT_THROW(api.ReplayCommand(R"({"_name":")" + name + R"("})"), InvalidCommandException) << name;
    EXPECT_THROW(api.ReplayCommand(Json::Parse(R"({"_name":"GameServer.CommandApi+UpdatePlayerName","name":[]})")),
                 FormatError);
}

TEST_F(Commands, AViewWithoutACommandSystemMakesFacadesButRunsNothing)
{
    struct Facade {
        std::shared_ptr<const TuningData> tuning;
    };
    const GameStateApi view(nullptr, nullptr, tuning);
    EXPECT_EQ(view.GameModes<Facade>().tuning, tuning);
    EXPECT_THROW(view.ExecuteCommand(PrivacyPolicyAccepted{}), InvalidCommandException);
}

} // namespace
} // namespace GameServer::CommandApi
