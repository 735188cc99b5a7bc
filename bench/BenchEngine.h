#pragma once

#include "engine/base/Files.h"
#include "engine/core/Engine.h"

#include <filesystem>

namespace engine {

// For `Engine engine(BenchSettings());`: the simulated clock and the shipped content.
inline EngineSettings BenchSettings()
{
    return {.contentFolder = Files::ProgramFolder() / "content",
            .dataFolder = std::filesystem::temp_directory_path() / "diamond-rally-bench",
            .simulatedStart = DateTime::FromUnixSeconds(1'736'164'800),
            .seed = 1};
}

} // namespace engine
