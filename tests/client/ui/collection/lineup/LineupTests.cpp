#include "client/match/engine/PreMatchData.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/match/presentation/tutorial/TutorialTuning.h"
#include "client/pvp/matchmaking/MatchLoadingScreen.h"
#include "client/rules/competition/GameModeFunctions.h"
#include "client/rules/competition/OpScheduler.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/BoostFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/session/GameManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/spare/Draggable.h"
#include "client/ui/collection/CardDetailsPopupScreen.h"
#include "client/ui/collection/lineup/BatInfoPopupDialog.h"
#include "client/ui/collection/lineup/BatSwapPopupScreen.h"
#include "client/ui/collection/lineup/BatWidgets.h"
#include "client/ui/collection/lineup/BoostSelectScreen.h"
#include "client/ui/collection/lineup/MatchSetupScreen.h"
#include "client/ui/collection/lineup/PlayerSelectPopup.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/hub/callouts/CalloutTuning.h"
#include "engine/assets/Templates.h"
#include "engine/base/Lists.h"
#include "engine/controls/ScrollView.h"
#include "engine/core/Scene.h"
#include "engine/device/Input.h"
#include "engine/device/InputScript.h"
#include "engine/localisation/Translations.h"
#include "engine/render/Sprite.h"
#include "engine/text/Text.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "tests/support/FakeAnswers.h"
#include "tests/support/GameStage.h"
#include "tests/support/Progression.h"
#include "tests/support/RulesStage.h"
#include "tests/support/Sounds.h"

#include <gtest/gtest.h>

using namespace GameServer;

namespace {

using Ids = std::vector<std::string>;

class Lineup : public testing::Test {
protected:
    Lineup() { Open(); }

    void Open()
    {
        MatchSetupScreen::Show(1, OpsTuningType::Invalid, true);
        game.Run(0.5);
    }

    // From the boosts on. A rich player is in the race, and so chooses a bat.
    void PlayBall()
    {
        game.Tap("PLAY BALL!");
        game.See("Race bats earn extra fame!");
        game.Tap("Comet Bat");
        game.Tap("#startButton");
    }

    static CardFunctions Cards() { return GameStage::State()->Cards(); }
    static std::string ActiveBat() { return GameStage::State()->Bats().GetActiveBat(); }
    static std::string NameOf(const std::string& cardId) { return Translations::Text(CardTuning::GetCardName(cardId)); }
    // As the line-up lists it.
    static std::vector<BenchSorting::Group> Bench(BenchSorting::Key key, bool isDescending = false)
    {
        return BenchSorting{.key = key, .isDescending = isDescending, .isOwnedFirst = false, .announcesCards = true}
            .Groups(Cards());
    }
    static Vector2 PlaceOf(const std::string& name) { return InputScript::Place(name).OnScreen(); }

    void Point(PointerChange::Kind kind, Vector2 position, double thenWait = 0.05)
    {
        Input::Feed(PointerChange{kind, 0, position});
        game.Run(thenWait);
    }

    void LiftAndCarry(const std::string& from, const std::string& to, double holdSeconds = 0.4)
    {
        Point(PointerChange::Kind::Down, PlaceOf(from), holdSeconds);
        Point(PointerChange::Kind::Move, PlaceOf(to));
    }

    void Drag(const std::string& from, const std::string& to, double holdSeconds = 0.4)
    {
        LiftAndCarry(from, to, holdSeconds);
        Point(PointerChange::Kind::Up, PlaceOf(to));
    }

    void TapTwice(const std::string& name, double pause = 0.1)
    {
        game.Run(0.5);
        const Vector2 place = PlaceOf(name);
        game.Play(InputScript().Tap(place).Wait(pause).Tap(place).Wait(0.5));
    }

    void OpenOrder()
    {
        game.Tap("Order");
        game.Run(1);
    }

