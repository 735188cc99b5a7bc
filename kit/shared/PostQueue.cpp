#include "kit/shared/PostQueue.h"

#include "kit/shared/CrateContents.h"
#include "kit/shared/Grant.h"
#include "kit/shared/Pending.h"
#include "kit/shared/Player.h"
#include "kit/shared/Wallet.h"
#include "kit/shared/Withheld.h"

#include <algorithm>

namespace kit {
namespace {

constexpr Text kPackagedReasons[] = {"FinishGameModeMatch", "FinishBossHuntMatch"};

// An id that the tuning lacks must fail the command. In the queue it would fail every post and every start.
void CheckIds(const Game& game, const Rewards& rewards)
{
    for (const Bag::Entry& currency : rewards.currency)
        Balance(game, currency.key);
    for (const Bag::Entry& card : rewards.cards)
        UpgradeRequirements(game, Collection::Cards, card.key);
    for (const Bag::Entry& item : rewards.equipment)
        UpgradeRequirements(game, Collection::Equipment, item.key);
}

} // namespace

void Enqueue(Game& game, Rewards rewards)
{
    OpenCrates(game, rewards);
    CheckIds(game, rewards);
    game.Kit("Queue").Append({{"Number", game.Kit("LastQueued").Add(1)}, {"Rewards", rewards}});
}

void RepeatAnswer(Game& game, const json::object& answer, const Ids& reasons)
{
    game.Kit("RepeatedAnswer").Set({{"Answer", answer}, {"Reasons", ToJson(reasons)}});
}

int64_t LastQueued(const Game& game)
{
    return game.Kit("LastQueued").Int(0);
}

std::vector<Rewards> TakeQueued(Game& game, int64_t last)
{
    std::vector<Rewards> taken;
    for (const Edit first = game.Kit("Queue")[0]; first.Exists() && first["Number"].Int() <= last; first.Erase())
        taken.push_back(WithholdUnknown(game, Rewards::FromJson(first["Rewards"])));
    return taken;
}

json::object DeliverQueue(Game& game, Text reason, int64_t last)
{
    if (const Edit repeated = game.Kit("RepeatedAnswer"); repeated["Reasons"].Contains(reason)) {
        json::object answer = repeated["Answer"].Json().as_object();
        repeated.Erase();
        return answer;
    }

    const std::vector<Rewards> queued = TakeQueued(game, last);
    if (!queued.empty() && std::ranges::count(kPackagedReasons, reason)) {
        json::array packages;
        for (const Rewards& rewards : queued)
            if (json::object package = Grant(game, rewards); !package.empty())
                packages.push_back(KeepUntilSeen(game, std::move(package)));
        return {{"packaged", packages}};
    }

    Rewards all;
    for (const Rewards& rewards : queued)
        all += rewards;
    return KeepUntilSeen(game, Grant(game, all));
}

} // namespace kit
