#pragma once

#include "engine/base/Bytes.h"

#include <thrift/protocol/TProtocol.h>

#include <functional>
#include <memory>

namespace apache::thrift::transport {
class TMemoryBuffer;
}

namespace platform {

using Protocol = apache::thrift::protocol::TProtocol;
using ProtocolFactory = apache::thrift::protocol::TProtocolFactory;

// The binary protocol as the link speaks it: headers without a version, and no text longer than a datagram, so that
// a forged length takes no memory to speak of before the read fails.
ProtocolFactory& BinaryProtocolFactory();

// A protocol over a buffer of its own. What a step throws reaches the caller, and so does a read past the end.
class ScratchProtocol {
public:
    static constexpr int kUsualCapacity = 2048;

    explicit ScratchProtocol(ProtocolFactory& = BinaryProtocolFactory(), int initialCapacity = kUsualCapacity);

    engine::Bytes Rewrite(const std::function<void(Protocol&)>& write);

    template<class Read>
    auto Reread(engine::ByteView buffer, Read read)
    {
        return read(Load(buffer));
    }

private:
    Protocol& Load(engine::ByteView);

    std::shared_ptr<apache::thrift::transport::TMemoryBuffer> m_transport;
    std::shared_ptr<Protocol> m_protocol;
};

int32_t ReadI32(Protocol&);
std::string ReadString(Protocol&);

} // namespace platform
