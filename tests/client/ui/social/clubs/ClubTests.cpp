#include "client/rules/competition/BossHuntFunctions.h"
#include "client/rules/core/state/SearchClanStateData.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/UserDataCalloutState.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/social/clubs/ClubFormParts.h"
#include "client/ui/social/clubs/ClubJoinRequestPopupScreen.h"
#include "client/ui/social/clubs/ClubMembership.h"
#include "client/ui/social/clubs/ClubRequest.h"
#include "client/ui/social/clubs/ClubSearchScreenWidget.h"
#include "client/ui/social/clubs/ClubsUnlockedScreen.h"
#include "engine/base/Strings.h"
#include "engine/data/JsonMapping.h"
#include "engine/device/InputScript.h"
#include "tests/support/BackendSpy.h"
#include "tests/support/BossHunts.h"
#include "tests/support/Chat.h"
#include "tests/support/Clubs.h"
#include "tests/support/FakeAnswers.h"
#include "tests/support/GameStage.h"
#include "tests/support/Inbox.h"
#include "tests/support/RulesStage.h"
#include "tests/support/ServiceCalls.h"

#include <gmock/gmock.h>

using namespace GameServer;
using namespace testing;

namespace {

void Enter(GameStage& game, std::string_view field, std::string_view text)
{
    game.Tap(field);
    game.Type(text);
    game.Play(InputScript().Press(Key::Enter));
}

void Acknowledge(GameStage& game, std::string_view message)
{
    game.See(message);
    game.Tap("#okButton");
    game.SeeNo(message);
}

int64_t Coins()
{
    return GameStage::State()->Currency().GetBalance("Regular");
}

// No shipped quest asks for it.
void TrackJoins()
{
    FakeAnswer("is_tracking_stat ClubJoin", "1");
}

int CountedJoins()
{
    return static_cast<int>(std::ranges::count_if(backend.calls, [](const std::string& call) {
        return call.starts_with("Command_IncrementQuestProgress(ClubJoin, 1");
    }));
}

void SearchFor(GameStage& game, std::string_view clubName)
{
    Clubs::Leave(game);
    game.Tap("Clubs");
    game.Tap("Search");
    Enter(game, "Enter a club name", clubName);
    game.Tap("Find Clubs");
    game.See(clubName);
    // Every club takes a team of this league, and the closed one invites it.
    RulesStage::Do("Debug_OffsetWeeklyRank", 3);
    QSDKLocalCache::ForceUpdateAll(false);
    game.Run(1);
    game.Tap(clubName);
}

} // namespace

TEST(Clubs, APlayerLeavesSearchesAndJoinsAnother)
{
    GameStage game(Player::Rich);
    ServiceCalls calls;
    game.Tap("Clubs");
    game.Tap("#messagesTab");
    game.Tap("#infoButton");
    game.Tap("Leave");
    Acknowledge(game, "really want to leave");
    Acknowledge(game, "You have left");
    game.See("Find Your Club");
    EXPECT_FALSE(game.Sees("no longer a member"));

    game.Tap("Search");
    Enter(game, "Enter a club name", "harbor");
    game.Tap("Find Clubs");
    game.SeeNo("Willow Wallopers");
    game.Tap("Harbor Haulers");
    game.See("Owner");
    game.Tap("Join");
    Acknowledge(game, "Join Harbor Haulers?");
    Acknowledge(game, "Welcome to Harbor Haulers!");
    game.See("22/50 members");
    EXPECT_EQ(ClubStateData::Instance->ClanId, "club_harbor");
    EXPECT_THAT(calls.Take("records"), AllOf(Contains(HasSubstr("ClanLeave")), Contains(HasSubstr("ClanJoin"))));
}

TEST(Clubs, TheBackKeyClosesADialogAndKeepsTheFormUnderIt)
{
    GameStage game(Player::Rich);
    Clubs::Leave(game);
    game.Tap("Clubs");
    game.Tap("Found a Club");
    Enter(game, "Enter a club name", "Lemon Squad");
    game.See("Lemon Squad");
    for (const auto& [button, title] : {std::pair{"Design Emblem", "Club Emblem"}, {"Country", "Italy"}}) {
        game.Tap(button);
        game.See(title);
        game.PressBack();
        game.SeeNo(title);
        game.See("Lemon Squad", 0.1);
    }
    game.PressBack();
    game.See("PLAY");
}

