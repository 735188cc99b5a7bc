/*
 * Counts the locks on an object that is activated by Lock and deactivated when the last reference
 * is disposed.
 */
#include "client/ui/framework/TouchBlocker.h"

#include "engine/core/RegisterClass.h"

REGISTER_CLASS(TouchBlocker);

TouchBlocker::LockReference TouchBlocker::Lock()
{
    Owner()->SetActive(true);
    ++m_locks;
    LockReference lock;
    lock.m_blocker = this;
    return lock;
}

TouchBlocker::LockReference::LockReference(LockReference&& other) noexcept
    : m_blocker(std::exchange(other.m_blocker, nullptr))
{}

TouchBlocker::LockReference& TouchBlocker::LockReference::operator=(LockReference other) noexcept
{
    // The former lock passes to the parameter and is released when that ends.
    std::swap(m_blocker, other.m_blocker);
    return *this;
}

void TouchBlocker::LockReference::Dispose()
{
    // Emptied first, so a second Dispose does not count down again.
    const Ref<TouchBlocker> blocker = std::exchange(m_blocker, nullptr);
    if (blocker && --blocker->m_locks == 0)
        blocker->Owner()->SetActive(false);
}