    GameStage game{Player::Rich};
};

TEST_F(Lineup, ABenchCardTakesItsPositionAndKeepsItAfterARestart)
{
    game.Tap("#Catcher");
    game.Tap(NameOf("Catcher1"));
    game.Tap("#swapButton");
    game.SeeNo(NameOf("Catcher2"));
    game.See("Team cost");
    EXPECT_TRUE(game.Sees(NameOf("Catcher1")));
    EXPECT_FALSE(game.Sees(NameOf("Catcher0")));
    game.Tap("Bench");

    game.Restart();
    EXPECT_EQ(Cards().GetActiveCardByPosition(CardFieldPosition::Catcher), "Catcher1");
}

TEST_F(Lineup, ASwapFromTheBenchShowsOnTheField)
{
    game.Tap("Bench");
    game.Tap(NameOf("Pitcher0"));
    game.Tap("#swapButton");
    game.Tap("Line-up");
    game.See(NameOf("Pitcher0"));
    EXPECT_FALSE(game.Sees(NameOf("Pitcher1")));
}

TEST_F(Lineup, APositionStaysOpenWhileItsCardIsUpgraded)
{
    game.Tap("#Pitcher");
    game.Run(1);
    game.Tap("#infoButton");
    game.See("Strikeouts");
    game.Tap("#playerDetailsPopup/closeButton");
    game.Tap("UPGRADE");
    game.Tap("#upgradeButton");
    game.Tap("Tap to continue");
    game.PressBack();
    game.See("Level 3");
    EXPECT_TRUE(game.RunUntil([&] { return game.CanTap(NameOf("Pitcher0")); }, 0.3));
}

TEST_F(Lineup, TheBackKeyClosesAPositionFirst)
{
    game.Tap("#Pitcher");
    game.Run(1);
    game.Tap("#infoButton");
    game.See("Strikeouts");
    game.PressBack();
    game.SeeNo("Strikeouts");
    // The second press comes while the position slides away.
    game.PressBack();
    game.PressBack();
    game.See("Team cost");
    game.Run(1);
    EXPECT_TRUE(game.CanTap("#playButton"));
}

TEST_F(Lineup, LeavingWhileAPositionSlidesInLeavesNothingInTheWay)
{
    game.Tap("#Catcher");
    MatchSetupScreen::Close();
    Open();
    EXPECT_TRUE(game.CanTap("#Catcher"));
    EXPECT_TRUE(game.CanTap("#playButton"));
}

TEST_F(Lineup, TheRostersPopupSwapsACardWithOneSoundAndCloses)
{
    game.PressBack();
    game.Tap("#rosterButton");
    game.Tap("P");
    game.Run(1);
    game.Tap(NameOf("Pitcher0"));
    TakePlayedSounds();
    game.Tap("#swapButton");
    game.Run(2);
    EXPECT_TRUE(Cards().IsInActiveDeck("Pitcher0"));
    EXPECT_FALSE(MenuManager::IsActive(PlayerSelectPopup::Instance()));
    EXPECT_EQ(std::ranges::count(TakePlayedSounds(), "event:/Presentation/Cards/Swap"), 1);
}

TEST_F(Lineup, EachOrderGroupsTheBenchItsOwnWay)
{
    const struct {
        BenchSorting::Key key;
        std::string first, last;
    } cases[] = {
        {BenchSorting::Key::Position, "Pitcher", "Designated Hitter"},
        {BenchSorting::Key::Rarity, "BEGINNER", "LEGENDARY"},
    };
    for (const auto& [key, first, last] : cases) {
        const auto groups = Bench(key);
        EXPECT_EQ(groups.front().label, first);
        EXPECT_EQ(groups.back().label, last);
        EXPECT_EQ(Bench(key, true).front().label, last);
    }

    EXPECT_EQ(Bench(BenchSorting::Key::Division).at(0).label, "BEGINNER");
    EXPECT_EQ(Bench(BenchSorting::Key::Division).at(1).label, "Stadium 1");

    const auto byCost = Bench(BenchSorting::Key::Cost, true);
    ASSERT_EQ(byCost.size(), 1u);
    EXPECT_TRUE(std::ranges::is_sorted(byCost[0].cardIds, std::greater(),
                                       [](const std::string& id) { return Cards().GetCardSalaryCost(id); }));

    RulesStage::Do("Debug_GrantCards", "Catcher1", 50);
    RulesStage::Do("Debug_SetCardsLevel", "Pitcher1", 10);
    const auto byUpgrades = Bench(BenchSorting::Key::Upgrades);
    ASSERT_EQ(byUpgrades.size(), 3u);
    EXPECT_EQ(byUpgrades[0].cardIds.at(0), "Catcher1");
    EXPECT_GE(IndexOf(byUpgrades[1].cardIds, "Catcher0"), 0);
    EXPECT_GE(IndexOf(byUpgrades[2].cardIds, "Pitcher1"), 0);
}

TEST_F(Lineup, CardsThatAreNotReadyAreAllListedByPositionAndOneByRarity)
{
    const auto listed = [](BenchSorting::Key key) {
        Ids ids;
        for (const auto& group : Bench(key))
            std::ranges::copy_if(group.cardIds, std::back_inserter(ids),
                                 [](const std::string& id) { return id == "Pitcher2" || id == "Pitcher3"; });
        return ids;
    };
    Tuning::cards()->pitcher.at(2).isCardReadyForGame = false;
    Tuning::cards()->pitcher.at(3).isCardReadyForGame = false;
    EXPECT_EQ(listed(BenchSorting::Key::Position), (Ids{"Pitcher2", "Pitcher3"}));
    EXPECT_EQ(listed(BenchSorting::Key::Rarity), Ids{"Pitcher3"});
    EXPECT_EQ(listed(BenchSorting::Key::Cost), Ids{});
}

TEST_F(Lineup, ASortButtonTurnsItsOrderRound)
{
    game.Tap("Bench");
    game.See(NameOf("Pitcher0"));
    game.Tap("Position");
    game.See(NameOf("DesignatedHitter0"));
    game.SeeNo(NameOf("Pitcher0"));
}

TEST_F(Lineup, ACardStaysNewUntilItHasBeenInSight)
{
    const auto newCards = [](CardFieldPosition position) {
        return std::ranges::count_if(Cards().GetCardListForPosition(position),
                                     [](const std::string& id) { return Cards().IsCardNew(id); });
    };
    const auto farDown = newCards(CardFieldPosition::CenterField);
    EXPECT_GT(farDown, 0);
    EXPECT_GT(newCards(CardFieldPosition::Pitcher), 0);
    game.Tap("Bench");
    game.Run(1);
    EXPECT_EQ(newCards(CardFieldPosition::Pitcher), 0);
    EXPECT_EQ(newCards(CardFieldPosition::CenterField), farDown);
}

TEST_F(Lineup, TwoBattersChangePlacesAndTheOrderIsSaved)
{
    OpenOrder();
    Ids order = Cards().BattingOrder();
    Drag("slot1", "slot4");
    Drag("slot4", "slot9");
    std::swap(order[0], order[3]);
    std::swap(order[3], order[8]);
    EXPECT_EQ(Cards().GetSavedBattingOrder(), order);

    game.Restart();
    EXPECT_EQ(Cards().BattingOrder(), order);
}

TEST_F(Lineup, ARowThatIsNotHeldOrComesBackChangesNothing)
{
    OpenOrder();
    const Ids saved = Cards().GetSavedBattingOrder();
    Drag("slot1", "slot4", 0.05);
    Drag("slot2", "slot2");
    EXPECT_EQ(Cards().GetSavedBattingOrder(), saved);
    EXPECT_EQ(MenuManager::GetTopMenu(), MatchSetupScreen::Instance());
}

TEST_F(Lineup, ADragThatIsCutShortPutsItsRowBackAtFullSize)
{
    OpenOrder();
    const Ids order = Cards().BattingOrder();
    LiftAndCarry("slot1", "slot4");
    MatchSetupScreen::Close();
    Point(PointerChange::Kind::Up, {});
    Open();
    OpenOrder();
    EXPECT_EQ(Scenes::FindObject("slot1/containedObject")->GetTransform()->LocalScale(), (Vector3{1, 1, 1}));
    EXPECT_EQ(Cards().BattingOrder(), order);
}

TEST_F(Lineup, ADraggableLandsWhereItsPlaceholderIsOrGoesBackOutsideItsZone)
{
    const Ref<SceneObject> list = Instantiate(Templates::Parse(R"({"name": "Zone", "look": "Column", "size": [400, 600],
        "TouchArea": {}, "DropZone": {}, "children": [
          {"name": "First", "Graphic": {}, "Draggable": {"placeholder": "#gap"}},
          {"name": "Second", "Graphic": {}}, {"name": "Third", "Graphic": {}}, {"id": "gap", "active": false}]})"),
                                              MenuManager::GetTopCanvas()->Owner());
    game.Frame(2);
    const Vector2 start = PlaceOf("Zone/First");
    const auto dragThrough = [&](std::vector<Vector2> path) {
        Point(PointerChange::Kind::Down, PlaceOf("Zone/First"));
        for (const Vector2 step : path)
            Point(PointerChange::Kind::Move, start + step);
        Point(PointerChange::Kind::Up, start + path.back());
        return list->FindChild("First")->SiblingIndex();
    };
    EXPECT_EQ(dragThrough({{0, -30}, {0, -300}, {450, -300}}), 0);
    EXPECT_EQ(dragThrough({{0, -30}, {0, -300}}), 2);
}

