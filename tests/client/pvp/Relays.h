#pragma once

#include "client/pvp/session/Client.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "platform/match_service/RelayedMatch.h"
#include "tests/platform/wire/Datagrams.h"
#include "tests/platform/wire/Loopback.h"

// Three things that a client can be connected to, all on loopback and on the stage's clock.

using namespace platform;

// Says only what the test tells it to.
struct ScriptedRelay {
    static inline const std::string kKey = "the-key-of-this-match-0123456789";

    int Port() const { return socket.LocalAddress().port; }

    // What the client sent since the last time.
    std::vector<Packet> Receive()
    {
        AwaitLoopback();
        std::vector<Packet> packets;
        while (const auto arrival = socket.Receive()) {
            if (const std::optional<Packet> packet = PacketIn(arrival->bytes, stream, Direction::ToRelay)) {
                client = arrival->sender;
                packets.push_back(*packet);
            }
        }
        return packets;
    }

    std::vector<std::string> ReceiveNames()
    {
        std::vector<std::string> names;
        for (const Packet& packet : Receive())
            names.push_back(packet.Header.Name);
        return names;
    }

    void Send(const Packet& packet) { socket.SendTo(client, stream.Encode(packet, Direction::ToClient)); }

    void Send(const std::string& name, Bytes payload = {})
    {
        Send({!name.starts_with("server."), {name, MessageType::Oneway, ++seqId}, std::move(payload)});
    }

    void Acknowledge(const Packet& packet)
    {
        Send("server.ack", ScratchProtocol().Rewrite([&](Protocol& out) { out.writeI32(packet.Header.SeqID); }));
    }

    static Bytes Heartbeat(const std::string& state)
    {
        Bytes payload = Texts({state, ""});
        payload.insert(payload.begin(), 4, 0);
        return payload;
    }

    Stream stream{4, 2, kKey};
    UdpSocket socket = UdpSocket::BoundTo(SocketAddress::Loopback());
    SocketAddress client;
    int32_t seqId = 0;
};

// The service's own relay, for one match of "ann" against "bob".
struct RealRelay {
    void Step()
    {
        const TimeSpan now = TimeSpan::FromSeconds(Clock::RealTime() - start);
        while (const auto arrival = socket.Receive())
            match.Receive(*arrival, now);
        match.AdvanceTo(now);
    }

    void Admit(Pvp::Net::Client& client, int seat, int port) const
    {
        client.Connect("127.0.0.1", port, match.ClientIdent(seat), match.StreamIdent(), match.Key());
    }

    UdpSocket socket = UdpSocket::BoundTo(SocketAddress::Loopback());
    RelayedMatch match{socket, {"ann", "bob"}};
    double start = Clock::RealTime();
};

// Stands between one client and a relay. Of what passes in either direction it loses a fifth, and damages, doubles and
// delays the rest, each copy by a time of its own.
class BadNetwork {
public:
    BadNetwork(const SocketAddress& relay, unsigned seed)
        : m_relay(relay)
        , m_random(seed)
    {}

    int Port() const { return m_socket.LocalAddress().port; }

    // Lets nothing through.
    bool isDown = false;

    void Step(int64_t frame = Clock::FrameCount())
    {
        while (const auto arrival = m_socket.Receive()) {
            if (arrival->sender != m_relay)
                m_client = arrival->sender;
            if (isDown || Chance(20))
                continue;
            Bytes bytes(arrival->bytes.begin(), arrival->bytes.end());
            // The flags get more than their share, because no checksum guards them.
            if (Chance(10))
                bytes[Chance(30) ? 0 : m_random() % bytes.size()] ^= 1 << m_random() % 8;
            for (int copies = Chance(10) ? 2 : 1; copies > 0; --copies)
                m_onTheWay.emplace(frame + m_random() % 30,
                                   std::pair(arrival->sender == m_relay ? m_client : m_relay, bytes));
        }
        while (!m_onTheWay.empty() && m_onTheWay.begin()->first <= frame) {
            const auto [receiver, bytes] = m_onTheWay.extract(m_onTheWay.begin()).mapped();
            m_socket.SendTo(receiver, bytes);
        }
    }

private:
    bool Chance(unsigned percent) { return m_random() % 100 < percent; }

    UdpSocket m_socket = UdpSocket::BoundTo(SocketAddress::Loopback());
    SocketAddress m_relay;
    SocketAddress m_client;
    std::mt19937 m_random;
    std::multimap<int64_t, std::pair<SocketAddress, Bytes>> m_onTheWay;
};

// The match service, as the program's options name it to the kit.
struct NamedService {
    explicit NamedService(std::optional<SocketAddress> address, bool isPaced)
    {
        if (address) {
            setenv("DIAMOND_RALLY_SERVICE_ADDRESS", address->Host().c_str(), true);
            setenv("DIAMOND_RALLY_SERVICE_PORT", ToText(address->port).c_str(), true);
            setenv("DIAMOND_RALLY_SERVICE_EDITION", "current", true);
        }
        if (isPaced)
            setenv("DIAMOND_RALLY_SERVICE_PACED", "1", true);
    }

    ~NamedService()
    {
        for (const char* name : {"ADDRESS", "PORT", "EDITION", "PACED"})
            unsetenv(Format("DIAMOND_RALLY_SERVICE_{0}", name).c_str());
    }
};

inline void EachFrame(std::function<void()> work)
{
    Engine::Current().Join(FrameStep::Arrivals, [work] {
        AwaitLoopback();
        work();
        AwaitLoopback();
    });
}
