#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

// On an object that swallows taps, which is active for as long as anyone holds a lock.
class TouchBlocker : public Component {
public:
    // Unlocks when it ends, so a routine that is stopped leaves nothing blocked.
    class [[nodiscard]] LockReference {
    public:
        LockReference() = default;
        LockReference(LockReference&& other) noexcept;
        LockReference& operator=(LockReference other) noexcept;
        ~LockReference() { Dispose(); }

        void Dispose();

    private:
        friend class TouchBlocker;

        Ref<TouchBlocker> m_blocker;
    };

    LockReference Lock();

private:
    int m_locks = 0;

    BOOST_DESCRIBE_CLASS(TouchBlocker, (Component), (), (), ())
};
