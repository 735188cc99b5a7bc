#pragma once

#include "client/Prelude.h"
#include "client/rules/core/TuningFacade.h"
#include "client/rules/core/tuning/IAPTuningData.h"

namespace GameServer {

// The products for real money. An `iapId` is a key of the catalogue, and an unknown one raises a LookupError.
class IAPFunctions final : public TuningFacade<IAPFunctions> {
public:
    struct IAPProduct {
        std::string tuningKey;
        // As the platform's store knows it.
        std::string productId;
        double dollarCost = 0;
    };

    using TuningFacade::TuningFacade;

    std::vector<std::string> GetIAPTuningKeys() const { return m_tuning->iaps()->Items.Keys(); }
    IAPProduct GetIAPProduct(std::string_view iapId) const;
    const std::string& GetIAPProductID(std::string_view iapId) const { return Item(iapId).Product; }
    double GetIAPDollarCost(std::string_view iapId) const { return Item(iapId).Price; }
    const std::string& GetIAPVisualKey(std::string_view iapId) const { return Item(iapId).VisualKey; }
    bool IsAdPassIAP(std::string_view iapId) const { return Item(iapId).AdPass; }
    bool IsNewPlayerIAP(std::string_view iapId) const { return Item(iapId).NewPlayer; }
    // The last special offer that sells it.
    std::optional<std::string> TryGetSpecialOfferIAPKey(std::string_view iapId) const;

    // What it gives. A multi-day product answers for that day alone, and any other ignores the day.
    std::string GetMultiDayDisplayItem(std::string_view iapId, int dayIndex) const;
    const CurrencyDict& GetIAPCurrencyReward(std::string_view iapId, int dayIndex) const;
    const CurrencyDict& GetIAPTokenReward(std::string_view iapId, int dayIndex) const;
    const CurrencyDict& GetIAPTokenChanceReward(std::string_view iapId, int dayIndex) const;
    const std::string& GetIAPCrateKey(std::string_view iapId, int dayIndex) const;
    const vtDictionary<std::string, int>& GetIAPBonusCrates(std::string_view iapId, int dayIndex) const;
    std::vector<std::string> GetIAPBonusCrateKeys(std::string_view iapId, int dayIndex) const;
    vtDictionary<std::string, int> GetBatRewards(std::string_view iapId, int dayIndex) const;
    // The bat that the offer shows and its count, or no bat and 0.
    std::pair<std::string, int> GetVisibleBatReward(std::string_view iapId, int dayIndex) const;
    const vtDictionary<std::string, int>& GetBoostRewards(std::string_view iapId) const { return Item(iapId).Boosts; }
    // What the product's crate is sure to hold.
    CurrencyDict GetIAPCrateCurrencyReward(std::string_view iapId) const;

    // The factor of a first purchase, and its text such as "x1.5": empty unless it is above 1.
    double GetFirstTimeBonus(std::string_view iapId) const;
    std::string GetFirstTimeBonusDisplay(std::string_view iapId) const;
    bool HasInitiatedPurchase(std::string_view productId) const;
    int64_t GetTotalRevenue() const;

private:
    const IAPTuningData::IAPData& Item(std::string_view iapId) const { return m_tuning->iaps()->Items.At(iapId); }
    const IAPTuningData::Contents& ContentsOf(std::string_view iapId, int dayIndex) const;
};

} // namespace GameServer
