#pragma once

#include "client/Prelude.h"
#include "client/common/Singleton.h"
#include "client/rules/core/state/MessageData.h"
#include "client/session/NimbusError.h"
#include "client/session/QSDKNimbusRequest.h"

// Owns the session with the kit, which it starts when it wakes. Through it the game boots the kit, posts the command
// queue and waits for what the server decides.
class QSDKManager : public PersistentSingleton<QSDKManager> {
public:
    enum class FirebaseInitStatus { NotInitialized, Initialized, Error };

    // None when the answer tells of no reward.
    using Rewards = std::optional<GameServer::GrantedRewards>;
    using RewardsCallback = Callback<bool /*success*/, const Rewards&, const std::string& /*error*/>;
    using PackagedRewardsCallback =
        Callback<bool /*success*/, const std::vector<Rewards>&, const std::string& /*error*/>;

    // None when the kit has no such list.
    template<class Message>
    using Messages = std::optional<std::vector<Message>>;

    // The error text of a wait whose post went through, but whose answer is missing or cannot be read.
    static constexpr const char* kUnreadableAnswer = "UnreadableAnswer";

    // Either callback may come before this returns.
    static void StartBootFlow(const std::string& bootType, const std::string& reasonDescription,
                              Callback<> onCompleteCallback, Callback<const NimbusError&> onErrorCallback);

    // Each of these four calls back exactly once, in a later frame. They end the in-match state, since nothing is
    // posted while it lasts; only a save during a match leaves it alone.
    static void ForcePostBulkCommands(const std::string& reason, QSDKNimbusRequest::Callback,
                                      bool forceSetMatchState = true);
    static void WaitForPendingCrateOpenResult(const std::string& reason, RewardsCallback);
    static void WaitForPackagedRewards(const std::string& reason, PackagedRewardsCallback);
    static void WaitForClanDonationResult(const std::string& reason, Callback<const Rewards&> onClanDonationSuccess,
                                          Callback<const std::string& /*error*/> onClanDonationFailure);

    static void UpdateTeamDoc(const std::string& newValue, const std::string& hashstring);
    static void VerifyTeamDoc(int playerIndex, const std::string& commandName, const std::string& clientTeamDoc);
    static void CallEngineCommand(const std::string& commandName, const std::string& commandParams,
                                  const std::string& commandResult);
    static void LogEngineCommand(const std::string& commandName, const std::string& commandParams,
                                 const std::string& commandResult);

    static void CommandConnectGoogleGameServices(const std::string& playerId, const std::string& authToken);
    static void CommandConnectGameCenter(const std::string& playerId, const std::string& authToken);
    static void RecoverTeam(const std::string& privateCode);
    static std::string GetInstallationId();
    static std::string GetTeamId();
    static std::string SetPushNotificationToken(const std::string& token);
    static std::string GetPushNotificationToken();
    static void SetCurrentLanguage(std::string_view currentLanguageCode);
    static std::string GetCurrentLanguage();

    // None unless the member is a text. Throws for a number.
    static std::optional<std::string> GetTeamDocValue(const std::string& key);
    // Each of these two is 0 for a member of another kind.
    static int64_t GetTeamDocLong(const std::string& key);
    static double GetTeamDocDouble(const std::string& key);
    static bool CheckGameDataAvailableInTeamDoc();

    static Messages<GameServer::InboxRewardMessageData> GetRewardMessages(bool isRead);
    static Messages<GameServer::LeaderboardMessageData> GetTeamLeaderboardRewardMessages(bool isRead);
    static Messages<GameServer::GameModeLeaderboardMessageData> GetGameModeLeaderboardRewardMessages(bool isRead);
    static Messages<GameServer::GameModeLeaderboardMessageData> GetMetagameLeaderboardRewardMessages(bool isRead);
    static Messages<GameServer::ClanDonationMessageData> GetClanDonationMessages(bool isRead);
    static Messages<GameServer::InboxGlobalMessageData> GetGlobalMessages(bool isRead);
    // The board asks often, so every call refills one list.
    const std::vector<GameServer::ClanChatMessageData>& GetClanChatMessages(bool isRead);
    // Those with a prize that waits.
    int64_t CountUnreadClanChatMessages();

    bool FirebaseReady() const { return FirebaseStatus == FirebaseInitStatus::Initialized; }
    // Waits until the status is known.
    void FirebaseLogEvent(const std::string& eventString);

    // Throws an error of the kit anew, with only its own text and the script's frames.
    [[noreturn]] static void QSDKExceptionExternalHandler(std::exception_ptr);

    FirebaseInitStatus FirebaseStatus = FirebaseInitStatus::NotInitialized;

private:
    void OnAwake() override;
    Routine LogEventWhenReady(std::string eventString);

    std::vector<GameServer::ClanChatMessageData> m_cachedClanChatMessages;

    BOOST_DESCRIBE_CLASS(QSDKManager, (PersistentSingleton<QSDKManager>), (), (), ())
};
