#include "client/rules/core/ServerTime.h"
#include "client/rules/core/state/ClanDonationsData.h"
#include "client/rules/core/state/ClanLeaderboardStateData.h"
#include "client/rules/core/state/InboxStateData.h"
#include "client/rules/core/state/LeaderboardStateData.h"
#include "client/rules/core/state/SearchClanStateData.h"
#include "client/session/GameNimbusRequests.h"
#include "client/session/QSDKLocalCache.h"
#include "engine/base/Format.h"
#include "engine/core/Clock.h"
#include "tests/support/BackendSpy.h"
#include "tests/support/RulesStage.h"
#include "tests/support/SessionStage.h"

#include <gmock/gmock.h>

namespace {

using namespace testing;
using namespace GameServer;

template<class T>
struct Screen : Tracked {
    void Open() { QSDKLocalCache::Listen<T>({this, &Screen::OnData}); }
    void Close() { QSDKLocalCache::Release<T>({this, &Screen::OnData}); }
    void OnData(const std::shared_ptr<T>& data) { seen.push_back(data); }

    std::vector<std::shared_ptr<T>> seen;
};

struct LocalCache : Test, SessionStage {
    LocalCache() { backend.TakeRequests(); }

    void JoinAClub()
    {
        RulesStage::Do("Debug_AddTeamXP", 1000);
        GameNimbusRequests::JoinClan("club_willow", {});
        Frame(2);
        backend.TakeRequests();
    }

    // In long frames.
    void Pass(float seconds)
    {
        Clock::SetTimeScale(seconds / 10 / Clock::kSimulatedFrameTime);
        Frame(10);
        Clock::SetTimeScale(1);
    }

    template<class T>
    std::shared_ptr<T> Fetch()
    {
        Screen<T> screen;
        screen.Open();
        QSDKLocalCache::UpdateData<T>(true);
        Frame(3);
        return screen.seen.back();
    }

