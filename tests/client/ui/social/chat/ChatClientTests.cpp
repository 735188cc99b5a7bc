#include "client/backend_kit/Plugin.h"
#include "client/ui/social/chat/AblyInterface.h"
#include "engine/base/Format.h"
#include "platform/messaging/LocalMessagingHub.h"
#include "tests/support/BackendSpy.h"
#include "tests/support/Chat.h"
#include "tests/support/FakeAnswers.h"
#include "tests/support/LocalService.h"
#include "tests/support/ServiceCalls.h"
#include "tests/support/SessionStage.h"

#include <gmock/gmock.h>

namespace {

using namespace testing;
using namespace GameServer;
using enum ChatInterface::ChatMessageType;
using platform::LocalMessagingHub;
using Texts = std::vector<std::string>;

constexpr auto kChannel = "clan:club_willow";

// The chat without its screens: the test is the board.
struct ChatClient : Test, SessionStage {
    void Boot(bool connectOnBoot, const std::string& club = R"("club_willow")")
    {
        FakeAnswer("GetCurrentClan", club);
        FakeAnswer("GetChatTokenTuning", Format(R"({{"ConnectOnBoot": {0}, "MessageCacheMaxSize": 100,
            "TokenAuthentication": {{"DisabledRetryInterval": 40, "RefreshTokenOffset": 300}} }})",
                                                connectOnBoot ? "true" : "false"));
        Reboot();
        Settle();
    }

    // Until the hub has nothing left to deliver, and the chat nothing to hand over.
    void Settle()
    {
        for (int quietFrames = 0; quietFrames < 10; ++quietFrames) {
            const size_t before = shown.size();
            Local<LocalMessagingHub>().CatchUp();
            Frame();
            if (shown.size() != before)
                quietFrames = 0;
        }
    }

    void Show(bool isShowing, const std::string& channel = kChannel)
    {
        shown.clear();
        chat->SetCurrentPlayerId(kTeamId);
        chat->UI_Show_Message.Clear();
        if (isShowing)
            chat->UI_Show_Message.Add([this](const ChatInterface::ChatMessage& message) { shown.push_back(message); });
        chat->UIShowChatScreen(isShowing, channel);
    }

    void Say(const std::string& text) { chat->UISendMessage(NEWMESSAGE, "Me", ClubMemberRank::PLAYER, "", text, {}); }

    Texts Shown() const
    {
        Texts texts;
        for (const ChatInterface::ChatMessage& message : shown)
            texts.push_back(message.messageType == READ_RECEIPT ? "(read)" : message.displayContent.messageContent);
        return texts;
    }

    int TokenRequestsWithin(double seconds)
    {
        backend.TakeRequests();
        Stage::Run(seconds);
        return static_cast<int>(std::ranges::count(backend.TakeRequests(), "ChatAuth()"));
    }

    const engine::Ref<ChatInterface> chat = Add<ChatInterface>();
    const engine::Ref<AblyInterface> link = Add<AblyInterface>();
    std::vector<ChatInterface::ChatMessage> shown;
};

struct EitherWayOfConnecting : ChatClient, WithParamInterface<bool> {};
INSTANTIATE_TEST_SUITE_P(ChatClient, EitherWayOfConnecting, Bool());

TEST_P(EitherWayOfConnecting, ABoardThatOpensAgainGetsEachMessageOnceWithItsReceiptBetween)
{
    ChatMate mate("mate");
    mate.Say("before the boot");
    Boot(GetParam());
    mate.Say("before the board");
    Settle();
    Show(true);
    Say("typed while attaching");
    Settle();
    EXPECT_THAT(Shown(), ElementsAre("before the boot", "before the board", "typed while attaching"));

    Show(false);
    Settle();
    EXPECT_EQ(link->Client() != nullptr, GetParam());
    mate.Say("while closed");
    mate.Send("_CLAN_READ_", kChannel);
    Stage::Run(20);
    EXPECT_EQ(chat->GetUnreadMessagesCount(), GetParam() ? 1 : 0);

    // In haste, so that all three orders wait at once.
    Show(true);
    Show(false);
    Show(true);
    mate.Say("while opening");
    Settle();
    Texts texts = Shown();
    ASSERT_THAT(texts, SizeIs(Ge(6)));
    texts.erase(std::remove(texts.begin() + 4, texts.end(), "(read)"), texts.end());
    EXPECT_THAT(texts, ElementsAre("before the boot", "before the board", "typed while attaching", "(read)",
                                   "while closed", "while opening"));
}

