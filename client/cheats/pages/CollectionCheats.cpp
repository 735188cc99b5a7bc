#include "client/backend_kit/Plugin.h"
#include "client/cheats/pages/CheatBase.h"
#include "client/rules/core/commands/CosmeticsCommands.h"
#include "client/rules/core/commands/DebugCommands.h"
#include "client/rules/core/commands/EmotesCommands.h"
#include "client/rules/core/commands/UserCommands.h"

using namespace GameServer;
using namespace GameServer::CommandApi;

namespace Vantor::ScorcherCheats {

namespace {

Callback<const int&> Adds(std::string currency, int64_t sign = 1)
{
    return [=](int amount) { GrantCurrency(currency, sign * amount); };
}

void GrantAllButOne()
{
    GrantMaxEquipmentOfType(EquipmentType::Helmet, 1);
    GrantMaxEquipmentOfType(EquipmentType::Glove, 1);
}

} // namespace

class CurrencyCheats : public CheatBase {
    std::vector<CheatEntry> Entries() override;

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

class CardCheats : public CheatBase {
    std::vector<CheatEntry> Entries() override;

    BOOST_DESCRIBE_CLASS(CardCheats, (CheatBase), (), (), ())
};

class CosmeticCheats : public CheatBase {
    std::vector<CheatEntry> Entries() override;

