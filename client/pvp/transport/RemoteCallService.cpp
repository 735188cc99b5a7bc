#include "client/pvp/transport/RemoteCallService.h"

#include "engine/base/Log.h"

#include <random>

namespace Tessar::PacketServices {

using platform::MessageType;

namespace {

constexpr int kPacketsInAFrame = 100;

// Not by the game's seed: a late datagram of an earlier connection must not pass for one of this.
int32_t DrawStartOfSequence()
{
    std::random_device source;
    return std::uniform_int_distribution<int32_t>(0x10000, 0x20000000 - 1)(source);
}

} // namespace

RemoteCallService::RemoteCallService(PacketChannel& channelWriter, PacketChannel& channelReader,
                                     ClumsyPayloadCodec payloadCodec, OnewayHandler remoteOnewayHandler,
                                     Pvp::Logger logger)
    : m_channelWriter(channelWriter)
    , m_channelReader(channelReader)
    , m_payloadCodec(payloadCodec)
    , m_remoteOnewayHandler(std::move(remoteOnewayHandler))
    , m_logger(std::move(logger))
    , m_seqId(DrawStartOfSequence())
{}

void RemoteCallService::RemoteOneway(std::string_view name, Bytes payload, bool reliable)
{
    m_channelWriter.push_back(
        {reliable, {std::string(name), MessageType::Oneway, GenerateSequenceID()}, std::move(payload)});
}

void RemoteCallService::Acknowledge(int32_t seqId)
{
    m_logger.Debug("Send ack for packet {0}", seqId);
    RemoteOneway(platform::ControlMessage::kAck, m_payloadCodec.WithWriter([&](Protocol& out) { out.writeI32(seqId); }),
                 false);
}

void RemoteCallService::ServiceSynchronousProcessor()
{
    Guard([this] { ProcessPacketsSynchronously(kPacketsInAFrame); });
}

int32_t RemoteCallService::GenerateSequenceID()
{
    return ++m_seqId;
}

void RemoteCallService::ProcessPacketsSynchronously(int packetLimit)
{
    for (int count = 0; count < packetLimit && !m_channelReader.empty(); ++count) {
        const Packet packet = std::move(m_channelReader.front());
        m_channelReader.pop_front();
        ProcessPacket(packet);
    }
}

void RemoteCallService::ProcessPacket(const Packet& packet)
{
    if (packet.Reliable)
        Acknowledge(packet.Header.SeqID);
    if (packet.Header.Type == MessageType::Oneway)
        HandleOneway(packet);
    else
        m_logger.Error("Discarding packet [{0} #{1}] with unknown type.", packet.Header.Name, packet.Header.SeqID);
}

void RemoteCallService::HandleOneway(const Packet& packet)
{
    try {
        m_remoteOnewayHandler(packet.Header.Name, packet.Payload);
    } catch (const RemoteCallException& refusal) {
        m_logger.Error("Unhandled RemoteCallException for [{0} #{1}]: {2}", packet.Header.Name, packet.Header.SeqID,
                       refusal.what());
    }
}

} // namespace Tessar::PacketServices
