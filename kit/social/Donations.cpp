#include "kit/social/Donations.h"

#include "kit/collection/Upgrades.h"
#include "kit/core/Rule.h"
#include "kit/shared/PostQueue.h"
#include "kit/shared/Wallet.h"
#include "kit/social/ClubTalk.h"
#include "kit/social/Clubs.h"
#include "kit/social/Inbox.h"

#include <algorithm>

namespace kit {
namespace {

constexpr Collection kCards = Collection::Cards;

Node Rules(const Game& game)
{
    return ClubRules(game)["Donations"];
}

// Not kept with the club, or a change of clubs would end the wait for free.
auto OwnRequest(auto& game)
{
    return game.Kit("Donations")["Own"];
}

// Nor is this, or leaving and joining would bring new requests to fill, and their pay, again and again.
Edit NextRenewal(Game& game)
{
    return game.Kit("Donations")["NextRequests"];
}

// By team id.
Edit MatesRequests(Game& game)
{
    return OwnClub(game)["Requests"];
}

// {"Cards", "Cooldown", "RewardPerCard"}. Missing for a rarity that cannot be asked for.
Node TermsForRarity(const Game& game, int64_t rarity)
{
    for (const Node& terms : Rules(game)["ByRarity"].Children())
        if (terms["Rarity"].Int() == rarity)
            return terms;
    return Node("no terms", nullptr);
}

Node TermsFor(const Game& game, Text card)
{
    return TermsForRarity(game, Definitions(game, kCards)[card]["Rarity"].Int(-1));
}

bool IsOwnedAndDonatable(const Game& game, Text card)
{
    return Owned(game, kCards).Has(card) && TermsFor(game, card).Exists();
}

int64_t EndOf(const Game& game, const Node& request)
{
    return request["StartTime"].Int() + TermsFor(game, request["CardId"].Text())["Cooldown"].Int(0);
}

// An update may have dropped the card.
bool IsRunning(const Game& game, const Node& request, int64_t time)
{
    return request.Exists() && TermsFor(game, request["CardId"].Text()).Exists() && time < EndOf(game, request);
}

json::value NewRequest(const Game& game, Text card)
{
    return {{"StartTime", game.Now()},
            {"Request", TermsFor(game, card)["Cards"]},
            {"RequestFilled", 0},
            {"MinimumDonation", Rules(game)["MinimumDonation"]},
            {"MaxDonationPercent", Rules(game)["MaxDonationPercent"]},
            {"CardId", card},
            {"Donations", json::object()}};
}

// 0 once the request is filled.
int64_t NextGift(const Node& request)
{
    const int64_t asked = request["Request"].Int();
    const int64_t usual = std::max(asked * request["MaxDonationPercent"].Int() / 100, request["MinimumDonation"].Int());
    return std::min(usual, asked - request["RequestFilled"].Int());
}

int64_t Give(const Edit& request, Text donor)
{
    const int64_t copies = NextGift(request);
    request["RequestFilled"].Add(copies);
    request["Donations"][donor]["Donation"].Set(copies);
    return copies;
}

// All that has come since the last time makes one message.
void ReceiveGifts(Game& game)
{
    const Edit request = OwnRequest(game);
    if (!request.Exists())
        return;
    const int64_t waited = std::min(game.Now(), EndOf(game, request)) - request["StartTime"].Int();
    const int64_t due = waited / Rules(game)["MemberDonationInterval"].Int();
    Ids donors = ClubMates(game);
    std::erase_if(donors, [&](const std::string& mate) { return request["Donations"].Has(mate); });

    Rewards gifts;
    while (request["Donations"].Size() < due && NextGift(request) > 0 && !donors.empty())
        gifts.cards.Add(request["CardId"].Text(), Give(request, game.Pool("Donations").Take(donors)));
    if (!gifts.cards.IsEmpty())
        AddMessage(game, {"ClanDonation", {{"Rewards", json::object{{"cards", gifts.cards}}}}, "INBOX_DONATION"});
}

// They ask for cards that the player has, or there would seldom be anything to give.
void RenewMatesRequests(Game& game)
{
    Ids mates = ClubMates(game);
    if (mates.empty() || game.Now() < NextRenewal(game).Int(0))
        return;
    Ids cards = Owned(game, kCards).Keys();
    std::erase_if(cards, [&](const std::string& card) { return !TermsFor(game, card).Exists(); });

    Random random = game.Pool("Donations");
    LetMateSpeak(game, random.Pick(mates), random);
    json::object requests;
    while (std::ssize(requests) < Rules(game)["MemberRequests"].Int() && !mates.empty() && !cards.empty()) {
        const std::string mate = random.Take(mates);
        requests[mate] = NewRequest(game, random.Take(cards));
    }
    MatesRequests(game).Set(requests);
    NextRenewal(game).Set(game.Now() + Rules(game)["MemberRequestInterval"].Int());
}

json::object DescribeRequests(Game& game)
{
    OpenClubs(game);
    json::object requests;
    for (const std::string& member : OwnClub(game)["Members"].Keys()) {
        const Node request = member == game.TeamId() ? OwnRequest(game) : MatesRequests(game)[member];
        if (IsRunning(game, request, game.Now()))
            requests[member] = request.Json();
    }
    return {{"Requests", requests}, {"DataReceived", true}};
}

void AskForCard(Game& game, Text card)
{
    OpenClubs(game);
    Require(OwnClub(game).Exists(), "NotAMember");
    Require(IsOwnedAndDonatable(game, card), "InvalidCard");
    Require(!IsAtTopLevel(game, kCards, card), "AlreadyFilled");
    Require(!IsRunning(game, OwnRequest(game), game.Now()), "Cooldown");
    OwnRequest(game).Set(NewRequest(game, card));
}

// The error code, or "" if the player can give.
Text ObstacleToGift(Game& game, Text card, Text mate)
{
    const Node request = MatesRequests(game)[mate];
    if (!OwnClub(game)["Members"].Has(mate) || !IsRunning(game, request, game.Now()) ||
        request["CardId"].Text() != card)
        return "NoRequest";
    if (NextGift(request) == 0 || request["Donations"].Has(game.TeamId()))
        return "AlreadyFilled";
    return ItemCopies(game, kCards, card) < NextGift(request) ? "NotEnoughCards" : "";
}

// The client learns of a refusal from the post that follows.
void Donate(Game& game, Text card, Text mate)
{
    if (const Text obstacle = ObstacleToGift(game, card, mate); !obstacle.empty())
        return Enqueue(game, {.error = std::string(obstacle)});
    const int64_t copies = Give(MatesRequests(game)[mate], game.TeamId());
    Owned(game, kCards)[card]["Duplicates"].Add(-copies);
    // Without the XP, because the client counts up a reward in its header only when that is one currency.
    Bag thanks = Bag(TermsFor(game, card)["RewardPerCard"]) * copies;
    EarnTeamXp(game, thanks.Take("XP"));
    Enqueue(game, {.currency = thanks});
}

// Falls with the time that is left, rounded up.
Bag SkipPrice(const Game& game, int64_t start, Text card)
{
    const int64_t cooldown = TermsFor(game, card)["Cooldown"].Int(0);
    const int64_t left = std::clamp(start, game.Now() - cooldown, game.Now()) - game.Now() + cooldown;
    Bag price;
    if (left > 0)
        for (const auto& [currency, amount] : Bag(Rules(game)["SkipCost"]))
            price.Add(currency, (amount * left + cooldown - 1) / cooldown);
    return price;
}

void SkipWait(Game& game)
{
    const Edit request = OwnRequest(game);
    if (!request.Exists())
        return Enqueue(game, {.error = "NoRequest"});
    const Bag price = SkipPrice(game, request["StartTime"].Int(), request["CardId"].Text());
    if (!CanAfford(game, price))
        return Enqueue(game, {.error = "NotEnoughCurrency"});
    ReceiveGifts(game);
    Pay(game, price);
    request.Erase();
}

json::array RequestableRarities(const Game& game)
{
    json::array pairs;
    for (const Node& terms : Rules(game)["ByRarity"].Children())
        pairs.push_back(json::array{terms["Rarity"].Int(), terms["Cards"].Int()});
    return pairs;
}

// The screen offers all of these, without a look at their rarity.
Ids RequestableCards(const Game& game)
{
    Ids cards = game.Tuning("cards")["CardsInOrder"].Texts();
    std::erase_if(cards,
                  [&](Text card) { return !IsOwnedAndDonatable(game, card) || IsAtTopLevel(game, kCards, card); });
    return cards;
}

// The client's own note of its request, from which it plans a reminder.
void NoteRequest(Game& game, Text card, int64_t copies, double end)
{
    game.Kit("Cards")["CurrentDonationRequest"].Set({{"card_id", card}, {"copies", copies}, {"expire_time", end}});
}

const Module<"cards_manager"> kCardsManager{{"get_donation_requestable_cards", RequestableCards}};

const Module<"clan_manager"> kManager{
    {"get_available_donation_rarities", RequestableRarities},
    {"get_cooldown_for_rarity",
     [](const Game& game, int64_t rarity) { return TermsForRarity(game, rarity)["Cooldown"].Number(0); }},
    {"get_donation_cooldown_skip_cost", [](const Game& game) { return Bag(Rules(game)["SkipCost"]); }},
    {"get_donation_reward_for_timeout", SkipPrice},
    {"can_request_clan_donation_cooldown_again",
     [](const Game& game, int64_t now) { return IsRunning(game, OwnRequest(game), now); }},
};

const Commands kCommands{
    {"ClubDonateCard", Donate},
    {"SkipClanDonationTimeout", SkipWait},
    {"SetCurrentCardDonationRequest", NoteRequest},
    {"ResetCurrentCardDonationRequest", [](Game& game) { game.Kit("Cards")["CurrentDonationRequest"].Erase(); }},
};

const Requests kRequests{{"ClanDonationRequest", AskForCard}};
const PolledDocuments kDocuments{{"GetClanDonationsState", DescribeRequests}};

} // namespace

void AdvanceDonations(Game& game)
{
    ReceiveGifts(game);
    RenewMatesRequests(game);
}

} // namespace kit
