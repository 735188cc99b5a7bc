#pragma once

#include "engine/base/Bytes.h"
#include "engine/base/Error.h"
#include "engine/base/TimeSpan.h"

#include <array>
#include <memory>
#include <optional>

// Sockets that never wait: whoever owns them asks each frame, or sleeps in WaitForArrivals.
namespace platform {

struct SocketError : engine::Error {
    using Error::Error;
};

// A numeric address, of either family, and a port.
struct SocketAddress {
    std::array<uint8_t, 16> bytes{};
    bool isVersion6 = false;
    uint16_t port = 0;

    // With port 0 the system picks one.
    static SocketAddress Loopback(uint16_t port = 0) { return {{127, 0, 0, 1}, false, port}; }
    // None for a name.
    static std::optional<SocketAddress> FromNumeric(const std::string& host, uint16_t port);
    // These two wait for the name service. The second takes "HOST:PORT" or "[HOST]:PORT".
    static std::vector<SocketAddress> Resolve(const std::string& host, uint16_t port);
    static SocketAddress Parse(std::string_view);

    std::string Host() const;
    std::string ToString() const;

    bool operator==(const SocketAddress&) const = default;
};

// Every operation may throw a SocketError. A datagram for which the system has no room is lost, like any other.
class UdpSocket {
public:
    struct Arrival {
        // Good until the next Receive.
        engine::ByteView bytes;
        SocketAddress sender;
    };

    static UdpSocket BoundTo(const SocketAddress&);
    // It hears nobody else, and learns by an error when nobody listens there.
    static UdpSocket ConnectedTo(const SocketAddress&);

    UdpSocket(UdpSocket&&) noexcept;
    UdpSocket& operator=(UdpSocket&&) noexcept;
    ~UdpSocket();

    void Send(engine::ByteView);
    void SendTo(const SocketAddress&, engine::ByteView);
    std::optional<Arrival> Receive();

    SocketAddress LocalAddress() const;
    int Descriptor() const;

private:
    struct State;
    UdpSocket();

    std::unique_ptr<State> m_state;
};

// Lines of text over TCP. It closes on any error, on an overlong line, and when the other side stops reading.
class LineConnection {
public:
    static constexpr size_t kLongestLine = 64 * 1024;

    // Waits until it is connected, and throws a SocketError if that fails.
    static LineConnection To(const SocketAddress&);

    LineConnection(LineConnection&&) noexcept;
    LineConnection& operator=(LineConnection&&) noexcept;
    ~LineConnection();

    void Send(std::string line);
    std::optional<std::string> Receive();
    void Close();

    bool IsOpen() const;
    int Descriptor() const;

private:
    friend class LineListener;
    struct State;
    LineConnection();

    std::unique_ptr<State> m_state;
};

class LineListener {
public:
    // Throws a SocketError that names the address.
    explicit LineListener(const SocketAddress&);
    ~LineListener();

    std::optional<LineConnection> Accept();

    SocketAddress LocalAddress() const;
    int Descriptor() const;

private:
    struct State;

    std::unique_ptr<State> m_state;
};

// Sleeps until one of these sockets has something to read, or the time has passed.
void WaitForArrivals(std::span<const int> descriptors, engine::TimeSpan atMost);

} // namespace platform
