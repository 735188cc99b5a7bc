#include "client/audio/MenuAudioEvents.h"
#include "client/backend_kit/Plugin.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/PendingRewardsFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKManager.h"
#include "client/ui/collection/CardUpgradePromptScreen.h"
#include "client/ui/collection/TeamLevelScreen.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/crates/reveal/RecoverPickItemPopup.h"
#include "client/ui/crates/reveal/SummaryRewardDisplay.h"
#include "client/ui/framework/CurrencyHeaderWidget.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "engine/base/Files.h"
#include "engine/base/Strings.h"
#include "engine/controls/ScrollView.h"
#include "engine/device/InputScript.h"
#include "engine/onlooker/Onlooker.h"
#include "engine/text/Text.h"
#include "tests/support/FakeAnswers.h"
#include "tests/support/GameStage.h"
#include "tests/support/RulesStage.h"
#include "tests/support/Sounds.h"

#include <fstream>

namespace {

using namespace GameServer;
using namespace testing;
using engine::Ref;
using Shown = OpenCrateScreen::CardRewardType;
using Source = PendingReward::Type;

constexpr auto kEverything =
    R"({"clubMedals": 4, "homeRuns": {"homerun_fireworks": 1}, "ballTrails": {"trail_flame": 1},
    "portraits": {"portrait_gold": 1}, "emotes": {"emoji_bear_sad": 1}, "bats": {"maple_bat": 2},
    "boosts": {"iron_wall": 3}, "equipment": {"helmet_canvas": 2}, "cards": {"Pitcher8": 1, "Catcher3": 900000},
    "currency": {"Premium": 7, "Regular": 90, "Energy": 2, "SeasonTicket": 30, "XP": 1, "EventToken": 1,
                 "PremiumToken": 1, "GenericToken": 1},
    "choiceBats": [{"choice1": "comet_bat", "choice2": "thunder_bat", "amount": 2}],
    "choiceCards": [{"choice1": "Pitcher1", "choice2": "Catcher1", "amount": 3}]})";
constexpr auto kCoinsAndAChoice = R"({"currency": {"Regular": 90},
    "choiceBats": [{"choice1": "comet_bat", "choice2": "thunder_bat", "amount": 2}]})";

struct Reveal : Test, GameStage {
    using GameStage::Run;

    Reveal()
        : GameStage(Player::Calm)
    {}

    // As a level's crate, which the hub leaves alone.
    void PutIntoSave(std::string_view rewards)
    {
        const std::string entry = R"({"id": "gift", "type": 4, "crateKey": "", )" + std::string(rewards.substr(1));
        const std::string name = std::string(KitStage::kTeamId) + ".json";
        for (const auto& file :
             std::filesystem::recursive_directory_iterator(Engine::Current().Settings().dataFolder)) {
            if (file.path().filename() != name)
                continue;
            const std::string save =
                Json::Parse(AsText(Files::ReadBytes(file.path()))).At("Content").ToText(Json::Layout::Compact);
            ASSERT_THAT(save, HasSubstr(R"("pending":[])"));
            std::ofstream(file.path()) << Replace(save, R"("pending":[])", R"("pending":[)" + entry + "]");
        }
        Restart();
    }

    void OpenGift()
    {
        State()->ClaimPendingReward("gift");
        QSDKManager::WaitForPendingCrateOpenResult("ClaimPendingReward",
                                                   [this](bool, const auto& rewards, const auto&) {
                                                       GameServerManager::LoadGameState(false, false);
                                                       Show(rewards.value());
                                                   });
        ASSERT_TRUE(RunUntil(IsOpen));
    }

    void Show(GrantedRewards rewards, Source source = Source::NoType)
    {
        rewards.canShowAdBonus = false;
        OpenCrateScreen::Show(
            rewards, [this](const auto&, const GrantedRewards& shown) { ends.push_back(shown); }, source);
    }