TEST(Clubs, OnlyAJoinThatTheBackendTookIsCountedAndToldToTheClub)
{
    GameStage game(Player::Rich);
    TrackJoins();
    SearchFor(game, "Harbor Haulers");
    ServiceCalls calls;
    game.Tap("Join");
    game.See("Join Harbor Haulers?");
    backend.holds = true;
    game.Tap("#okButton");
    const auto isAsked = [] { return !backend.held.empty() && backend.held.back()[0].GetString() == "UpdateClan"; };
    ASSERT_TRUE(game.RunUntil(isAsked));
    backend.holds = false;
    std::swap(backend.held.front(), backend.held.back());
    backend.Answer(true, "", "Full");
    backend.PassOn();
    Acknowledge(game, "This club is full");
    EXPECT_EQ(CountedJoins(), 0);
    EXPECT_THAT(calls.Take("messaging"), IsEmpty());

    game.Tap("Harbor Haulers");
    game.Tap("Join");
    Acknowledge(game, "Join Harbor Haulers?");
    Acknowledge(game, "Welcome to Harbor Haulers!");
    EXPECT_EQ(CountedJoins(), 1);

    const ChatMate mate("mate", "clan:club_harbor");
    game.Tap("#infoButton");
    game.Tap("Leave");
    Acknowledge(game, "really want to leave");
    Acknowledge(game, "You have left");
    const auto tells = [](const char* term) {
        return testing::Field(&platform::RealtimeMessage::data, HasSubstr(term));
    };
    EXPECT_THAT(mate.client->History(), ElementsAre(tells("$CHAT_CLAN_LEFT"), tells("$CHAT_CLAN_JOINED")));
}

TEST(Clubs, APrivateClubIsAskedAndAnInvitationOpensAClosedOne)
{
    const struct {
        const char* club;
        const char* question;
        const char* answer;
    } cases[] = {{"Kettle Hill Crew", "to let you in", "Your request has gone"},
                 {"Summit Society", "Join Summit Society?", "Welcome to Summit Society!"}};
    for (const auto& [club, question, answer] : cases) {
        GameStage game(Player::Rich);
        SearchFor(game, club);
        game.Tap("#joinButton");
        Acknowledge(game, question);
        Acknowledge(game, answer);
        game.Tap("#messagesTab");
        game.Tap("#chatButton");
        game.Type("Hello, all");
        game.Tap("#sendButton");
        game.See("Hello, all");
        EXPECT_EQ(ClubStateData::Instance->Attributes.ClanName, club);
    }
}

