/*
 * Keeps the stock of bats and the choice of the active one. ConsumeBat and SetActiveBat both ask
 * CanConsumeBat first, and the default bat is exempt from that check only when it is chosen.
 */
#include "client/rules/core/state/BatStateData.h"

#include "client/rules/core/util/Debug.h"
#include "client/rules/economy/BatStateDataUtil.h"
#include "engine/base/Lists.h"

namespace GameServer {

BatStateData BatStateData::Create()
{
    BatStateData bats;
    bats.ActiveBat = bats.LastUsedBat = BatStateDataUtil::DEFAULT_BAT;
    return bats;
}

void BatStateData::AddBats(std::string_view batId, int amount, bool isFTUEFreeBat)
{
    Owned.FindOrAdd(batId) += amount;
    // The id is listed once, however often the bat is given.
    if (isFTUEFreeBat && !HasPurchasedFTUEFreeBat(batId))
        FTUEFreeBatsPurchased.emplace_back(batId);
}

bool BatStateData::HasPurchasedFTUEFreeBat(std::string_view batId) const
{
    return IndexOf(FTUEFreeBatsPurchased, batId) >= 0;
}

bool BatStateData::CanConsumeBat(std::string_view batId, int amount) const
{
    const int* count = Owned.Find(batId);
    // A bat without an entry fails even for an amount of 0.
    return count && *count >= amount;
}

bool BatStateData::ConsumeBat(std::string_view batId, int amount)
{
    if (!CanConsumeBat(batId, amount)) {
        Util::Debug::Log("Not enough " + std::string(batId) + " to consume.");
        return false;
    }
    // The check above guarantees the entry and keeps the count from falling below 0: 2 of 3 leaves
    // 1, while 4 of 3 is refused. An entry that reaches 0 stays.
    Owned.At(batId) -= amount;
    return true;
}

bool BatStateData::SetActiveBat(std::string_view batId)
{
    if (batId.empty())
        batId = BatStateDataUtil::DEFAULT_BAT;
    if (!BatStateDataUtil::IsDefaultBat(batId) && !CanConsumeBat(batId, 1))
        return false;
    ActiveBat = batId;
    return true;
}

} // namespace GameServer
