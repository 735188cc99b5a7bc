#include "client/match/engine/cards/CardTuning.h"
#include "client/rules/core/state/ClanDonationsData.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "client/ui/framework/widgets/PipWidget.h"
#include "client/ui/social/chat/AblyInterface.h"
#include "client/ui/social/chat/ClanChatMessageWidget.h"
#include "client/ui/social/chat/ClubDonationMessageWidget.h"
#include "client/ui/social/chat/ClubMessageBoardWidget.h"
#include "client/ui/social/chat/MessageWidget.h"
#include "client/ui/social/clubs/ClubMemberScreenWidget.h"
#include "client/ui/store/PremiumCurrencyOfferPopupScreen.h"
#include "engine/assets/Templates.h"
#include "engine/base/Format.h"
#include "engine/controls/Button.h"
#include "engine/core/Scene.h"
#include "engine/data/JsonMapping.h"
#include "engine/device/InputScript.h"
#include "engine/localisation/Translations.h"
#include "engine/onlooker/Onlooker.h"
#include "engine/text/Markup.h"
#include "engine/text/Text.h"
#include "platform/messaging/LocalMessagingHub.h"
#include "tests/support/BackendSpy.h"
#include "tests/support/Balance.h"
#include "tests/support/Chat.h"
#include "tests/support/Clubs.h"
#include "tests/support/LocalService.h"
#include "tests/support/RulesStage.h"

#include <gmock/gmock.h>

namespace {

using namespace GameServer;
using enum ChatInterface::ChatMessageType;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;
using Texts = std::vector<std::string>;

std::string TextOf(const Component& row, std::string_view name)
{
    for (const Ref<Text> text : row.Owner()->GetComponentsInChildren<Text>())
        if (text->Name() == name)
            return WithoutMarkup(text->GetText());
    return "(none)";
}

TimeSpan SecondsAgo(double seconds)
{
    return TimeSpan::FromSeconds(seconds);
}

struct MessageBoard : testing::Test {
    template<class Row>
    static std::vector<Ref<Row>> Rows()
    {
        return Scenes::FindComponent<ClubMessageBoardWidget>()->Owner()->GetComponentsInChildren<Row>();
    }

    static Texts Bubbles(std::string_view part = "messageText")
    {
        Texts texts;
        for (const Ref<MessageWidget> bubble : Rows<MessageWidget>())
            texts.push_back(TextOf(*bubble, part));
        return texts;
    }

    static bool HasTabBadge()
    {
        const auto badges =
            Scenes::FindComponent<ClubMemberScreenWidget>()->Owner()->GetComponentsInChildren<PipWidget>();
        return std::ranges::any_of(badges,
                                   [](auto badge) { return badge->Owner()->Parent()->Name() == "messagesTab"; });
    }

    void Write(std::string_view text)
    {
        game.Tap("#chatButton");
        game.Type(text);
    }

    void RequestFirstCard()
    {
        game.Tap("#cardChoice");
        game.Tap("Request");
        game.See("Ask your club for cards of Enzo Mabry?");
        game.Tap("OK");
        game.See("Your request is up!");
    }

