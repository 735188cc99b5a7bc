#pragma once

#include "client/Prelude.h"
#include "client/rules/core/CurrencyDict.h"
#include "client/rules/core/TuningFacade.h"

namespace GameServer {

// The bat of either side of a match.
class IBatFunctions {
public:
    virtual ~IBatFunctions() = default;

    // Uses up one and returns the bat that the match is played with: the default one when there was none to use.
    virtual std::string TryConsumeBatAndEquip(std::string_view equippedBat) const = 0;
    virtual std::string GetActiveBat() const = 0;
};

// The default bat, and the consumable ones that the player holds in counts.
class BatFunctions final : public TuningFacade<BatFunctions>, public IBatFunctions {
public:
    using TuningFacade::TuningFacade;

    // What a bat is. One that is not consumable has the default look and no stats.
    const std::string& GetDefaultBat(bool isOpponent = false) const;
    // Either side's, and no id at all.
    bool IsDefaultBat(std::string_view batId) const;
    std::string SeasonBat() const;
    const std::string& GetVisualKey(std::string_view batId) const;
    std::string GetCrateVisualKey(std::string_view batId) const;
    bool IsSpecialOfferBat(std::string_view batId) const;
    // Raises a LookupError for a bat that is not consumable.
    int GetBatRank(std::string_view batId) const;

    std::vector<std::string> GetAllStats() const;
    const std::string& GetStatVisualKey(std::string_view statId) const;
    int GetBatStatLevel(std::string_view batId, std::string_view statId) const;
    // That of the highest tuned level which the bat reaches.
    float GetBatStatValue(std::string_view batId, std::string_view statId) const;
    float GetWallSizeBonusStatValue(std::string_view batId) const { return GetBatStatValue(batId, "Power"); }
    float GetAbilityBonusStatValue(std::string_view batId) const { return GetBatStatValue(batId, "Boost"); }
    float GetSlowPitchSpeedBonusStatValue(std::string_view batId) const { return GetBatStatValue(batId, "Control"); }
    bool BatUsesAimAssist(std::string_view batId) const { return GetBatStatLevel(batId, "AimAssist") > 0; }
    // Every bat on a screen asks this, so the answer may be 5 seconds old.
    bool GetBatGivesEventBonus(std::string_view batId) const;
    static void Reload();

    // What the player holds.
    bool CanEquipSpecialBats() const;
    std::string GetActiveBat() const override;
    std::string GetLastUsedBat() const;
    int GetBatCount(std::string_view batId) const;
    int GetTotalBatsCount() const;
    // The default bat comes first. A special offer is visible while it is held or on sale.
    std::vector<std::string> GetAllBats(bool onlyVisibleBats) const;

    // The dearest one held, if it costs more than the active bat. Otherwise empty.
    std::string GetBetterBat() const;
    bool HasBetterBatAvailable() const { return !GetBetterBat().empty(); }
    int GetEquipPipCount() const;
    bool LastBetterBatCalloutTimerElapsed() const;
    bool GetBetterBatCalloutTriggerAgainToday() const;

    // The store.
    bool IsVisibleInStore(std::string_view batId) const;
    CurrencyDict GetBaseCost(std::string_view batId) const;
    CurrencyDict GetCostForIndex(std::string_view batId, int optionIndex) const;
    // By the premium price, then by the regular one. Raises a LookupError for a bat that is not consumable.
    void SortBatListByCost(std::vector<std::string>& bats) const;

    // These change the state without a command.
    std::string TryConsumeBatAndEquip(std::string_view equippedBat) const override;
    bool SetActiveBat(std::string_view batId) const;
    void AddBats(std::string_view batId, int amount, bool isFTUEFreeBat) const;

private:
    int64_t Price(std::string_view batId, CurrencyType) const;
};

} // namespace GameServer
