#include "tests/peers/ChildProcess.h"

#include <gtest/gtest.h>
#include <sys/prctl.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <system_error>
#include <utility>

namespace {

int Checked(int result)
{
    if (result < 0)
        throw std::system_error(errno, std::generic_category());
    return result;
}

[[noreturn]] void LiveAsChild(const std::function<void(Pipe&)>& work, Pipe parent)
{
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    const testing::TestResult& result = *testing::UnitTest::GetInstance()->current_test_info()->result();
    const int inheritedFailures = result.total_part_count();
    try {
        work(parent);
    } catch (const std::exception& error) {
        ADD_FAILURE() << error.what();
    }
    std::fflush(nullptr);
    // What was copied from the parent is the parent's to clean up.
    _exit(result.total_part_count() > inheritedFailures);
}

} // namespace

void Pipe::Write(const std::string& line) const
{
    const std::string text = line + '\n';
    send(m_descriptor, text.data(), text.size(), MSG_NOSIGNAL);
}

std::optional<std::string> Pipe::Read()
{
    while (m_unread.find('\n') == std::string::npos) {
        char piece[4096];
        const ssize_t count = read(m_descriptor, piece, sizeof piece);
        if (count <= 0)
            return std::nullopt;
        m_unread.append(piece, count);
    }
    const std::string line = m_unread.substr(0, m_unread.find('\n'));
    m_unread.erase(0, line.size() + 1);
    return line;
}

ChildProcess::ChildProcess(const std::function<void(Pipe&)>& work)
{
    int ends[2];
    Checked(socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends));
    std::fflush(nullptr);
    m_id = Checked(fork());
    if (m_id == 0)
        LiveAsChild(work, Pipe(ends[1]));
    close(ends[1]);
    pipe = Pipe(ends[0]);
}

ChildProcess::~ChildProcess()
{
    Signal(SIGKILL);
    std::ignore = Succeeds();
    close(pipe.Descriptor());
}

bool ChildProcess::Succeeds()
{
    int status = 0;
    return m_id != 0 && waitpid(std::exchange(m_id, 0), &status, 0) > 0 && status == 0;
}

void ChildProcess::Signal(int signal) const
{
    if (m_id != 0)
        kill(m_id, signal);
}