    GameStage game{Player::Rich};
};

TEST_F(MessageBoard, WhatWasWrittenIsThereAfterARestartAndWhatCameSinceIsNew)
{
    OpenMessageBoard(game);
    Write("   ");
    game.Play(InputScript().Press(Key::Enter));
    game.Tap("#messageInputField");
    game.Type("Good game!");
    game.Play(InputScript().Press(Key::Enter));
    game.See("Good game!");
    Write("Rematch?");
    game.Tap("#sendButton");
    game.See("Rematch?");
    EXPECT_THAT(Bubbles(), ElementsAre("Good game!\nRematch?"));

    game.Tap("#homeButton");
    game.Run(1);
    ChatMate(ChatMate::IdOfMember(0)).Say("Any time");
    game.Restart();
    OpenMessageBoard(game);
    game.See("Any time");
    ASSERT_THAT(Bubbles(), ElementsAre("Good game!\nRematch?", "Any time"));
    EXPECT_EQ(Rows<MessageWidget>()[0]->MessageType(), OLDMESSAGE);
    EXPECT_EQ(Rows<MessageWidget>()[1]->MessageType(), NEWMESSAGE);
}

TEST_F(MessageBoard, UnreadMessagesAreCountedOnItsTabAndThoseThatComeWhileItShowsAreNot)
{
    ChatMate mate(ChatMate::IdOfMember(0));
    game.Tap("Clubs");
    mate.Say("Anybody here?");
    game.Run(1);
    EXPECT_TRUE(HasTabBadge());
    game.Tap("#messagesTab");
    game.See("Anybody here?");
    mate.Say("Ah, hello!");
    game.See("Ah, hello!");
    EXPECT_FALSE(HasTabBadge());
    EXPECT_EQ(ChatInterface::Instance()->GetUnreadMessagesCount(), 0);
}

TEST_F(MessageBoard, TheWeeksPrizeIsCountedOnItsTabAndStaysInViewUntilItIsClaimed)
{
    game.Wait(TimeSpan::FromDays(7));
    game.Run(1);
    game.Wait(TimeSpan::FromDays(2));
    game.Tap("Clubs");
    game.Run(1);
    EXPECT_TRUE(HasTabBadge());
    game.Tap("#messagesTab");
    ChatMate(ChatMate::IdOfMember(0)).Say("Somebody left a crate here");
    game.See("Somebody left a crate here");
    game.Tap("#claimPrizeButton");
    game.Tap("Open");
    game.See("Tap to continue");
    EXPECT_EQ(QSDKManager::Instance()->CountUnreadClanChatMessages(), 0);
}

TEST_F(MessageBoard, ARunOfMessagesSharesABubbleAndEachBubbleTellsItsAge)
{
    ChatMate mate(ChatMate::IdOfMember(0));
    mate.Say("yesterday", TimeSpan::FromHours(25));
    mate.Say("a", SecondsAgo(3585));
    mate.Say("b", SecondsAgo(3565));
    mate.Say("c", SecondsAgo(3540));
    mate.Say("d", SecondsAgo(3509));
    mate.Send("_CLAN_SYSTEM_", "$CHAT_CLAN_JOINED", {}, SecondsAgo(3508));
    mate.Say("e", SecondsAgo(3507));
    mate.Say("from tomorrow", TimeSpan::FromHours(-25));
    mate.Send("_CLAN_NORMAL_", "delayed", {{"playerId", "other"}}, TimeSpan::FromHours(2.5));
    OpenMessageBoard(game);
    EXPECT_THAT(Bubbles(),
                ElementsAre("yesterday", "delayed", "a\nb\nc", "d", "Mate joined the club.", "e", "from tomorrow"));
    EXPECT_THAT(Bubbles("timestampText"),
                ElementsAre("1d ago", "2h ago", "59m ago", "58m ago", "58m ago", "58m ago", "Just now"));
}

TEST_F(MessageBoard, AFullBubbleIsFollowedByAnother)
{
    ChatMate mate(ChatMate::IdOfMember(0));
    for (int message = 0; message < 20; ++message)
        mate.Say(std::string(1000, 'x'), SecondsAgo(60 - message));
    OpenMessageBoard(game);
    EXPECT_THAT(Bubbles(), SizeIs(testing::Gt(1u)));
}

TEST_F(MessageBoard, OtherPeoplesTextShowsAsPlainTextOrNotAtAll)
{
    OpenMessageBoard(game);
    const std::string memberId = ChatMate::IdOfMember(3);
    ChatMate stranger("stranger"), member(memberId);
    const Texts harmless{"<size=900><color=red>big</color><sprite name=coin><br>", "{0} {SenderName} {{",
                         "😀 Привет 你好 مرحبا", "$CHAT_CLAN_BANNED"};
    for (size_t index = 0; index < harmless.size(); ++index)
        stranger.Say(harmless[index], SecondsAgo(1000 - 60.0 * static_cast<double>(index)));
    stranger.Say("Go 🇯🇵! 👨‍👩‍👧🥳", SecondsAgo(700));
    stranger.Say("🥳 🥳", SecondsAgo(650));
    stranger.Say(std::string(10'000, 'W'), SecondsAgo(600));
    stranger.Say("one\n\n\ttwo", SecondsAgo(500));
    stranger.Say("broken \xF0\x28", SecondsAgo(450));
    stranger.client->Publish({.name = "_CLAN_NORMAL_", .data = "not JSON"});
    stranger.Send("_CLAN_SYSTEM_", "REMOVED_FROM_CLUB_BODY");
    stranger.Send("_CLAN_SYSTEM_", "$CHAT_CLAN_PROMOTED",
                  {{"senderName", "{TargetName}{1}"},
                   {"playerId", "<b>{2}"},
                   {"rank", 30},
                   {"rankString", "KING"},
                   {"profilePictureData", Json::Object{{"ProfilePicture", "nobody"}, {"ProfileFrame", "none such"}}}},
                  SecondsAgo(400));
    member.Send("_CLAN_NORMAL_", "Still here", {{"senderName", "The Owner"}, {"rank", 100}});
    game.See("Still here");

    Texts expected = harmless;
    expected.insert(expected.end(), {"Go JP! ", "…", std::string(400, 'W') + "…", "one   two", "broken \uFFFD(",
                                     "{TargetName}{1} promoted <b>{2} to Coach.", "Still here"});
    EXPECT_EQ(Bubbles(), expected);
    const ClubMemberData& listed = ClubStateData::Instance->Members.At(memberId);
    ASSERT_FALSE(listed.isOwner());
    EXPECT_EQ(Bubbles("nameText").back(), listed.Name);
    EXPECT_EQ(Bubbles("positionText").back(), Translations::Text(Format("$CLAN_RANK_{0}", listed.Rank)));
    EXPECT_EQ(Bubbles("positionText").front(), "");
}

TEST_F(MessageBoard, ANoticeFillsInItsSenderAndValuesOnceAndOffersItsRewardWhileUnread)
{
    const auto row =
        Instantiate(Templates::Parse(R"({"template": "ChatNotice"})"))->GetComponent<ClanChatMessageWidget>();
    ClanChatMessageData notice;
    notice.SenderID = "gone";
    notice.Payload = {.Message = "{SenderName} says {0} to {1}", .ProfileData = ProfilePictureData{.Name = "<br>{0}"}};
    notice.Payload.Parameters.Set("FormatParams",
                                  JSONNode::ParseJSON(R"(["DONATION_REQUEST_CARD_ASK", "{SenderName}"])"));
    notice.Payload.Parameters.Set("Rewards", JSONNode::ParseJSON(R"({"currency": {"Premium": 5}})"));
    for (const bool isRead : {false, true}) {
        notice.ReadStatus = isRead;
        row->SetContent(notice);
        EXPECT_EQ(TextOf(*row, "messageText"), "<br>{0} says Request to {SenderName}");
        EXPECT_EQ(row->Owner()->GetComponentsInChildren<Button>().back()->IsInteractable(), !isRead);
    }
}

TEST_F(MessageBoard, ItHidesItsInputWithoutALinkAndIsCoveredWhileChatIsOff)
{
    OpenMessageBoard(game);
    for (const bool isUp : {false, true}) {
        Local<platform::LocalMessagingHub>().SetLinkUp(*AblyInterface::Instance()->Client(), isUp);
        game.Run(0.2);
        EXPECT_EQ(game.CanTap("#chatButton"), isUp);
    }
    ChatInterface::Instance()->SetIsChatEnabled(false);
    game.See("The club chat is taking a break");
    EXPECT_FALSE(game.CanTap("#chatButton"));
}

TEST_F(MessageBoard, APlayerWhoIsOutOfTheClubIsToldAndHearsNoMore)
{
    OpenMessageBoard(game);
    ChatMate mate(ChatMate::IdOfMember(0));
    Clubs::Leave(game);
    game.See(Translations::Text("REMOVED_FROM_CLUB_BODY"));
    mate.Say("Now that they are gone");
    game.Tap("OK");
    game.Run(1);
    EXPECT_FALSE(game.Sees("Now that they are gone"));
}

TEST_F(MessageBoard, APlayerWhomTheClubsListHasLostLearnsWhy)
{
    ClubStateData club = *ClubStateData::Instance;
    club.Members.Remove(QSDKManager::GetTeamId());
    for (const char* term : {"$MSG_CLAN_KICKED_BODY", "$MSG_CLAN_BANNED_BODY"}) {
        OpenMessageBoard(game);
        backend.holds = true;
        backend.immediateResult = WriteJson(club, Dialect::Plain).ToText();
        QSDKLocalCache::ForceUpdate<ClubStateData>(false);
        backend.immediateResult.clear();
        game.See(Translations::Text(term));
        game.Tap("OK");
        game.See("Find Your Club");

        backend.PassOn();
        game.Tap("#homeButton");
        game.Run(1);
        club.Attributes.Banned.Set(QSDKManager::GetTeamId(), 1);
    }
}

TEST_F(MessageBoard, ASkipThatCostsTooMuchLeadsToTheGemsAndSkipsNothing)
{
    RulesStage::Do("Debug_GrantCurrency", "Premium", std::to_string(1 - Balance("Premium")));
    OpenMessageBoard(game);
    game.Tap("Card Request");
    RequestFirstCard();
    game.Tap("#requestCardButton");
    game.See("You can ask again in");
    game.Tap("#okButton");
    game.Run(1);
    EXPECT_TRUE(MenuManager::GetTopMenu().As<PremiumCurrencyOfferPopupScreen>());
    EXPECT_EQ(Balance("Premium"), 1);
    EXPECT_TRUE(game.State()->Cards().GetCurrentCardDonationRequestExpireTime());
}

TEST_F(MessageBoard, ARequestRunsItsCooldownWhichGemsCanSkip)
{
    OpenMessageBoard(game);
    game.Tap("Card Request");
    game.See("Pick a player");
    EXPECT_FALSE(game.CanTap("#okButton"));
    RequestFirstCard();
    EXPECT_TRUE(game.State()->Cards().GetCurrentCardDonationRequestExpireTime());

    // The offer's countdown must not follow into the next dialog.
    game.Tap("#requestCardButton");
    game.See("You can ask again in");
    game.PressBack();
    game.SeeNo("You can ask again in");
    GenericPopupScreen::Show("", "Something else", false, false);
    game.Run(1);
    game.See("Something else", 0.1);
    game.Tap("OK");

    const int64_t gems = Balance("Premium");
    game.Tap("#requestCardButton");
    game.Tap("#okButton");
    game.See("Pick a player");
    EXPECT_EQ(Balance("Premium"), gems - 20);
    EXPECT_FALSE(game.State()->Cards().GetCurrentCardDonationRequestExpireTime());
    EXPECT_THAT(Rows<ClubDonationMessageWidget>(), SizeIs(3));

    RequestFirstCard();
    game.Tap("#requestCardButton");
    game.See("You can ask again in");
    game.Wait(TimeSpan::FromHours(25));
    game.Run(1);
    game.Tap("#okButton");
    game.See("Pick a player");
    EXPECT_EQ(Balance("Premium"), gems - 20);
}

TEST_F(MessageBoard, ARefusedRequestSaysSoAndStartsNoCooldown)
{
    OpenMessageBoard(game);
    game.Tap("Card Request");
    game.Tap("#cardChoice");
    game.Tap("Request");
    game.See("Ask your club for cards of");
    backend.holds = true;
    game.Tap("OK");
    ASSERT_TRUE(game.RunUntil([] { return !backend.held.empty(); }));
    backend.Answer(false, "", "AlreadyFilled");
    game.See("No more of these cards are needed.");
    EXPECT_THAT(game.TakeErrors(), SizeIs(1));
    EXPECT_FALSE(game.State()->Cards().GetCurrentCardDonationRequestExpireTime());
}

TEST_F(MessageBoard, ADonationCostsCardsPaysCoinsAndCannotBeRepeated)
{
    OpenMessageBoard(game);
    const auto& requests = ClanDonationsData::Instance->Requests;
    const DonationRequest request = requests.At(requests.Keys().back());
    const int amount = static_cast<int>(ClubDonationMessageWidget::GetDonationAmount(request));
    const auto copies = [&] { return game.State()->Cards().GetCardDuplicateCount(request.CardId); };
    RulesStage::Do("Debug_GrantCards", request.CardId, 2 * amount);
    QSDKLocalCache::ForceUpdate<ClanDonationsData>(false);
    game.Run(1);
    const int before = copies();
    const int64_t coins = Balance("Regular");

    const Ref<SceneObject> button = Rows<ClubDonationGroup>().back()->donateButton->Owner();
    for (const Onlooker::SeenControl& control : Onlooker().Controls())
        if (control.object == button)
            game.Play(InputScript().Tap(control.tapPlace.value()));
    game.See(Format("{0} {1}", amount, Translations::Text(CardTuning::GetCardName(request.CardId))));
    game.Tap("OK");
    game.Run(2);
    EXPECT_EQ(copies(), before - amount);
    EXPECT_GT(Balance("Regular"), coins);
    const Ref<ClubDonationMessageWidget> row = Rows<ClubDonationMessageWidget>().back();
    EXPECT_EQ(TextOf(*row, "progressText"), Format("{0}/{1}", amount, request.Request));
    EXPECT_FALSE(row->Owner()->GetComponentInChildren<ClubDonationGroup>()->donateButton->IsInteractable());

    // As if the board had not heard of the first gift.
    row->DonateCard();
    game.Tap("OK");
    game.See("No more of these cards are needed.");
    EXPECT_EQ(copies(), before - amount);
}

TEST_F(MessageBoard, RequestsMayArriveInTheFrameInWhichItCloses)
{
    OpenMessageBoard(game);
    Scenes::FindComponent<ClubMessageBoardWidget>()->Owner()->SetActive(false);
    QSDKLocalCache::ForceUpdate<ClanDonationsData>(false);
    EXPECT_THAT(game.TakeErrors(), IsEmpty());
}

TEST(DonationAmount, IsTheShareCutOffButAtLeastTheMinimum)
{
    for (const auto& [asked, given] : {std::pair(10, 2), {4, 1}, {12, 2}})
        EXPECT_EQ(ClubDonationMessageWidget::GetDonationAmount(
                      {.Request = asked, .MinimumDonation = 1, .MaxDonationPercent = 20}),
                  given);
}

} // namespace