    std::string Now() const { return ToText(ServerTime::ServerEpoch()); }
};

TEST_F(LocalCache, EachDocumentOfTheKitIsReadAndReachesTheRules)
{
    JoinAClub();
    RulesStage::WinMatch();

    EXPECT_THAT(Fetch<ClubStateData>(), Pointee(testing::Field(&ClubStateData::ClanId, "club_willow")));
    EXPECT_TRUE(ClubStateData::IsCurrentPlayerInClub());
    EXPECT_THAT(Fetch<InboxStateData>(), NotNull());
    EXPECT_TRUE(Fetch<SearchClanStateData>()->Contains("club_willow"));
    EXPECT_THAT(Fetch<ClanLeaderboardStateData>()->Leaderboard, Not(IsEmpty()));
    Fetch<TeamLeaderboardStateData>();
    EXPECT_TRUE(TeamLeaderboardStateData::IsCurrentLeagueIndexAvailable());
    Fetch<GameModeLeaderboardStateData>();
    EXPECT_THAT(GameModeLeaderboardStateData::Instance, NotNull());
    Fetch<MetagameLeaderboardStateData>();
    EXPECT_THAT(MetagameLeaderboardStateData::Instance, NotNull());
    Fetch<ClanDonationsData>();
    EXPECT_THAT(ClanDonationsData::Instance, NotNull());
}

TEST_F(LocalCache, ARefreshAsksTwiceAndTellsTheListenerEachTime)
{
    JoinAClub();
    Screen<ClubStateData> screen;
    screen.Open();
    QSDKLocalCache::UpdateData<ClubStateData>(true);
    Frame(3);
    EXPECT_THAT(screen.seen, ElementsAre(IsNull(), NotNull(), NotNull()));
    const std::string sinceTheAnswer = "GetClanState(" + Now() + ", )";
    EXPECT_THAT(backend.TakeRequests(), ElementsAre("GetClanState(0, )", sinceTheAnswer));

    QSDKLocalCache::UpdateData<ClubStateData>(false);
    QSDKLocalCache::ForceUpdate<ClubStateData>(false);
    EXPECT_THAT(backend.TakeRequests(), ElementsAre(sinceTheAnswer, "GetClanState(0, )"));
}

TEST_F(LocalCache, ListenersChangeAtTheNextUpdateAndEndWithTheirScreen)
{
    Screen<InboxStateData> screen;
    screen.Open();
    QSDKLocalCache::ForceUpdate<InboxStateData>(false);
    EXPECT_THAT(screen.seen, SizeIs(1));

    auto destroyed = std::make_unique<Screen<InboxStateData>>();
    destroyed->Open();
    Frame(3);
    destroyed.reset();
    screen.seen.clear();
    screen.Close();
    QSDKLocalCache::ForceUpdate<InboxStateData>(true);
    Frame(3);
    EXPECT_THAT(screen.seen, IsEmpty());

    Screen<ClubStateData>().Close();
    Frame();
    EXPECT_THAT(TakeErrors(), ElementsAre("[QSDK Local Cache] Attempt to Release a non-exist callback"));
}

TEST_F(LocalCache, OnlyWhatWasListenedToIsPolledEachAtItsOwnInterval)
{
    backend.holds = true;
    Screen<ClanDonationsData> donations;
    Screen<ClubStateData> club;
    Screen<TeamLeaderboardStateData> league;
    Screen<ClanLeaderboardStateData> clubLeague;
    donations.Open();
    club.Open();
    league.Open();
    league.Close();
    clubLeague.Open();

    Pass(59);
    EXPECT_THAT(backend.TakeRequests(), IsEmpty());
    Pass(2);
    EXPECT_THAT(backend.TakeRequests(), ElementsAre("GetClanDonationsState(0, )"));
    Pass(30);
    EXPECT_THAT(backend.TakeRequests(), ElementsAre("GetClanState(0, )"));
    Pass(35);
    EXPECT_THAT(backend.TakeRequests(),
                UnorderedElementsAre("GetTeamsLeagueLeaderboard(0)", "GetClanDonationsState(0, )"));

    QSDKLocalCache::ForceUpdateAll(true);
    Frame();
    EXPECT_THAT(backend.TakeRequests(), SizeIs(4));
    Screen<InboxStateData> inbox;
    inbox.Open();
    Frame();
    EXPECT_THAT(backend.TakeRequests(), ElementsAre("RetrieveInbox(0, 0)"));
}

TEST_F(LocalCache, AChangeOfFilterOrSearchAsksAnewAndOnce)
{
    Fetch<InboxStateData>();
    Fetch<SearchClanStateData>();
    backend.TakeRequests();
    backend.holds = true;

    InboxStateData::ShowRead();
    SearchClanStateData::PerformAdvancedSearch("owl", 2, false, true, false, "US");
    Frame(3);
    EXPECT_THAT(backend.TakeRequests(),
                ElementsAre("RetrieveInbox(0, 1)",
                            R"(SearchClans(0, owl, {"MinLeague":2,"Location":"US","MaxResults":50,)"
                            R"("IncludeFullClubs":0,"IncludeInviteOnly":1,"IncludeDontQualify":0}))"));
}

TEST_F(LocalCache, TheClubIsLostOnlyByTheBackendsWord)
{
    JoinAClub();
    Fetch<ClubStateData>();
    backend.holds = true;
    QSDKLocalCache::ForceUpdate<ClubStateData>(false);
    backend.Answer(false, "", "Lost");
    EXPECT_THAT(ClubStateData::Instance, NotNull());

    QSDKLocalCache::ForceUpdate<ClubStateData>(false);
    backend.Answer(true, "{}", "0");
    EXPECT_THAT(ClubStateData::Instance, IsNull());
    TakeErrors();
}

TEST_F(LocalCache, ADisabledDocumentIsNoneAndIsAskedForRarely)
{
    Screen<ClubStateData> screen;
    screen.Open();
    Frame();
    backend.holds = true;
    backend.immediateResult = R"({"ClanId": "old"})";
    QSDKLocalCache::ForceUpdate<ClubStateData>(false);
    backend.Answer(true, "{}", "Disabled");
    EXPECT_THAT(screen.seen, ElementsAre(IsNull(), NotNull(), IsNull()));
    EXPECT_FALSE(ClubStateData::Enabled);
    EXPECT_THAT(backend.TakeRequests(), ElementsAre("GetClanState(0, )", "GetClanState(0, )"));

    Pass(890);
    EXPECT_THAT(backend.TakeRequests(), IsEmpty());
    backend.PassOn();
    Pass(20);
    Frame(2);
    EXPECT_TRUE(ClubStateData::Enabled);
}

TEST_F(LocalCache, AnUnreadableDocumentOrABrokenListenerHoldsUpNothingElse)
{
    Screen<ClubStateData> club;
    Screen<InboxStateData> inbox;
    club.Open();
    QSDKLocalCache::Listen<InboxStateData>([](const auto& data) {
        if (data)
            throw Error("Broken screen");
    });
    inbox.Open();
    backend.holds = true;
    backend.immediateResult = R"([{"MsgId": "m"}])";
    QSDKLocalCache::ForceUpdateAll(true);
    Frame(3);

    EXPECT_THAT(inbox.seen.back(), Pointee(SizeIs(1)));
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("FormatError"), HasSubstr("Broken screen")));
}

TEST_F(LocalCache, AScreenThatARebootLeavesOpenGoesOnHearingOnce)
{
    Screen<InboxStateData> open;
    Screen<InboxStateData> listensAgain;
    Screen<ClubStateData> closed;
    open.Open();
    listensAgain.Open();
    closed.Open();
    Frame();
    closed.Close();
    Reboot();
    listensAgain.Open();
    open.seen.clear();
    listensAgain.seen.clear();

    QSDKLocalCache::ForceUpdateAll(true);
    Frame(3);
    EXPECT_THAT(open.seen, SizeIs(2));
    EXPECT_THAT(listensAgain.seen, SizeIs(2));
    EXPECT_THAT(backend.requests, Each(StartsWith("RetrieveInbox")));
}

TEST_F(LocalCache, AnotherClubIsFetchedWithoutTouchingThePlayers)
{
    std::vector<std::string> seen;
    QSDKLocalCache::ManualQSDKRequest<ClubStateData>([&](const auto& club) { seen.push_back(club->ClanId); },
                                                     "GetClanState", {"club_willow"}, "GetClanState", {"club_willow"},
                                                     7);
    Frame(3);
    EXPECT_THAT(seen, ElementsAre("club_willow", "club_willow"));
    EXPECT_THAT(backend.requests, ElementsAre("GetClanState(7, club_willow)", "GetClanState(7, club_willow)"));
    EXPECT_THAT(ClubStateData::Instance, IsNull());
}

} // namespace
