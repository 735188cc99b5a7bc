#include "tests/kit/social/Social.h"

#include "tests/kit/events/Events.h"

namespace kit::test {

json::value PlayLeagueMatch(Kit& kit, bool wins, std::string_view type)
{
    kit.Command("StartMatch", "Rivals", "match", type, 1, "default_bat", "", true);
    return EndEventMatch(kit, wins ? 2 : 0, 1);
}

json::array Unread(Kit& kit, const std::string& list)
{
    return kit.Call("Inbox_Get" + list + "Messages", false).as_array();
}

} // namespace kit::test
