/*
 * Opens the help desk's screens and supplies them with facts about the player. At the end of the
 * boot the team's fixed data goes into m_configMap and the service starts with that map. Each time
 * a screen is to open, Prepare refreshes the changing data in the same map and logs it, and the
 * map is then handed to the service.
 */
#include "client/services/HelpShiftManager.h"

#include "client/common/events/BootEvents.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKManager.h"
#include "engine/base/Log.h"
#include "engine/core/RegisterClass.h"
#include "platform/help_desk/HelpDesk.h"

using namespace GameServer;
using platform::HelpDesk;

REGISTER_CLASS(HelpShiftManager);

namespace {

constexpr std::string_view kLogMark = ">>>>>>>>>>>>>>>>>>>>>> ";

// Each tag is for a revenue below its figure.
constexpr std::pair<double, std::string_view> kSpenderTags[] = {
    {1, "spender_0"},      {50, "spender_1"},      {100, "spender_50"},    {500, "spender_100"},
    {1000, "spender_500"}, {2500, "spender_1000"}, {5000, "spender_2500"}, {10000, "spender_5000"}};

} // namespace

void HelpShiftManager::ShowFAQ()
{
    // Before the boot is complete Prepare returns false, and the call does nothing.
    if (Prepare("HelpShift Show FAQ"))
        HelpDesk::Current().ShowFAQs(Instance()->m_configMap);
}

void HelpShiftManager::ShowConversation()
{
    if (Prepare("HelpShift Show Conversation"))
        HelpDesk::Current().ShowConversation(Instance()->m_configMap);
}

std::string_view HelpShiftManager::SpenderTag(double revenue)
{
    // The rows rise, so the first limit above the revenue decides. 75 is not below 50 but is below
    // 100, which gives "spender_50". Exactly 50 gives "spender_50" too, and 10000 passes every
    // row. New rows must keep the order.
    for (const auto& [below, tag] : kSpenderTags)
        if (revenue < below)
            return tag;
    return "spender_10000";
}

void HelpShiftManager::OnAwake()
{
    EventManager::AddListener<GameEvents::BootCompleteEvent>(this, &HelpShiftManager::OnBootComplete);
}

void HelpShiftManager::OnBootComplete()
{
    // Runs before Init, because Start receives the map. The guard lets the service start even if
    // the team's data cannot be read.
    Guard([this] { FillingBasicMetaData(); });
    Init();
}

void HelpShiftManager::Init()
{
    Log::Info(Format("{0}HelpShift Instance", kLogMark));
    Log::Info(Format("{0}HelpShift domain '{1}', app id '{2}'", kLogMark, DOMAIN_NAME, APP_ID));
    try {
        HelpDesk::Current().Start(APP_ID, DOMAIN_NAME, m_configMap);
    } catch (...) {
        // The service may refuse to be installed again after a reboot, which does no harm.
        if (!m_initialized)
            Log::Exception(std::current_exception());
    }
    // Set even when Start has thrown. From here on Prepare lets the screens open, and a later
    // failure of Start is no longer logged.
    m_initialized = true;
}

bool HelpShiftManager::Prepare(std::string_view header)
{
    if (!Instance() || !Instance()->m_initialized)
        return false;
    // Fetched anew for each screen, since balances and revenue change during play. If this fails,
    // the screen still opens with the values set so far.
    Guard([] { Instance()->FillingDynamicMetaData(); });
    Instance()->printMetadataInfo(header);
    return true;
}

void HelpShiftManager::FillingBasicMetaData()
{
    SetMapValue("TeamID", QSDKManager::GetTeamId());
    // A team without the code gets an empty text, so the entry exists either way.
    SetMapValue(HelpDesk::kSupportCode, QSDKManager::GetTeamDocValue("PrivateCode").value_or(""));
}

void HelpShiftManager::FillingDynamicMetaData()
{
    const auto gamestate = GameServerManager::GetGameStateApi();
    SetMapValue("User Name", gamestate->User().GetName());

    const DateTime created = ServerTime::DateTimeFromUnixTime(QSDKManager::GetTeamDocLong("Created"));
    // Whole time since the team was created, by the server's clock and not the device's.
    SetMapValue("Account Age", (ServerTime::UtcNow() - created).Days());

    const double revenue = QSDKManager::GetTeamDocDouble("TotalRevenue");
    SetMapValue("Total IAP Amount", revenue);
    // The tags are passed as an array, though there is just one.
    SetMapValue("hs-tags", Json::Array{Json(SpenderTag(revenue))});

    // The prefix keeps currencies apart from the other entries: a currency "Gems" is stored as
    // "Currency_Gems".
    for (const auto& [currency, balance] : gamestate->Currency().GetCopyOfBalance())
        SetMapValue("Currency_" + currency, balance);
}

void HelpShiftManager::SetMapValue(std::string_view key, Json value)
{
    // The first value creates the metadata object, so the Find below has something to return.
    if (!m_configMap.Find(HelpDesk::kMetadata))
        m_configMap.Set(HelpDesk::kMetadata, Json::Object());
    m_configMap.Find(HelpDesk::kMetadata)->Set(key, std::move(value));
}

void HelpShiftManager::printMetadataInfo(std::string_view header) const
{
    const Json* metadata = m_configMap.Find(HelpDesk::kMetadata);
    if (!metadata)
        return;

    std::string entries;
    for (const auto& [key, value] : metadata->Members()) {
        const std::string text = value.IsText() ? value.AsText() : value.ToText();
        // The support code's value is left blank, which keeps it out of the log while still
        // showing that the entry is there.
        entries += key + " : " + (key == HelpDesk::kSupportCode ? "" : text) + " , ";
    }
    Log::Info(std::string(kLogMark).append(header) + "{" + entries + "}");
}
