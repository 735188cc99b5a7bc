// What the game tells every team. Each item comes once, when the team has played enough to care.

#include "kit/shared/Notices.h"
#include "kit/shared/Player.h"
#include "kit/social/CatchUp.h"
#include "kit/social/Inbox.h"

namespace kit {
namespace {

void DeliverNews(Game& game, const CaughtUp&)
{
    for (const Node& item : game.Tuning("kitrules")["Inbox"]["News"].Children()) {
        const std::string terms = item["Terms"].Text();
        if (GamesPlayed(game) >= item["Matches"].Int() && game.Kit("News").Insert(terms))
            AddMessage(game, {"Global", item["Parameters"].Json().as_object(), terms});
    }
}

const Listener<CaughtUp> kDeliverNews{DeliverNews};

} // namespace
} // namespace kit
