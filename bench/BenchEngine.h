#pragma once

#include "engine/core/Engine.h"

#include <filesystem>

namespace engine {

// For `Engine engine(BenchSettings());`: the simulated clock and the shipped content.
inline EngineSettings BenchSettings()
{
    return {.contentFolder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content",
            .dataFolder = std::filesystem::temp_directory_path() / "diamond-rally-bench",
            .simulatedStart = DateTime::FromUnixSeconds(1'736'164'800),
            .seed = 1};
}

} // namespace engine