TEST_F(Lineup, OnlyABatThatIsHeldCanBeTaken)
{
    Ids swaps;
    BatSwapPopupScreen::OnBatSwapPressed.Add([&](const std::string& id) { swaps.push_back(id); });
    game.Tap("Maple Bat");
    game.Tap("Thunder Bat");
    game.See("Get More");
    EXPECT_FALSE(game.Sees("Use This Bat"));

    game.Tap("Comet Bat");
    game.Tap("Use This Bat");
    game.SeeNo("Use This Bat");
    game.PressBack();
    game.SeeNo("Maple Bat");
    game.See("Comet Bat");
    game.See("x2");
    EXPECT_EQ(ActiveBat(), "comet_bat");
    EXPECT_EQ(swaps, Ids{"comet_bat"});
}

TEST_F(Lineup, ABatThatIsMissingIsSoldOnTheSpot)
{
    game.Tap("Maple Bat");
    game.Tap("Thunder Bat");
    game.Tap("Get More");
    game.See("Pick a pack");
    game.Tap("54");
    game.Tap("#buyButton");
    Progression::Collect(game);
    game.PressBack();
    game.Tap("Thunder Bat");
    game.Tap("Use This Bat");
    game.SeeNo("Use This Bat");
    EXPECT_EQ(ActiveBat(), "thunder_bat");
}

