#include "client/rules/core/state/BatStateData.h"
#include "client/rules/core/state/BoostsStateData.h"
#include "client/rules/core/state/EquipmentStateData.h"
#include "client/rules/core/state/GameEventsStateData.h"
#include "client/rules/core/state/StoreStateData.h"
#include "client/rules/core/util/Debug.h"
#include "engine/data/JsonMapping.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

using namespace testing;

TEST(BatStateData, BatsAreConsumedOnlyAsFarAsTheyAreOwned)
{
    BatStateData bats = BatStateData::Create();
    bats.AddBats("maple", 2, true);
    bats.AddBats("maple", 1, true);
    bats.AddBats("oak", 1, false);
    EXPECT_THAT(bats.FTUEFreeBatsPurchased, ElementsAre("maple"));

    std::string logged;
    const CallbackId listener = Util::Debug::output.Add([&](std::string_view text) { logged = text; });
    EXPECT_FALSE(bats.ConsumeBat("maple", 4));
    Util::Debug::output.Remove(listener);
    EXPECT_EQ(logged, "Not enough maple to consume.");

    EXPECT_TRUE(bats.ConsumeBat("maple", 3));
    EXPECT_EQ(bats.Owned.At("maple"), 0);
    EXPECT_FALSE(bats.CanConsumeBat("never owned", 0));
}

TEST(BatStateData, OnlyTheDefaultBatCanBeActiveWithoutBeingInStock)
{
    BatStateData bats = BatStateData::Create();
    bats.Owned = {{"maple", 1}, {"spent", 0}};

    EXPECT_TRUE(bats.SetActiveBat("maple"));
    EXPECT_FALSE(bats.SetActiveBat("spent"));
    EXPECT_EQ(bats.GetActiveBat(), "maple");
    EXPECT_EQ(bats.GetBatCount("maple"), 1);
    EXPECT_TRUE(bats.SetActiveBat(""));
    EXPECT_EQ(bats.GetActiveBat(), "default_bat");
}

TEST(BoostsStateData, ChoosingNoBoostIsAChoice)
{
    BoostsStateData boosts;
    EXPECT_FALSE(boosts.HasValue());
    boosts.SetDefault();
    EXPECT_TRUE(boosts.HasValue());

    boosts.Defensive = "wall";
    EXPECT_EQ(boosts.GetBoost(BoostType::Offensive), "");
    EXPECT_EQ(boosts.GetBoost(BoostType::Defensive), "wall");
}

TEST(BoostsStateData, UsesAreCountedBySideAndInning)
{
    BoostsStateData boosts;
    boosts.TrackBoost(BoostType::Offensive, 3);
    boosts.TrackBoost(BoostType::Offensive, 3);

    EXPECT_EQ(boosts.GetBoostUses(BoostType::Offensive, 3), 2);
    EXPECT_EQ(boosts.GetBoostUses(BoostType::Offensive, 5), 0);
    EXPECT_EQ(boosts.GetBoostUses(BoostType::Defensive, 3), 0);
    EXPECT_THROW(boosts.TrackBoost(BoostType::Offensive, -1), LookupError);
}

TEST(EquipmentStateData, AShortListLeavesTheLastSlotsAlone)
{
    EquipmentStateData equipment;
    equipment.SetActiveEquipment({"a", "b", "c", "d"});
    equipment.SetActiveEquipment({"cap", ""});
    EXPECT_EQ(WriteJson(equipment.ActiveEquipment, Dialect::Rules).ToText(),
              R"({"Helmet":"cap","Glove":"","Shoes":"c","Jersey":"d"})");
}

TEST(GameEventsStateData, ADialogIsRememberedOnceAndUntilItsEventIsOver)
{
    GameEventsStateData events;
    for (const char* id : {"c", "a", "c", "b"})
        events.SetHasViewedNewActiveEventDialog(id);
    events.SetHasViewedBossHuntUnlockedDialog("a");
    events.RemoveOldViewedActiveEventDialog({"b", "c", "d"});

    EXPECT_THAT(events.ViewedNewActiveEventDialogs, ElementsAre("c", "b"));
    EXPECT_TRUE(events.HasViewedBossHuntUnlockedDialog("a"));
}

TEST(StoreStateData, ASalesOfferFromAModuleLacksWhatOnlyTheDocumentGives)
{
    const Json json = Json::Parse(R"({"offer": {"IAP": "pack"}, "IsMultiOffer": null, "IsTripleOffer": false,
        "LastDisplayTime": 60, "OfferProducts": {"pack": 2}, "BuyAllPurchased": 1})");

    const auto offer = ReadJson<StoreStateData::SalesOffer>(json, Dialect::Node);
    EXPECT_EQ(offer.offer.IAP, "pack");
    EXPECT_EQ(offer.IsMultiOffer, std::nullopt);
    EXPECT_EQ(offer.IsTripleOffer, false);
    EXPECT_EQ(offer.StartTime, DateTime());
    EXPECT_EQ(offer.LastDisplayTime.WholeUnixSeconds(), 60);
    EXPECT_EQ(offer.BuyAllPurchased, std::nullopt);
    EXPECT_EQ(ReadJson<StoreStateData::SalesOffer>(json, Dialect::Rules).BuyAllPurchased, 1);
}

} // namespace
} // namespace GameServer
