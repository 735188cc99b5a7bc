/*
 * Measures the relay between two match clients over loopback sockets, with a bare forwarded
 * datagram as the yardstick. The benchmark moves the traffic itself: a client sends, the datagram
 * is read from the shared socket and handed to the match, and the other client is serviced to take
 * in what the match passed on. These steps have to come in that order. Link holds both ends and
 * the relay, already introduced to each other.
 */
#include "bench/BenchEngine.h"
#include "client/pvp/session/Client.h"
#include "platform/match_service/RelayedMatch.h"

#include <benchmark/benchmark.h>

#include <chrono>

namespace {

using namespace platform;
using Pvp::Net::Client;
using Timer = std::chrono::steady_clock;

// As large as a swing with a hit.
const Bytes kPayload(54);

void SetTime(benchmark::State& state, Timer::time_point start, Timer::time_point end)
{
    // A duration in double counts seconds, which is the unit that SetIterationTime expects.
    state.SetIterationTime(std::chrono::duration<double>(end - start).count());
}

struct Link {
    Link()
    {
        // Both clients connect to the same port with the same stream and key, and differ only in
        // their ident.
        for (const int seat : {0, 1})
            clients[seat].Connect("127.0.0.1", socket.LocalAddress().port, match.ClientIdent(seat), match.StreamIdent(),
                                  match.Key());
        Settle();
    }

    // First empties the socket into the match, until Receive has nothing more to return, and then
    // lets both clients take in the answers.
    void Settle()
    {
        while (const auto arrival = socket.Receive())
            match.Receive(*arrival, {});
        for (Client& client : clients)
            client.ServiceClient();
    }

    // The order of these members matters: match is built from socket, so socket must come first,
    // and engine, as the first one made, is the last to go.
    Engine engine{BenchSettings()};
    UdpSocket socket = UdpSocket::BoundTo(SocketAddress::Loopback());
    RelayedMatch match{socket, {"ann", "bob"}};
    Client clients[2];
};

void ForwardABareDatagram(benchmark::State& state)
{
    UdpSocket relay = UdpSocket::BoundTo(SocketAddress::Loopback());
    UdpSocket sender = UdpSocket::ConnectedTo(relay.LocalAddress());
    // A connected socket takes datagrams only from its peer, so the reply has to be sent from the
    // relay's own socket.
    UdpSocket receiver = UdpSocket::ConnectedTo(relay.LocalAddress());
    const SocketAddress destination = receiver.LocalAddress();
    for (auto _ : state) {
        const Timer::time_point start = Timer::now();
        sender.Send(kPayload);
        // A datagram that did not arrive makes value() throw, so the run stops instead of
        // reporting a false time.
        relay.SendTo(destination, relay.Receive().value().bytes);
        receiver.Receive().value();
        SetTime(state, start, Timer::now());
    }
}
BENCHMARK(ForwardABareDatagram)->UseManualTime();

// From the send to the opponent's handler. The processor time also has the acknowledgements that follow.
void RelayAReliableMessage(benchmark::State& state)
{
    Link link;
    Timer::time_point handled;
    // Runs inside ServiceClient of the second client, so the clock is read at the moment of
    // delivery and not after the rest of the servicing.
    link.clients[1].UserOnewayHandler = [&](const std::string&, ByteView) { handled = Timer::now(); };
    for (auto _ : state) {
        const Timer::time_point start = Timer::now();
        link.clients[0].SendOneway("SwingResults", kPayload, true);
        link.match.Receive(link.socket.Receive().value(), {});
        link.clients[1].ServiceClient();
        SetTime(state, start, handled);
        link.Settle();
    }
    state.SetLabel("goal 3 times the bare datagram");
}
BENCHMARK(RelayAReliableMessage)->UseManualTime();

void ServiceAnIdleLink(benchmark::State& state)
{
    Link link;
    for (auto _ : state)
        link.clients[0].ServiceClient();
    state.SetLabel("once a frame");
}
BENCHMARK(ServiceAnIdleLink);

} // namespace
