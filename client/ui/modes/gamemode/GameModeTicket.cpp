/*
 * Sells a player an entry to a game mode at the price the rules set for it. The button and the
 * purchase look the price up separately but choose its currency in the same way, so they agree on
 * whether there is anything to sell. A purchase goes through a command, and its success is read
 * back from the game state.
 */
#include "client/ui/modes/gamemode/GameModeTicket.h"

#include "client/match/presentation/modes/GameModeData.h"
#include "client/rules/competition/GameModeFunctions.h"
#include "client/rules/core/commands/EventCommands.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/currency/CurrencyText.h"
#include "client/ui/store/CurrencyConversionDynamicOfferPopupScreen.h"
#include "client/ui/store/PremiumCurrencyOfferPopupScreen.h"

using namespace GameServer;

namespace {

CurrencyDict CostOf(const GameModeData& mode)
{
    return gamestate()->GameModes().GetTicketCost(mode.gameModeTuningKey);
}

// Premium is looked at first, so a ticket of 5 premium and 500 regular counts as premium. A ticket
// with nothing above 0 gives no currency, which means that no entry is for sale.
std::optional<CurrencyType> CurrencyOf(const CurrencyDict& ticket)
{
    for (const CurrencyType currency : {CurrencyType::Premium, CurrencyType::Regular})
        if (ticket.ValueOr(currency, 0) > 0)
            return currency;
    return std::nullopt;
}

} // namespace

void GameModeTicket::ShowPrice(const GameModeData& mode, CurrencyButton& button, std::string_view locKey)
{
    Analytics::RecordUIView("PennantRaceVIAPButtons");
    const CurrencyDict ticket = CostOf(mode);
    const std::optional<CurrencyType> currency = CurrencyOf(ticket);
    button.Owner()->SetActive(currency.has_value());
    if (currency)
        button.SetPrice(*currency, ticket.ValueOr(*currency, 0), gamestate()->Currency().CanAfford(ticket), false,
                        locKey);
}

bool GameModeTicket::Buy(const GameModeData& mode, const Callback<>& onCoinsBought)
{
    const CurrencyDict ticket = CostOf(mode);
    const std::optional<CurrencyType> currency = CurrencyOf(ticket);
    if (!currency)
        return false;
    if (!gamestate()->Currency().CanAfford(ticket)) {
        // Only the conversion offer is handed the callback. Either way the answer is false, so the
        // purchase has to be started again afterwards.
        if (currency == CurrencyType::Premium)
            PremiumCurrencyOfferPopupScreen::Show(ticket);
        else
            CurrencyConversionDynamicOfferPopupScreen::Show(ticket, onCoinsBought);
        return false;
    }

    gamestate()->ExecuteCommand(CommandApi::PremiumPurchaseTicket{.gameModeKey = mode.gameModeTuningKey});
    // The command is judged by whether an entry is there now, and analytics hears of the purchase
    // only after that.
    if (!gamestate()->GameModes().HasFreeEntryAvailable(mode.gameModeId, mode.gameModeTuningKey)) {
        ShowRefusal();
        return false;
    }
    Analytics::premiumPurchaseGameModeTicket(mode.gameModeTuningKey, ticket);
    return true;
}

void GameModeTicket::ShowRefusal()
{
    GenericPopupScreen::Show("GENERIC_INFO", "GAME_MODE_ENTRY_REFUSED", false, false);
}
