#include "client/services/Analytics.h"

#include "client/backend_kit/Plugin.h"
#include "client/common/AppInfo.h"
#include "client/common/events/AppEvents.h"
#include "client/common/events/BootEvents.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/services/AndroidUtils.h"
#include "client/services/analytics/Firebase.h"
#include "client/services/analytics/Reports.h"
#include "engine/base/Rounding.h"
#include "engine/base/TypeName.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Device.h"

using namespace Reports;
using platform::EventLog;

REGISTER_CLASS(Analytics);

namespace {

constexpr double kSessionTimeoutMinutes = 5;

void OnShowScreenEventHandler(const GameEvents::MenuSystemShowScreenEvent& event)
{
    Analytics::RecordUIView(event.screenName);
}

} // namespace

std::string Analytics::GetUserId()
{
    return GameServer::UserFunctions().GetAnalyticsId();
}

std::string Analytics::GetDeviceId()
{
    return Device::UniqueId();
}

std::string Analytics::GetDeviceOSType()
{
    return AndroidUtils::IsArc() ? "chromebook" : "android";
}

void Analytics::Reload()
{
    Service<Memory>() = {};
}

void Analytics::OnAwake()
{
    EventManager::AddListener<GameEvents::BootCompleteEvent>(this, &Analytics::OnBootComplete);
}

void Analytics::OnBootComplete()
{
    Guard([] {
        Record("nimbus_teamid", Plugin::GetTeamId());
        Record("GameVersion", AppInfoBase::Instance().VERSION_NUMBER());
        if (!Firebase::IsReady())
            return;
        EventLog::Current().SetUserId(GetUserId());
        EventLog::Current().SetSessionTimeout(TimeSpan::FromMinutes(kSessionTimeoutMinutes));
    });
    EventManager::AddListener(&OnShowScreenEventHandler);
    m_isInitialized = true;
}

bool Analytics::IsInitialized()
{
    return Instance() && Instance()->m_isInitialized;
}

void Analytics::bootComplete(float realtimeSinceStartup)
{
    Log::Info(Format("BootComplete {0}", realtimeSinceStartup));
    Record("BootComplete", "bootComplete", {{"t", RoundTowardZero(realtimeSinceStartup * 1000)}});
    if (GameServerManager::IsReady())
        Guard([] { RecordUserInfo(Gamestate().User().GetUserInstallCountry()); });
}

void Analytics::RecordUserInfo(Text installCountry)
{
    Guard([&] {
        Entry record("UserInfo", installCountry);
        const JSONNode ids = Plugin::CallQSDKFunction("GetDeviceIds").GetJSONNode();
        for (const std::string& key : ids.GetKeys())
            record.AddParameter(key, ids[key].GetString());
        record.AddParameter("device_os_type", GetDeviceOSType()).Record();
    });
}

void Analytics::recordGDPRAccept()
{
    Record("GDPRAccept", "");
}

void Analytics::RecordUIView(Text viewId)
{
    Entry::UIView(viewId).Record();
    Firebase::LogEvent(EventLog::EventScreenView, {{EventLog::ParameterScreenName, viewId}});
}

void Analytics::RecordUIClick(Text viewId, Text clickId)
{
    Entry::UIClick(viewId, clickId).Record();
}

void Analytics::HTTPResponseLog(int64_t request_success, int64_t response_code,
                                const vtDictionary<std::string, int64_t>& stats,
                                const vtDictionary<std::string, std::string>& headers)
{
    if (!IsInitialized())
        return;
    Entry record("HTTPResponseLog", ToText(response_code), {{"request_success", request_success}});
    for (const auto& [key, value] : stats)
        record.AddParameter(key, value);
    for (const auto& [key, value] : headers)
        record.AddParameter(key, value);
    record.Record();
}

void Analytics::setTestGroup(const std::vector<std::string>& groups)
{
    for (const std::string& group : groups)
        Record("AbTest", group);
}

void Analytics::serverRecovery(Text installId, Text teamId, bool serverSuccess, bool clientSuccess)
{
    Record("serverRecovery", installId,
           {{"teamId", teamId}, {"server_success", int{serverSuccess}}, {"client_success", int{clientSuccess}}});
}

void Analytics::LogCommand(const std::type_info& command)
{
    Record("command", TypeName(command));
}
