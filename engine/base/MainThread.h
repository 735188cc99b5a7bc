#pragma once

#include <unistd.h>

namespace engine {

inline bool IsMainThread()
{
    thread_local const bool isMain = gettid() == getpid();
    return isMain;
}

} // namespace engine
