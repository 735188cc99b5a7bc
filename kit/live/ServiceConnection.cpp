#include "kit/live/ServiceConnection.h"

#include "kit/core/Errors.h"

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <netinet/tcp.h>
#include <poll.h>

namespace kit {
namespace {

namespace asio = boost::asio;
using asio::ip::tcp;
using ErrorCode = boost::system::error_code;
template<int name>
using TcpOption = asio::detail::socket_option::integer<IPPROTO_TCP, name>;

constexpr size_t kLongestLine = 64 * 1024;
constexpr size_t kMostUnsent = 4 * kLongestLine;

void ThrowIfFailed(const ErrorCode& error)
{
    if (error && error != asio::error::would_block)
        throw Error(error.message());
}

} // namespace

struct ServiceConnection::State {
    bool FinishConnecting()
    {
        if (!connectResult)
            context.poll();
        if (!connectResult)
            return false;
        ThrowIfFailed(*connectResult);
        return true;
    }

    void Write()
    {
        ErrorCode error;
        if (!unsent.empty())
            unsent.erase(0, socket.write_some(asio::buffer(unsent), error));
        ThrowIfFailed(error);
    }

    bool ReadLine()
    {
        while (arrived.find('\n') == arrived.npos) {
            if (arrived.size() > kLongestLine)
                throw Error("The service sent an overlong line");
            ErrorCode error;
            std::array<char, 4096> piece;
            arrived.append(piece.data(), socket.read_some(asio::buffer(piece), error));
            ThrowIfFailed(error);
            if (error)
                return false;
        }
        return true;
    }

    json::object TakeLine()
    {
        const size_t end = arrived.find('\n');
        json::value message = ParseJson(Text(arrived).substr(0, end), "A line of the service");
        arrived.erase(0, end + 1);
        CheckStorable(message, "A line of the service");
        if (!message.is_object())
            throw Error("A line of the service is no object");
        return std::move(message.get_object());
    }

    void Wait(std::chrono::milliseconds atMost)
    {
        const bool wouldWrite = !connectResult || !unsent.empty();
        pollfd watched{.fd = socket.native_handle(), .events = static_cast<short>(POLLIN | (wouldWrite ? POLLOUT : 0))};
        poll(&watched, 1, static_cast<int>(atMost.count()));
    }

    asio::io_context context;
    tcp::socket socket{context};
    std::optional<ErrorCode> connectResult;
    std::string unsent;
    std::string arrived;
};

ServiceConnection::ServiceConnection(const std::string& address, int64_t port)
try
    : m_state(std::make_unique<State>()) {
    if (port < 0 || port > UINT16_MAX)
        throw Error("There is no port " + std::to_string(port));
    const tcp::endpoint endpoint(asio::ip::make_address(address), static_cast<uint16_t>(port));
    tcp::socket& socket = m_state->socket;
    socket.open(endpoint.protocol());
    socket.set_option(tcp::no_delay(true));
    socket.set_option(tcp::socket::keep_alive(true));
    // A line that dies without a word is given up after 20 s, and not after two hours.
    socket.set_option(TcpOption<TCP_KEEPIDLE>(10));
    socket.set_option(TcpOption<TCP_KEEPINTVL>(5));
    socket.set_option(TcpOption<TCP_USER_TIMEOUT>(20'000));
    socket.non_blocking(true);
    socket.async_connect(endpoint, [state = m_state.get()](ErrorCode result) { state->connectResult = result; });
} catch (const boost::system::system_error& error) {
    throw Error(Quoted(address) + ": " + error.code().message());
}

ServiceConnection::~ServiceConnection() = default;

void ServiceConnection::Send(const json::object& message)
{
    m_state->unsent += json::serialize(message) + '\n';
    if (m_state->unsent.size() > kMostUnsent)
        throw Error("The service does not listen");
    if (m_state->FinishConnecting())
        m_state->Write();
}

std::optional<json::object> ServiceConnection::Receive(std::chrono::seconds patience)
{
    using std::chrono::steady_clock;
    const steady_clock::time_point end = steady_clock::now() + patience;
    for (;;) {
        if (m_state->FinishConnecting()) {
            m_state->Write();
            if (m_state->ReadLine())
                return m_state->TakeLine();
        }
        const auto left = std::chrono::duration_cast<std::chrono::milliseconds>(end - steady_clock::now());
        if (left.count() <= 0)
            return std::nullopt;
        m_state->Wait(left);
    }
}

} // namespace kit
