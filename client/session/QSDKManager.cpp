#include "client/session/QSDKManager.h"

#include "client/backend_kit/NimbusHostConfig.h"
#include "client/backend_kit/Plugin.h"
#include "client/backend_kit/QSDKException.h"
#include "client/common/AppInfo.h"
#include "client/common/BuildConfig.h"
#include "client/rules/core/ParamExtensions.h"
#include "client/session/GameNimbusRequests.h"
#include "client/session/GameServerManager.h"
#include "client/session/QSDKCallbacks.h"
#include "engine/base/Format.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"
#include "platform/event_log/EventLog.h"

using namespace GameServer;
using QSDK::NimbusHostConfig;

namespace {

// A host that a developer has picked stays.
void InitializeNimbusHost()
{
    if (!NimbusHostConfig::HasNimbusHost())
        NimbusHostConfig::SetHost({.Name = BuildConfig::ActiveConfig(), .URL = BuildConfig::NimbusHost()});
}

QSDKManager::Rewards ReadRewards(const JSONNode& answer)
{
    return GrantedRewards::FromJSONNode(answer);
}

std::vector<QSDKManager::Rewards> ReadPackagedRewards(const JSONNode& answer)
{
    const JSONNode packaged = answer["packaged"];
    std::vector<QSDKManager::Rewards> rewards;
    for (int64_t index = 0; index < packaged.GetChildCount(); ++index)
        rewards.push_back(ReadRewards(packaged[index]));
    return rewards;
}

template<class Result>
void PostAndRead(const std::string& reason, Result (*read)(const JSONNode&),
                 Callback<bool, const Result&, const std::string&> callback)
{
    QSDKManager::ForcePostBulkCommands(reason, [=](bool success, const JSONNode& answer, const std::string& error) {
        Result result;
        const bool isRead = answer && TryRead([&] { result = read(answer); });
        callback(success && isRead, result, success && !isRead ? QSDKManager::kUnreadableAnswer : error);
    });
}

Param TeamDocMember(const std::string& key)
{
    return Plugin::CallQSDKFunction("GetDocValue", "Team", key);
}

template<class Message>
QSDKManager::Messages<Message> Inbox(const char* function, bool isRead)
{
    return ParamExtensions::As<std::vector<Message>>(Plugin::CallQSDKFunction(function, isRead));
}

// None when there is nothing to say, or the call stack cannot be read.
std::optional<std::string> Summarise(const QSDKException& exception)
{
    const std::string_view report = exception.what();
    const std::string_view text = report.substr(0, report.find("\n\nFlags: "));
    if (text.empty())
        return std::nullopt;

    std::string summary = Format("[{0}]{1}", QSDKException::FlagWords(exception.Flags), text);
    const std::vector<std::string> lines = Split(exception.ScriptCallstack, "\n");
    for (size_t index = 0; index + 1 < lines.size(); ++index) {
        const std::vector<std::string> pieces = Split(lines[index], ":");
        if (pieces.size() < 2)
            continue;
        const std::optional<int> lineNumber = TryParseNumber<int>(pieces[1]);
        if (!lineNumber)
            return std::nullopt;
        summary += Format("\n  at {0}:{1}", pieces[0], *lineNumber);
    }
    return summary;
}

} // namespace

REGISTER_CLASS(QSDKManager);

void QSDKManager::OnAwake()
{
    const bool hasEventLog = platform::EventLog::Current().IsAvailable();
    FirebaseStatus = hasEventLog ? FirebaseInitStatus::Initialized : FirebaseInitStatus::Error;

    const uint32_t version = Plugin::BuildVersionNumber(AppInfoBase::Instance().VERSION_NUMBER());
    Plugin::SetExternalExceptionHandler(&QSDKExceptionExternalHandler);
    Plugin::Initialize("pitchduel", version, Class::Named("QSDKCallbacks"), BuildConfig::IsDevBuild());

    Plugin::CallQSDKFunction("execute", "client/qsdk_nimbus.py");
    Plugin::CallQSDKFunction("execute", "client/qsdk_vireo.py");
    InitializeNimbusHost();
    Plugin::CallQSDKFunction("Initialize_Nimbus", NimbusHostConfig::NimbusHost(), BuildConfig::IsDevServer(), false,
                             false);
    Plugin::CallQSDKFunction("execute", "client/py_random.py");
}

