#include "client/session/GameServerManager.h"

#include "client/common/BuildConfig.h"
#include "client/rules/core/Registry.h"
#include "client/rules/core/commands/AccountCommands.h"
#include "client/rules/core/random/pyRandom.h"
#include "client/rules/core/state/GameStateData.h"
#include "client/rules/core/util/Debug.h"
#include "client/rules/core/util/Hash.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/JsonSaver.h"
#include "client/session/OpponentStateApi.h"
#include "client/session/QSDKManager.h"
#include "client/session/TuningLoader.h"
#include "client/ui/hub/RoutineTaskManager.h"
#include "engine/base/Files.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Device.h"
#include "engine/device/Folders.h"

using namespace GameServer;

REGISTER_CLASS(GameServerManager);

namespace {

Files::Path ServerDocPath()
{
    return Folders::Persistent() / "server";
}

Files::Path ServerTuningDocPath()
{
    return ServerDocPath() / "tuning";
}

// In place of what was there, so that a reboot does not double every line.
void RouteRulesLog()
{
    Util::Debug::output.Clear();
    Util::Debug::output.Add([](std::string_view text) { Log::Info(text); });
    Util::Debug::error_out.Clear();
    Util::Debug::error_out.Add([](std::string_view text) { Log::Warning(text); });
    Util::Debug::workingDir = Folders::Packaged() / "..";
}

// A document that cannot be read must never pass for that of a new player.
bool HasGameData(const std::string& teamId)
{
    const JSONNode team = JSONNode::GetJSONDocRoot("Team", teamId);
    if (!team.IsObject())
        throw FormatError(Format("The document of the team '{0}' is missing or is no object.", teamId));
    return team.HasKey("GameData");
}

} // namespace

void GameServerManager::OnAwake()
{
    Log::Info(">>> GameServerManager AWAKE");
    m_serverApis = std::make_shared<GameStateApi>();
    m_opponentApi = std::make_shared<OpponentStateApi>();
    TuningLoader::tuningPath = Folders::Packaged() / "Resources/server_tuning";
    Log::Info(Folders::Streaming().string());
    Log::Info(Format(">>> tuningPath {0}", TuningLoader::tuningPath));

    // Last, because a full disk refuses new folders, and the boot has to come as far as telling the player.
    Log::Info(Folders::Persistent().string());
    Log::Info(Format(">>> serverDocPath {0}", ServerDocPath().string()));
    Log::Info(Format(">>> gamestatePath {0}", GetMainSaveFileFullPath()));
    Files::CreateFolder(ServerTuningDocPath());
    Log::Info(">>> GameServerManager AWAKE Done");
}

void GameServerManager::OnFocus(bool hasFocus)
{
    Log::Info(Format(">>>>> OnApplicationFocus hasFocus={0}", hasFocus));
    // Until the game state is open no command can be waiting.
    if (!hasFocus && m_commandSystem)
        Save("AppDidLoseFocus");
}

void GameServerManager::LoadTuning()
{
    const Ref<GameServerManager> self = Instance();
    self->m_tuning = TuningLoader::LoadAllTuningData();
    self->RebindPlayerView();
}

void GameServerManager::InitGameServer()
{
    RouteRulesLog();
    Log::Info(">>>START InitGameServer");
    // No match outlasts a boot, and one that was cut short has not resumed the posting.
    SetInMatchState(false);
    if (!Tuning())
        LoadTuning();
    LoadGameState(false, true);
    Log::Info(">>>SUCCESS InitGameServer");
    RoutineTaskManager::Init();
}

void GameServerManager::LoadGameState(bool resetBotGameState, bool doFixup)
{
    const Ref<GameServerManager> self = Instance();
    const std::string teamId = Plugin::GetTeamId();
    const bool isNewPlayer = !HasGameData(teamId);

    self->m_commandSystem = std::make_shared<CommandSystem>(nullptr, CommandContext{.tuning = self->m_tuning});
    self->RebindPlayerView();

    // Past the player's view: the balance that a game begins with is no change to show.
    if (isNewPlayer)
        self->m_commandSystem->Execute(CommandApi::CreateNewGameState{.nimbusTeamId = teamId, .isUser = true});
    else if (doFixup)
        self->m_commandSystem->Execute(CommandApi::FixupGameState{.fallbackAnalyticsId = Analytics::GetDeviceId()});

    if (resetBotGameState || !self->m_opGs)
        ResetOpponent();
}

