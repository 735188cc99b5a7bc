#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace app {

// The command line. Usage() says what each one means.
struct Options {
    bool help = false;
    bool headless = false;
    bool development = false;
    std::optional<double> seconds;
    std::optional<int32_t> seed;
    std::string picture;
    std::string script;
    std::string scene;
    std::string show;
    std::string dataFolder;
    std::string link;
    std::string service;
    // Empty when the option came without an address.
    std::optional<std::string> serve;
    std::string defaultTemplate;

    // Throws an ArgumentError that names the word which it cannot take.
    static Options Parse(std::span<const std::string_view> words);
    static std::string Usage();
};

} // namespace app