TEST_F(Lineup, ABatThatRanOutMeanwhileIsNotShownAsTaken)
{
    int swaps = 0;
    BatSwapPopupScreen::Show([&](const std::string&) { ++swaps; });
    game.Tap("Comet Bat");
    game.See("Use This Bat");
    for (int match = 0; match < 2; ++match)
        RulesStage::Do("Debug_StartMatch", 1, "comet_bat", "");
    game.Tap("Use This Bat");
    game.SeeNo("x2");
    EXPECT_EQ(ActiveBat(), "maple_bat");
    EXPECT_EQ(swaps, 0);
}

TEST_F(Lineup, TheGuideFramesTheFirstHeldBatAndStopsTheListUntilItCloses)
{
    BatSwapPopupScreen::Show();
    const Ref<BatSwapPopupScreen> popup = BatSwapPopupScreen::Instance();
    popup->HighlightBlockingGuidePopup();
    game.Run(1);
    const Ref<RectTransform> area = BatSwapPopupScreen::GetBlockingArea(4);
    const auto entry = area->Owner()->Parent()->GetComponent<SelectBatWidget>();
    EXPECT_EQ(entry->cardWidget->nameText->GetText(), "Maple Bat");
    EXPECT_EQ(area->Size(), entry->GetRectTransform()->Size());
    EXPECT_FALSE(popup->scrollRect->IsEnabled());
    game.PressBack();
    EXPECT_TRUE(popup->scrollRect->IsEnabled());
}

