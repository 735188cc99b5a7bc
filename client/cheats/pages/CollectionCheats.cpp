/*
 * Lists the cheat entries for currencies, for cards with equipment, and for cosmetics. Each page
 * class builds its list in Entries(), taking an entry from Shared where the debug screen has a
 * button of the same name and spelling out the action otherwise. Typed entries write into a field
 * of the page and then act on the value. They hold a reference to that field, so the page object
 * has to outlive its entries.
 */
#include "client/backend_kit/Plugin.h"
#include "client/cheats/pages/CheatBase.h"
#include "client/rules/core/commands/DebugCommands.h"

using namespace GameServer;
using namespace GameServer::CommandApi;

namespace Vantor::ScorcherCheats {

namespace {

// Makes the action for a typed amount. The currency and sign are captured by value, since the
// callback runs long after this returns. With sign -1, typing 250 grants -250; the product is
// computed in 64 bits because sign is.
Callback<const int&> Adds(std::string currency, int64_t sign = 1)
{
    return [=](int amount) { GrantCurrency(currency, sign * amount); };
}

// Covers helmets and gloves but no jerseys, and passes 1 where the entries for a single type pass
// 0.
void GrantAllButOne()
{
    GrantMaxEquipmentOfType(EquipmentType::Helmet, 1);
    GrantMaxEquipmentOfType(EquipmentType::Glove, 1);
}

} // namespace

// The one page here with state: a field for each typed entry.
class CurrencyCheats : public CheatBase {
    std::vector<CheatEntry> Entries() override;

    // Each typed entry has its own field, so typing an amount for one currency leaves the numbers
    // shown for the others alone. AddEnergy and RemoveEnergy are kept apart for the same reason.
    // The fields hold the last amount typed, not a balance.
    int m_addEnergy = 0;
    int m_removeEnergy = 0;
    int m_addCoins = 0;
    int m_addGems = 0;
    int m_addTeamXp = 0;
    int m_addEventToken = 0;
    int m_addPremiumToken = 0;
    int m_addGenericToken = 0;

    BOOST_DESCRIBE_CLASS(CurrencyCheats, (CheatBase), (), (), ())
};

// Has no typed entries, so it keeps no fields.
class CardCheats : public CheatBase {
    std::vector<CheatEntry> Entries() override;

    BOOST_DESCRIBE_CLASS(CardCheats, (CheatBase), (), (), ())
};

// Stateless like CardCheats, as its entries are plain buttons.
class CosmeticCheats : public CheatBase {
    std::vector<CheatEntry> Entries() override;