void QSDKManager::StartBootFlow(const std::string& bootType, const std::string& reasonDescription,
                                Callback<> onCompleteCallback, Callback<const NimbusError&> onErrorCallback)
{
    QSDKCallbacks::SetNimbusBootFlowCompleteCallback(std::move(onCompleteCallback), std::move(onErrorCallback));
    Plugin::CallQSDKFunction("BootFlow_Start", bootType, reasonDescription);
}

void QSDKManager::ForcePostBulkCommands(const std::string& reason, QSDKNimbusRequest::Callback callback,
                                        bool forceSetMatchState)
{
    if (forceSetMatchState)
        GameServerManager::SetInMatchState(false);
    GameNimbusRequests::PostBulkCommands(reason, [callback](bool success, const JSONNode& answer,
                                                            const std::string& error) {
        Log::Warning(Format("PostBulkCommands Success={0} response={1} error={2}", success, answer.GetString(), error));
        callback(success, answer, error);
    });
}

void QSDKManager::WaitForPendingCrateOpenResult(const std::string& reason, RewardsCallback callback)
{
    PostAndRead(reason, ReadRewards, std::move(callback));
}

void QSDKManager::WaitForPackagedRewards(const std::string& reason, PackagedRewardsCallback callback)
{
    PostAndRead(reason, ReadPackagedRewards, std::move(callback));
}

void QSDKManager::WaitForClanDonationResult(const std::string& reason, Callback<const Rewards&> onClanDonationSuccess,
                                            Callback<const std::string&> onClanDonationFailure)
{
    WaitForPendingCrateOpenResult(reason, [=](bool success, const Rewards& rewards, const std::string& error) {
        if (!success)
            return onClanDonationFailure(error);
        if (rewards && !rewards->rewardError.empty())
            return onClanDonationFailure(rewards->rewardError);
        onClanDonationSuccess(rewards);
    });
}

void QSDKManager::UpdateTeamDoc(const std::string& newValue, const std::string& hashstring)
{
    Plugin::CallQSDKFunction("CommandUpdateTeamDoc", "gamestate0", newValue, hashstring);
    GameNimbusRequests::PostBulkCommands("SaveTeamDoc", [](bool success, const JSONNode& answer,
                                                           const std::string& error) {
        Log::Warning(Format("PostBulkCommands Success={0} Response={1} Error={2}", success, answer.GetString(), error));
    });
}

void QSDKManager::VerifyTeamDoc(int playerIndex, const std::string& commandName, const std::string& clientTeamDoc)
{
    Plugin::CallQSDKFunction("Command_VerifyTeamDoc", playerIndex, commandName, clientTeamDoc);
}

void QSDKManager::CallEngineCommand(const std::string& commandName, const std::string& commandParams,
                                    const std::string& commandResult)
{
    Plugin::CallQSDKFunction(commandName, commandParams, commandResult);
}

void QSDKManager::LogEngineCommand(const std::string& commandName, const std::string& commandParams,
                                   const std::string& commandResult)
{
    Plugin::CallQSDKFunction("CommandLogEngineCommand", commandName, commandParams, commandResult);
}

void QSDKManager::CommandConnectGoogleGameServices(const std::string& playerId, const std::string& authToken)
{
    Plugin::CallQSDKFunction("CommandConnectGoogleGameServices", authToken, playerId);
}

void QSDKManager::CommandConnectGameCenter(const std::string& playerId, const std::string& authToken)
{
    Plugin::CallQSDKFunction("CommandConnectGameCenter", authToken, playerId);
}

void QSDKManager::RecoverTeam(const std::string& privateCode)
{
    Plugin::CallQSDKFunction("RecoverTeamByPrivateCode", privateCode);
}

std::string QSDKManager::GetInstallationId()
{
    return Plugin::CallQSDKFunction("Nimbus_GetInstallationId").GetString();
}

std::string QSDKManager::GetTeamId()
{
    return Plugin::CallQSDKFunction("Nimbus_GetTeamId").GetString();
}

std::string QSDKManager::SetPushNotificationToken(const std::string& token)
{
    return Plugin::CallQSDKFunction("Nimbus_SetPushNotificationToken", token).GetString();
}

std::string QSDKManager::GetPushNotificationToken()
{
    return Plugin::CallQSDKFunction("Nimbus_GetPushNotificationToken").GetString();
}

