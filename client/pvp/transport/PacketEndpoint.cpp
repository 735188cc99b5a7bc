#include "client/pvp/transport/PacketEndpoint.h"

#include <thread>

namespace Tessar::PacketServices {

using namespace platform;

namespace {

constexpr double kSecondsAfterAFailedSocket = 1;
// A flood must not hold the frame up.
constexpr int kMostDatagramsInATurn = 512;

bool IsDue(double time)
{
    return Stopwatch::Reaches(Clock::RealTime(), time);
}

} // namespace

PacketEndpoint::PacketEndpoint(Settings settings, PacketChannel& outgoing, PacketChannel& incoming)
    : m_settings(std::move(settings))
    , m_channelReader(outgoing)
    , m_channelWriter(incoming)
{
    m_settings.logger.Debug("Starting endpoint client connecting to {0}:{1}", m_settings.hostname, m_settings.port);
    StartResolving();
    RunClient();
}

void PacketEndpoint::RunClient()
{
    if (m_isFinished)
        return;
    try {
        SocketTask();
        IncomingDataTask();
        ResendDataTask();
        PacketizeDataTask();
    } catch (const std::exception& error) {
        m_settings.logger.Error("Error: {0}", error.what());
        m_isShuttingDown = true;
    }
    if (m_isShuttingDown)
        Finish();
}

void PacketEndpoint::StartResolving()
{
    m_settings.logger.Debug("Socket service for {0}:{1} starting", m_settings.hostname, m_settings.port);
    if (const auto address = SocketAddress::FromNumeric(m_settings.hostname, m_settings.port)) {
        m_hostAddresses = {*address};
        return;
    }

    // Detached, because a look-up cannot be called off and nobody may have to wait for it.
    std::packaged_task lookUp(&SocketAddress::Resolve);
    m_lookUp = lookUp.get_future();
    std::thread(std::move(lookUp), m_settings.hostname, m_settings.port).detach();
}

void PacketEndpoint::SocketTask()
{
    if (m_lookUp.valid()) {
        if (m_lookUp.wait_for(std::chrono::seconds(0)) != std::future_status::ready)
            return;
        m_hostAddresses = m_lookUp.get();
    }
    if (m_hostAddresses.empty())
        throw Error("The hostname passed does not resolve");
    if (!m_udpSocket && IsDue(m_nextSocketTime))
        OpenSocket();
}

void PacketEndpoint::OpenSocket()
{
    m_settings.disconnectContext();
    const SocketAddress& address = m_hostAddresses[m_socketAttempts++ % m_hostAddresses.size()];
    m_settings.logger.Debug("Creating socket connection to {0} port {1}", address.Host(), address.port);
    try {
        m_udpSocket = UdpSocket::ConnectedTo(address);
        m_settings.logger.Debug("Created socket");
    } catch (const SocketError& error) {
        m_settings.logger.Debug("Socket Error: {0}", error.what());
        m_nextSocketTime = Clock::RealTime() + kSecondsAfterAFailedSocket;
    }
}

void PacketEndpoint::IncomingDataTask()
{
    try {
        for (int count = 0; m_udpSocket && count < kMostDatagramsInATurn; ++count) {
            const std::optional<UdpSocket::Arrival> arrival = m_udpSocket->Receive();
            if (!arrival)
                return;
            Receive(arrival->bytes);
        }
    } catch (const SocketError&) {
        m_settings.logger.Debug("Aborting incoming data task for client {0}/{1} due to SocketException",
                                m_settings.stream.ClientIdent(), m_settings.stream.StreamIdent());
        CloseSocket();
    }
}

void PacketEndpoint::Receive(ByteView datagram)
{
    const Stream& stream = m_settings.stream;
    const Pvp::Logger& log = m_settings.packetLogger;

    auto decoded = stream.Decode(datagram, Direction::ToClient);
    if (const auto* fault = std::get_if<DatagramFault>(&decoded))
        return ReportDrop(*fault);
    Packet& packet = std::get<Packet>(decoded);
    m_lastArrivalTime = Clock::RealTime();

    if (const std::optional<int32_t> id = packet.AcknowledgedId()) {
        log.Debug("Server sends ack for {0}", *id);
        if (m_packetsInFlight.erase(*id))
            log.Debug("Handled ack for packet {0}", *id);
        return;
    }
    if (m_channelWriter.size() >= kMostIncoming)
        return;
    if (!m_packetsReceived.Accept(packet)) {
        log.Debug("Dropping duplicate packet {0}", packet.Header.SeqID);
        if (packet.Reliable)
            m_settings.duplicateContext(packet.Header.SeqID);
        return;
    }

    log.Debug("Received packet for {0}/{1}: {2} #{3} r{4}", stream.ClientIdent(), stream.StreamIdent(),
              packet.Header.Name, packet.Header.SeqID, packet.Reliable);
    m_channelWriter.push_back(std::move(packet));
}

void PacketEndpoint::ReportDrop(DatagramFault fault) const
{
    const Pvp::Logger& log = m_settings.packetLogger;
    switch (fault) {
    case DatagramFault::Malformed:
        return log.Debug("Dropping malformed packet");
    case DatagramFault::UnexpectedlyScrambled:
        return log.Debug("Got fuscated packet, expect cleantext");
    case DatagramFault::UnexpectedlyClear:
        return log.Debug("Got cleartext packet, expected fuscated");
    case DatagramFault::WrongIdent:
        return log.Debug("Got mistmatched packet: wrong client or stream ident");
    case DatagramFault::BadChecksum:
        return m_settings.logger.Error("Packet for {0}/{1} has bad checksum", m_settings.stream.ClientIdent(),
                                       m_settings.stream.StreamIdent());
    }
}

void PacketEndpoint::ResendDataTask()
{
    // The last turn also repeats what is open, such as the match's result: there will be no other chance.
    if (!m_udpSocket || !(IsDue(m_nextResendTime) || m_isShuttingDown))
        return;
    m_nextResendTime = Clock::RealTime() + kResendInterval.TotalSeconds();

    m_settings.packetLogger.Debug("Passing through resend list: {0}", m_packetsInFlight.size());
    for (const auto& [id, datagram] : m_packetsInFlight) {
        if (!m_udpSocket)
            return;
        m_settings.packetLogger.Debug("Re-sending packet {0}", id);
        OutgoingDataTask(datagram);
    }
}

void PacketEndpoint::PacketizeDataTask()
{
    const Stream& stream = m_settings.stream;
    for (; m_udpSocket && !m_channelReader.empty(); m_channelReader.pop_front()) {
        const Packet& packet = m_channelReader.front();
        m_settings.packetLogger.Debug("Packetize outgoing packet for {0}/{1}: {2} #{3} Ack{4}", stream.ClientIdent(),
                                      stream.StreamIdent(), packet.Header.Name, packet.Header.SeqID, packet.Reliable);
        const Bytes datagram = stream.Encode(packet, Direction::ToRelay);
        if (packet.Reliable)
            m_packetsInFlight[packet.Header.SeqID] = datagram;
        OutgoingDataTask(datagram);
    }
}

void PacketEndpoint::OutgoingDataTask(ByteView datagram)
{
    try {
        m_udpSocket->Send(datagram);
    } catch (const SocketError&) {
        m_settings.logger.Debug("Aborting outgoing packet task due to SocketException");
        CloseSocket();
    }
}

void PacketEndpoint::CloseSocket()
{
    m_settings.logger.Debug("Closing socket");
    m_udpSocket.reset();
}

void PacketEndpoint::Finish()
{
    if (m_udpSocket)
        CloseSocket();
    m_isFinished = true;
    m_settings.logger.Debug("Socket service exits");
    m_settings.logger.Debug("Completed endpoint client");
}

} // namespace Tessar::PacketServices
