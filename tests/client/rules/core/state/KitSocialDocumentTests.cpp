#include "client/rules/core/ParamExtensions.h"
#include "client/rules/core/state/ClanDonationsData.h"
#include "client/rules/core/state/ClanLeaderboardStateData.h"
#include "client/rules/core/state/LeaderboardStateData.h"
#include "client/rules/core/state/MessageData.h"
#include "client/rules/core/state/SearchClanStateData.h"
#include "tests/support/KitStage.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

using namespace testing;

template<class Record, class... Values>
Record Fetch(const char* function, const Values&... values)
{
    return ParamExtensions::As<Record>(Plugin::CallQSDKFunction(function, values...)).value();
}

// Without a request object, and forced.
template<class Record, class... Values>
Record Poll(const char* function, const Values&... values)
{
    return ReadJson<Record>(Plugin::CallQSDKFunction(function, 0.0, values...).GetJSONNode().ToJson(), Dialect::Plain);
}

template<class Message>
Message FirstUnread(const char* list)
{
    return Fetch<std::vector<Message>>(list, false).at(0);
}

TEST(KitSocialDocuments, ReadIntoTheClientsRecordsAfterAWeekInAClub)
{
    KitStage stage;
    Plugin::CallQSDKFunction("Command_Debug_AddTeamXP", 5000);
    Plugin::CallQSDKFunction("Command_Debug_GrantCards", "Pitcher1 Catcher1 FirstBase1", 1);
    Plugin::CallQSDKFunction("UpdateClan", "Join", "club_willow", "{}");
    Plugin::CallQSDKFunction("ClanDonationRequest", "Pitcher1");
    stage.Frame();
    for (int day = 0; day < 14; ++day) {
        for (int match = 0; match < 5; ++match)
            Plugin::CallQSDKFunction("Command_Debug_PlayMatch", "", "", "", R"({"divisionIndex": 1,
                "userMatchStats": {"score": 1}, "opponentMatchStats": {"score": 0}})");
        stage.Wait(TimeSpan::FromDays(1));
    }

    const auto club = Poll<ClubStateData>("GetClanState", "");
    EXPECT_TRUE(club.isPlayer(KitStage::kTeamId) && club.HasManager());
    EXPECT_EQ(club.Attributes.Emblem.value().ForegroundId, "bat");
    EXPECT_TRUE(Poll<SearchClanStateData>("SearchClans", "", "{}").Contains("club_owls"));
    EXPECT_THAT(Poll<ClanDonationsData>("GetClanDonationsState", "").Requests, SizeIs(3));
    const auto clubs = Poll<ClanLeaderboardStateData>("GetClubsLeagueLeaderboard");
    EXPECT_EQ(clubs.Leaderboard.at(0).club_metadata->Attributes.Medals, clubs.Leaderboard.at(0).score);
    EXPECT_THAT(clubs.GlobalTeamLeaderboard.at(0).user_data.name, Not(IsEmpty()));

    const auto weekly = Poll<TeamLeaderboardStateData>("GetTeamsLeagueLeaderboard");
    EXPECT_GT(weekly.Prev->MyTeam.value().score, 0);
    EXPECT_EQ(weekly.Current->MyTeam->team_metadata.value().club_metadata.value().ClanId, club.ClanId);
    EXPECT_TRUE(Poll<MetagameLeaderboardStateData>("GetMetagameLeaderboard").RewardPot.Contains("Regular"));

    const auto league = FirstUnread<LeaderboardMessageData>("Inbox_GetTeamLeaderboardRewardMessages").Payload;
    EXPECT_TRUE(league.Parameters.Rewards.Contains("crateKey"));
    const auto race = FirstUnread<GameModeLeaderboardMessageData>("Inbox_GetMetagameLeaderboardRewardMessages").Payload;
    EXPECT_TRUE(race.Parameters.Rewards.value().HasCurrency());
    const auto gift = FirstUnread<InboxRewardMessageData>("Inbox_GetRewardMessages").Payload;
    EXPECT_TRUE(gift.Parameters.Rewards.Contains("currency"));
    const auto donation = FirstUnread<ClanDonationMessageData>("Inbox_GetClanDonationMessages").Payload;
    EXPECT_TRUE(donation.Parameters.Rewards.value().cards.Contains("Pitcher1"));
    const auto notice = FirstUnread<ClanChatMessageData>("Inbox_GetClanChatMessages");
    EXPECT_GT(notice._expiresat, notice.Payload.Timestamp);
}

} // namespace
} // namespace GameServer