TEST(Clubs, AHunterWithRewardsIsAskedTwiceBeforeLeaving)
{
    GameStage game(Player::Rich);
    AwaitHunt(game, OpsTuningType::ClanBossHunt);
    RulesStage::Do("EnterClanBossHuntEvent");
    RulesStage::Do("StartBossHuntMatch", true);
    RulesStage::Do("FinishBossHuntMatch", 99'999, true);
    RulesStage::Do("ClaimClanBossHuntNextReward");
    ASSERT_EQ(game.State()->BossHunt().GetClanClaimedRewards(), 1);
    ClubJoinRequestPopupScreen::Show();
    game.Tap("Leave");
    game.Tap("Stay");
    game.SeeNo("Leave the Hunt?");
    EXPECT_TRUE(ClubStateData::IsCurrentPlayerInClub());

    game.Tap("Leave");
    game.Tap("Leave Anyway");
    Acknowledge(game, "really want to leave");
    Acknowledge(game, "You have left");
    EXPECT_TRUE(game.State()->BossHunt().GetHasLeftOriginalClan());
}

TEST(Clubs, AFounderWhoLacksCoinsBuysThemAndIsCountedOnceTheClubExists)
{
    GameStage game(Player::Rich);
    Clubs::Leave(game);
    TrackJoins();
    RulesStage::Do("Debug_GrantCurrency", "Regular", std::to_string(400 - Coins()));
    game.Tap("Clubs");
    game.Tap("Found a Club");
    Enter(game, "#clubName", "Lemon Squad");
    Enter(game, "#clubDescription", "Squeeze play!");
    game.Tap("Found Club");
    game.Tap("#buyButton");
    game.See("Found this club");
    EXPECT_EQ(CountedJoins(), 0);
    Acknowledge(game, "Found this club");
    Acknowledge(game, "Your club is open");
    EXPECT_EQ(CountedJoins(), 1);
    EXPECT_EQ(Coins(), 0);
    game.See("Room for More");
}

TEST(Clubs, AFounderDesignsAnEmblemPaysOnceAndMayDisband)
{
    GameStage game(Player::Rich);
    Clubs::Leave(game);
    ServiceCalls calls;
    const int64_t coins = Coins();
    game.Tap("Clubs");
    game.Tap("Found a Club");
    Enter(game, "#clubName", "shit");
    Acknowledge(game, "not fit for the ballpark");
    Enter(game, "#clubName", "  Lemon Squad ");
    game.Tap("Found Club");
    Acknowledge(game, "needs a name and a description");
    Enter(game, "#clubDescription", "Squeeze play!");
    game.Tap("#privacySelectTab/nextButton");
    game.Tap("Country");
    game.Tap("Europe");
    game.Tap("Done");

    game.Tap("Design Emblem");
    game.Tap("#foregroundItemPanel/2");
    game.Tap("#backgroundItemPanel/1");
    game.Tap("#outlineColorsItemPanel/1");
    game.Tap("#foregroundColorsItemPanel/1");
    game.Tap("Done");
    game.Tap("Found Club");
    Acknowledge(game, "Found this club");
    Acknowledge(game, "Your club is open");
    game.See("1/50 members");

    const ClubAttribute club = ClubStateData::Instance->Attributes;
    EXPECT_THAT((std::array{club.ClanName, club.Description, club.Location}),
                ElementsAre("Lemon Squad", "Squeeze play!", "europe"));
    EXPECT_TRUE(club.IsPrivate());
    EXPECT_THAT(*club.Emblem, FieldsAre("star", "circle", "#FFC629FF", "#2B8CFFFF", "#FFC629FF"));
    EXPECT_EQ(Coins(), coins - 1000);
    EXPECT_THAT(calls.Take("records"), Contains(HasSubstr("ClanCreate")));

    game.Tap("#infoButton");
    game.Tap("Disband");
    Acknowledge(game, "for good");
    Acknowledge(game, "has been disbanded");
    game.See("Find Your Club");
}

TEST(Clubs, AnEditCountsOnlyOnceTheBackendHasTakenIt)
{
    GameStage game(Player::Rich);
    Clubs::Found(game);
    game.Tap("Clubs");
    game.Tap("#infoButton");
    game.Tap("Edit");
    EXPECT_FALSE(game.CanTap("#clubName"));
    game.Tap("Save");
    Acknowledge(game, "save your changes");
    game.SeeNo("Design Emblem");

    game.Tap("Edit");
    Enter(game, "#clubDescription", "Sour power");
    game.Tap("Save");
    Acknowledge(game, "save your changes");
    Acknowledge(game, "Your changes are saved");
    game.SeeNo("Design Emblem");
    game.See("Sour power");

    game.Tap("Edit");
    Enter(game, "#clubDescription", "Too late");
    const auto club = ClubStateData::Instance;
    Plugin::CallQSDKFunction("UpdateClan", "Disband", club->ClanId, "{}");
    for (int attempt = 0; attempt < 2; ++attempt) {
        game.Tap("Save");
        Acknowledge(game, "save your changes");
        Acknowledge(game, "not a member of this club");
    }
    EXPECT_EQ(club->Attributes.Description, "Sour power");
}

TEST(Clubs, AnOwnerHandsOverToTheManagerBeforeLeaving)
{
    GameStage game(Player::Rich);
    Clubs::Found(game);
    game.Wait(TimeSpan::FromHours(8));
    QSDKLocalCache::ForceUpdate<ClubStateData>(false);
    game.Frame(3);
    const ClubStateData club = *ClubStateData::Instance;
    ASSERT_GT(club.Members.size(), 1u);
    game.Tap("Clubs");
    game.Tap("#infoButton");
    game.See("Name a Manager to Leave");
    EXPECT_FALSE(game.CanTap("#leaveButton"));
    game.PressBack();

    Clubs::Update(game, "Promote", club.ClanId, R"({"Rank": 90, "TeamId": ")" + club.Members.Keys().back() + "\"}");
    game.Tap("#infoButton");
    game.Tap("Leave");
    Acknowledge(game, "over to your manager");
    Acknowledge(game, "now owns the club");
    Acknowledge(game, "really want to leave");
    Acknowledge(game, "You have left");
    game.See("Find Your Club");
}

