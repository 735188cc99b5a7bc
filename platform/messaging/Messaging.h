#pragma once

#include "engine/base/DateTime.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace platform {

struct RealtimeMessage {
    // The service gives one to a message that is published without.
    std::string id;
    std::string name;
    std::string data;
    // What its sender says.
    std::optional<engine::DateTime> timestamp;
};

// One link to the realtime service, for one channel at a time. Its owner calls it from the main thread, and it calls
// back from a thread of its own, one call at a time. An error in such a call is logged and ends only that call.
class RealtimeClient {
public:
    // After Disconnected it comes back by itself, and then delivers what it has missed. Failed is final.
    enum class ConnectionState { Initialized, Connecting, Connected, Disconnected, Failed };
    enum class ChannelState { Detached, Attaching, Attached };

    struct Token {
        std::string text;
        engine::DateTime expires;
    };

    struct Handlers {
        std::function<Token()> getToken;
        std::function<void(ConnectionState, const std::string& reason)> connectionChanged;
        std::function<void(ChannelState)> channelChanged;
        // In the order of publishing, the client's own messages too.
        std::function<void(const RealtimeMessage&)> messageReceived;
    };

    // Closes the link. It waits for a call that is running, and none comes afterwards.
    virtual ~RealtimeClient() = default;

    virtual void Connect() = 0;
    // With "[?rewind=60s]" in front of the name, the messages of the last 60 seconds come first.
    virtual void Attach(const std::string& channelName) = 0;
    virtual void Detach() = 0;
    // Throws without a channel, and for a message that is too large.
    virtual void Publish(RealtimeMessage) = 0;
    // Runs it on the client's thread, between two deliveries.
    virtual void Dispatch(std::function<void()> task) = 0;

    // These three are for any thread.
    virtual ConnectionState GetConnectionState() const = 0;
    virtual ChannelState GetChannelState() const = 0;
    // One page of the channel's messages, newest first.
    virtual std::vector<RealtimeMessage> History() const = 0;
};

// The realtime service that carries the clubs' chat.
class Messaging {
public:
    // The local one, unless another was installed in this run of the engine.
    static Messaging& Current();
    static void Install(std::unique_ptr<Messaging>);

    virtual ~Messaging() = default;

    // It does not connect by itself, and must not outlive the service.
    virtual std::unique_ptr<RealtimeClient> CreateClient(RealtimeClient::Handlers) = 0;
};

} // namespace platform