TEST_F(Lineup, AModesChoiceOfBatsMarksOnlyWhatTheRulesPutInHand)
{
    const auto offer = [](const std::string& batId) {
        const auto entry = Instantiate(Templates::Parse(R"({"BatSelectWidget": {}, "children": [
            {"id": "nameText", "look": "Label"}, {"id": "bonusText", "look": "Label"},
            {"id": "amountText", "look": "Label"}, {"id": "batImage", "look": "Icon", "DynamicImage": {}},
            {"id": "selectedHighlight"}, {"id": "overrideShader", "OverrideShader": {}}, {"id": "purchaseButton"}]})"),
                                       MenuManager::GetTopCanvas()->Owner())
                               ->GetComponent<BatSelectWidget>();
        entry->Setup(batId, false);
        return entry;
    };
    const auto plain = offer("default_bat"), maple = offer("maple_bat"), comet = offer("comet_bat");
    EXPECT_EQ(maple->Owner()->FindChild("bonusText")->GetComponent<Text>()->GetText(), "+20% bonus");
    maple->OnBatPressed();
    plain->OnBatPressed();
    for (int match = 0; match < 2; ++match)
        RulesStage::Do("Debug_StartMatch", 1, "comet_bat", "");
    comet->OnBatPressed();
    EXPECT_TRUE(plain->IsSelected());
    EXPECT_FALSE(maple->IsSelected() || comet->IsSelected());
    EXPECT_EQ(ActiveBat(), "default_bat");
    EXPECT_EQ(GameManager::PreMatch().players[0].equippedBat, "default_bat");
}

TEST_F(Lineup, PlayLeadsThroughTheBoostsToTheSearchWhichCanBeLeftAndBegunAgain)
{
    const int64_t energy = GameStage::State()->Currency().GetBalance("Energy");
    game.Tap("#playButton");
    PlayBall();
    game.Tap("#MatchmakingScreen/cancelButton");
    game.See("Race bats earn extra fame!");
    game.PressBack();
    game.See("Offense 0/1");
    EXPECT_EQ(GameStage::State()->Currency().GetBalance("Energy"), energy);
    EXPECT_EQ(ActiveBat(), "comet_bat");

    PlayBall();
    ASSERT_TRUE(game.RunUntil([] { return !!MatchLoadingScreen::Instance(); }));
    EXPECT_EQ(GameManager::PreMatch().worldId, 1);
    EXPECT_EQ(GameManager::PreMatch().players[0].equippedBat, "comet_bat");
}

TEST_F(Lineup, ABoostIsPickedForOneMatch)
{
    game.Tap("#playButton");
    game.Tap("Power Surge");
    PlayBall();
    game.Tap("#MatchmakingScreen/cancelButton");
    EXPECT_EQ(GameStage::State()->Boosts().GetActiveBoosts(), (Ids{"power_surge", ""}));
    RulesStage::WinMatch();
    EXPECT_EQ(GameStage::State()->Boosts().GetActiveBoosts(), (Ids{"", ""}));
    EXPECT_EQ(GameStage::State()->Boosts().GetBoostPurchases("power_surge"), 2);
}

TEST_F(Lineup, BoostsAreActivatedByPlayAloneAndOnlyWhilePicked)
{
    RulesStage::Do("PurchaseBoost", "iron_wall", 1, false);
    const auto defence = [] { return GameStage::State()->Boosts().GetActiveBoost(BoostType::Defensive); };
    game.Tap("#playButton");
    game.Tap("Iron Wall");
    game.See("Defense 1/1");
    game.See("Offense 0/1");
    game.PressBack();
    EXPECT_EQ(defence(), "");

    int plays = 0;
    BoostSelectScreen::Show([&] { ++plays; });
    game.See("Defense 0/1");
    game.Tap("Iron Wall");
    game.Tap("Iron Wall");
    game.Tap("PLAY BALL!");
    EXPECT_EQ(defence(), "");
    game.Tap("Iron Wall");
    game.Tap("PLAY BALL!");
    EXPECT_EQ(defence(), "iron_wall");
    EXPECT_EQ(plays, 2);
    EXPECT_EQ(GameManager::PreMatch().worldId, 1);
}

TEST_F(Lineup, ADoubleTapThatBuysABoostDoesNotStartTheMatch)
{
    game.Tap("#playButton");
    game.Tap("Get Some");
    TapTwice("purchaseButton", 0.4);
    game.See("Defense 1/1");
    EXPECT_EQ(MenuManager::GetTopMenu(), BoostSelectScreen::Instance());
}

