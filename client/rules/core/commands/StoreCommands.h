/*
 * Declares the store's purchases, claims and offer refreshes. A caller fills the fields and runs
 * Execute, which hands them to a kit script and gives back what the command answers, if anything.
 * Bats and cosmetics share Purchase, and the two currency conversions share one Result; other
 * purchases declare their own with much the same content under other member names.
 */
#pragma once

#include "client/Prelude.h"
#include "client/rules/core/commands/BaseCommand.h"
#include "client/rules/core/commands/Purchase.h"

namespace GameServer::CommandApi::Store {

// A purchase or a claim that is refused answers no reward.

struct PurchaseStoreCrate : LiveCommand {
    std::string storeItemId;
    int pullCount = 1;

    void Execute() const;
};

struct PurchaseBats : BaseCommand {
    using Result = Purchase;

    std::string batId;
    int selectionIndex = 0;
    bool isCardOffer = false;

    Result Execute() const;
};

struct PurchaseCosmetics : BaseCommand {
    using Result = Purchase;

    std::string cosmeticType;
    std::string cosmeticId;
    int selectionIndex = 0;

    Result Execute() const;
};

struct PurchaseEquipment : BaseCommand {
    // Filled by position from a Purchase: keep the reward before the cost.
    struct Result {
        std::optional<GrantedRewards> Reward;
        CurrencyDict Cost;
    };

    std::string _equipmentId;

    Result Execute() const;
};

// A refusal raises an InvalidCommandException.
struct PurchaseCardOffer : BaseCommand {
    struct Result {
        std::optional<GrantedRewards> rewards;
        CurrencyDict cost;
    };

    std::string cardId;

    Result Execute() const;
};

struct PurchaseSpecialBatOffer : BaseCommand {
    std::string _batId;
    std::string _modeSource;

    // True when the script reports success; what was bought or paid is not told.
    bool Execute() const;
};

struct PurchaseCurrencyConversionItem : BaseCommand {
    struct Result {
        std::optional<GrantedRewards> reward;
        CurrencyDict currencyCost;
    };

    std::string storeItemId;

    Result Execute() const;
};

struct PurchaseCurrencyConversionDynamicOffer : BaseCommand {
    // The offer is named by its contents, not by an id: the whole bag goes to the script.
    CurrencyDict offerReward;

    PurchaseCurrencyConversionItem::Result Execute() const;
};

struct ClaimFreeItemOffer : BaseCommand {
    struct Result {
        std::optional<GrantedRewards> Reward;
        std::string OfferType;
    };

    bool _isRewardVideo = false;

    Result Execute() const;
};

struct RefreshCardOffers : BaseCommand {
    struct Result {
        CurrencyDict Cost;
    };

    bool _isPurchasedRefresh = false;

    Result Execute() const;
};

struct RefreshSalesOffers : BaseCommand {
    struct Result {
        std::vector<std::string> newIAPOffers;
        std::vector<std::string> newBundleOffers;
    };

    std::optional<Result> Execute() const;
};
// Lists the members for code that walks them; it must stay in the namespace of the type.
BOOST_DESCRIBE_STRUCT(RefreshSalesOffers::Result, (), (newIAPOffers, newBundleOffers))

struct RefreshEventStartSalesOfferTriggers : PlainCommand<"Command_RefreshEventStartSalesOfferTriggers"> {};

struct DisplaySalesOffer : BaseCommand {
    struct Result {};

    std::string offerKey;

    Result Execute() const;
};

struct ClaimSpecialOffer : BaseCommand {
    std::string offerId;

    void Execute() const;
};

} // namespace GameServer::CommandApi::Store
