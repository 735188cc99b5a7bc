#pragma once

#include "client/Prelude.h"
#include "client/pvp/transport/Logger.h"
#include "engine/core/Clock.h"
#include "platform/wire/Reliability.h"
#include "platform/wire/Sockets.h"

#include <deque>
#include <future>

namespace Tessar::PacketServices {

using platform::Packet;
using PacketChannel = std::deque<Packet>;

// One connection to a relay. It sends what is put into the outgoing channel, repeats the reliable part of it until it
// is acknowledged, puts what arrives into the incoming channel, and replaces its socket whenever that fails.
//
// Its tasks take turns on the owner's thread and never wait; only a host name is looked up on another. Destroying it
// aborts the connection.
class PacketEndpoint {
public:
    // While this many wait in the incoming channel, further ones are left for the relay to repeat.
    static constexpr size_t kMostIncoming = 1024;

    struct Settings {
        platform::Stream stream;
        std::string hostname;
        uint16_t port = 0;
        // Before every attempt to open a socket, the first included.
        std::function<void()> disconnectContext;
        // For a reliable message that came again: its acknowledgement may have been lost.
        std::function<void(int32_t seqId)> duplicateContext;
        Pvp::Logger logger;
        Pvp::Logger packetLogger;
    };

    // With a numeric host the first socket is open when it returns. The channels must outlive the endpoint.
    PacketEndpoint(Settings, PacketChannel& outgoing, PacketChannel& incoming);

    // One turn of every task. Nothing goes wrong for the caller: errors are logged, and at worst end the connection.
    void RunClient();
    // Sends what waits in the outgoing channel now, if there is a socket.
    void PacketizeDataTask();

    // When the relay was last heard, in whatever message. The start counts as one.
    double LastArrivalTime() const { return m_lastArrivalTime; }
    // Of a reliable message, sent or still queued.
    bool AwaitsAcknowledgement() const { return !m_packetsInFlight.empty() || !m_channelReader.empty(); }

    // The next turn sends what is queued by then, and ends the connection.
    void InitiateShutdown() { m_isShuttingDown = true; }
    bool IsShuttingDown() const { return m_isShuttingDown; }
    bool IsFinished() const { return m_isFinished; }

private:
    void StartResolving();
    void SocketTask();
    void OpenSocket();
    void IncomingDataTask();
    void Receive(ByteView datagram);
    void ReportDrop(platform::DatagramFault) const;
    void ResendDataTask();
    void OutgoingDataTask(ByteView datagram);
    void CloseSocket();
    void Finish();

    Settings m_settings;
    PacketChannel& m_channelReader;
    PacketChannel& m_channelWriter;

    std::future<std::vector<platform::SocketAddress>> m_lookUp;
    std::vector<platform::SocketAddress> m_hostAddresses;
    size_t m_socketAttempts = 0;
    std::optional<platform::UdpSocket> m_udpSocket;

    platform::PendingTable m_packetsInFlight;
    platform::ReceivedSet m_packetsReceived;

    // In the real seconds of the engine's clock.
    double m_nextSocketTime = 0;
    double m_nextResendTime = 0;
    double m_lastArrivalTime = Clock::RealTime();
    bool m_isShuttingDown = false;
    bool m_isFinished = false;
};

} // namespace Tessar::PacketServices
