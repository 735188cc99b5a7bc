#include "kit/shared/DailyOffer.h"

namespace kit {

std::optional<Node> FindDailyOffer(const Game& game, Text id)
{
    for (const Node& offer : game.Tuning("kitrules")["DailyOffers"].Children())
        if (offer["OfferId"].Text() == id)
            return offer;
    return std::nullopt;
}

std::optional<Node> RunningDailyOffer(const Game& game)
{
    const Node run = game.Kit("DailyOffer");
    return game.Now() < run["End"].Int(0) ? FindDailyOffer(game, run["OfferId"].Text()) : std::nullopt;
}

bool HasDailyOffer(const Game& game)
{
    return RunningDailyOffer(game).has_value();
}

} // namespace kit
