#include "engine/base/LargePages.h"
#include "engine/base/Log.h"

#include <benchmark/benchmark.h>

#include <iostream>

int main(int argc, char** argv)
{
    using namespace engine;

    UseLargePages();
    // Every start of an engine would write its lines into the table, so only errors are shown.
    Log::SetConsoleEnabled(false);
    Log::OnEntry().Add([](const LogEntry& entry) {
        if (entry.IsError())
            std::cerr << entry.text << '\n';
    });

    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
