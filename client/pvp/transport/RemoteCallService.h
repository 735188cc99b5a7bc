#pragma once

#include "client/Prelude.h"
#include "client/pvp/transport/PacketEndpoint.h"
#include "client/pvp/transport/PayloadCodec.h"
#include "engine/base/Error.h"

namespace Tessar::PacketServices {

// A handler's refusal of a call. The sender never learns of it.
struct RemoteCallException : Error {
    using Error::Error;
};

// Turns named calls into the packets of one connection, and its packets into calls. Nobody waits for a reply.
class RemoteCallService {
public:
    using OnewayHandler = std::function<void(const std::string& name, ByteView payload)>;

    // The channels must outlive the service.
    RemoteCallService(PacketChannel& channelWriter, PacketChannel& channelReader, ClumsyPayloadCodec, OnewayHandler,
                      Pvp::Logger);

    // Only queues the call.
    void RemoteOneway(std::string_view name, Bytes payload, bool reliable);
    void Acknowledge(int32_t seqId);

    // Handles at most 100 packets. An error that is no refusal is logged, and leaves the rest for the next time.
    void ServiceSynchronousProcessor();

private:
    int32_t GenerateSequenceID();
    void ProcessPacketsSynchronously(int packetLimit);
    void ProcessPacket(const Packet&);
    void HandleOneway(const Packet&);

    PacketChannel& m_channelWriter;
    PacketChannel& m_channelReader;
    ClumsyPayloadCodec m_payloadCodec;
    OnewayHandler m_remoteOnewayHandler;
    Pvp::Logger m_logger;
    int32_t m_seqId;
};

} // namespace Tessar::PacketServices
