#include "platform/wire/Sockets.h"

#include "engine/base/Format.h"
#include "engine/base/Strings.h"

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ip/udp.hpp>
#include <netinet/tcp.h>
#include <poll.h>

#include <algorithm>

namespace platform {

using namespace engine;

namespace {

namespace asio = boost::asio;
using asio::ip::tcp;
using asio::ip::udp;
using ErrorCode = boost::system::error_code;
template<int name>
using TcpOption = asio::detail::socket_option::integer<IPPROTO_TCP, name>;

// Nobody runs it, since no operation waits. Never destroyed: a look-up may still be under way when the process ends.
asio::io_context& Context()
{
    static asio::io_context& context = *new asio::io_context;
    return context;
}

asio::ip::address IpOf(const SocketAddress& address)
{
    const auto& bytes = address.bytes;
    if (address.isVersion6)
        return asio::ip::address_v6(bytes);
    return asio::ip::address_v4({bytes[0], bytes[1], bytes[2], bytes[3]});
}

SocketAddress AddressOf(const asio::ip::address& ip, uint16_t port)
{
    SocketAddress address{.isVersion6 = ip.is_v6(), .port = port};
    if (ip.is_v6())
        address.bytes = ip.to_v6().to_bytes();
    else
        std::ranges::copy(ip.to_v4().to_bytes(), address.bytes.begin());
    return address;
}

template<class Endpoint>
SocketAddress AddressOf(const Endpoint& endpoint)
{
    return AddressOf(endpoint.address(), endpoint.port());
}

template<class Steps>
void SetUp(const SocketAddress& address, Steps steps)
{
    try {
        steps();
    } catch (const boost::system::system_error& error) {
        throw SocketError(Format("{0}: {1}", address, error.code().message()));
    }
}

bool WouldWait(const ErrorCode& error)
{
    return error == asio::error::would_block;
}

void ThrowIfFailed(const ErrorCode& error)
{
    if (error && !WouldWait(error))
        throw SocketError(error.message());
}

} // namespace

std::optional<SocketAddress> SocketAddress::FromNumeric(const std::string& host, uint16_t port)
{
    ErrorCode error;
    const asio::ip::address ip = asio::ip::make_address(host, error);
    return error ? std::nullopt : std::optional(AddressOf(ip, port));
}

std::vector<SocketAddress> SocketAddress::Resolve(const std::string& host, uint16_t port)
{
    ErrorCode error;
    std::vector<SocketAddress> addresses;
    for (const auto& entry : udp::resolver(Context()).resolve(host, "0", udp::resolver::numeric_service, error))
        addresses.push_back(AddressOf(entry.endpoint().address(), port));
    if (error)
        throw SocketError(Format("{0}: {1}", host, error.message()));
    return addresses;
}

SocketAddress SocketAddress::Parse(std::string_view text)
{
    const size_t colon = text.rfind(':');
    const auto port = colon == text.npos ? std::nullopt : TryParseNumber<uint32_t>(text.substr(colon + 1));
    if (colon == 0 || !port || *port > UINT16_MAX)
        throw ArgumentError(Format("\"{0}\" is not of the form ADDRESS:PORT.", text));

    std::string_view host = text.substr(0, colon);
    if (host.starts_with('[') && host.ends_with(']'))
        host = host.substr(1, host.size() - 2);
    return Resolve(std::string(host), static_cast<uint16_t>(*port)).at(0);
}

std::string SocketAddress::Host() const
{
    return IpOf(*this).to_string();
}

std::string SocketAddress::ToString() const
{
    return Format(isVersion6 ? "[{0}]:{1}" : "{0}:{1}", Host(), port);
}

struct UdpSocket::State {
    void Open(const udp::endpoint& endpoint)
    {
        socket.open(endpoint.protocol());
        socket.non_blocking(true);
    }

