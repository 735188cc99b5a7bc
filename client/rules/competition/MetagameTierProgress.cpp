#include "client/rules/competition/MetagameTierProgress.h"

#include "engine/base/Error.h"

namespace GameServer {

namespace {

int MetagameTierProgress::* CounterNamed(std::string_view name)
{
    if (name == "Wins")
        return &MetagameTierProgress::Wins;
    if (name == "HomeRuns")
        return &MetagameTierProgress::HomeRuns;
    if (name == "DoubleHomeRuns")
        return &MetagameTierProgress::DoubleHomeRuns;
    throw ArgumentError("Invalid property name: " + std::string(name));
}

} // namespace

int& MetagameTierProgress::operator[](std::string_view name)
{
    return this->*CounterNamed(name);
}

int MetagameTierProgress::operator[](std::string_view name) const
{
    return this->*CounterNamed(name);
}

} // namespace GameServer
