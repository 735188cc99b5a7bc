#include "platform/messaging/DeliveryThread.h"

#include "engine/base/Log.h"

namespace platform {

DeliveryThread::DeliveryThread(Pace pace)
    : m_pace(pace)
    , m_thread(&DeliveryThread::Work, this)
{}

DeliveryThread::~DeliveryThread()
{
    CatchUp();
    {
        const std::scoped_lock lock(m_lock);
        m_isEnding = true;
    }
    m_changed.notify_all();
    m_thread.join();
}

void DeliveryThread::Post(const void* owner, std::function<void()> job)
{
    const std::scoped_lock lock(m_lock);
    m_jobs.push_back({owner, std::move(job)});
    m_changed.notify_all();
}

void DeliveryThread::Cancel(const void* owner)
{
    std::unique_lock lock(m_lock);
    // Each time, since the running job may post another.
    m_changed.wait(lock, [&] {
        std::erase_if(m_jobs, [&](const Job& job) { return job.owner == owner; });
        return m_workingFor != owner;
    });
}

void DeliveryThread::CatchUp()
{
    std::unique_lock lock(m_lock);
    const auto isIdle = [this] { return m_jobs.empty() && !m_workingFor; };
    if (isIdle())
        return;
    m_isAwaited = true;
    m_changed.notify_all();
    m_changed.wait(lock, isIdle);
    m_isAwaited = false;
}

void DeliveryThread::Work()
{
    std::unique_lock lock(m_lock);
    while (true) {
        m_changed.wait(lock,
                       [this] { return m_isEnding || (!m_jobs.empty() && (m_pace == Pace::Free || m_isAwaited)); });
        if (m_isEnding)
            return;
        Job job = std::move(m_jobs.front());
        m_jobs.pop_front();
        m_workingFor = job.owner;
        lock.unlock();
        engine::Guard(std::exchange(job.run, {}));
        lock.lock();
        m_workingFor = nullptr;
        m_changed.notify_all();
    }
}

} // namespace platform
