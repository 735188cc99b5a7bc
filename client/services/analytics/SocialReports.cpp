/*
 * Reports what players do in clubs, along with the Facebook login and app requests. Most methods
 * are generated by two macros and pass a club's id, and sometimes a player's id, to Record. A few
 * also fire an Adjust event, after their record. Only the donation of cards asks the rules for its
 * numbers, and so it alone has a Guard here.
 */
#include "client/rules/economy/CardFunctions.h"
#include "client/services/analytics/AdjustEvents.h"
#include "client/services/analytics/Reports.h"
#include "engine/base/Rounding.h"

using namespace Reports;

// Most reports of clubs are no more than a record with the report's own name.
#define CLUB_REPORT(Name)                                                                                              \
    void Analytics::Name(Text instance)                                                                                \
    {                                                                                                                  \
        Record(#Name, instance);                                                                                       \
    }
// Here the club is the record's instance and the player a parameter.
#define MEMBER_REPORT(Name)                                                                                            \
    void Analytics::Name(Text clubId, Text playerId)                                                                   \
    {                                                                                                                  \
        Record(#Name, clubId, {{"playerId", playerId}});                                                               \
    }

// The macro turns the method's name into the record's name, so renaming one of these methods also
// renames the record that is sent.
CLUB_REPORT(ClanEdit)
CLUB_REPORT(ClanDisband)
CLUB_REPORT(ClanAdvanceSearch)
CLUB_REPORT(ClanJoinRequest)
CLUB_REPORT(ClanInviteAccept)
CLUB_REPORT(ClanInviteDecline)
CLUB_REPORT(ClanLeave)
CLUB_REPORT(ClanChatConnected)
CLUB_REPORT(ClanChatMessageSentForFirstTime)
CLUB_REPORT(ClanLeaguePromoted)
CLUB_REPORT(ClanLeagueDemoted)

MEMBER_REPORT(ClanJoinRequestDecline)
MEMBER_REPORT(ClanInvite)
MEMBER_REPORT(ClanPromoteToManager)
MEMBER_REPORT(ClanPromoteToCoach)
MEMBER_REPORT(ClanDemoteToCoach)
MEMBER_REPORT(ClanDemoteToPlayer)
MEMBER_REPORT(ClanKick)
MEMBER_REPORT(ClanBan)
MEMBER_REPORT(ClanUnban)
MEMBER_REPORT(ClanRelinquish)

void Analytics::ClanCreate(Text clubId, Text country)
{
    Record("ClanCreate", clubId, {{"country", country}});
}

void Analytics::ClanJoin(Text clubId)
{
    Record("ClanJoin", clubId);
    FireAdjustEvent(AdjustEvents::JoinClub);
}

// An accepted request counts as a join for Adjust, with the same event that ClanJoin fires. The
// record keeps its own name, so the two ways in can still be told apart there.
void Analytics::ClanJoinRequestAccept(Text clubId, Text playerId)
{
    Record("ClanJoinRequestAccept", clubId, {{"playerId", playerId}});
    FireAdjustEvent(AdjustEvents::JoinClub);
}

void Analytics::ClanErrorOccured(Text error, Text clubId, Text playerId)
{
    Entry record("ClanError", error);
    // Errors can occur outside a club or before the player is known, so an empty id is left out
    // instead of being sent as an empty parameter.
    if (!clubId.empty())
        record.AddParameter("clanId", clubId);
    if (!playerId.empty())
        record.AddParameter("playerId", playerId);
    record.Record();
}

void Analytics::ClanViewInbox(int unread, int read)
{
    Record("ViewInbox", "None", {{"num_unread_messages", unread}, {"num_read_messages", read}});
}

// Records how many cards were asked for, under the name ClubCardRequest. Cards that were given are
// reported by ClubCardDonate.
void Analytics::ClanCardDonate(Text cardId, int cardsRequested)
{
    Record("ClubCardRequest", cardId, {{"num_cards_requested", cardsRequested}});
}

void Analytics::ClubCardRequestCooldownSkip(Text, double remainingMinutes, const Currency& cost)
{
    // Whole minutes are sent, cut off toward zero: 12.9 becomes 12.
    const int minutes = RoundTowardZero(remainingMinutes);
    RecordCost({"ClubCardRequestCooldownSkip", "None", {{"cooldown_remaining_minutes", minutes}}}, cost);
}

// One reading of the duplicate count serves as both the parameter and the balance of the
// transaction, so the two cannot differ. The count is expected to be without the given cards
// already: a gift of 4 that leaves 6 is written as -4 with a balance of 6.
void Analytics::ClubCardDonate(Text cardId, int cardsGiven)
{
    Guard([&] {
        const GameServer::CardFunctions cards = Gamestate().Cards();
        const int balance = cards.GetCardDuplicateCount(cardId);
        Entry("ClubCardDonate", cardId, {{"card_balance", balance}})
            .AddParameter("balance_for_next_upgrade", cards.GetCardLevelUpgradeRequirements(cardId).Duplicates)
            .AddTransaction("card", cardId, -cardsGiven, balance)
            .Record();
    });
}

void Analytics::FacebookConnect(Text)
{
    Record("Facebook", "Connect");
    FireAdjustEvent(AdjustEvents::LoggedInWithFacebook);
}

// The instance id is all that is sent; the other arguments are ignored.
void Analytics::AppRequest(Text instanceId, Text, Text, Text, Text)
{
    Record("AppRequest", instanceId);
}
