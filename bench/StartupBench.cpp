#include "engine/assets/FileIndex.h"
#include "engine/base/Files.h"
#include "engine/base/TemporaryFolder.h"
#include "engine/data/Json.h"

#include <benchmark/benchmark.h>
#include <sys/resource.h>

#include <chrono>
#include <cstdio>

namespace engine {
namespace {

// The seconds until the game says so, or none.
std::optional<double> TimeUntilBooted(const Files::Path& dataFolder)
{
    const std::string command = "exec '" + (Files::ProgramFolder() / "diamond-rally").string() +
                                "' --headless --data '" + dataFolder.string() + "' 2>&1";
    const auto start = std::chrono::steady_clock::now();
    const std::unique_ptr<FILE, int (*)(FILE*)> output(popen(command.c_str(), "r"), pclose);
    std::optional<double> seconds;
    for (char line[1000]; output && std::fgets(line, sizeof line, output.get());)
        if (std::string_view(line).ends_with("[smoke] complete\n"))
            seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    return seconds;
}

// A new player's, which is the longer one.
void StartTheGame(benchmark::State& state)
{
    for (auto _ : state) {
        const TemporaryFolder data;
        const std::optional<double> seconds = TimeUntilBooted(data.Path());
        if (!seconds)
            return state.SkipWithError("The game does not boot");
        state.SetIterationTime(*seconds);
    }
    rusage children{};
    getrusage(RUSAGE_CHILDREN, &children);
    state.counters["MB"] = static_cast<double>(children.ru_maxrss) / 1024;
    state.SetLabel("goal: 500 ms and 150 MB");
}
BENCHMARK(StartTheGame)->UseManualTime()->Iterations(5)->Unit(benchmark::kMillisecond);

// A little more than a start needs: the templates of later screens count too.
void ReadAndParseTheContent(benchmark::State& state)
{
    const Files::Path content = Files::ProgramFolder() / "content";
    for (auto _ : state) {
        const FileIndex index = FileIndex::OfFolder(content);
        for (const std::string& path : index.Paths()) {
            const std::string text = Files::ReadText(content / path);
            if (text.starts_with('{') || text.starts_with("//"))
                benchmark::DoNotOptimize(Json::ParseAuthored(text));
        }
    }
}
BENCHMARK(ReadAndParseTheContent)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace engine