    static bool IsOpen() { return OpenCrateScreen::Instance() && OpenCrateScreen::Instance()->Owner()->IsActiveSelf(); }
    static Ref<Animator> Animation() { return OpenCrateScreen::Instance()->GetComponent<Animator>(); }
    static int Counter() { return Animation()->Integer("CardsRemaining"); }

    // Taps every so many frames, takes the second of two options, and notes each entrance.
    void Watch(int framesPerTap, const std::function<bool()>& isEnough = [] { return !IsOpen(); })
    {
        for (int frame = 1, last = -1; !isEnough(); ++frame) {
            ASSERT_LT(frame, 20000) << "The reveal hangs in " << Animation()->StateName();
            const int type = Animation()->Integer("CardType");
            if (type != std::exchange(last, type) && type >= 0)
                entrances.push_back(static_cast<Shown>(type));
            if (frame % framesPerTap == 0 && IsChoosing())
                Option("option2")->OnSelect();
            if (frame % framesPerTap == 0)
                OpenCrateScreen::Instance()->OnClaimClick();
            Frame();
        }
    }

    static Ref<PickRewardItemWidget> Option(const std::string& name)
    {
        return OpenCrateScreen::Instance()
            ->Owner()
            ->FindChild("stage/rewards/pickRewardDisplay/" + name)
            ->GetComponent<PickRewardItemWidget>();
    }

    static bool IsChoosing() { return Option("option1")->IsActiveAndEnabled(); }
    static int64_t Coins() { return State()->Currency().GetBalance("Regular"); }
    static int64_t AmountIn(Ref<CurrencyHeaderWidget> counter)
    {
        return std::stoll(
            Replace(counter->Owner()->FindChild("currencyText")->GetComponent<Text>()->GetText(), ",", ""));
    }
    static int Bats(const char* id) { return State()->Bats().GetBatCount(id); }
    static int OpenChoices() { return State()->PendingRewards().GetPendingRewardsCount(Source::ChoiceReward); }

    std::vector<Shown> entrances;
    std::vector<GrantedRewards> ends;
};

struct RevealAtPace : Reveal, WithParamInterface<int> {};

TEST_P(RevealAtPace, ShowsEveryKindInOrderCountsDownToZeroAndCallsBackOnce)
{
    PutIntoSave(kEverything);
    OpenGift();
    Watch(GetParam());

    using enum Shown;
    EXPECT_THAT(entrances, ElementsAre(ClubMedals, SeasonTicket, HomeRun, BallTrails, Portrait, Emote, Premium, Regular,
                                       Energy, EventToken, PremiumToken, GenericToken, Bat, PickBatReward, Bat, Boost,
                                       EquipmentRookie, Pro, Legendary, PickCardReward, Rookie));
    EXPECT_EQ(Counter(), 0);
    ASSERT_THAT(ends, SizeIs(1));
    EXPECT_EQ(ends[0].cards.back().ToString(), "Catcher1: { isNew: True, count: 3}");
    EXPECT_EQ(ends[0].bats.At("thunder_bat"), 2);
    EXPECT_EQ(Bats("thunder_bat"), 2);
    Run(2);
    EXPECT_FALSE(Tuning::menuAudio()->openCrateScreen.packopenLoop.IsPlaying());
}

INSTANTIATE_TEST_SUITE_P(FramesPerTap, RevealAtPace, Values(1, 45));

TEST_F(Reveal, ATapDuringAStepOnlyHurriesItAndTheBackKeyIsDead)
{
    Show({.currency = {{"Regular", 90}, {"Energy", 5}, {"XP", 3}}}, Source::QuestReward);
    EXPECT_EQ(Counter(), 1);
    Frame(2);
    OpenCrateScreen::Instance()->OnClaimClick();
    Run(0.25);
    EXPECT_EQ(Animation()->StateName(), "Wait");
    PressBack();
    Run(3);
    EXPECT_EQ(Animation()->StateName(), "Wait");

    Tap("Tap to continue");
    See("+90");
    Run(1);
    Tap("Tap to continue");
    EXPECT_TRUE(RunUntil([&] { return ends.size() == 1; }, 2)) << "One entry has no summary";
}

