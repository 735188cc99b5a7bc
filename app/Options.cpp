#include "app/Options.h"

#include "engine/base/Error.h"
#include "engine/base/Format.h"
#include "engine/base/Strings.h"

#include <algorithm>
#include <variant>

namespace app {

using namespace engine;

namespace {

struct Option {
    std::string_view name;
    std::string_view valueName;
    std::variant<bool Options::*, std::string Options::*, std::optional<double> Options::*,
                 std::optional<int32_t> Options::*, std::optional<std::string> Options::*>
        target;
    std::string_view meaning;
};

constexpr Option kOptions[] = {
    {"--headless", "", &Options::headless, "no window, the simulated clock; fails if an error is logged"},
    {"--seconds", "N", &Options::seconds, "end after N seconds (headless: else with the boot or the script)"},
    {"--picture", "FILE", &Options::picture, "write the last frame as a PNG"},
    {"--script", "FILE", &Options::script, "play the taps and keys of this JSON file"},
    {"--scene", "NAME", &Options::scene, "begin with this scene"},
    {"--show", "TEMPLATE", &Options::show, "show only this template, in place of a scene"},
    {"--seed", "N", &Options::seed, "seed whatever is seeded by the clock"},
    {"--data", "FOLDER", &Options::dataFolder, "keep saves and the log there (headless: nothing is kept)"},
    {"--link", "ADDRESS", &Options::link, "start as if opened by this app link"},
    {"--service", "ADDRESS:PORT", &Options::service, "meet a friend through the match service there"},
    {"--serve", "[ADDRESS:PORT]", &Options::serve, "run the match service and no game (127.0.0.1:7350)"},
    {"--development", "", &Options::development, "start the development configuration, in which F1 opens the cheats"},
    {"--default-template", "CLASS", &Options::defaultTemplate, "print a template for this class, and end"},
    {"--help", "", &Options::help, "print this, and end"},
};

void Store(bool& target, std::string_view, std::string_view)
{
    target = true;
}

void Store(std::string& target, std::string_view, std::string_view value)
{
    target = value;
}

void Store(std::optional<std::string>& target, std::string_view, std::string_view value)
{
    target = value;
}

template<class Number>
void Store(std::optional<Number>& target, std::string_view name, std::string_view value)
{
    target = TryParseNumber<Number>(value);
    if (!target)
        throw ArgumentError(Format("{0} takes a number, not \"{1}\".", name, value));
}

} // namespace

Options Options::Parse(std::span<const std::string_view> words)
{
    Options options;
    for (auto word = words.begin(); word != words.end(); ++word) {
        const auto option = std::ranges::find(kOptions, *word, &Option::name);
        if (option == std::end(kOptions))
            throw ArgumentError(Format("There is no option \"{0}\". --help lists them.", *word));
        const bool standsAlone = word + 1 == words.end() || word[1].starts_with("--");
        const bool hasValue = option->valueName.starts_with('[') ? !standsAlone : !option->valueName.empty();
        if (hasValue && ++word == words.end())
            throw ArgumentError(Format("{0} needs its {1}.", option->name, option->valueName));
        std::visit([&](auto member) { Store(options.*member, option->name, hasValue ? *word : ""); }, option->target);
    }
    return options;
}

std::string Options::Usage()
{
    std::string usage = "Usage: ./play [options]\n";
    for (const Option& option : kOptions)
        usage += Format("  {0,-26}{1}\n", Format("{0} {1}", option.name, option.valueName), option.meaning);
    return usage;
}

} // namespace app
