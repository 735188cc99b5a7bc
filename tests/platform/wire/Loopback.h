#pragma once

#include "platform/wire/Sockets.h"

#include <unistd.h>

namespace platform {

// Returns when what was sent before has arrived. That is usually at once, but a busy system may put deliveries off.
inline void AwaitLoopback()
{
    static UdpSocket socket = UdpSocket::BoundTo(SocketAddress::Loopback());
    socket.SendTo(socket.LocalAddress(), engine::Bytes(1));
    WaitForArrivals(std::array{socket.Descriptor()}, engine::TimeSpan::FromSeconds(10));
    socket.Receive();
}

// For a server that comes and goes. A port that the system picked could go to anyone meanwhile, even to the client
// that calls there. This one is below those, on a loopback address that no other process has.
inline SocketAddress OwnAddress(uint16_t port = 17'350)
{
    const auto byteOfId = [id = getpid()](int shift) { return static_cast<uint8_t>(id >> shift); };
    return {{127, static_cast<uint8_t>(1 + byteOfId(16)), byteOfId(8), byteOfId(0)}, false, port};
}

} // namespace platform