TEST_F(Reveal, AnUnknownItemAndAStuckAnimationDoNotHoldItUp)
{
    Show({.currency = {{"Premium", 5}}, .portraits = {"portrait_of_nobody", "portrait_gold"}});
    Animation()->SetEnabled(false);
    Watch(10);
    EXPECT_THAT(entrances, ElementsAre(Shown::Portrait, Shown::Premium));
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("portrait_of_nobody")));
    EXPECT_EQ(Counter(), 0);
    EXPECT_THAT(ends, SizeIs(1));
}

TEST_F(Reveal, ASecondShowStartsOverWithItsRewards)
{
    Show({.currency = {{"Premium", 5}}});
    Watch(5, [&] { return !entrances.empty(); });
    Show({.clubMedals = 2});
    Watch(5);
    EXPECT_THAT(entrances, ElementsAre(Shown::Premium, Shown::ClubMedals));
    EXPECT_THAT(ends, ElementsAre(Field(&GrantedRewards::clubMedals, 2)));
}

TEST_F(Reveal, TicketsThatReachATierLeaveItsBarFull)
{
    RulesStage::Do("Debug_GrantCurrency", "SeasonTicket", "20");
    Show({.currency = {{"SeasonTicket", 20}}});
    Watch(5, [&] { return !entrances.empty(); });
    Run(3);
    EXPECT_TRUE(Sees("10/10"));
}

TEST_F(Reveal, SurplusIsExchangedUpTheRarities)
{
    Show({.duplicateCardConversionReward = {{"Pitcher1", {{{"RookieExchange", 10}}, 4}},
                                            {"Pitcher3", {{{"ProExchange", 20}}, 1}}},
          .cardExchangeReward = {{"Pitcher1", {{false, 1, "Pitcher3"}}}, {"Pitcher3", {{true, 1, "Pitcher5"}}}},
          .cards = {{{false, 0, "Pitcher1"}}},
          .totalExchangeRewards = {{"RookieExchange", 10}, {"ProExchange", 20}}});
    Watch(20);
    EXPECT_THAT(TakePlayedSounds(),
                IsSupersetOf({"event:/Presentation/Cards/ExchangePro", "event:/Presentation/Cards/ExchangeAllStar"}));
    EXPECT_EQ(Counter(), 0);
    EXPECT_THAT(ends.at(0).totalExchangeRewards.RemoveZeros(), IsEmpty());
}

TEST_F(Reveal, SurplusEquipmentIsExchangedForBetter)
{
    Show({.duplicateEquipmentConversionReward = {{"helmet_canvas", {{{"RookieEquipmentExchange", 10}}, 4}}},
          .equipmentExchangeReward = {{"helmet_canvas", {{true, 1, "helmet_leather"}}}},
          .equipment = {{{false, 1, "helmet_canvas"}}},
          .totalExchangeRewards = {{"RookieEquipmentExchange", 10}}});
    Watch(20, [&] { return Sees("You Got"); });
    See("Leather Helmet");
    Watch(20);
    EXPECT_THAT(TakePlayedSounds(), Contains("event:/Presentation/Cards/ExchangePro"));
    EXPECT_EQ(Counter(), 0);
    EXPECT_THAT(ends.at(0).totalExchangeRewards.RemoveZeros(), IsEmpty());
}

