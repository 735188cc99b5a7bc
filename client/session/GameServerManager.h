#pragma once

#include "client/Prelude.h"
#include "client/backend_kit/JSONNode.h"
#include "client/common/Singleton.h"
#include "engine/data/JsonMapping.h"

#include <memory>
#include <optional>
#include <string>

class EncryptedJsonSaver;

namespace GameServer {
class CommandSystem;
enum class WarningType;
struct GameStateData;
struct GrantedRewards;
struct OpponentStateData;
struct PendingReward;
struct TuningData;
} // namespace GameServer

// The one door between the screens and the rules. It holds the tuning and the opponent; the player's state is in the
// kit. Every operation but IsReady throws a MissingReferenceError while there is no manager.
class GameServerManager : public PersistentSingleton<GameServerManager> {
public:
    // Each is in the header of its name.
    class I_GameStateApi;
    class GameStateApi;
    class OpponentStateApi;

    // Whether the post succeeded, its answer, and the error's text.
    using PostCallback = Callback<bool, const JSONNode&, const std::string&>;
    using RewardCallback = Callback<const GameServer::GrantedRewards&>;

    struct LoadedState {
        std::shared_ptr<GameServer::GameStateData> gs;
        std::shared_ptr<const GameServer::CommandSystem> commandSystem;
    };

    static constexpr int NUM_PLAYERS = 2;
    static constexpr std::string_view MAIN_SAVEFILE = "gamestate0";

    // Every boot calls these two. A tuning or a team document that is missing or malformed raises a FormatError.
    // A team that the kit cannot repair raises nothing: the kit reports it, and the ErrorDialog comes inside the call.
    static void LoadTuning();
    static void InitGameServer();
    // Picks up the team document after the backend has answered, and gives a team without a game its first one.
    static void LoadGameState(bool resetBotGameState, bool doFixup);
    static bool IsReady();
    // Null before the first load.
    static std::shared_ptr<const GameServer::TuningData> Tuning();

    // The player's view, whatever the index. It follows every load, so a screen may keep it.
    static std::shared_ptr<GameStateApi> GetGameStateApi(int playerIndex = 0);
    // Follows whoever is the opponent.
    static std::shared_ptr<OpponentStateApi> GetOpponentStateApi();
    static void SetOpponentGameState(std::shared_ptr<GameServer::OpponentStateData>);
    // Makes the opponent a bot with the starter cards, in a new document. Building any opponent begins with this,
    // because a team's profile may still show the last one's document.
    static void ResetOpponent();
    // The opponent is a new one, of whom nothing is known but the name.
    static void AssignUnknownOpponentGameState(std::string name);

    // During a match the kit posts nothing.
    static void SetInMatchState(bool isInMatch);
    static bool IsInMatch() { return Instance()->m_inMatch; }
    // Posts the queued commands now.
    static void Save(const std::string& reason, PostCallback = {});
    static void LogWarningToNimbus(GameServer::WarningType, std::string errorMsg);

    // Claims behind the loading screen and presents what the backend granted, also if the routine is stopped meanwhile.
    // The callback comes only with a reward: a claim that is refused ends at once, and a failed post in the dialog
    // that reboots.
    static Routine ClaimReward(std::string pendingRewardId, std::shared_ptr<GameStateApi> gamestate,
                               std::string rewardClaimType, std::string id, RewardCallback = {});
    // With the reveal when the source has a crate's picture, else in the header if it is a single currency.
    static void ProcessRewards(const std::shared_ptr<GameStateApi>& gamestate,
                               const std::optional<GameServer::GrantedRewards>& reward,
                               const std::optional<GameServer::PendingReward>& rewardSource,
                               std::string_view rewardClaimType = {}, std::string_view id = {},
                               const RewardCallback& = {}, std::string_view coinRewardMessageId = {});

    // Local copies of state and tuning, for tools: the game itself neither writes nor reads any.
    static void SaveTuning();
    static std::string GetMainSaveFileFullPath();
    static EncryptedJsonSaver jsonSaver();
    // An empty text is a new game. None, and a logged error, for one that cannot be read.
    static std::optional<LoadedState> LoadString(std::string_view gamestate0, bool isUser);
    // The digest that seals a text, by default with the build's own number.
    static std::string GenerateValue(std::string_view gamestate0, std::optional<int> s);

    template<class T>
    static std::string Serialize(const T& data, std::string& hash, std::optional<int> s, bool indent)
    {
        const Json::Layout layout = indent ? Json::Layout::Indented : Json::Layout::Compact;
        std::string text = WriteJson(data, Dialect::Rules).ToText(layout);
        hash = GenerateValue(text, s);
        return text;
    }

private:
    void OnAwake() override;
    void OnFocus(bool hasFocus) override;

    void RebindPlayerView();
    static LoadedState InitGameState(std::shared_ptr<GameServer::GameStateData>, bool createNew, bool isUser);

    std::shared_ptr<const GameServer::TuningData> m_tuning;
    std::shared_ptr<const GameServer::CommandSystem> m_commandSystem;
    std::shared_ptr<GameServer::OpponentStateData> m_opGs;
    std::shared_ptr<GameStateApi> m_serverApis;
    std::shared_ptr<OpponentStateApi> m_opponentApi;
    bool m_inMatch = false;

    BOOST_DESCRIBE_CLASS(GameServerManager, (PersistentSingleton<GameServerManager>), (), (), ())
};

// The player, as every screen sees them.
inline std::shared_ptr<GameServerManager::GameStateApi> gamestate()
{
    return GameServerManager::GetGameStateApi();
}
