#include "engine/device/FileRequest.h"

#include "engine/base/Files.h"
#include "engine/base/Strings.h"
#include "engine/core/Engine.h"

#include <condition_variable>
#include <deque>
#include <future>
#include <mutex>
#include <thread>

namespace engine {

class FileRequest::Worker {
public:
    using Job = std::packaged_task<Bytes()>;

    Worker()
    {
        Engine::Current().Join(FrameStep::Arrivals, [this] { DeliverAnswers(); });
    }

    FileRequest Start(Job job)
    {
        m_open.push_back({job.get_future(), std::make_shared<Answer>()});
        const std::lock_guard lock(m_mutex);
        m_jobs.push_back(std::move(job));
        m_jobAdded.notify_one();
        return FileRequest(m_open.back().answer);
    }

private:
    struct OpenRequest {
        std::future<Bytes> outcome;
        std::shared_ptr<Answer> answer;

        bool IsServed() const { return outcome.wait_for(std::chrono::seconds(0)) == std::future_status::ready; }
    };

    // Empty once the engine ends and no job is left.
    Job TakeJob(std::stop_token stop)
    {
        std::unique_lock lock(m_mutex);
        if (!m_jobAdded.wait(lock, stop, [this] { return !m_jobs.empty(); }))
            return {};
        Job job = std::move(m_jobs.front());
        m_jobs.pop_front();
        return job;
    }

    void Serve(std::stop_token stop)
    {
        for (Job job = TakeJob(stop); job.valid(); job = TakeJob(stop))
            job();
    }

    void DeliverAnswers()
    {
        const bool waits = Engine::Current().Settings().simulatedStart.has_value();
        for (; !m_open.empty() && (waits || m_open.front().IsServed()); m_open.pop_front()) {
            auto& [outcome, answer] = m_open.front();
            try {
                answer->content = outcome.get();
            } catch (const std::exception& error) {
                answer->error = error.what();
            }
            answer->done = true;
        }
    }

    std::deque<OpenRequest> m_open;

    std::mutex m_mutex;
    std::condition_variable_any m_jobAdded;
    std::deque<Job> m_jobs;
    // Last, so that it is joined while the rest still stands.
    std::jthread m_thread{[this](std::stop_token stop) { Serve(stop); }};
};

FileRequest FileRequest::Read(std::filesystem::path path)
{
    return Service<Worker>().Start(Worker::Job([path = std::move(path)] { return Files::ReadBytes(path); }));
}

FileRequest FileRequest::Write(std::filesystem::path path, Bytes content)
{
    return Service<Worker>().Start(Worker::Job([path = std::move(path), content = std::move(content)] {
        Files::WriteBytes(path, content);
        return Bytes();
    }));
}

FileRequest FileRequest::Write(std::filesystem::path path, std::string_view text)
{
    return Write(std::move(path), Bytes(text.begin(), text.end()));
}

std::string FileRequest::Text() const
{
    return std::string(WithoutByteOrderMark(AsText(Content())));
}

} // namespace engine