TEST_F(Lineup, ADoubleTapThatEndsAnUpgradeDoesNotBeginTheNext)
{
    RulesStage::Do("Debug_GrantCards", "Pitcher1", 50);
    game.Tap("P");
    game.Tap("UPGRADE");
    game.Run(1);
    const Vector2 upgrade = PlaceOf("upgradeButton");
    game.Tap("#upgradeButton");
    game.See("Tap to continue");
    game.Play(InputScript().Tap(upgrade).Wait(0.4).Tap(upgrade).Wait(0.5));
    EXPECT_EQ(MenuManager::GetTopMenu(), CardDetailsPopupScreen::Instance());
}

TEST_F(Lineup, ADoubleTapThatSwapsGearOpensNothing)
{
    game.Tap("Gear");
    game.Tap("#gloveWidget");
    game.Tap("Starlight Glove");
    TapTwice("swapButton");
    EXPECT_EQ(MenuManager::GetTopMenu(), MatchSetupScreen::Instance());
}

TEST_F(Lineup, ATeamOverItsCapOrWithoutTheFeeDoesNotPlay)
{
    RulesStage::Do("Debug_GrantCurrency", "Energy", "-1000");
    game.Tap("#playButton");
    game.See("Out of Energy");
    game.PressBack();

    RulesStage::Do("DEBUG_GrantPermanentSalaryCap", -1000);
    game.Tap("#playButton");
    game.See(Translations::Text("DIALOG_SALARY CAP_EXCEEDED_TITLE"));
    EXPECT_FALSE(BoostSelectScreen::Instance());
}

TEST_F(Lineup, TheOwnerOfAGuideBatIsAskedToTakeItFirst)
{
    RulesStage::Do("Debug_GrantBats", "aimassist_bat", 1);
    RulesStage::Do("SwapActiveBat", "default_bat");
    game.Tap("#playButton");
    game.Tap("#okButton");
    game.See("x1");
    EXPECT_EQ(ActiveBat(), "aimassist_bat");
    EXPECT_FALSE(BoostSelectScreen::Instance());
    game.Tap("#playButton");
    game.See("PLAY BALL!");
}

TEST_F(Lineup, TheOwnerOfAGuideBatCanPlayWithoutIt)
{
    RulesStage::Do("Debug_GrantBats", "aimassist_bat", 1);
    RulesStage::Do("SwapActiveBat", "default_bat");
    game.Tap("#playButton");
    game.Tap("#cancelButton");
    game.See("PLAY BALL!");
    EXPECT_EQ(ActiveBat(), "default_bat");
}

TEST_F(Lineup, TheOfferOfAGuideBatCanBeDeclined)
{
    RulesStage::Do("SwapActiveBat", "default_bat");
    FakeAnswer("has_pre_game_ad_offer", "true");
    game.Tap("#playButton");
    game.See("Watch Video");
    game.Tap("#closeButton");
    game.See("PLAY BALL!");
    EXPECT_EQ(ActiveBat(), "default_bat");
}

TEST_F(Lineup, AVideoEarnsTheGuideBatOnlyWhenItIsWatchedToItsEnd)
{
    RulesStage::Do("SwapActiveBat", "default_bat");
    FakeAnswer("has_pre_game_ad_offer", "true");
    game.Tap("#playButton");
    game.Tap("Watch Video");
    game.Tap("#VideoPlacard/closeButton");
    game.Run(8);
    game.Tap("#playButton");
    EXPECT_EQ(GameStage::State()->Bats().GetBatCount("aimassist_bat"), 0);

    game.Tap("Watch Video");
    game.Run(8);
    for (int taps = 0; taps < 20 && ActiveBat() == "default_bat"; ++taps)
        game.Play(InputScript().Tap({540, 700}).Wait(1));
    EXPECT_EQ(ActiveBat(), "aimassist_bat");
}

