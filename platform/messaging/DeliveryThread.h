#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>

namespace platform {

// A thread that runs jobs in the order of their posting, each behind the error border.
class DeliveryThread {
public:
    // In step it works only while another thread waits in CatchUp, so that a run can be repeated.
    enum class Pace { Free, InStep };

    explicit DeliveryThread(Pace);
    // Runs what is left.
    ~DeliveryThread();

    void Post(const void* owner, std::function<void()> job);
    // Drops the owner's jobs, and waits for the one that is running. Not from a job.
    void Cancel(const void* owner);
    // Waits until nothing is left to do.
    void CatchUp();

private:
    struct Job {
        const void* owner;
        std::function<void()> run;
    };

    void Work();

    std::mutex m_lock;
    std::condition_variable m_changed;
    std::deque<Job> m_jobs;
    const void* m_workingFor = nullptr;
    const Pace m_pace;
    bool m_isAwaited = false;
    bool m_isEnding = false;
    std::thread m_thread;
};

} // namespace platform
