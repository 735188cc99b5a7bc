#pragma once

#include "platform/wire/Sockets.h"

#include <sched.h>
#include <unistd.h>

namespace platform {

// A busy system may put deliveries off. Those that were sent on one processor then still come in order, but what is
// sent on another overtakes them.
inline void StayOnThisProcessor()
{
    cpu_set_t own;
    CPU_ZERO(&own);
    CPU_SET(sched_getcpu(), &own);
    sched_setaffinity(0, sizeof own, &own);
}

// Returns when what this process has sent before has arrived. That is usually at once.
inline void AwaitLoopback()
{
    static UdpSocket socket = (StayOnThisProcessor(), UdpSocket::BoundTo(SocketAddress::Loopback()));
    socket.SendTo(socket.LocalAddress(), engine::Bytes(1));
    // A stray does not count: the socket's port may have been another test's a moment ago.
    std::optional<UdpSocket::Arrival> arrival;
    do {
        WaitForArrivals(std::array{socket.Descriptor()}, engine::TimeSpan::FromSeconds(10));
        arrival = socket.Receive();
    } while (arrival && arrival->sender != socket.LocalAddress());
}

// For a server that comes and goes. A port that the system picked could go to anyone meanwhile, even to the client
// that calls there. This one is below those, on a loopback address that no other process has. Each call has another:
// the system remembers a line that a server has ended for a minute, and is slow to refuse a new one that looks like it.
inline SocketAddress OwnAddress()
{
    static uint16_t port = 17'350;
    const auto byteOfId = [id = getpid()](int shift) { return static_cast<uint8_t>(id >> shift); };
    return {{127, static_cast<uint8_t>(1 + byteOfId(16)), byteOfId(8), byteOfId(0)}, false, port++};
}

} // namespace platform