TEST_F(Lineup, ABatShowsItsBonusOnlyWhileItsTournamentRuns)
{
    const OpEventInfo event = OpScheduler().GetNextUpcomingEventMode(OpsTuningType::BatTournament);
    game.Wait(OpScheduler::GetEventTimeLeftToStart(event));
    BatInfoPopupScreen::Show("maple_bat");
    game.See("+100% to +300%");
    BatInfoPopupScreen::Show("feather_bat");
    game.SeeNo("% to +");
}

TEST_F(Lineup, ABatsBonusAgainstABossShowsThatBoss)
{
    const OpEventInfo event = OpScheduler().GetNextUpcomingEventMode(OpsTuningType::BossHunt);
    game.Wait(OpScheduler::GetEventTimeLeftToStart(event));
    BatInfoPopupScreen::Show("maple_bat");
    game.Run(1);
    std::vector<std::string> icons;
    for (const auto& line : BatInfoPopupScreen::Instance()->Owner()->GetComponentsInChildren<BatBonusItemWidget>())
        icons.push_back(line->eventIcon->image()->ShownSprite()->Name());
    EXPECT_THAT(icons, testing::Contains(testing::AnyOf("emoji_bear_roar", "event_robot")));
}

TEST_F(Lineup, ABatShowsWhatItAddsInEachModeOfTheRotation)
{
    const auto modes = [] { return GameStage::State()->GameModes(); };
    for (const auto& [key, bonus] :
         {std::pair{"pennant_race", "+20% in the Pennant Race"}, {"homerun_derby", "10% chance of x2"}}) {
        for (int days = 0; modes().GetActiveGameMode().Key != key; ++days) {
            ASSERT_LT(days, 60) << key;
            game.Wait(TimeSpan::FromHours(24));
        }
        BatInfoPopupScreen::Show("maple_bat");
        game.See(bonus);
    }
}

TEST_F(Lineup, EachHintIsGivenOnce)
{
    const auto hint = [](const char* term) { return Translations::Text(std::string("CALLOUT_") + term); };
    const auto tapAnywhere = [&] { game.Play(InputScript().Wait(0.5).Tap({540, 1000}).Wait(0.5)); };
    // They come only during the tutorial, whose own match is no game.
    for (const char* id : {"MatchFlowLineUpPanelClosed", "MatchFlowLineUpPanelOpen", "VisitedMatchFlowBattingOrder"})
        EXPECT_LT(Tuning::callouts()->GetRequiredMatchesToShow(id), Tuning::tutorial()->numberOfMatches) << id;

    RulesStage::Do("Debug_ResetCallouts");
    Tuning::tutorial()->numberOfMatches = 100;
    Open();
    game.See(hint("MATCH_FLOW_LINE_UP_PANEL_CLOSED"));
    game.Tap("#FirstBase");
    game.Run(1);
    EXPECT_TRUE(CalloutScreen::Instance()->IsHighlightActive);

    Open();
    EXPECT_FALSE(game.Sees(hint("MATCH_FLOW_LINE_UP_PANEL_CLOSED")));
    game.Tap("Order");
    game.See(hint("VISITED_MATCH_FLOW_BATTING_ORDER"));
    tapAnywhere();
    game.See(hint("VISITED_MATCH_FLOW_BATTING_ORDER_2"));
    tapAnywhere();

    game.Tap("#batCardWidget");
    game.See(hint("SWAP_BATS"));
    game.Tap("Comet Bat");
    game.Tap("Use This Bat");
    game.SeeNo(hint("SWAP_BATS"));
    game.PressBack();

    Tuning::tutorial()->numberOfMatches = 0;
    const auto askAboutABoost = [&] {
        game.Tap("#playButton");
        game.Tap("#infoButton");
        game.PressBack();
        game.See(hint("BOOST_FTUE"));
    };
    askAboutABoost();
    game.PressBack();
    game.SeeNo(hint("BOOST_FTUE"));
    askAboutABoost();
    tapAnywhere();
    game.See(hint("BOOST_FTUE_2"));
    tapAnywhere();
    EXPECT_TRUE(game.CanTap("PLAY BALL!"));
    EXPECT_FALSE(CalloutManager::BoostFTUE() || CalloutManager::MatchFlowBattingOrderCheck());
}

} // namespace
