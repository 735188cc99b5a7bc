#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/core/Clock.h"
#include "engine/core/SimulatedDate.h"
#include "platform/messaging/LocalMessagingHub.h"
#include "tests/support/LocalService.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace {

using namespace engine;
using namespace platform;
using namespace testing;
using Texts = std::vector<std::string>;
using enum RealtimeClient::ConnectionState;

LocalMessagingHub& TheHub()
{
    return Local<LocalMessagingHub>();
}

// What it has heard may be read once the hub has caught up.
struct Listener {
    explicit Listener(const std::string& channel, RealtimeClient::Token token = {"token", DateTime::Max()})
    {
        const auto hear = [this](const RealtimeMessage& message) {
            thread = std::this_thread::get_id();
            heard.push_back(message.data);
            if (message.data == "trap")
                throw Error("Broken handler");
        };
        client = TheHub().CreateClient(
            {[=] { return token; }, [this](auto state, auto&) { states.push_back(state); }, [](auto) {}, hear});
        client->Connect();
        client->Attach(channel);
    }

    void Say(const std::string& data) const { client->Publish({.name = "text", .data = data}); }

    Texts History() const
    {
        Texts texts;
        for (const RealtimeMessage& message : client->History())
            texts.push_back(message.data);
        return texts;
    }

    Texts heard;
    std::vector<RealtimeClient::ConnectionState> states;
    std::thread::id thread;
    std::unique_ptr<RealtimeClient> client;
};

TEST(MessagingHub, TwoClientsHearEverythingOnceAndInOrderWhileTheirLinksComeAndGo)
{
    Stage stage;
    Messaging::Install(std::make_unique<LocalMessagingHub>(LocalMessagingHub::Pace::Free));
    Listener ann("club"), bob("club"), stranger("other club");
    Texts said;
    for (int turn = 0; turn < 180; ++turn) {
        if (turn % 10 == 0)
            TheHub().SetLinkUp(*bob.client, turn % 20 != 0);
        (turn % 3 == 0 ? bob : ann).Say(said.emplace_back(ToText(turn)));
        // One that leaves in the middle of its deliveries.
        const Listener passer("[?rewind=5s]club");
    }
    TheHub().CatchUp();
    EXPECT_EQ(ann.heard, said);
    EXPECT_EQ(bob.heard, said);
    EXPECT_THAT(bob.states, Contains(Disconnected).Times(9));
    EXPECT_THAT(stranger.heard, IsEmpty());
    EXPECT_NE(ann.thread, std::this_thread::get_id());
}

TEST(MessagingHub, OnTheSimulatedClockEverythingArrivesWithTheNextFrame)
{
    Stage stage;
    Listener ann("club");
    ann.Say("trap");
    ann.Say("after it");
    EXPECT_EQ(ann.client->GetConnectionState(), Connecting);
    stage.Frame();
    EXPECT_THAT(ann.heard, ElementsAre("trap", "after it"));
    stage.Frame();
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(HasSubstr("Broken handler")));
}

TEST(MessagingHub, ARewindBringsTheYoungerMessagesAheadOfTheLiveOnes)
{
    Stage stage;
    Listener ann("club");
    ann.Say("old");
    Clock::MoveSimulatedDate(TimeSpan::FromSeconds(50));
    ann.Say("recent");
    Clock::MoveSimulatedDate(TimeSpan::FromSeconds(20));
    Listener rewound("[?rewind=60s]club"), plain("club");
    ann.Say("live");
    stage.Frame();
    EXPECT_THAT(rewound.heard, ElementsAre("recent", "live"));
    EXPECT_THAT(plain.heard, ElementsAre("live"));
}

TEST(MessagingHub, WithoutAValidTokenNothingIsHeard)
{
    Stage stage;
    Listener ann("club"), late("club", {"token", Clock::UtcNow()}), nameless("club", {"", DateTime::Max()});
    ann.Say("members only");
    stage.Frame();
    for (const Listener* refused : {&late, &nameless}) {
        EXPECT_THAT(refused->states, ElementsAre(Failed));
        EXPECT_THAT(refused->heard, IsEmpty());
    }
}

TEST(MessagingHub, TheHistoryIsBoundedAndOutlivesTheRunAndADamagedLine)
{
    Stage stage;
    Listener("quiet club").Say("seldom");
    {
        const Listener ann("club");
        for (int number = 0; number < 250; ++number)
            ann.Say(ToText(number));
        ann.Say("\xFF\xFE");
        EXPECT_THROW(ann.Say(std::string(70'000, 'x')), ArgumentError);
    }
    stage.Restart();
    const std::string saved = Files::ReadText(LocalMessagingHub::HistoryFile());
    EXPECT_EQ(std::ranges::count(saved, '\n'), ChannelLog::kMaxPerChannel + 1);
    Files::WriteText(LocalMessagingHub::HistoryFile(), "{\"chan\n" + saved);

    const Texts page = Listener("club").History();
    EXPECT_THAT(page, AllOf(SizeIs(LocalMessagingHub::kHistoryPageSize), Contains("249"), Not(Contains("140"))));
    EXPECT_GT(std::stoi(page[1]), std::stoi(page[2]));
    EXPECT_THAT(Listener("quiet club").History(), ElementsAre("seldom"));
}

} // namespace