TEST(Clubs, ARemovedMemberIsToldOnceAndThenSearches)
{
    GameStage game(Player::Rich);
    game.Tap("Clubs");
    game.See("Owner");
    Clubs::Leave(game);
    Acknowledge(game, "no longer a member");
    game.See("Find Your Club");
    game.PressBack();
    game.See("Play");
}

TEST(Clubs, APlayerWhoLeftFromAnotherPageIsNotToldOfARemoval)
{
    GameStage game(Player::Rich);
    OpenMessageBoard(game);
    game.Tap("#homeButton");
    game.See("Play");
    Clubs::Leave(game);
    game.Tap("Clubs");
    game.Run(1);
    EXPECT_FALSE(GenericPopupScreen::IsOpen());
    game.See("Find Your Club");
}

TEST(Clubs, TheFirstObstacleToJoiningDecides)
{
    GameStage game(Player::Rich);
    const auto obstacle = [](int64_t privacy, int64_t members, bool isBanned, int64_t minLevel) {
        ClubStateData club{.ClanId = "club_strangers"};
        club.Attributes.Privacy = privacy;
        club.Attributes.MemberCount = members;
        club.Attributes.MinLevel = minLevel;
        if (isBanned)
            club.Attributes.Banned.Set(Plugin::GetTeamId(), 1);
        return ClubMembership::JoinObstacle(club);
    };
    EXPECT_EQ(obstacle(2, 50, true, 9), "CLUBS_CANNOTJOIN_INVITEONLY");
    EXPECT_EQ(obstacle(0, 50, true, 9), "CLUB_CANNOTJOIN_FULL");
    EXPECT_EQ(obstacle(1, 49, true, 9), "CLUB_CANNOTJOIN_BANNED");
    EXPECT_EQ(obstacle(0, 49, false, 9), "CLUB_CANNOTJOIN_REQUIREMENTS");
    EXPECT_EQ(obstacle(0, 49, false, 0), "");
    EXPECT_EQ(obstacle(1, 49, false, 0), "");
}

TEST(Clubs, ARejectionBlocksTheNextRequestForADay)
{
    GameStage game(Player::Rich);
    // The made-up clubs reject nobody, so this one has the id of the backend's own messages.
    ClubStateData club{.ClanId = "system"};
    club.Attributes.Privacy = static_cast<int64_t>(ClubPrivacyLevel::Private);
    Inbox::Send(game, "ClanJoinReject", "INBOX_CLUB_INVITE");
    game.Wait(TimeSpan::FromHours(23.9));
    game.Frame();
    EXPECT_EQ(ClubMembership::JoinObstacle(club), "CLUB_CANNOTJOIN_PREVIOUSLY_REJECTED");
    game.Wait(TimeSpan::FromHours(0.2));
    game.Frame();
    EXPECT_EQ(ClubMembership::JoinObstacle(club), "");
}

TEST(Clubs, EveryAnswerIsToldAndOnlyASuccessHasItsSteps)
{
    GameStage game(Player::Rich);
    const struct {
        bool success;
        const char* error;
        const char* message;
        int successes;
        bool isEnabled;
    } answers[] = {
        {true, "Full", "This club is full", 0, true},
        {false, "0", "did not answer", 0, true},
        {true, "<b>Unheard", "did not answer", 0, true},
        {true, "Disabled", "closed for now", 0, false},
        {true, "0", "You are in", 1, true},
    };
    for (const auto& answer : answers) {
        int successes = 0;
        const ClubRequest request{
            .title = "CLUB_JOIN_TITLE", .message = "You are in", .onSuccess = [&] { ++successes; }};
        request.AwaitAnswer()(answer.success, JSONNode(), answer.error);
        EXPECT_EQ(successes, answer.successes) << answer.error;
        EXPECT_EQ(ClubStateData::Enabled, answer.isEnabled) << answer.error;
        Acknowledge(game, answer.message);
    }
}