TEST_P(EitherWayOfConnecting, BothSidesSeeAllOnceAndInOrderAcrossADroppedLinkWhileTheHubRunsFree)
{
    platform::Messaging::Install(std::make_unique<LocalMessagingHub>(LocalMessagingHub::Pace::Free));
    ChatMate mate("mate");
    Boot(GetParam());
    std::vector<bool> connected;
    chat->UI_Connected_To_Chat_Service.Add([&](bool isConnected) { connected.push_back(isConnected); });
    Show(true);
    Texts said;
    const auto talk = [&] {
        for (int turn = 0; turn < 20; ++turn, Frame())
            mate.Say(said.emplace_back(Format("line {0}", said.size())));
        Settle();
    };
    talk();
    EXPECT_TRUE(connected.back());

    Local<LocalMessagingHub>().SetLinkUp(*link->Client(), false);
    Settle();
    Say("into the void");
    talk();
    EXPECT_FALSE(connected.back());
    EXPECT_THAT(shown, SizeIs(20));

    Local<LocalMessagingHub>().SetLinkUp(*link->Client(), true);
    Settle();
    said.push_back("into the void");
    talk();
    EXPECT_TRUE(connected.back());
    EXPECT_EQ(Shown(), said);
    EXPECT_THAT(mate.client->History(), SizeIs(said.size()));
}

TEST_F(ChatClient, WhatCannotBeReadIsSkippedLiveAndInTheReplay)
{
    Boot(true);
    Show(true);
    Settle();
    ChatMate mate("mate");
    for (const char* data : {"not JSON", "[1, 2]", "null", "{\"messageContent\": \"\xC3\x28\"}"})
        mate.client->Publish({.name = "_CLAN_NORMAL_", .data = data});
    mate.Send("_CLAN_SYSTEM_", "GENERIC_POPUP_CONFIRM_BUTTON");
    mate.Send("_CLAN_SYSTEM_", "$CHAT_CLAN_3");
    for (int copy = 0; copy < 2; ++copy)
        mate.client->Publish({.id = "twin", .name = "_CLAN_NORMAL_", .data = R"({"messageContent": "undated"})"});
    mate.Say("late", TimeSpan::FromSeconds(3630));
    mate.Say("sh1t, what a swing", TimeSpan::FromSeconds(30));
    mate.Say("what  a sh1t swing", TimeSpan::FromSeconds(-500));
    Settle();
    const Texts readable{"undated", "late", "sh1t, what a swing", "what  a **** swing"};
    ASSERT_EQ(Shown(), readable);
    for (const auto& [index, type] : {std::pair(0, NEWMESSAGE), {1, OLDMESSAGE}, {2, NEWMESSAGE}, {3, NEWMESSAGE}})
        EXPECT_EQ(shown[index].messageType, type) << index;

    Show(true);
    Settle();
    EXPECT_EQ(Shown(), readable);

    ChatInterface::ProfanityFilter.Set(false);
    mate.Send("_CLAN_GOSSIP_", "psst");
    mate.Say("sh1t");
    Settle();
    EXPECT_EQ(Shown().back(), "sh1t");
    EXPECT_THAT(TakeErrors(), ElementsAre("[Chat] Unexpected Message Name: _CLAN_GOSSIP_"));
}

TEST_F(ChatClient, AClubEventGoesOutInItsWireFormEvenIfNothingHasConnectedYet)
{
    const auto promote = [&] {
        chat->UISendClanMessage(ChatInterface::ClanMessageType::PROMOTED, ClubMemberRank::COACH, "fb", "Boss",
                                {.ProfilePicture = "none"}, "Kim", "team-7");
        Settle();
    };
    ChatMate mate("mate");
    Boot(false);
    promote();
    EXPECT_THAT(mate.client->History(), IsEmpty());

    Boot(true, "null");
    FakeAnswer("GetCurrentClan", R"("club_willow")");
    promote();
    const platform::RealtimeMessage sent = mate.client->History().at(0);
    EXPECT_EQ(sent.name, "_CLAN_SYSTEM_");
    EXPECT_EQ(sent.data,
              R"({"playerId":"Kim","senderName":"Boss","rank":30,"rankString":"COACH","fbId":"fb",)"
              R"("messageContent":"$CHAT_CLAN_PROMOTED","profilePictureData":{"FacebookID":"","Name":"",)"
              R"("ProfilePicture":"none","ProfileFrame":"","HasSeasonPass":false},"targetMemberId":"team-7"})");
}

