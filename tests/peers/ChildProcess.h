#pragma once

#include <sys/types.h>

#include <functional>
#include <optional>
#include <string>

// One end of the conversation between a process and its child. Both calls wait.
class Pipe {
public:
    explicit Pipe(int descriptor = -1)
        : m_descriptor(descriptor)
    {}

    void Write(const std::string& line) const;
    // None when the other side has gone.
    std::optional<std::string> Read();

    int Descriptor() const { return m_descriptor; }

private:
    int m_descriptor;
    std::string m_unread;
};

// A copy of this process that does one piece of work: there is only one engine to a process. The parent must run none
// itself, since threads are not copied.
class ChildProcess {
public:
    // An exception, or an expectation that fails, makes the child fail.
    explicit ChildProcess(const std::function<void(Pipe& parent)>& work);
    ChildProcess(const ChildProcess&) = delete;
    ~ChildProcess();

    // Waits for its end.
    [[nodiscard]] bool Succeeds();
    void Signal(int) const;

    Pipe pipe;

private:
    pid_t m_id = 0;
};