void GameServerManager::RebindPlayerView()
{
    static_cast<GameStateApi::RulesView&>(*m_serverApis) = {nullptr, m_commandSystem, m_tuning};
}

bool GameServerManager::IsReady()
{
    return Instance() && Tuning() && Registry::Initialized;
}

std::shared_ptr<const TuningData> GameServerManager::Tuning()
{
    return Instance()->m_tuning;
}

std::shared_ptr<GameServerManager::GameStateApi> GameServerManager::GetGameStateApi(int /*playerIndex*/)
{
    return Instance()->m_serverApis;
}

std::shared_ptr<GameServerManager::OpponentStateApi> GameServerManager::GetOpponentStateApi()
{
    return Instance()->m_opponentApi;
}

void GameServerManager::SetOpponentGameState(std::shared_ptr<OpponentStateData> opponent)
{
    Instance()->m_opGs = std::move(opponent);
}

void GameServerManager::ResetOpponent()
{
    const auto opponent = std::make_shared<OpponentStateData>();
    OpponentFunctions(opponent, Tuning()).Create();
    SetOpponentGameState(opponent);
}

void GameServerManager::AssignUnknownOpponentGameState(std::string name)
{
    ResetOpponent();
    GetOpponentStateApi()->opponentFunctions().AssignUnknownPlayerIdentity(std::move(name));
}

void GameServerManager::SetInMatchState(bool isInMatch)
{
    Instance()->m_inMatch = isInMatch;
    Plugin::NimbusBulkCommandQueue_SetNetworkPaused(isInMatch);
}

void GameServerManager::Save(const std::string& reason, PostCallback callback)
{
    QSDKManager::ForcePostBulkCommands(reason, std::move(callback), false);
}

void GameServerManager::LogWarningToNimbus(WarningType warningType, std::string errorMsg)
{
    GetGameStateApi()->ExecuteCommand(
        CommandApi::RaiseWarning{.error = std::move(errorMsg), .warningType = warningType});
}

void GameServerManager::SaveTuning()
{
    const Section<const TuningData> tuning = Tuning();
    Files::WriteText(ServerTuningDocPath() / "tuning.json", WriteJson(*tuning, Dialect::Rules).ToText());
}

std::string GameServerManager::GetMainSaveFileFullPath()
{
    return ServerDocPath() / Format("{0}.bin", MAIN_SAVEFILE);
}

// Developers share one key, so that they can read each other's files.
EncryptedJsonSaver GameServerManager::jsonSaver()
{
    return EncryptedJsonSaver(AsBytes(BuildConfig::IsDevServer() ? BuildConfig::DevSaveKey() : Device::UniqueId()));
}

std::optional<GameServerManager::LoadedState> GameServerManager::LoadString(std::string_view gamestate0, bool isUser)
{
    const auto gs = std::make_shared<GameStateData>(GameStateData::CreateEmpty());
    try {
        if (!gamestate0.empty())
            *gs = ReadJson<GameStateData>(Json::Parse(gamestate0), Dialect::Rules);
    } catch (const FormatError& error) {
        Log::Error(Format("The game state cannot be read: {0}", error.what()));
        return std::nullopt;
    }
    return InitGameState(gs, gamestate0.empty(), isUser);
}

GameServerManager::LoadedState GameServerManager::InitGameState(std::shared_ptr<GameStateData> gs, bool createNew,
                                                                bool isUser)
{
    const CommandContext context{.tuning = Tuning()};
    const auto commands = std::make_shared<CommandSystem>(gs, context);
    if (isUser)
        pyRandom::Initialize(Plugin::GetTeamId(), {gs, &gs->randSeeds});

    if (createNew) {
        commands->Execute(CommandApi::CreateNewGameState{.nimbusTeamId = Plugin::GetTeamId(), .isUser = isUser});
    } else {
        gs->Init(context);
        gs->SetTimeTravelOffset();
        commands->Execute(CommandApi::FixupGameState{.fallbackAnalyticsId = Analytics::GetDeviceId()});
    }
    return {gs, commands};
}

std::string GameServerManager::GenerateValue(std::string_view gamestate0, std::optional<int> s)
{
    return Util::Hash::md5(gamestate0, std::to_string(s ? *s : BuildConfig::StateSeal()));
}
