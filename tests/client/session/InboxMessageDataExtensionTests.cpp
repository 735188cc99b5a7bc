/*
 * Checks how inbox messages get their title and detail and how placeholders in a text are filled.
 * The first test needs the shipped translations; the others replace the table with a single key,
 * so that each result can be traced to it. Values sent with a message count as plain text unless
 * they are themselves a key of the table.
 */
#include "client/session/InboxMessageDataExtension.h"
#include "engine/localisation/Translations.h"
#include "engine/text/Markup.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace {

using namespace testing;
using namespace InboxMessageDataExtension;

TEST(InboxTexts, TheCategoryChoosesTitleAndDetail)
{
    const struct {
        const char* category;
        const char* brief;
        const char* detail;
        // Title and detail can each log one error, so 2 means that neither knew the category. An
        // unknown category falls back to the keys in the message: "claninvite" still gets both
        // texts, while "77" gets the keys as they stand.
        size_t errors;
    } cases[] = {
        {"ClanJoinReq", "Join Request", "Owls would like you to join.", 0},
        {"ClanInvite", "Club Invitation", "Owls would like you to join.", 0},
        {"2", "Request Declined", "Owls would like you to join.", 0},
        {"FirstClanJoin", "Weekly League", "Owls would like you to join.", 0},
        {"", "Weekly League", "Owls would like you to join.", 0},
        {"claninvite", "Weekly League", "Owls would like you to join.", 2},
        {"ClanDonation", "INBOX_WEEKLY_LEAGUE_TITLE", "Owls would like you to join.", 1},
        {"77", "INBOX_WEEKLY_LEAGUE_TITLE", "INBOX_CLUB_INVITE_BODY", 2},
    };
    Stage stage(Stage::Content::Shipped);
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.category);
        GameServer::InboxMessageData message;
        message.Payload = {
            expected.category, {{"ClanName", "Owls"}}, "INBOX_WEEKLY_LEAGUE_TITLE", "INBOX_CLUB_INVITE_BODY"};
        EXPECT_EQ(GetShortBrief(message), expected.brief);
        EXPECT_EQ(GetDetail(message), expected.detail);
        // Taking the errors also empties the list, so each case counts only its own.
        EXPECT_THAT(stage.TakeErrors(),
                    AllOf(SizeIs(expected.errors), Each(StartsWith("[Inbox Message] Unhandled MessageType:"))));
    }
}

TEST(InboxTexts, PlaceholdersAreFilledOnceAndBracesDropped)
{
    Stage stage;
    Translations::ReplaceTable("Key,English [en]\n$RANK,Coach\n");
    // "$RANK" is a key of the table and becomes Coach; "$ Makers" only begins like one and stays
    // as it is.
    const vtDictionary<std::string, std::string> parameters{{"who", "{rank}"}, {"rank", "$RANK"}, {"club", "$ Makers"}};

    // The value of who is itself "{rank}". It comes out unchanged because a filled-in value is not
    // searched for placeholders again.
    EXPECT_EQ(FillLOC("{who} is {rank} of {club}!", parameters), "{rank} is Coach of $ Makers!");
    EXPECT_EQ(FillLOC("a {b", parameters), "a b");
    // An unknown placeholder leaves its bare name in the text and logs an error with the known
    // keys.
    EXPECT_EQ(FillLOC("{when}, {rank}", parameters), "when, Coach");
    EXPECT_THAT(stage.TakeErrors(),
                ElementsAre("[LOC String Replacement] Unknown Key: when. Known keys: who, rank, club"));
}

TEST(InboxTexts, OnlyTheGamesOwnTextsAreMarkup)
{
    Stage stage;
    Translations::ReplaceTable("Key,English [en]\n$RANK,<color=red>Coach</color>\n");
    // Removing the markup takes away the size and colour tags of the game's texts. The tags in who
    // and club survive it, which shows that they were put in as text and not as markup.
    EXPECT_EQ(WithoutMarkup(FillLOC("<size=150%>{who}</size>, {rank} of {club}",
                                    {{"who", "<size=900>Al"}, {"rank", "$RANK"}, {"club", "$<br>"}})),
              "<size=900>Al, Coach of $<br>");
}

} // namespace