TEST_F(ChatClient, TheLastClubIsNotHeardAfterAChangeOrAReboot)
{
    ChatMate oldMate("old"), newMate("new", "clan:club_pine");
    newMate.Say("long ago");
    Boot(true);
    Stage::Run(30);
    oldMate.Say("old news");
    Stage::Run(5);
    EXPECT_EQ(chat->GetUnreadMessagesCount(), 1);

    ServiceCalls calls;
    chat->UIChangeClanStatus(false, "");
    EXPECT_EQ(chat->GetUnreadMessagesCount(), 0);
    chat->UIChangeClanStatus(true, "clan:club_pine");
    Show(true, "clan:club_pine");
    Settle();
    EXPECT_THAT(calls.Take("messaging"),
                ElementsAre("Detach", "Connect", "Attach channel=[?rewind=15s]clan:club_pine"));
    oldMate.Say("come back");
    newMate.Say("welcome");
    Settle();
    EXPECT_THAT(Shown(), ElementsAre("welcome"));

    Boot(true, "null");
    newMate.Say("to another team");
    Settle();
    EXPECT_THAT(Shown(), ElementsAre("welcome"));
}

TEST_F(ChatClient, AFailedTokenRequestIsRetriedFiveTimesAndThenLeftToTheNextBoot)
{
    Boot(false);
    Wait(TimeSpan::FromHours(2));
    backend.holds = true;
    // The token has expired, so this asks for another.
    Show(true);
    for (int failure = 0; failure < 6; ++failure) {
        ASSERT_TRUE(RunUntil([] { return !backend.held.empty(); }, 61)) << failure;
        backend.Answer(false, "", "Timeout");
        EXPECT_FALSE(chat->IsChatEnabled());
    }
    EXPECT_EQ(TokenRequestsWithin(70), 0);
    EXPECT_EQ(link->Client(), nullptr);
    EXPECT_THAT(TakeErrors(), SizeIs(6));

    backend.PassOn();
    Boot(false);
    EXPECT_TRUE(chat->IsChatEnabled());
}

TEST_F(ChatClient, TheTokenIsRenewedAheadOfItsEndAndAskedForAgainWhileChatIsOff)
{
    Boot(false);
    Wait(TimeSpan::FromHours(2));
    backend.holds = true;
    Show(true);
    Stage::Run(1);
    backend.Answer(
        true, Format(R"({{"Enabled": true, "Token": "t", "Expires": {0} }})", chat->ConcurrentTime_NowEpoch() + 320),
        "");
    EXPECT_EQ(TokenRequestsWithin(19), 0);
    EXPECT_EQ(TokenRequestsWithin(2), 1);

    backend.Answer(true, R"({"Enabled": false})", "");
    Say("waits");
    EXPECT_EQ(TokenRequestsWithin(39), 0);
    EXPECT_EQ(TokenRequestsWithin(2), 1);
    EXPECT_THAT(shown, IsEmpty());
    chat->SetIsChatEnabled(true);
    Settle();
    EXPECT_THAT(Shown(), ElementsAre("waits"));
}

TEST(ChatMessageCache, ItForgetsTheOldestMessageAndItsId)
{
    ChatMessageCache cache;
    cache.SetMaxSize(3);
    std::string accepted;
    for (const char id : std::string("abcbdba"))
        if (cache.AddToMessageCache({.id = {id}}, 0))
            accepted += id;
    EXPECT_EQ(accepted, "abcda");
    EXPECT_EQ(cache.GetCachedMessages().front().id, "c");
}

TEST(ChatCensor, WordsAreFoldedAndTheListsAreTakenAsTheyAre)
{
    ChatCensor censor;
    censor.SetWordLists({.whiteList = {"pass"}, .blackList = {"heiio", "ball"}, .subBlackList = {"ass"}});
    for (const auto& [text, censored] :
         {std::pair("h3ll0 HELLO hellos", "**** **** hellos"), {"ball", "ball"}, {"classic Pa$5  ", "**** Pa$5  "}})
        EXPECT_EQ(censor.CensorMessage(text), censored);
}

} // namespace