TEST(Clubs, AHostileRecordShowsAsPlainTextAndSpoilsNoRow)
{
    GameStage game(Player::Rich);
    const auto club = std::make_shared<ClubStateData>(ClubStateData{.ClanId = "club_odd"});
    ClubAttribute& attributes = club->Attributes;
    attributes.ClanName = "<size=900>Big {0}";
    attributes.Description = "Broken \xFF\xC3 text\n\n\n🇩🇪 " + std::string(10'000, 'x');
    attributes.Location = "Atlantis";
    attributes.Division = attributes.MinLevel = 99;
    attributes.MemberCount = 2;
    attributes.Emblem = ClubEmblem{"kraken", "blob", "no", "colour", "at all"};
    attributes.Pennants = {{.Division = -4, .Rank = 0}};
    club->Members.Set("a", {.Name = "<color=red>Red", .ProfilePicture = "Nobody", .PortraitFrame = "none", .Rank = 7});
    club->Members.Set("b", {.Name = "Plain Jane"});

    for (int showing = 0; showing < 2; ++showing)
        ClubJoinRequestPopupScreen::Show(club);
    for (const char* text : {"<size=900>Big {0}", "Broken", "<color=red>Red", "Plain Jane"})
        game.See(text);
    EXPECT_EQ(std::ranges::count_if(game.LogEntries(), [](auto& entry) { return ContainsText(entry.text, "kraken"); }),
              1);
}

TEST(Clubs, ALateAnswerDoesNotReplaceTheClubThatShows)
{
    GameStage game(Player::Rich);
    ClubJoinRequestPopupScreen::Show("club_harbor");
    ClubJoinRequestPopupScreen::Show();
    game.Run(1);
    EXPECT_TRUE(game.Sees("Willow Wallopers"));
    ClubJoinRequestPopupScreen::Show("club_owls");
    game.See("Night Owl Nine");
}

TEST(Clubs, ResultsAndCountriesComeInTheirOrder)
{
    SearchClanStateData found;
    for (const auto& [id, rank, medals] : {std::tuple("late", 2, 900), {"few", 1, 120}, {"many", 1, 300}}) {
        found.Set(id, {.ClanId = id, .SearchRank = rank});
        found.At(id).Attributes.Medals = medals;
    }
    const auto id = [](const char* clubId) { return Pointee(testing::Field(&ClubStateData::ClanId, clubId)); };
    EXPECT_THAT(ClubSearchScreenWidget::InOrder(found), ElementsAre(id("many"), id("few"), id("late")));

    GameStage game(Player::Calm);
    EXPECT_THAT(ClubSelectCountryDialog::CountriesFor("it"),
                ElementsAre("international", "europe", "IT", "CO", "DE", "FR", "JP", "NL", "US"));
}

TEST(Clubs, HintsLeadANewcomerToTheBoardAndTheLeague)
{
    GameStage game(Player::Rich);
    Clubs::Leave(game);
    for (int match = 0; match < 6; ++match)
        RulesStage::WinMatch();
    RulesStage::Do("Debug_ResetCallouts");
    const Json flags = WriteJson(UserDataCalloutState(), Dialect::Plain);
    for (const auto& [flag, value] : flags.Members())
        if (!flag.starts_with("VisitedClubs"))
            RulesStage::Do("DEBUG_SetCallouts", std::string(flag));
    game.Tap("Clubs");
    game.See("Join a club to trade cards");
    game.Play(InputScript().Tap({540, 900}));
    game.SeeNo("Join a club to trade cards");

    const auto join = [&] {
        game.Tap("Harbor Haulers");
        game.Tap("Join");
        Acknowledge(game, "Join Harbor Haulers?");
        Acknowledge(game, "Welcome to Harbor Haulers!");
    };
    join();
    game.See("Chat with your club");
    game.Tap("Members");
    game.See("your club's place");

    game.Tap("#infoButton");
    game.Tap("Leave");
    Acknowledge(game, "really want to leave");
    Acknowledge(game, "You have left");
    game.Run(1);
    EXPECT_FALSE(game.Sees("your club's place"));

    join();
    game.See("your club's place");
    game.Tap("League");
    game.See("See your club's league");
}

TEST(Clubs, TheAnnouncementWaitsForItsEndAndCallsBackOnce)
{
    GameStage game(Player::Calm);
    int closings = 0;
    ClubsUnlockedScreen::Show();
    ClubsUnlockedScreen::SetOnCloseCallback([&] { ++closings; });
    game.Tap("Clubs Unlocked!");
    game.PressBack();
    EXPECT_EQ(closings, 0);
    game.Run(3);
    game.Tap("Tap to continue");
    EXPECT_EQ(closings, 1);
}
