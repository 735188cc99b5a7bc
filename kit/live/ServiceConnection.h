#pragma once

#include "kit/core/Json.h"

#include <chrono>
#include <optional>

namespace kit {

// JSON objects to and from the match service, one to a line. Whatever goes wrong is thrown as an Error, after which
// the connection is of no more use.
class ServiceConnection {
public:
    // Begins to connect. The address is numeric, because looking a name up would hold the frame.
    ServiceConnection(const std::string& address, int64_t port);
    ~ServiceConnection();

    // Leaves as soon as there is a connection.
    void Send(const json::object&);
    // None when nothing has come in that time.
    std::optional<json::object> Receive(std::chrono::seconds patience = {});

private:
    struct State;

    std::unique_ptr<State> m_state;
};

} // namespace kit
