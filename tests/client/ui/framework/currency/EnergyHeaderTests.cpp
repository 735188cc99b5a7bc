/*
 * Checks the energy counter in the header against a running game: the countdown, the refill that
 * flies in, and the slot that a screen can borrow for another currency. The balance changes at
 * once while the header catches up by animation, so the tests compare the two separately. One
 * energy returns every 300 seconds, and the waits are chosen to stop just before or after that.
 * ResetEnergy makes the header start from the current balance, and a test calls it before a gain
 * it wants to observe.
 */
#include "client/rules/core/commands/DebugCommands.h"
#include "client/rules/core/commands/EnergyCommands.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/Menu.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/framework/currency/EnergyHeader.h"
#include "client/ui/store/RefillEnergyPopup.h"
#include "engine/core/Scene.h"
#include "tests/support/GameStage.h"

#include <gtest/gtest.h>

namespace {

using GameServer::CurrencyType;

TEST(EnergyHeader, CountsDownToTheRefillAndFliesItIn)
{
    GameStage game(Player::Rich);
    // Takes some energy away, so that there is room for a refill.
    game.State()->ExecuteCommand(GameServer::CommandApi::EnergyCommands::Debug_RemoveEnergy{});
    const int64_t before = game.State()->Currency().GetBalance("Energy");
    HeaderPanelWidget::ResetEnergy();
    // Leaves about four seconds of the 300, enough to record the last ticks of the countdown.
    game.Wait(TimeSpan::FromSeconds(296));

    std::vector<std::string> ticks;
    EventManager::AddListener<EnergyHeaderUpdater::UpdateTimerEvent>(
        [&](const EnergyHeaderUpdater::UpdateTimerEvent& tick) {
            // A refill is recorded with a prefix. The plain entry "refill" that is looked up later
            // therefore also proves that its timer text was empty.
            ticks.push_back(tick.refillFull ? "refill" + tick.timerString : tick.timerString);
        });
    ASSERT_TRUE(game.RunUntil([&] { return HeaderPanelWidget::Instance()->IsPresentingCurrencyChange(); }, 10));
    EXPECT_EQ(game.State()->Currency().GetBalance("Energy"), before + 1);
    // When the flight begins, the balance already holds the new energy but the header still shows
    // the old number. It changes when the energy arrives.
    EXPECT_TRUE(game.Sees(Format("{0}/", before)));
    game.See(Format("{0}/", before + 1));

    game.Run(1);
    ASSERT_GE(ticks.size(), 4u);
    const auto refill = std::ranges::find(ticks, "refill");
    ASSERT_NE(refill, ticks.end());
    // The countdown has to reach zero in the tick directly before the refill. Afterwards it starts
    // again just below five minutes.
    EXPECT_EQ(refill[-1], "00:00:00");
    EXPECT_TRUE(ticks.back().starts_with("00:04:5")) << ticks.back();
}

TEST(EnergyHeader, EnergyThatFallsDueWhileTheBarIsHiddenComesWithTheBar)
{
    GameStage game(Player::Rich);
    game.State()->ExecuteCommand(GameServer::CommandApi::EnergyCommands::Debug_RemoveEnergy{});
    const int64_t before = game.State()->Currency().GetBalance("Energy");
    HeaderPanelWidget::Hide();
    // One second more than a refill takes, so exactly one falls due while the bar is hidden. It
    // must fly in when the bar is shown again.
    game.Wait(TimeSpan::FromSeconds(301));
    HeaderPanelWidget::Show();
    EXPECT_TRUE(HeaderPanelWidget::Instance()->IsPresentingCurrencyChange());
    game.Run(3);
    EXPECT_EQ(game.State()->Currency().GetBalance("Energy"), before + 1);
    game.See(Format("{0}/", before + 1));

    game.Wait(TimeSpan::FromHours(1));
    game.Restart();
    // An hour brings twelve refills of five minutes each. With the one from before, that makes 13.
    EXPECT_EQ(game.State()->Currency().GetBalance("Energy"), before + 13);
    EXPECT_FALSE(HeaderPanelWidget::Instance()->IsPresentingCurrencyChange()) << "what came during an absence";
}

TEST(EnergyHeader, EnergyThatWasWonDuringTheCountdownDoesNotFlyInAgainWithTheRefill)
{
    GameStage game(Player::Rich);
    const auto energy = [&] { return game.State()->Currency().GetBalance("Energy"); };
    // Three are removed so that both the grant and the refill fit in below the limit.
    for (int i = 0; i < 3; ++i)
        game.State()->ExecuteCommand(GameServer::CommandApi::EnergyCommands::Debug_RemoveEnergy{});
    HeaderPanelWidget::ResetEnergy();
    game.Wait(TimeSpan::FromSeconds(296));
    game.State()->ExecuteCommand(
        GameServer::CommandApi::Debug_GrantCurrency{.currency = GameServer::CurrencyDict::Create("Energy", 1)});
    const int64_t won = energy();

    ASSERT_TRUE(game.RunUntil([&] { return HeaderPanelWidget::Instance()->IsPresentingCurrencyChange(); }, 10));
    EXPECT_EQ(energy(), won + 1);
    // The flight has to start from the balance after the grant. If the header still counted from
    // the reset, it would show one less and the won energy would fly in with the refill.
    EXPECT_TRUE(game.Sees(Format("{0}/", won)));
}

TEST(EnergyHeader, EnergyThatWasBoughtFliesInOnce)
{
    GameStage game(Player::Rich);
    const auto isFlying = [] { return HeaderPanelWidget::Instance()->IsPresentingCurrencyChange(); };
    RefillEnergyPopup::Show();
    game.Tap("#energyBuyButton");
    EXPECT_TRUE(isFlying());
    ASSERT_TRUE(game.RunUntil([&] { return !isFlying(); }));
    // The purchase has already been shown, so this call must find no difference left to present.
    HeaderPanelWidget::ResetEnergy();
    EXPECT_FALSE(isFlying());
}

TEST(EnergyHeader, AScreenBorrowsTheSlotForItsTokenAndGivesItBack)
{
    GameStage game(Player::Rich);
    const auto slot = Scenes::FindComponent<DynamicCurrencyHeaderWidget>();
    const auto name = [](const std::string& key) {
        EventManager::Raise(GameEvents::SetDynamicHeaderCurrencyEvent(key));
    };
    const auto offersMore = [&] { return slot->Owner()->FindChild("plusButton")->IsActiveSelf(); };

    name("EventToken");
    // The same name is given twice on purpose. One empty name must still return the slot to
    // energy, so requests are not counted.
    name("EventToken");
    EXPECT_EQ(slot->GetCurrencyType(), CurrencyType::EventToken);
    EXPECT_FALSE(offersMore());

    name("");
    EXPECT_EQ(slot->GetCurrencyType(), CurrencyType::Energy);
    EXPECT_TRUE(offersMore());

    name("PremiumToken");
    // The slot now shows tokens, and their balance must not be mistaken for a rise in energy.
    HeaderPanelWidget::ResetEnergy();
    EXPECT_FALSE(HeaderPanelWidget::Instance()->IsPresentingCurrencyChange()) << "tokens are no gain of energy";
    slot->PressAddCurrencyButton();
    game.Run(1);
    EXPECT_EQ(MenuManager::GetTopMenu()->Name(), "StoreScreen");
}

} // namespace