    BOOST_DESCRIBE_CLASS(CosmeticCheats, (CheatBase), (), (), ())
};

REGISTER_CLASS(CurrencyCheats);
REGISTER_CLASS(CardCheats);
REGISTER_CLASS(CosmeticCheats);

std::vector<CheatEntry> CurrencyCheats::Entries()
{
    const CommonAttributes energy{.Color = "#d9d900"}, coins{.Color = "#d9d933"}, gems{.Color = "#bf33bf"};
    const CommonAttributes team{.Color = "#66ccff"}, grey{.Color = "#bfbfbf"}, tokens{.Color = "#0000ff"};
    return {
        {"Add1Energy", Grants("Energy", 1), energy},
        {"Add10Energy", Grants("Energy", 10), energy},
        {"AddEnergy", Typed(m_addEnergy, Adds("Energy")), energy},
        {"RemoveEnergy", Typed(m_removeEnergy, Adds("Energy", -1)), energy},
        {"Add10KCoins", Grants("Regular", 10'000), coins},
        {"Add100KCoins", Grants("Regular", 100'000), coins},
        {"Add1MCoins", Grants("Regular", 1'000'000), coins},
        {"AddCoins", Typed(m_addCoins, Adds("Regular")), coins},
        {"Subtract10KCoins", Grants("Regular", -10'000), coins},
        {"Add500Gems", Grants("Premium", 500), gems},
        {"AddGems", Typed(m_addGems, Adds("Premium")), gems},
        {"Subtract500Gems", Grants("Premium", -500), gems},
        {"Add50TeamXp", [] { GrantTeamXP(50); }, team},
        {"Add1000TeamXp", [] { GrantTeamXP(1000); }, team},
        {"AddTeamXp", Typed(m_addTeamXp, &GrantTeamXP), team},
        {"AddEventToken", Typed(m_addEventToken, Adds("EventToken")), {.Color = "#ff7777"}},
        {"AddPremiumToken", Typed(m_addPremiumToken, Adds("PremiumToken")), {.Color = "#ffff77"}},
        {"AddGenericToken", Typed(m_addGenericToken, Adds("GenericToken")), {.Color = "#7777ff"}},
        {"AddTrophies10", Grants("Trophy", 10), gems},
        {"AddTrophies100", Grants("Trophy", 100), gems},
        {"AddTrophies1000", Grants("Trophy", 1000), gems},
        {"AddSeasonPassTickets10", Grants("SeasonTicket", 10), grey},
        {"AddSeasonPassTickets100", Grants("SeasonTicket", 100), grey},
        {"AddSeasonPassTicketsNext", AddSeasonPassTicketsNext, grey},
        {"AddSeasonPassTicketsAll", AddSeasonPassTicketsAll, grey},
        {"AddRookieExchange10", Grants("RookieExchange", 10), gems},
        {"AddRookieExchange50", Grants("RookieExchange", 50), gems},
        {"AddProExchange10", Grants("ProExchange", 10), gems},
        {"AddAllstarExchange10", Grants("AllstarExchange", 10), gems},
        {"AddRookieEquipmentExchange10", Grants("RookieEquipmentExchange", 10), grey},
        {"AddRookieEquipmentExchange50", Grants("RookieEquipmentExchange", 50), grey},
        {"AddProEquipmentExchange10", Grants("ProEquipmentExchange", 10), grey},
        {"AddAllstarEquipmentExchange10", Grants("AllstarEquipmentExchange", 10), grey},
        {"AddRookieToken10", Grants("RookieToken", 10), tokens},
        {"AddProToken10", Grants("ProToken", 10), tokens},
        {"AddAllstarToken10", Grants("AllstarToken", 10), tokens},
        {"AddLegendaryToken10", Grants("LegendaryToken", 10), tokens},
        {"GrantMaxSalaryCap", Executes(DEBUG_GrantMaxPermanentSalaryCap{}), team},
        {"Grant10SalaryCap", Executes(DEBUG_GrantPermanentSalaryCap{.amount = 10}), team},
    };
}

std::vector<CheatEntry> CardCheats::Entries()
{
    const CommonAttributes gear{.Color = "#a83293"}, ofOneType{.Color = "#66d2d4"};
    return {
        {"GrantAllCards", Executes(Debug_GrantAllCards{.count = 1})},
        {"GrantAllCardsOneHundredTimes", Executes(Debug_GrantAllCards{.count = 100})},
        {"GrantMaxCards", Executes(Debug_GrantAllCards{.count = kMaxCardCopies})},
        {"GrantMaxRookieCards", [] { GrantAllCardsOfRarity(CardRarities::ROOKIE); }},
        {"GrantMaxProCards", [] { GrantAllCardsOfRarity(CardRarities::PRO); }},
        {"GrantMaxAllStarCards", [] { GrantAllCardsOfRarity(CardRarities::ALLSTAR); }},
        {"UpgradeAllCards", [] { Plugin::CallQSDKFunction("Command_DEBUG_UpgradeAllCards"); }},
        {"SetDefaultCards", Executes(Debug_SetDefaultCards{})},
        {"GrantAllEquipment", Executes(Debug_GrantAllEquipment{}), gear},
        {"GrantAllEquipmentOneHundredTimes", Executes(Debug_GrantAllEquipment{.count = 100}), gear},
        {"GrantMaxEquipment", Executes(Debug_GrantMaxEquipment{}), gear},
        {"GrantMaxRookieEquipment", Executes(Debug_GrantMaxEquipmentOfRarity{.rarity = EquipmentRarities::ROOKIE}),
         gear},
        {"Grant199Equipment", Grant199Equipment, gear},
        {"GrantAllButOne", GrantAllButOne, gear},
        {"ClearEquipment", Executes(Debug_ClearEquipmentData{}), gear},
        {"GrantAllHelmets", [] { GrantMaxEquipmentOfType(EquipmentType::Helmet, 0); }, ofOneType},
        {"GrantAllGloves", [] { GrantMaxEquipmentOfType(EquipmentType::Glove, 0); }, ofOneType},
        {"GrantAllJerseys", [] { GrantMaxEquipmentOfType(EquipmentType::Jersey, 0); }, ofOneType},
    };
}

std::vector<CheatEntry> CosmeticCheats::Entries()
{
    const CommonAttributes yellow{.Color = "#ffff00"};
    return {
        {"GrantAllEmotes", Executes(EmotesCommands::DEBUG_GrantAllEmotes{}), yellow},
        {"GrantAllPortraitFrames", Executes(UserCommands::DEBUG_GrantAllPortraitFrames{}), yellow},
        {"GrantAllHomeRunEffects", Executes(CosmeticsCommands::DEBUG_GrantAllHomeRuns{}), yellow},
        {"GrantAllBallTrailEffects", Executes(CosmeticsCommands::DEBUG_GrantAllBallTrails{}), yellow},
    };
}

} // namespace Vantor::ScorcherCheats
