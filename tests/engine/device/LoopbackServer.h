#pragma once

#include "engine/base/Format.h"

#include <gtest/gtest.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <thread>

namespace engine {

// Gives its answers, one for each connection, and then keeps silent.
class LoopbackServer {
public:
    explicit LoopbackServer(std::vector<std::string> answers)
    {
        setenv("no_proxy", "127.0.0.1", 1);
        sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t size = sizeof address;
        EXPECT_EQ(bind(m_socket, reinterpret_cast<sockaddr*>(&address), size), 0);
        getsockname(m_socket, reinterpret_cast<sockaddr*>(&address), &size);
        listen(m_socket, 4);
        m_address = Format("http://127.0.0.1:{0}/", ntohs(address.sin_port));
        m_thread = std::thread([this, answers] {
            for (const std::string& answer : answers)
                Answer(answer);
        });
    }

    ~LoopbackServer()
    {
        shutdown(m_socket, SHUT_RDWR);
        m_thread.join();
        close(m_socket);
    }

    const std::string& Address() const { return m_address; }

private:
    void Answer(const std::string& answer) const
    {
        const int client = accept(m_socket, nullptr, nullptr);
        char request[4096];
        if (recv(client, request, sizeof request, 0) > 0)
            send(client, answer.data(), answer.size(), MSG_NOSIGNAL);
        close(client);
    }

    int m_socket = socket(AF_INET, SOCK_STREAM, 0);
    std::string m_address;
    std::thread m_thread;
};

inline std::string Http(std::string_view head, std::string_view body)
{
    return Format("HTTP/1.1 {0}\r\nConnection: close\r\nContent-Length: {1}\r\n\r\n{2}", head, body.size(), body);
}

} // namespace engine
