#include "client/backend_kit/Plugin.h"
#include "client/cheats/DebugButtonFunctions.h"
#include "client/cheats/DebugOverrides.h"
#include "client/cheats/MatchCheats.h"
#include "client/cheats/NimbusCheats.h"
#include "client/pvp/matchmaking/VireoManager.h"
#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/DailyQuestsFunctions.h"
#include "client/rules/economy/EquipmentFunctions.h"
#include "client/session/QSDKManager.h"
#include "engine/assets/Resources.h"
#include "engine/device/Application.h"
#include "engine/device/InputScript.h"
#include "tests/client/cheats/Tester.h"
#include "tests/support/Balance.h"
#include "tests/support/Purchases.h"

#include <gmock/gmock.h>

using namespace GameServer;
using testing::ElementsAre, testing::HasSubstr;

namespace {

std::string TeamDocument()
{
    return JSONNode::GetJSONDocRoot("Team", Plugin::GetTeamId()).WriteJson();
}

void OpenDebugScreen(Tester& game)
{
    game.PressKey();
    game.Tap("Debug Screen");
}

TEST(GeneralCheats, TravelInTimeWinMatchesAndStepTheAbilityChance)
{
    Tester game;
    game.OpenPage("General");
    game.Press("Time_Fwd7d");
    game.Press("Time_Back1h");
    EXPECT_EQ(ServerTime::GetTimeTravelOffset(), TimeSpan::FromHours(167));
    game.Press("Time_Reset");
    EXPECT_EQ(ServerTime::GetTimeTravelOffset(), TimeSpan());

    const int wins = game.State()->Match().GetMatchRecord().Wins;
    game.Press("Debug Win");
    game.Enter("Win Lose Division Index", "99");
    game.Press("Debug Win");
    EXPECT_EQ(game.State()->Match().GetMatchRecord().Wins, wins + 1);
    EXPECT_THAT(game.TakeErrors(), ElementsAre("Division 99 does not exist!"));
    game.Tap("#okButton");

    for (const float chance : {0.f, 0.25f, 0.5f, 0.75f, 1.f, -1.f}) {
        DebugButtonFunctions::AbilityProc();
        EXPECT_EQ(DebugOverrides::ABILITY_PROC_OVERRIDE, chance);
    }
    game.See("Proc Reset To Defaults");
}

TEST(CurrencyCheats, GrantAtEveryEditAndTakeAway)
{
    Tester game;
    const int64_t coins = Balance("Regular");
    game.OpenPage("Currency");
    game.Tap("Add100KCoins");
    game.Tap("Subtract10KCoins");
    game.Enter("Add Coins", "7");
    game.Enter("Add Coins", "7");
    EXPECT_EQ(Balance("Regular"), coins + 90'014);
}

TEST(CardCheats, GrantByRarityAndLeaveOutTheFirstHelmet)
{
    Tester game;
    const auto ownedCards = [&] { return game.State()->Cards().OwnedCardsNotInDeck(); };
    const std::vector<std::string> before = ownedCards();
    game.OpenPage("Card");
    game.Tap("Grant Max All Star Cards");
    EXPECT_GT(ownedCards().size(), before.size());
    // Copies beyond the last level are traded for legends.
    for (const std::string& card : ownedCards())
        EXPECT_TRUE(std::ranges::count(before, card) ||
                    game.State()->Cards().GetCardRarity(card) >= CardRarities::ALLSTAR);

    const std::vector<std::string> helmets = game.State()->Equipment().GetAllEquipmentOfType(EquipmentType::Helmet);
    const auto owns = [](const std::string& id) { return Tester::State()->Equipment().GetEquipmentCountById(id) > 1; };
    game.Tap("Grant All But One");
    EXPECT_FALSE(owns(helmets.at(1)));
    EXPECT_TRUE(owns(helmets.at(2)));
    game.Tap("Grant All Helmets");
    EXPECT_TRUE(owns(helmets.at(1)));
}

TEST(Cheats, ThatOnlyRunCommandsChangeTheTeam)
{
    Tester game(Player::New);
    game.AnswerFirstQuestions();
    const std::pair<std::string, std::string> cases[] = {
        {"FTUECheats", "SkipClubsScreen"},
        {"CosmeticCheats", "GrantAllEmotes"},
        {"CosmeticCheats", "GrantAllBallTrailEffects"},
    };
    for (const auto& [page, name] : cases) {
        const std::string before = TeamDocument();
        for (const auto& entry : Resources::Find<Vantor::ScorcherCheats::Cheat>(page)->Entries())
            if (entry.name == name)
                entry.action();
        EXPECT_NE(TeamDocument(), before) << name;
    }
}

TEST(QuestsCheats, CompleteOneListOrAll)
{
    Tester game(Player::Rich);
    const auto claimable = [] {
        const DailyQuestsFunctions quests = Tester::State()->DailyQuests();
        return std::pair(quests.GetAvailableDailyQuestRewardCount() > 0,
                         quests.GetAvailableWeeklyQuestRewardCount() > 0);
    };
    game.OpenPage("Quests");
    game.Press("Set All Quests To Zero");
    game.Press("Almost Finish All Quests");
    EXPECT_EQ(claimable(), std::pair(false, false));
    game.Press("Complete Weekly Quests");
    EXPECT_EQ(claimable(), std::pair(false, true));
    game.Press("Complete All Quests");
    EXPECT_EQ(claimable(), std::pair(true, true));
}

TEST(Cheats, AnswerInputThatTheyCannotUse)
{
    Tester game(Player::Rich);
    const std::array<std::string, 4> cases[] = {
        {"General", "Purchase IAP", "nothing", "Invalid product."},
        {"Developer", "Recover Team", QSDKManager::GetTeamDocValue("PrivateCode").value(),
         "Do not recover your own team"},
        {"Developer", "Recover Team", "nobody", "Failed to recover team doc."},
        {"Clan", "Set Clan Leage", "99", "You provided 99, which is not a valid clan division."},
    };
    for (const auto& [page, entry, input, answer] : cases) {
        game.OpenPage(page);
        game.Enter(entry, input);
        game.See(answer);
        game.Tap("#okButton");
        game.Run(0.5);
    }

    game.OpenPage("Crate");
    for (const char* entry : {"Purchase Crate", "Grant Gacha", "View Gacha"})
        game.Enter(entry, "nothing");
    CheatUi::Instance()->Refresh();
    EXPECT_EQ(Tester::Control("Grant Gacha")->GetComponentInChildren<TextInput>()->GetText(), "");
    EXPECT_TRUE(CheatUi::Instance()->IsOpen());
}

TEST(PlayCheats, SteerTheNextMatchAndPayOutTheWheel)
{
    Tester game;
    game.OpenPage("Match");
    for (const char* entry : {"Queue OUT", "Clear Queue", "Queue1B", "Queue HR"})
        game.Tap(entry);
    EXPECT_THAT(MatchCheats::NextHitDoors, ElementsAre(ScoreTypes::SINGLE, ScoreTypes::HOME_RUN));

    game.OpenPage("Pvp");
    game.Tap("Allow Match Recent");
    EXPECT_TRUE(VireoManager::Instance()->debugOverrideRecentOpponents);

    game.OpenPage("Minigame");
    game.Tap("Start Prize Wheel");
    game.See("You rolled");
    game.Tap("#okButton");
    game.Play(InputScript().TapUntilText("Home"));
}

TEST(GeneralCheats, BuyAProductAndRevealWhatItBrings)
{
    Tester game;
    const int64_t gems = Balance("Premium");
    game.OpenPage("General");
    game.Enter("Purchase IAP", "gems_100");
    PayInTheSheet(game);
    game.Play(InputScript().TapUntilText("Home"));
    EXPECT_EQ(Balance("Premium"), gems + 200) << "the first purchase counts twice";
}

TEST(NimbusCheats, ChooseAmongTheHostsThatHaveAServer)
{
    Stage stage;
    stage.WriteContent("resources/Hosts.asset", R"({"class": "QSDK.NimbusHostConfig", "NimbusHosts": [
        {"Name": "A", "URL": "a"}, {"Name": "None", "URL": "no_server"}, {"Name": "B", "URL": "b"}]})");
    const Ref<NimbusCheats> page = CreateAsset<NimbusCheats>();
    page->config = Resources::Find<QSDK::NimbusHostConfig>("Hosts");