TEST_F(Reveal, SurplusTokensAreExchangedOnceAndTheOthersPlacedBeforeItCallsBack)
{
    RulesStage::Do("Debug_GrantCards", "Pitcher1", 1);
    RulesStage::Do("Debug_GrantCurrency", "RookieToken", "2");
    Show({.duplicateCardConversionReward = {{"RookieToken", {{{"RookieExchange", 10}}, 5}}},
          .cardExchangeReward = {{"RookieToken", {{true, 1, "Pitcher3"}}}},
          .currency = {{"RookieToken", 2}},
          .totalExchangeRewards = {{"RookieExchange", 10}}});
    Watch(20);
    EXPECT_THAT(entrances, ElementsAre(Shown::Token, Shown::Token));
    EXPECT_THAT(TakePlayedSounds(), Contains("event:/Presentation/Cards/ExchangePro").Times(1));
    EXPECT_EQ(Counter(), 0);
    EXPECT_THAT(ends, IsEmpty());

    Tap("Surprise Me");
    SeeNo("Surprise Me");
    ASSERT_THAT(ends, SizeIs(1));
    EXPECT_THAT(ends[0].totalExchangeRewards.RemoveZeros(), IsEmpty());
}

TEST_F(Reveal, TheSummaryAddsChosenBatsToThoseThatCameAnyway)
{
    PutIntoSave(R"({"bats": {"thunder_bat": 3},
        "choiceBats": [{"choice1": "comet_bat", "choice2": "thunder_bat", "amount": 2}]})");
    OpenGift();
    Watch(3);
    EXPECT_EQ(Bats("thunder_bat"), 5);
    EXPECT_EQ(ends.at(0).bats.At("thunder_bat"), 5);
}

TEST_F(Reveal, ALongSummaryScrollsAndBeginsAtItsTopEachTime)
{
    const auto list = [] {
        return OpenCrateScreen::Instance()
            ->Owner()
            ->FindChild("resultsSummary")
            ->GetComponentInChildren<ScrollView>(Inactive::Include);
    };
    for (int reveal = 0; reveal < 2; ++reveal) {
        Show({.emotes = std::vector<std::string>(16, "emoji_bear_love")});
        Watch(1, [&] { return list()->IsActiveAndEnabled(); });
        Run(0.5);
        EXPECT_FLOAT_EQ(list()->NormalizedPosition().y, 1);
        list()->SetNormalizedPosition(Axis::Vertical, 0);
        EXPECT_FLOAT_EQ(list()->NormalizedPosition().y, 0);
    }
}

TEST_F(Reveal, CoveredByAFullScreenItEndsWhenThatCloses)
{
    Show({.currency = {{"Premium", 5}, {"Regular", 5}}});
    Watch(5, [&] { return !entrances.empty(); });
    TeamLevelScreen::Show();
    Run(1);
    EXPECT_THAT(ends, IsEmpty());
    EXPECT_FALSE(Tuning::menuAudio()->openCrateScreen.packopenLoop.IsPlaying());
    PressBack();
    Run(1);
    EXPECT_THAT(ends, SizeIs(1));
    EXPECT_FALSE(IsOpen());
}

TEST_F(Reveal, ShownAgainFromUnderAPopupItLeavesThatPopupInReach)
{
    Show({.currency = {{"Premium", 5}}});
    GenericPopupScreen::Show("Heads Up", "A message came", false, false);
    Show({.clubMedals = 2});
    Watch(5, [&] { return !ends.empty(); });
    Run(1);
    Tap("OK");
    Run(1);
    EXPECT_THAT(ends, ElementsAre(Field(&GrantedRewards::clubMedals, 2)));
    EXPECT_FALSE(IsOpen());
}

