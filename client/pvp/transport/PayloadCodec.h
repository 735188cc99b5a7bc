#pragma once

#include "client/Prelude.h"
#include "platform/wire/ScratchProtocol.h"

namespace Tessar::PacketServices {

using platform::Protocol;
using platform::ScratchProtocol;

// Turns a step that writes into a payload, and a payload into what a step reads. Each call has a buffer of its own.
class ClumsyPayloadCodec {
public:
    explicit ClumsyPayloadCodec(platform::ProtocolFactory& protocolFactory = platform::BinaryProtocolFactory(),
                                int initialBufferSize = ScratchProtocol::kUsualCapacity)
        : m_protocolFactory(&protocolFactory)
        , m_initialBufferSize(initialBufferSize)
    {}

    Bytes WithWriter(const std::function<void(Protocol&)>& write) const
    {
        return ScratchProtocol(*m_protocolFactory, m_initialBufferSize).Rewrite(write);
    }

    template<class Read>
    auto WithReader(ByteView payload, Read read) const
    {
        return ScratchProtocol(*m_protocolFactory, m_initialBufferSize).Reread(payload, read);
    }

private:
    platform::ProtocolFactory* m_protocolFactory;
    int m_initialBufferSize;
};

} // namespace Tessar::PacketServices
