/*
 * Records how many of each bat a player owns, which bat is active and which was used last. The
 * counts are in Owned and the other fields hold ids alone, so choosing a bat moves no stock.
 */
#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct BatStateData {
    vtDictionary<std::string, int> Owned;
    std::vector<std::string> FTUEFreeBatsPurchased;
    std::string ActiveBat;
    std::string LastUsedBat;

    // Sets the active and the last used bat to the default one; a plainly constructed record
    // leaves both empty.
    static BatStateData Create();

    void AddBats(std::string_view batId, int amount, bool isFTUEFreeBat);
    bool HasPurchasedFTUEFreeBat(std::string_view batId) const;
    int GetBatCount(std::string_view batId) const { return Owned.ValueOr(batId, 0); }
    bool CanConsumeBat(std::string_view batId, int amount) const;
    bool ConsumeBat(std::string_view batId, int amount);

    const std::string& GetActiveBat() const { return ActiveBat; }
    // No id means the default bat. Any other has to be in stock, and is not consumed.
    bool SetActiveBat(std::string_view batId);
    const std::string& GetLastUsedBat() const { return LastUsedBat; }
    // Checks no stock, unlike SetActiveBat, and stores an empty id as it is.
    void SetLastUsedBat(std::string_view batId) { LastUsedBat = batId; }
};
BOOST_DESCRIBE_STRUCT(BatStateData, (), (Owned, FTUEFreeBatsPurchased, ActiveBat, LastUsedBat))

} // namespace GameServer
