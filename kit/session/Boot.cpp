// The functions by which the client starts a session, in either of its two boot flows.

#include "kit/core/Registry.h"
#include "kit/session/Files.h"
#include "kit/session/Session.h"

#include <algorithm>

namespace kit {
namespace {

void Ignore() {}

void Execute(Text file)
{
    constexpr Text kScripts[] = {"client/qsdk_nimbus.py", "client/qsdk_vireo.py", "client/py_random.py"};
    if (std::ranges::count(kScripts, file) == 0)
        throw Error("There is no script " + Quoted(file));
}

void OpenRememberedTeam(Account& account)
{
    account.EnsureInstallationId();
    account.FinishDeletion();
    if (const std::string id = account.RememberedTeam(); !id.empty()) {
        account.OpenTeam(id);
        account.RememberTeam(id);
    } else {
        account.CreateTeam();
    }
}

void StartBootFlow(Session& session, Text /*type*/, Text reason)
{
    session.posting.isBlocked = false;
    try {
        session.account.CloseTeam();
        session.LoadTuning();
        OpenRememberedTeam(session.account);
    } catch (const BackendError&) {
        throw;
    } catch (const std::exception& error) {
        throw BackendError(error.what());
    }
    session.client.Call("OnNimbusTeamIDSet", {session.account.TeamId()});
    session.client.Call("OnNimbusBootFlowComplete", {std::string(reason)});
}

Value GetDocValue(const Game& game, Text type, Text key)
{
    if (type != "Team")
        throw Error("There is no document " + Quoted(type));
    const Node member = game.Team()[key];
    return member.Json().is_number() ? Plain(member) : JsonAnswer(member);
}

Value GetAttribute(ObjectHandle object, Text name)
{
    if (object.id != kRegistry.id)
        throw Error("Only the registry has attributes");
    return GetModule(name);
}

std::string SetPushToken(Session& session, Text token)
{
    return session.pushToken = token;
}

const Functions kGameBoot{
    {"execute", Execute},
    {"Initialize_Nimbus", Ignore},
    {"BootFlow_Start", StartBootFlow},
    {"GetCDNURL", [] { return ""; }},
    {"CheckGameDataAvailableInTeamDoc", [](const Game& game) { return game.Team().Has("GameData"); }},
    {"GetDocValue", GetDocValue},
    {"GetRegistry", [] { return kRegistry; }},
    {"getattr", GetAttribute},
    {"GetDeviceIds", [] { return json::object(); }},
    {"Nimbus_GetTeamId", [](Session& session) { return session.account.TeamId(); }},
    {"Nimbus_GetInstallationId", [](Session& session) { return session.account.InstallationId(); }},
    {"Nimbus_GetCurrentLanguage", [](Session& session) { return session.language; }},
    {"Nimbus_SetCurrentLanguage", [](Session& session, Text code) { session.language = code; }},
    {"Nimbus_GetPushNotificationToken", [](Session& session) { return session.pushToken; }},
    {"Nimbus_SetPushNotificationToken", SetPushToken},
};

bool RetrieveTuning(Session& session)
{
    session.LoadTuning();
    return true;
}

Value CachedTeam(Session& session, Text /*type*/, Text id)
{
    Account& account = session.account;
    return account.IsOpen() && id == account.TeamId() ? JsonValue{account.Snapshot()} : JsonAnswer(nullptr);
}

const Functions kKitBoot{
    {"isFunction", [](Text name) { return FindFunction(name) != nullptr; }},
    {"RetrieveTuning", RetrieveTuning},
    {"RetrieveViews", Ignore},
    {"RetrieveTeamDocs", [](Session& session, Text id) { session.account.OpenTeam(id); }},
    {"CachedDoc_Retrieve", [](Session& session, Text /*type*/, Text id) { session.account.OpenTeam(id); }},
    {"CachedDoc_GetJSON", CachedTeam},
    {"Bootflow_AreServerDocsLoaded", [](Session& session) { return session.account.IsOpen(); }},
    {"BootFlow_LoadCode", Ignore},
    {"BootFlow_InitRegistry", [](Session& session) { session.client.Call("OnRegistryInit", {}); }},
    {"NimbusTimeTryInit", [] { return 0; }},
    {"NimbusTimeSave", Ignore},
    {"NimbusDeleteInstallation", [](Session& session) { session.account.SetInstallationId(""); }},
    {"CommandAnalytic", Ignore},
    {"setVariable", Ignore},
    {"eval", [] { throw Error("The kit evaluates no text"); }},
};

} // namespace
} // namespace kit
