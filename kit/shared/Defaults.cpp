#include "kit/shared/Defaults.h"

namespace kit {
namespace {

std::vector<Text>& AllDefaults()
{
    static std::vector<Text> all;
    return all;
}

} // namespace

Defaults::Defaults(Text members)
{
    AllDefaults().push_back(members);
}

void FillDefaults(Game& game)
{
    for (const Text members : AllDefaults())
        game.Team().Fill(ParseJson(members, "A text of defaults"));
}

} // namespace kit