void QSDKManager::SetCurrentLanguage(std::string_view currentLanguageCode)
{
    Plugin::CallQSDKFunction("Nimbus_SetCurrentLanguage", ToLower(currentLanguageCode));
}

std::string QSDKManager::GetCurrentLanguage()
{
    return Plugin::CallQSDKFunction("Nimbus_GetCurrentLanguage").GetString();
}

std::optional<std::string> QSDKManager::GetTeamDocValue(const std::string& key)
{
    const JSONNode member = TeamDocMember(key).GetJSONNode();
    if (!member)
        throw QSDKException(Format("The member '{0}' of the team document is not a JSON node", key));
    return member.TryGetString();
}

int64_t QSDKManager::GetTeamDocLong(const std::string& key)
{
    const Param member = TeamDocMember(key);
    return member.GetParamType() == ParamType::Long ? member.GetLong() : 0;
}

double QSDKManager::GetTeamDocDouble(const std::string& key)
{
    const Param member = TeamDocMember(key);
    return member.GetParamType() == ParamType::Double ? member.GetDouble() : 0;
}

bool QSDKManager::CheckGameDataAvailableInTeamDoc()
{
    return Plugin::CallQSDKFunction("CheckGameDataAvailableInTeamDoc").GetBool();
}

QSDKManager::Messages<InboxRewardMessageData> QSDKManager::GetRewardMessages(bool isRead)
{
    return Inbox<InboxRewardMessageData>("Inbox_GetRewardMessages", isRead);
}

QSDKManager::Messages<LeaderboardMessageData> QSDKManager::GetTeamLeaderboardRewardMessages(bool isRead)
{
    return Inbox<LeaderboardMessageData>("Inbox_GetTeamLeaderboardRewardMessages", isRead);
}

QSDKManager::Messages<GameModeLeaderboardMessageData> QSDKManager::GetGameModeLeaderboardRewardMessages(bool isRead)
{
    return Inbox<GameModeLeaderboardMessageData>("Inbox_GetGameModeLeaderboardRewardMessages", isRead);
}

QSDKManager::Messages<GameModeLeaderboardMessageData> QSDKManager::GetMetagameLeaderboardRewardMessages(bool isRead)
{
    return Inbox<GameModeLeaderboardMessageData>("Inbox_GetMetagameLeaderboardRewardMessages", isRead);
}

QSDKManager::Messages<ClanDonationMessageData> QSDKManager::GetClanDonationMessages(bool isRead)
{
    return Inbox<ClanDonationMessageData>("Inbox_GetClanDonationMessages", isRead);
}

QSDKManager::Messages<InboxGlobalMessageData> QSDKManager::GetGlobalMessages(bool isRead)
{
    return Inbox<InboxGlobalMessageData>("Inbox_GetGlobalMessages", isRead);
}

const std::vector<ClanChatMessageData>& QSDKManager::GetClanChatMessages(bool isRead)
{
    static const std::vector<ClanChatMessageData> kNone;
    const Param answer = Plugin::CallQSDKFunction("Inbox_GetClanChatMessages", isRead);
    if (const JSONNode node = answer.GetJSONNode(); !node.IsValid() || node.IsNull())
        return kNone;
    ParamExtensions::AsList(answer, m_cachedClanChatMessages);
    return m_cachedClanChatMessages;
}

int64_t QSDKManager::CountUnreadClanChatMessages()
{
    // The chat also hands over the cards that mates have sent.
    const auto gifts = GetClanDonationMessages(false).value_or(std::vector<ClanDonationMessageData>());
    return std::ranges::count(GetClanChatMessages(false), false, &ClanChatMessageData::ReadStatus) + std::ssize(gifts);
}

void QSDKManager::FirebaseLogEvent(const std::string& eventString)
{
    if (!eventString.empty())
        StartRoutine(LogEventWhenReady(eventString));
}

Routine QSDKManager::LogEventWhenReady(std::string eventString)
{
    while (FirebaseStatus == FirebaseInitStatus::NotInitialized)
        co_await NextFrame{};
    if (FirebaseReady())
        platform::EventLog::Current().LogEvent(eventString, {});
}

void QSDKManager::QSDKExceptionExternalHandler(std::exception_ptr exception)
{
    try {
        std::rethrow_exception(exception);
    } catch (const QSDKException& error) {
        const std::optional<std::string> summary = Summarise(error);
        if (typeid(error) != typeid(QSDKException) || !summary)
            throw;
        throw Error(*summary);
    }
}