TEST_F(Reveal, TheUsualEndCountsTheHeaderUpToTheTrueBalances)
{
    const CurrencyDict gains{{"Premium", 7}, {"Regular", 250}, {"Energy", 3}, {"GenericToken", 2}};
    for (const auto& [currency, amount] : gains)
        RulesStage::Do("Debug_GrantCurrency", currency, std::to_string(amount));
    OpenCrateScreen::Show(GrantedRewards{.currency = gains}, "crate_diamond");
    Watch(3);
    EXPECT_EQ(AmountIn(HeaderPanelWidget::GetCoinsWidget()), Coins() - 250);

    Run(12);
    const auto counters =
        HeaderPanelWidget::Instance()->Owner()->GetComponentsInChildren<CurrencyHeaderWidget>(Inactive::Include);
    std::vector<CurrencyType> counted;
    for (const Ref<CurrencyHeaderWidget>& counter : counters) {
        counted.push_back(counter->GetCurrencyType());
        EXPECT_EQ(AmountIn(counter), State()->Currency().GetBalance(EnumName(counted.back())));
    }
    EXPECT_THAT(counted, IsSupersetOf({CurrencyType::Regular, CurrencyType::Premium, CurrencyType::Energy}));
}

TEST_F(Reveal, TheOfferOfABonusCrateTakesTheCallbackOver)
{
    FakeAnswer("is_ad_bonus_crate_available", "true");
    ASSERT_TRUE(State()->Crates().IsAdBonusCrateAvailable() && !CalloutManager::ReturnToHubCheck());
    RulesStage::Do("Debug_GrantCards", "Pitcher1", 1);
    RulesStage::Do("Debug_GrantCurrency", "RookieToken", "2");
    GrantedRewards rewards{.clubMedals = 2};
    rewards.canShowAdBonus = true;
    OpenCrateScreen::Show(rewards, [this](const auto&, const auto& shown) { ends.push_back(shown); }, Source::NoType);
    Watch(3);
    EXPECT_THAT(ends, SizeIs(0));
    Tap("No Thanks");
    EXPECT_THAT(ends, SizeIs(1));
}

TEST_F(Reveal, AChoiceWhosePostFailsIsKeptThroughTheReboot)
{
    PutIntoSave(kCoinsAndAChoice);
    OpenGift();
    Watch(3, IsChoosing);
    Plugin::CallQSDKFunction("DebugCommandError", "Client");
    Watch(3, [&] { return Sees("Connection Lost"); });
    Run(5);
    EXPECT_EQ(entrances.back(), Shown::PickBatReward);
    TakeErrors();

    Tap("OK");
    Run(1);
    AwaitBoot();
    Run(5);
    EXPECT_THAT(ends, IsEmpty());
    EXPECT_EQ(Bats("thunder_bat"), 2);
    EXPECT_EQ(OpenChoices(), 0);
}

TEST_F(Reveal, WithoutACallbackNewCardsLeadToTheUpgradePrompt)
{
    RulesStage::Do("Debug_GrantCards", "Pitcher1", 30);
    OpenCrateScreen::Show(GrantedRewards{.currency = {{"Regular", 5}}, .cards = {{{true, 30, "Pitcher1"}}}}, {},
                          Source::NoType);
    Watch(1);
    EXPECT_TRUE(MenuManager::GetTopMenu().As<CardUpgradePromptScreen>());
}

TEST_F(Reveal, TheBonusCrateIsOfferedAlsoWhenNoCardCanBeUpgraded)
{
    FakeAnswer("is_ad_bonus_crate_available", "true");
    OpenCrateScreen::Show(GrantedRewards{.currency = {{"Regular", 5}}, .cards = {{{false, 0, "Pitcher1"}}}}, {},
                          Source::NoType);
    Watch(1);
    Run(1);
    Tap("No Thanks");
}

TEST_F(Reveal, TheTapsThatHurryItOnMakeNoChoice)
{
    PutIntoSave(kCoinsAndAChoice);
    OpenGift();
    Watch(3, IsChoosing);
    for (int tap = 0; tap < 6; ++tap)
        Play(InputScript().Tap(Onlooker::BoundsOf(*Option("option1")->Owner()).Center()).Wait(0.1));
    EXPECT_EQ(OpenChoices(), 1);
    Tap("#option1");
    EXPECT_TRUE(RunUntil([] { return OpenChoices() == 0; }, 5));
}

