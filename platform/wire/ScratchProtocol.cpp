#include "platform/wire/ScratchProtocol.h"

#include "platform/wire/Datagram.h"

#include <thrift/protocol/TBinaryProtocol.h>
#include <thrift/transport/TBufferTransports.h>

namespace platform {

using namespace engine;

ProtocolFactory& BinaryProtocolFactory()
{
    static apache::thrift::protocol::TBinaryProtocolFactory factory(kLargestDatagram, kLargestDatagram, false, false);
    return factory;
}

ScratchProtocol::ScratchProtocol(ProtocolFactory& protocolFactory, int initialCapacity)
    : m_transport(std::make_shared<apache::thrift::transport::TMemoryBuffer>(initialCapacity))
    , m_protocol(protocolFactory.getProtocol(m_transport))
{}

Bytes ScratchProtocol::Rewrite(const std::function<void(Protocol&)>& write)
{
    write(Load({}));
    uint8_t* written = nullptr;
    uint32_t size = 0;
    m_transport->getBuffer(&written, &size);
    return {written, written + size};
}

Protocol& ScratchProtocol::Load(ByteView bytes)
{
    m_transport->resetBuffer();
    if (!bytes.empty())
        m_transport->write(bytes.data(), static_cast<uint32_t>(bytes.size()));
    return *m_protocol;
}

int32_t ReadI32(Protocol& protocol)
{
    int32_t value = 0;
    protocol.readI32(value);
    return value;
}

std::string ReadString(Protocol& protocol)
{
    std::string text;
    protocol.readString(text);
    return text;
}

} // namespace platform
