#pragma once

#include "engine/base/Bytes.h"

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

// A file read or written beside the frames. A routine can await it. Every failure is an answer.
// Requests are served in the order of their making, also those that nobody keeps and those open when the engine ends.
// They end in a later frame's arrivals: on the simulated clock always in the next one, so that a run repeats itself.
class FileRequest {
public:
    static FileRequest Read(std::filesystem::path);
    // The file keeps its old content unless the whole write succeeds.
    static FileRequest Write(std::filesystem::path, Bytes);
    static FileRequest Write(std::filesystem::path, std::string_view text);

    bool IsDone() const { return m_answer->done; }
    bool KeepWaiting() const { return !IsDone(); }
    bool Succeeded() const { return IsDone() && ErrorText().empty(); }

    // All three are empty until it is done.
    const std::string& ErrorText() const { return m_answer->error; }
    const Bytes& Content() const { return m_answer->content; }
    // Without a byte order mark.
    std::string Text() const;

private:
    struct Answer {
        bool done = false;
        Bytes content;
        std::string error;
    };
    class Worker;

    explicit FileRequest(std::shared_ptr<const Answer> answer)
        : m_answer(std::move(answer))
    {}

    std::shared_ptr<const Answer> m_answer;
};

} // namespace engine