    const Vantor::ScorcherCheats::CheatEntry host = page->Entries().front();
    EXPECT_THAT(host.property.StringArrayProperty.value(), ElementsAre("A", "B"));
    std::get<Vantor::ScorcherCheats::CheatValue<int>>(*host.value).write(1);
    EXPECT_EQ(QSDK::NimbusHostConfig::NimbusHost(), "b");
}

TEST(DebugScreen, RunsItsCatalogueAndAsksForInput)
{
    Tester game;
    OpenDebugScreen(game);
    EXPECT_EQ(DebugButtonFunctions::Catalogue().size(), 98);
    game.Tap("Time_Back7d");
    game.See("[-7.00:00:00]");
    game.Press("FB_GetLinkedTeams");
    game.Run(1);
    EXPECT_NO_THROW(Tester::Control("Linked=0"));

    game.Tap("SetClanLeague");
    game.Tap("Cancel");
    game.Press("DeeplinkTest");
    game.Type("no number");
    game.Tap("Confirm");
    game.Run(1);
    EXPECT_FALSE(game.Sees("Invalid input")) << "The cancelled question has had this answer too";

    game.Tap("Device");
    game.Tap("Copy");
    EXPECT_THAT(Application::ClipboardText(), HasSubstr("InstallId"));
}

TEST(DebugScreen, SwapsACardAndPlaysAField)
{
    Tester game(Player::Rich);
    OpenDebugScreen(game);
    ASSERT_NE(game.State()->Cards().ActiveDeckCards().front(), "Pitcher0");
    game.Tap("Match");
    game.Tap("#ownCards/DebugCard");
    game.Tap("Pitcher0");
    EXPECT_EQ(game.State()->Cards().ActiveDeckCards().front(), "Pitcher0");

    game.Tap("#botToggle");
    game.Tap("Play: WillowPark");
    game.Join();
    game.AwaitRelease();
    game.Tap("Win");
    game.See("Victory!");
}

TEST(DebugScreen, OpensOneCardPackAfterAnother)
{
    Tester game;
    OpenDebugScreen(game);
    const int wins = game.State()->Match().GetMatchRecord().Wins;
    game.Press("TestOpenCardPack");
    game.Play(InputScript().TapUntilText("Collect"));
    game.Run(3);
    game.Tap("Collect");
    game.Tap("No Thanks");
    game.Run(2);
    EXPECT_EQ(game.State()->Match().GetMatchRecord().Wins, wins + 2);
}

} // namespace