    udp::socket socket{Context()};
    std::array<uint8_t, UINT16_MAX> buffer;
};

UdpSocket::UdpSocket()
    : m_state(new State)
{}

UdpSocket::UdpSocket(UdpSocket&&) noexcept = default;
UdpSocket& UdpSocket::operator=(UdpSocket&&) noexcept = default;
UdpSocket::~UdpSocket() = default;

UdpSocket UdpSocket::BoundTo(const SocketAddress& address)
{
    const udp::endpoint endpoint(IpOf(address), address.port);
    UdpSocket made;
    SetUp(address, [&] {
        made.m_state->Open(endpoint);
        made.m_state->socket.bind(endpoint);
    });
    return made;
}

UdpSocket UdpSocket::ConnectedTo(const SocketAddress& address)
{
    const udp::endpoint endpoint(IpOf(address), address.port);
    UdpSocket made;
    SetUp(address, [&] {
        made.m_state->Open(endpoint);
        made.m_state->socket.connect(endpoint);
    });
    return made;
}

void UdpSocket::Send(ByteView bytes)
{
    ErrorCode error;
    m_state->socket.send(asio::buffer(bytes.data(), bytes.size()), 0, error);
    ThrowIfFailed(error);
}

void UdpSocket::SendTo(const SocketAddress& address, ByteView bytes)
{
    ErrorCode error;
    m_state->socket.send_to(asio::buffer(bytes.data(), bytes.size()), {IpOf(address), address.port}, 0, error);
    ThrowIfFailed(error);
}

std::optional<UdpSocket::Arrival> UdpSocket::Receive()
{
    ErrorCode error;
    udp::endpoint sender;
    const size_t size = m_state->socket.receive_from(asio::buffer(m_state->buffer), sender, 0, error);
    ThrowIfFailed(error);
    if (error)
        return std::nullopt;
    return Arrival{{m_state->buffer.data(), size}, AddressOf(sender)};
}

SocketAddress UdpSocket::LocalAddress() const
{
    return AddressOf(m_state->socket.local_endpoint());
}

int UdpSocket::Descriptor() const
{
    return m_state->socket.native_handle();
}

struct LineConnection::State {
    void Prepare(ErrorCode& error)
    {
        socket.set_option(tcp::no_delay(true), error);
        socket.set_option(tcp::socket::keep_alive(true), error);
        // A line that dies without a word is given up after 20 s, and not after two hours.
        socket.set_option(TcpOption<TCP_KEEPIDLE>(10), error);
        socket.set_option(TcpOption<TCP_KEEPINTVL>(5), error);
        socket.set_option(TcpOption<TCP_USER_TIMEOUT>(20'000), error);
        socket.non_blocking(true, error);
    }

    tcp::socket socket{Context()};
    std::string arrived;
};

LineConnection::LineConnection()
    : m_state(new State)
{}

LineConnection::LineConnection(LineConnection&&) noexcept = default;
LineConnection& LineConnection::operator=(LineConnection&&) noexcept = default;
LineConnection::~LineConnection() = default;

LineConnection LineConnection::To(const SocketAddress& address)
{
    LineConnection made;
    SetUp(address, [&] { made.m_state->socket.connect({IpOf(address), address.port}); });
    ErrorCode error;
    made.m_state->Prepare(error);
    ThrowIfFailed(error);
    return made;
}

void LineConnection::Send(std::string line)
{
    line += '\n';
    ErrorCode error;
    if (m_state->socket.write_some(asio::buffer(line), error) != line.size())
        Close();
}

std::optional<std::string> LineConnection::Receive()
{
    std::string& arrived = m_state->arrived;
    while (IsOpen()) {
        if (const size_t end = arrived.find('\n'); end <= kLongestLine) {
            std::string line = arrived.substr(0, end);
            arrived.erase(0, end + 1);
            return line;
        }

        ErrorCode error;
        std::array<char, 4096> piece;
        const bool isOverlong = arrived.size() > kLongestLine;
        arrived.append(piece.data(), m_state->socket.read_some(asio::buffer(piece), error));
        if (isOverlong || (error && !WouldWait(error)))
            Close();
        if (error)
            break;
    }
    return std::nullopt;
}

void LineConnection::Close()
{
    ErrorCode ignored;
    m_state->socket.close(ignored);
}

bool LineConnection::IsOpen() const
{
    return m_state->socket.is_open();
}

int LineConnection::Descriptor() const
{
    return m_state->socket.native_handle();
}

struct LineListener::State {
    tcp::acceptor acceptor{Context()};
};

LineListener::LineListener(const SocketAddress& address)
    : m_state(new State)
{
    SetUp(address, [&] {
        m_state->acceptor = tcp::acceptor(Context(), {IpOf(address), address.port});
        m_state->acceptor.non_blocking(true);
    });
}

LineListener::~LineListener() = default;

std::optional<LineConnection> LineListener::Accept()
{
    ErrorCode error;
    LineConnection accepted;
    m_state->acceptor.accept(accepted.m_state->socket, error);
    if (!error)
        accepted.m_state->Prepare(error);
    return error ? std::nullopt : std::optional(std::move(accepted));
}

SocketAddress LineListener::LocalAddress() const
{
    return AddressOf(m_state->acceptor.local_endpoint());
}

int LineListener::Descriptor() const
{
    return m_state->acceptor.native_handle();
}

void WaitForArrivals(std::span<const int> descriptors, TimeSpan atMost)
{
    std::vector<pollfd> watched;
    for (const int descriptor : descriptors)
        watched.push_back({.fd = descriptor, .events = POLLIN});
    poll(watched.data(), watched.size(), static_cast<int>(atMost.Ticks() / TimeSpan::kTicksPerMillisecond));
}

} // namespace platform
