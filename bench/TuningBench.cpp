/*
 * Compares two steps of loading the shipped tuning: parsing the texts, and reading the parsed
 * documents into TuningData. The files are read before either loop, and for the second benchmark
 * they are parsed there too, so that each row holds a single step.
 */
#include "client/rules/core/tuning/TuningData.h"
#include "engine/base/Files.h"
#include "engine/data/Json.h"

#include <benchmark/benchmark.h>

namespace GameServer {
namespace {

std::string ShippedText(std::string_view name)
{
    return Files::ReadText(Files::ProgramFolder() / "content/tuning" / (std::string(name) + ".json"));
}

void ParseShippedTuning(benchmark::State& state)
{
    std::vector<std::string> texts;
    for (std::string_view name : TuningData::DocumentNames())
        texts.push_back(ShippedText(name));

    for (auto _ : state) {
        // One iteration covers all the documents, as in the loading below, so the two times can be
        // compared directly.
        for (const std::string& text : texts)
            benchmark::DoNotOptimize(Json::Parse(text));
    }
}
BENCHMARK(ParseShippedTuning)->Unit(benchmark::kMicrosecond);

void LoadShippedTuning(benchmark::State& state)
{
    Json::Object documents;
    for (std::string_view name : TuningData::DocumentNames())
        documents.emplace_back(name, Json::Parse(ShippedText(name)));

    for (auto _ : state) {
        // New in each iteration, so that the documents are read into a fresh object. Making and
        // destroying it is part of the time.
        TuningData tuning;
        for (const auto& [name, document] : documents)
            tuning.ReadDocument(name, document);
        benchmark::DoNotOptimize(tuning);
    }
    state.SetLabel("goal: no slower than the parse");
}
BENCHMARK(LoadShippedTuning)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace GameServer
