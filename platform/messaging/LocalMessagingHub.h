#pragma once

#include "platform/messaging/ChannelLog.h"
#include "platform/messaging/DeliveryThread.h"
#include "platform/messaging/Messaging.h"
#include "platform/stand_in/StandIn.h"

#include <filesystem>

namespace platform {

// Carries messages between the clients of this process, and keeps the recent ones in the persistent folder. It lets in
// whoever shows a token that has not expired.
class LocalMessagingHub final : public Messaging, public StandIn {
public:
    using Pace = DeliveryThread::Pace;

    static constexpr size_t kHistoryPageSize = 100;
    static constexpr size_t kMaxMessageSize = 64 * 1024;

    static std::filesystem::path HistoryFile();

    // In step on the simulated clock: what a frame has asked for then arrives at the start of the next.
    LocalMessagingHub();
    explicit LocalMessagingHub(Pace);

    std::unique_ptr<RealtimeClient> CreateClient(RealtimeClient::Handlers) override;

    // For tests: cuts a client's link, or mends it.
    void SetLinkUp(RealtimeClient&, bool up);
    // Waits until everything is delivered and saved.
    void CatchUp() { m_thread.CatchUp(); }

private:
    class Client;

    void Publish(const std::string& channel, RealtimeMessage);
    void Save();

    const std::filesystem::path m_file = HistoryFile();
    // For the main thread only.
    std::vector<Client*> m_clients;

    // Guards the two below, and each client's channel and place in the log.
    std::mutex m_lock;
    ChannelLog m_log;
    bool m_isSaved = true;

    // The last member, so that it ends first.
    DeliveryThread m_thread;
};

} // namespace platform
