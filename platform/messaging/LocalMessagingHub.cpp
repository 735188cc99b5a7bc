#include "platform/messaging/LocalMessagingHub.h"

#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/device/Folders.h"
#include "platform/Installed.h"

#include <algorithm>

namespace platform {

using namespace engine;

namespace {

struct ChannelRequest {
    std::string name;
    std::optional<TimeSpan> rewind;
};

ChannelRequest ParseChannelName(const std::string& text)
{
    constexpr std::string_view kBefore = "[?rewind=", kAfter = "s]";
    const size_t end = text.find(kAfter);
    if (!text.starts_with(kBefore) || end == std::string::npos)
        return {text};
    const int seconds = ParseNumber<int>(text.substr(kBefore.size(), end - kBefore.size()));
    return {text.substr(end + kAfter.size()), TimeSpan::FromSeconds(seconds)};
}

} // namespace

class LocalMessagingHub::Client final : public RealtimeClient {
public:
    Client(LocalMessagingHub& hub, Handlers handlers)
        : m_hub(hub)
        , m_handlers(std::move(handlers))
    {
        m_hub.m_clients.push_back(this);
    }

    ~Client() override
    {
        std::erase(m_hub.m_clients, this);
        m_hub.m_thread.Cancel(this);
    }

    void Connect() override
    {
        m_hub.Note("Connect");
        m_connection = ConnectionState::Connecting;
        Dispatch([this, now = Clock::UtcNow()] { Authenticate(now); });
    }

    void DropLink()
    {
        Dispatch([this] {
            ChangeConnection(ConnectionState::Disconnected, "The link is down");
            ChangeChannel(ChannelState::Attached, ChannelState::Attaching);
        });
    }

    void Attach(const std::string& channelName) override
    {
        m_hub.Note("Attach", {{"channel", channelName}});
        const auto [name, rewind] = ParseChannelName(channelName);
        const std::scoped_lock lock(m_hub.m_lock);
        m_channelName = name;
        m_nextSerial = rewind ? m_hub.m_log.FirstSerialSince(Clock::UtcNow() - *rewind) : m_hub.m_log.NextSerial();
        m_channel = ChannelState::Attaching;
        DeliverSoon();
    }

    void Detach() override
    {
        m_hub.Note("Detach");
        const std::scoped_lock lock(m_hub.m_lock);
        m_channel = ChannelState::Detached;
        m_channelName.clear();
    }

    void Publish(RealtimeMessage message) override
    {
        if (m_channel == ChannelState::Detached)
            throw Error("Cannot publish without a channel");
        m_hub.Publish(m_channelName, std::move(message));
    }

    void Dispatch(std::function<void()> task) override { m_hub.m_thread.Post(this, std::move(task)); }
    void DeliverSoon()
    {
        Dispatch([this] { Deliver(); });
    }

    ConnectionState GetConnectionState() const override { return m_connection; }
    ChannelState GetChannelState() const override { return m_channel; }

    std::vector<RealtimeMessage> History() const override
    {
        const std::scoped_lock lock(m_hub.m_lock);
        std::vector<RealtimeMessage> page = m_hub.m_log.Read(m_channelName);
        std::ranges::reverse(page);
        page.resize(std::min(page.size(), kHistoryPageSize));
        return page;
    }

private:
    void Authenticate(DateTime now)
    {
        Token token;
        Guard([&] { token = m_handlers.getToken(); });
        if (token.text.empty() || token.expires <= now)
            return ChangeConnection(ConnectionState::Failed, "The token is missing or has expired");
        ChangeConnection(ConnectionState::Connected, "");
        Deliver();
    }

    void Deliver()
    {
        if (m_connection != ConnectionState::Connected)
            return;
        ChangeChannel(ChannelState::Attaching, ChannelState::Attached);
        for (const RealtimeMessage& message : TakeNewMessages())
            Guard([&] { m_handlers.messageReceived(message); });
    }

    std::vector<RealtimeMessage> TakeNewMessages()
    {
        const std::scoped_lock lock(m_hub.m_lock);
        if (m_channel != ChannelState::Attached)
            return {};
        return m_hub.m_log.Read(m_channelName, std::exchange(m_nextSerial, m_hub.m_log.NextSerial()));
    }

    void ChangeConnection(ConnectionState state, const std::string& reason)
    {
        m_connection = state;
        Guard([&] { m_handlers.connectionChanged(state, reason); });
    }

    void ChangeChannel(ChannelState from, ChannelState to)
    {
        if (m_channel.compare_exchange_strong(from, to))
            Guard([&] { m_handlers.channelChanged(to); });
    }

    LocalMessagingHub& m_hub;
    const Handlers m_handlers;
    std::atomic<ConnectionState> m_connection = ConnectionState::Initialized;
    std::atomic<ChannelState> m_channel = ChannelState::Detached;
    std::string m_channelName;
    int64_t m_nextSerial = 0;
};

Messaging& Messaging::Current()
{
    return *Installed<Messaging, LocalMessagingHub>();
}

void Messaging::Install(std::unique_ptr<Messaging> service)
{
    Installed<Messaging, LocalMessagingHub>() = std::move(service);
}

std::filesystem::path LocalMessagingHub::HistoryFile()
{
    return Folders::Persistent() / "chat_history.jsonl";
}

LocalMessagingHub::LocalMessagingHub()
    : LocalMessagingHub(Engine::Current().Settings().simulatedStart ? Pace::InStep : Pace::Free)
{}

LocalMessagingHub::LocalMessagingHub(Pace pace)
    : StandIn("messaging")
    , m_thread(pace)
{
    if (Files::Exists(m_file))
        Guard([this] { m_log = ChannelLog::FromText(Files::ReadText(m_file)); });
    if (pace == Pace::InStep)
        Engine::Current().Join(FrameStep::Arrivals, Callback<>(this, &LocalMessagingHub::CatchUp));
}

std::unique_ptr<RealtimeClient> LocalMessagingHub::CreateClient(RealtimeClient::Handlers handlers)
{
    return std::make_unique<Client>(*this, std::move(handlers));
}

void LocalMessagingHub::SetLinkUp(RealtimeClient& client, bool up)
{
    if (up)
        client.Connect();
    else
        dynamic_cast<Client&>(client).DropLink();
}

void LocalMessagingHub::Publish(const std::string& channel, RealtimeMessage message)
{
    if (const size_t size = message.id.size() + message.name.size() + message.data.size(); size > kMaxMessageSize)
        throw ArgumentError(Format("A message of {0} bytes is larger than the {1} allowed", size, kMaxMessageSize));
    Note("Publish", {{"channel", channel}, {"name", message.name}});
    {
        const std::scoped_lock lock(m_lock);
        m_log.Append(channel, std::move(message), Clock::UtcNow());
        m_isSaved = false;
    }
    for (Client* client : m_clients)
        client->DeliverSoon();
    m_thread.Post(this, [this] { Save(); });
}

void LocalMessagingHub::Save()
{
    std::unique_lock lock(m_lock);
    if (std::exchange(m_isSaved, true))
        return;
    const std::string text = m_log.ToText();
    lock.unlock();
    Files::WriteText(m_file, text);
}

} // namespace platform
