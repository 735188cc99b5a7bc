#pragma once

namespace engine {

// Game time stands still while there is one. A time scale that is set meanwhile counts afterwards.
class TimeStop {
public:
    TimeStop();
    ~TimeStop();
    TimeStop(const TimeStop&) = delete;
    TimeStop& operator=(const TimeStop&) = delete;
};

} // namespace engine
