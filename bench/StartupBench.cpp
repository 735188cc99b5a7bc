#include "engine/assets/FileIndex.h"
#include "engine/base/Files.h"
#include "engine/base/TemporaryFolder.h"
#include "engine/data/Json.h"

#include <benchmark/benchmark.h>

#include <chrono>
#include <cstdio>
#include <fstream>

namespace engine {
namespace {

struct Start {
    double seconds;
    double megabytes;
};

// Not from getrusage, which would count what this program held when it forked. 0 for a process that has ended.
double MostMegabytesOf(int process)
{
    std::ifstream status("/proc/" + std::to_string(process) + "/status");
    for (std::string word; status >> word;)
        if (double kilobytes = 0; word == "VmHWM:" && status >> kilobytes)
            return kilobytes / 1024;
    return 0;
}

// Until the game says so. None if it never does.
std::optional<Start> MeasureUntilBooted(const Files::Path& dataFolder)
{
    const std::string command = "echo $$; exec '" + (Files::ProgramFolder() / "diamond-rally").string() +
                                "' --headless --data '" + dataFolder.string() + "' 2>&1";
    const auto begin = std::chrono::steady_clock::now();
    const std::unique_ptr<FILE, int (*)(FILE*)> output(popen(command.c_str(), "r"), pclose);
    int process = 0;
    if (!output || std::fscanf(output.get(), "%d", &process) != 1)
        return {};
    std::optional<Start> start;
    for (char line[1000]; std::fgets(line, sizeof line, output.get());)
        if (std::string_view(line).ends_with("[smoke] complete\n"))
            start = {std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count(),
                     MostMegabytesOf(process)};
    return start;
}

// A new player's, which is the longer one.
void StartTheGame(benchmark::State& state)
{
    double megabytes = 0;
    for (auto _ : state) {
        const TemporaryFolder data;
        const std::optional<Start> start = MeasureUntilBooted(data.Path());
        if (!start)
            return state.SkipWithError("The game does not boot");
        state.SetIterationTime(start->seconds);
        megabytes = std::max(megabytes, start->megabytes);
    }
    state.counters["MB"] = megabytes;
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