TEST_F(Reveal, AChoiceThatCannotBeClaimedIsNotShownAsGranted)
{
    Show({.batChoiceReward = {{"gone", {"comet_bat", "thunder_bat", 2}}}});
    Watch(5, [&] { return !MenuManager::GetTopMenu().As<OpenCrateScreen>(); });
    Run(5);
    See("Connection Lost");
    EXPECT_THAT(entrances, ElementsAre(Shown::PickBatReward));
    EXPECT_THAT(ends, IsEmpty());
    TakeErrors();
}

TEST_F(Reveal, TheRecoveryPopupClaimsOnlyTheFirstOfTwoTaps)
{
    PutIntoSave(kCoinsAndAChoice);
    std::vector<std::string> picks;
    const auto offer = [&] {
        RecoverPickItemPopup::Show("gift", {.batChoiceReward = {{"gift", {"comet_bat", "thunder_bat", 2}}}},
                                   [&](const std::string& id, const auto&) { picks.push_back(id); });
    };
    offer();
    Tap("#RecoverPickItemPopup/closeButton");
    EXPECT_TRUE(State()->PendingRewards().GetPendingRewardData("gift"));

    offer();
    for (const auto& option :
         RecoverPickItemPopup::Instance()->Owner()->GetComponentsInChildren<PickRewardItemWidget>())
        option->OnSelect();
    EXPECT_THAT(picks, ElementsAre("comet_bat"));
    EXPECT_FALSE(State()->PendingRewards().GetPendingRewardData("gift"));
    SeeNo("Pick One");
}

TEST_F(Reveal, TheTapsThatHurryItOnMakeNoneOfTheChoicesThatStillWait)
{
    int picks = 0;
    RecoverPickItemPopup::ShowBats("gift", {"comet_bat", "thunder_bat", 2}, [&](const auto&, const auto&) { ++picks; });
    Run(0.4);
    const Ref<PickRewardItemWidget> option =
        RecoverPickItemPopup::Instance()->Owner()->GetComponentInChildren<PickRewardItemWidget>();
    Play(InputScript().Tap(Onlooker::BoundsOf(*option->Owner()).Center()));
    EXPECT_EQ(picks, 0);
    Tap("#option1");
    EXPECT_EQ(picks, 1);
}

enum class Moment { Claimed, CrateShown, CoinsShown, Choosing, Picked, BatShown, Over };
struct RevealStopped : Reveal, WithParamInterface<Moment> {};

TEST_P(RevealStopped, LosesNothingAndGivesNothingTwice)
{
    const Moment moment = GetParam();
    PutIntoSave(kCoinsAndAChoice);
    const int64_t coins = Coins();
    if (moment == Moment::Claimed)
        State()->ClaimPendingReward("gift");
    else
        OpenGift();
    if (moment >= Moment::CoinsShown)
        Watch(3, [&] { return !entrances.empty(); });
    if (moment >= Moment::Choosing)
        Watch(3, IsChoosing);
    if (moment >= Moment::Picked)
        Option("option2")->OnSelect();
    if (moment >= Moment::BatShown)
        Watch(3, [&] { return entrances.back() == Shown::Bat; });
    if (moment == Moment::Over)
        Watch(3);

    Restart();
    bool isPosted = false;
    GameServerManager::Save("Debug", [&](bool, const auto&, const auto&) { isPosted = true; });
    ASSERT_TRUE(RunUntil([&] { return isPosted; }));
    EXPECT_EQ(Coins(), coins + 90);
    EXPECT_EQ(Bats("thunder_bat"), moment >= Moment::Picked ? 2 : 0);
    EXPECT_EQ(OpenChoices(), moment >= Moment::Picked ? 0 : 1);
}

INSTANTIATE_TEST_SUITE_P(At, RevealStopped,
                         Values(Moment::Claimed, Moment::CrateShown, Moment::CoinsShown, Moment::Choosing,
                                Moment::Picked, Moment::BatShown, Moment::Over));

} // namespace
