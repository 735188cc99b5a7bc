/*
 * Converts an experiment's raw date parts and variants into usable values on each call.
 */
#include "client/rules/competition/Experiment.h"

#include "engine/base/Lists.h"

#include <utility>

// Matches the extern declaration in the header, which stops other files from instantiating this
// themselves.
template const engine::Type& engine::TypeOf<GameServer::Experiment>();

namespace GameServer {

namespace {

// A list with fewer than five numbers raises in At, and numbers after the fifth are ignored.
DateTime DateOf(const std::vector<int>& parts)
{
    return DateTime::FromParts({At(parts, 0), At(parts, 1), At(parts, 2), At(parts, 3), At(parts, 4)});
}

} // namespace

DateTime Experiment::StartDate() const
{
    return DateOf(start_date);
}

DateTime Experiment::EndDate() const
{
    return DateOf(end_date);
}

vtDictionary<std::string, int> Experiment::Variants() const
{
    vtDictionary<std::string, int> numbers;
    for (const auto& [name, value] : variants) {
        // The range is checked before the cast so that a large value is left out, not cut down.
        if (value.IsInteger() && std::in_range<int>(value.AsInteger()))
            numbers.Add(name, static_cast<int>(value.AsInteger()));
    }
    return numbers;
}

} // namespace GameServer