    BOOST_DESCRIBE_CLASS(CosmeticCheats, (CheatBase), (), (), ())
};

// The pages are named by their assets rather than by code, so renaming a class here means changing
// its asset too.
REGISTER_CLASS(CurrencyCheats);
REGISTER_CLASS(CardCheats);
REGISTER_CLASS(CosmeticCheats);

// Coins go by the currency key "Regular" and gems by "Premium", so a new entry must use those keys
// and not the words on the button. RemoveEnergy expects a positive number, because Adds already
// turns it negative. The typed fields add to what the player has: entering 100 in AddCoins twice
// grants 200 in all.
std::vector<CheatEntry> CurrencyCheats::Entries()
{
    // The colours group related entries. Some are shared across kinds, as trophies take the colour
    // of gems, so changing one here recolours more than its name tells.
    const CommonAttributes energy{.Color = "#d9d900"}, coins{.Color = "#d9d933"}, gems{.Color = "#bf33bf"};
    const CommonAttributes team{.Color = "#66ccff"}, grey{.Color = "#bfbfbf"}, tokens{.Color = "#0000ff"};
    return {
        Shared("Add1Energy", energy),
        {"Add10Energy", Grants("Energy", 10), energy},
        {"AddEnergy", Typed(m_addEnergy, Adds("Energy")), energy},
        {"RemoveEnergy", Typed(m_removeEnergy, Adds("Energy", -1)), energy},
        Shared("Add10KCoins", coins),
        Shared("Add100KCoins", coins),
        Shared("Add1MCoins", coins),
        {"AddCoins", Typed(m_addCoins, Adds("Regular")), coins},
        {"Subtract10KCoins", Grants("Regular", -10'000), coins},
        {"Add500Gems", Grants("Premium", 500), gems},
        {"AddGems", Typed(m_addGems, Adds("Premium")), gems},
        {"Subtract500Gems", Grants("Premium", -500), gems},
        Shared("Add50TeamXp", team),
        Shared("Add1000TeamXp", team),
        {"AddTeamXp", Typed(m_addTeamXp, &GrantTeamXP), team},
        {"AddEventToken", Typed(m_addEventToken, Adds("EventToken")), {.Color = "#ff7777"}},
        {"AddPremiumToken", Typed(m_addPremiumToken, Adds("PremiumToken")), {.Color = "#ffff77"}},
        {"AddGenericToken", Typed(m_addGenericToken, Adds("GenericToken")), {.Color = "#7777ff"}},
        Shared("AddTrophies10", gems),
        Shared("AddTrophies100", gems),
        Shared("AddTrophies1000", gems),
        Shared("AddSeasonPassTickets10", grey),
        Shared("AddSeasonPassTickets100", grey),
        Shared("AddSeasonPassTicketsNext", grey),
        Shared("AddSeasonPassTicketsAll", grey),
        Shared("AddRookieExchange10", gems),
        Shared("AddRookieExchange50", gems),
        Shared("AddProExchange10", gems),
        Shared("AddAllstarExchange10", gems),
        {"AddRookieEquipmentExchange10", Grants("RookieEquipmentExchange", 10), grey},
        {"AddRookieEquipmentExchange50", Grants("RookieEquipmentExchange", 50), grey},
        {"AddProEquipmentExchange10", Grants("ProEquipmentExchange", 10), grey},
        {"AddAllstarEquipmentExchange10", Grants("AllstarEquipmentExchange", 10), grey},
        Shared("AddRookieToken10", tokens),
        Shared("AddProToken10", tokens),
        Shared("AddAllstarToken10", tokens),
        Shared("AddLegendaryToken10", tokens),
        Shared("GrantMaxSalaryCap", team),
        Shared("Grant10SalaryCap", team),
    };
}

// The entries reach the game by three routes: Shared buttons, commands wrapped by Executes, and
// for UpgradeAllCards a plugin function called by its name as a string, which the compiler can't
// check.
std::vector<CheatEntry> CardCheats::Entries()
{
    // Entries without attributes keep the default look, which sets the card entries apart from the
    // equipment below them.
    const CommonAttributes gear{.Color = "#a83293"}, ofOneType{.Color = "#66d2d4"};
    return {
        Shared("GrantAllCards"),
        Shared("GrantAllCardsOneHundredTimes"),
        Shared("GrantMaxCards"),
        Shared("GrantMaxRookieCards"),
        Shared("GrantMaxProCards"),
        Shared("GrantMaxAllStarCards"),
        {"UpgradeAllCards", [] { Plugin::CallQSDKFunction("Command_DEBUG_UpgradeAllCards"); }},
        {"SetDefaultCards", Executes(Debug_SetDefaultCards{})},
        Shared("GrantAllEquipment", gear),
        Shared("GrantAllEquipmentOneHundredTimes", gear),
        Shared("GrantMaxEquipment", gear),
        Shared("GrantMaxRookieEquipment", gear),
        Shared("Grant199Equipment", gear),
        {"GrantAllButOne", GrantAllButOne, gear},
        {"ClearEquipment", Executes(Debug_ClearEquipmentData{}), gear},
        {"GrantAllHelmets", [] { GrantMaxEquipmentOfType(EquipmentType::Helmet, 0); }, ofOneType},
        {"GrantAllGloves", [] { GrantMaxEquipmentOfType(EquipmentType::Glove, 0); }, ofOneType},
        {"GrantAllJerseys", [] { GrantMaxEquipmentOfType(EquipmentType::Jersey, 0); }, ofOneType},
    };
}

// Everything here is Shared, so the names must match the debug screen's buttons exactly: ActionOf
// finds the action by that name.
std::vector<CheatEntry> CosmeticCheats::Entries()
{
    const CommonAttributes yellow{.Color = "#ffff00"};
    return {
        Shared("GrantAllEmotes", yellow),
        Shared("GrantAllPortraitFrames", yellow),
        Shared("GrantAllHomeRunEffects", yellow),
        Shared("GrantAllBallTrailEffects", yellow),
    };
}

} // namespace Vantor::ScorcherCheats
