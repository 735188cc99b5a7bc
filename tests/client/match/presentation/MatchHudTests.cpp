#include "client/audio/AudioSettings.h"
#include "client/audio/GameplayAudioEvents.h"
#include "client/common/Localization.h"
#include "client/match/engine/ball/Bat.h"
#include "client/match/engine/ball/PitchData.h"
#include "client/match/engine/camera/MatchCamera.h"
#include "client/match/engine/cards/BoostTuning.h"
#include "client/match/engine/cards/EquipmentTuning.h"
#include "client/match/engine/players/Pitcher.h"
#include "client/match/presentation/hud/AbilityHud.h"
#include "client/match/presentation/hud/BattersEye.h"
#include "client/match/presentation/hud/BoostHUD.h"
#include "client/match/presentation/hud/EmotePanel.h"
#include "client/match/presentation/hud/EquipmentHudTab.h"
#include "client/match/presentation/hud/HomeRunEffectSpawner.h"
#include "client/match/presentation/hud/HudWidgets.h"
#include "client/match/presentation/hud/InGameInfo.h"
#include "client/match/presentation/hud/MatchDialog.h"
#include "client/match/presentation/hud/MatchHud.h"
#include "client/match/presentation/hud/MatchOptionsMenu.h"
#include "client/match/presentation/hud/MatchPopups.h"
#include "client/match/presentation/hud/MatchScoreHud.h"
#include "client/rules/core/state/CosmeticsStateData.h"
#include "client/rules/core/state/EquipmentStateData.h"
#include "client/rules/core/state/OpponentStateData.h"
#include "client/rules/economy/CosmeticsFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/OpponentStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/lineup/BatInfoPopupDialog.h"
#include "engine/animation/AnimationClip.h"
#include "engine/assets/Instantiate.h"
#include "engine/base/Strings.h"
#include "engine/core/RectTransform.h"
#include "engine/core/Scene.h"
#include "engine/device/Input.h"
#include "engine/device/InputScript.h"
#include "engine/text/Text.h"
#include "engine/text/TextRenderer.h"
#include "engine/ui/Canvas.h"
#include "tests/client/pvp/SeasonMatch.h"
#include "tests/support/MatchStage.h"
#include "tests/support/RulesStage.h"
#include "tests/support/Sounds.h"

#include <gmock/gmock.h>

using testing::Contains, testing::ElementsAre, testing::EndsWith, testing::HasSubstr, testing::Not, testing::Optional,
    testing::SizeIs, testing::StartsWith;
using enum ScoreTypes;

namespace {

struct MatchHudTest : MatchStage, testing::Test {
    using MatchStage::Run;

    MatchHudTest()
        : MatchStage(Player::Rich)
    {}

    MatchHud& Hud() const { return *match->MatchHud; }

    // The first batter is at the plate, and no pitch comes.
    void WaitAtThePlate(const MatchTerms& terms = {})
    {
        Start(terms);
        AwaitPhase(MatchPhases::TURN_SETUP);
        match->SetEnabled(false);
        Run(2);
        match->StopAllRoutines();
    }

    void Finger(PointerChange::Kind kind, const Component& on)
    {
        Input::Feed(
            PointerChange{kind, 0, LocalToScreen(*on.GetTransform(), on.GetRectTransform()->GetRect().Center())});
        Run(0.5);
    }

    static std::string TextOf(const MatchScoreHud::Row& row)
    {
        return Format("{0} {1}|{2} = {3}", row.title->GetText(), row.scores[0]->GetText(), row.scores[1]->GetText(),
                      row.total->GetText());
    }
};

TEST_F(MatchHudTest, ATapOnTheFieldSwingsAndATapOnAButtonDoesNot)
{
    Start();
    AwaitRelease();
    int swings = 0;
    match->Bat->OnSwing.Add([&] { ++swings; });
    Play(InputScript().Tap("toggleButton"));
    EXPECT_EQ(swings, 0);
    Play(InputScript().Tap("pitchesContainer"));
    EXPECT_EQ(swings, 1);

    // What lies around the plate is a part of the field while a pitch comes.
    for (const char* place : {"playerCards/card", "playerGear/handle"}) {
        Run(2);
        AwaitRelease();
        Play(InputScript().Tap(place));
    }
    EXPECT_EQ(swings, 3);

    PressBack();
    See("Options");
    AwaitRelease();
    Play(InputScript().Press(Key::Space));
    EXPECT_EQ(swings, 3);
}

TEST_F(MatchHudTest, APitchButtonChoosesThePitchAndTheFieldRevealsIt)
{
    Start({.startingPlayer = 1});
    See("Pick Your Pitch", 40);
    EXPECT_FALSE(Hud().pitchButtons[2]->Owner()->IsActiveSelf());
    for (const int index : {1, 0}) {
        const Ref<PitchData> pitch = match->pitcher->GetPitches()[index];
        Tap(pitch->pitchAbbreviation());
        EXPECT_EQ(match->pitcher->GetCurrentPitchData(), pitch);
        EXPECT_EQ(match->battersEye->pitchName->GetText(), ToUpper(pitch->pitchName()));
        EXPECT_EQ(Hud().pitchButtons[1 - index]->buttonImage->GetColor(), Hud().pitchButtons[0]->normalColor);
    }

    const Ref<BattersEye> reveal = match->battersEye;
    reveal->PresentPitchSelection();
    Run(1.15);
    EXPECT_FALSE(reveal->presentationComplete);
    Run(0.2);
    EXPECT_TRUE(reveal->presentationComplete);
    AwaitRelease();
    EXPECT_FALSE(Sees("Pick Your Pitch"));
}

TEST_F(MatchHudTest, RunsAreTalliedUpAScaleWhoseLastNoteRepeats)
{
    WaitAtThePlate();
    const auto tally = [&](int runs) {
        TakePlayedSounds();
        for (int run = 1; run <= runs; ++run)
            Hud().UpdateScores(true, std::array{run, 1});
        return TakePlayedSounds();
    };
    EXPECT_THAT(tally(1), ElementsAre());

    Hud().ShowTotalScores(true);
    Run(1);
    EXPECT_FALSE(Sees("1-1")) << "An old score stands beside a home run";
    EXPECT_THAT(tally(5), ElementsAre(EndsWith("1"), EndsWith("2"), EndsWith("3"), EndsWith("4"), EndsWith("4")));
    Hud().ShowTotalScores(false);
    Hud().ShowTotalScores(true);
    EXPECT_THAT(tally(1), ElementsAre(EndsWith("1")));
    Run(2);
    EXPECT_TRUE(Sees("1-1"));
}

TEST_F(MatchHudTest, InningsAreCountedAsInEnglish)
{
    WaitAtThePlate();
    for (const char* name : {"1st", "2nd", "3rd", "4th", "11th", "12th", "13th", "21st", "22nd", "23rd", "111th"}) {
        match->MatchHud->UpdateInningCountText(std::atoi(name));
        EXPECT_TRUE(Sees(name)) << name;
    }
}

TEST_F(MatchHudTest, TheGridSlidesWithTheInnings)
{
    WaitAtThePlate({.innings = 3, .startingPlayer = 1});
    MatchScoreHud& grid = *Hud().scoreHud;
    grid.FadeIn(false);
    match->scoreTracker = {{{0, 2}, {1, 3, 4}}};
    match->scores = {2, 8};
    match->innings = {3, 3};
    match->currentPlayerIndex = 0;
    grid.UpdateScoreGrid(*match);
    Run(1);
    EXPECT_EQ(grid.inningsTexts[0]->GetText() + grid.inningsTexts[1]->GetText(), "2nd3rd");
    EXPECT_EQ(TextOf(grid.topRow), "Opponent 3|4 = 8");
    EXPECT_EQ(TextOf(grid.bottomRow), "You 2| = 2");
    EXPECT_EQ(grid.bottomRow.boxes[1]->GetColor(), grid.boxSelectedColor);
}

TEST_F(MatchHudTest, TheLastGridCrossesOutWhatWasNotPlayed)
{
    Start({.innings = 1, .startingPlayer = 1});
    Pitch({OUT, OUT, OUT});
    Force(HOME_RUN);
    See("Game Over");
    Run(0.5);
    EXPECT_EQ(TextOf(Hud().scoreHud->bottomRow), "You 1|x = 1");
    EXPECT_TRUE(Sees("You Win!"));
    EXPECT_FALSE(Sees("Tap to skip"));

    // It is nobody's turn any more.
    TakePlayedSounds();
    Play(InputScript().Press(Key::Space));
    EXPECT_THAT(TakePlayedSounds(), Not(Contains(StartsWith(Tuning::gameplayAudioEvents()->opponentTurnTap.Event))));
}

TEST_F(MatchHudTest, TheGridWaitsFiveSecondsOrForATapOrSpace)
{
    Start();
    See("Tap to skip");
    Run(4.5);
    EXPECT_TRUE(Sees("You're Up!"));
    SeeNo("You're Up!", 1);

    Pitch({OUT, OUT, OUT});
    See("Due up");
    Play(InputScript().Tap("gridBox"));
    SeeNo("Due up", 0.1);

    Pitch({OUT, OUT, OUT});
    See("Due up");
    Play(InputScript().Press(Key::Space));
    SeeNo("Due up", 0.1);
}

TEST_F(MatchHudTest, TheBoostIsSpentOnce)
{
    Start();
    ASSERT_TRUE(RunUntil([&] { return Hud().boostHUD->CanUseBoost(); }));
    EXPECT_TRUE(Sees("x1"));
    Play(InputScript().Tap("boostHUD").Tap("boostHUD"));
    EXPECT_TRUE(Sees("x0"));
    EXPECT_EQ(match->BoostAbilities.size(), 1);
}

TEST_F(MatchHudTest, ABoostIsOfferedAfterAStrikeUnlessNoBatterMayFollow)
{
    // The last half inning is not played when the side that would bat leads.
    struct {
        int innings;
        int startingPlayer;
        bool isOffered;
    } const cases[] = {{1, 0, false}, {2, 0, true}, {2, 1, false}, {3, 1, true}};
    for (const auto& [innings, startingPlayer, isOffered] : cases) {
        Start({.innings = innings, .startingPlayer = startingPlayer});
        if (startingPlayer == 1)
            Pitch({TRIPLE_OUT});
        Pitch({STRIKE});
        EXPECT_EQ(RunUntil([&] { return Hud().boostHUD->CanUseBoost(); }, 2), isOffered)
            << innings << " innings, player " << startingPlayer << " bats first";
    }
}

TEST_F(MatchHudTest, AnAbilityBorrowsTheCardUnlessItIsTheJerseys)
{
    WaitAtThePlate();
    const Ref<AbilityData> ability = Tuning::boostTuning()->Boosts.front().Ability;
    const Ref<AbilityHud> panel = Hud().opponentAbilityHud;
    const Ref<Transform> card = Hud().GetPlayerCardTransform(1);
    const Vector3 home = card->Position();
    for (const bool isJersey : {false, true}) {
        panel->DisplayAbility(ability, 1, &Hud(), isJersey);
        Run(1);
        EXPECT_TRUE(Sees(ToUpper(ability->abilityName())));
        EXPECT_LT(Distance(card->Position(), isJersey ? home : panel->cardAnchor->Position()), 1);
        Run(2);
        EXPECT_FALSE(Sees(ToUpper(ability->abilityName())));
        EXPECT_LT(Distance(card->Position(), home), 1);
    }
}

TEST_F(MatchHudTest, TheSpinnersArrowStopsInTheShareThatTheRollFellIn)
{
    WaitAtThePlate();
    const Ref<AbilitySpinner> spinner = Hud().playerAbilityHud->spinner;
    spinner->Show(true);
    spinner->SetPositiveOutcomePercentage(0.25f);
    for (int roll = 0; roll < 20; ++roll) {
        const bool success = roll % 2 == 0;
        spinner->SpinArrow(success);
        Run(0.1);
        const Vector3 tip = spinner->arrow->Up();
        EXPECT_EQ(tip.x >= 0 && tip.y >= 0, success);
        EXPECT_EQ(spinner->glow->IsActiveSelf(), success);
    }
}

TEST_F(MatchHudTest, ACardTellsOfItselfWhileItIsHeld)
{
    WaitAtThePlate();
    const Ref<InGameCardInfoPopup> popup = Hud().playerCards[0]->infoButton->cardInfoPopup;
    for (const int side : {0, 1}) {
        Finger(PointerChange::Kind::Down, *Hud().playerCards[side]);
        EXPECT_TRUE(Sees("ABILITY"));
        EXPECT_EQ(Sees("Door chances"), side == 0);
        Finger(PointerChange::Kind::Up, *Hud().playerCards[side]);
        EXPECT_FALSE(Sees("ABILITY"));
    }

    popup->Show("Pitcher1", true);
    EXPECT_EQ(popup->levelText->GetText(), "Level 2");
    popup->Show("Nobody", true);
    EXPECT_THAT(TakeErrors(), Contains(HasSubstr("Nobody")));
    EXPECT_FALSE(popup->Owner()->IsActiveSelf());
}

TEST_F(MatchHudTest, ABatThatACloseUpHidesUnderTheFingerTakesItsDialogAlong)
{
    WaitAtThePlate();
    const Ref<InGameBatInfoButton> bat = Hud().playerEquippedBat[0];
    Finger(PointerChange::Kind::Down, *bat);
    EXPECT_TRUE(bat->batInfoPopup->Owner()->IsActiveSelf());
    Hud().SetCloseUp(true);
    EXPECT_FALSE(bat->batInfoPopup->Owner()->IsActiveSelf());
}

TEST_F(MatchHudTest, ACardShowsWhatTheBatAddsToItsAbility)
{
    WaitAtThePlate();
    RulesStage::Do("Debug_GrantBats", "thunder_bat", 1);
    gamestate()->Bats().TryConsumeBatAndEquip("thunder_bat");
    const Ref<InGameCardInfoPopup> popup = Hud().playerCards[0]->infoButton->cardInfoPopup;
    popup->Show("FirstBase3", true);
    EXPECT_EQ(popup->batBonusText->GetText(), "+10%");
    popup->Show("Pitcher3", true);
    EXPECT_FALSE(popup->batBonusContainer->IsActiveSelf()) << "a pitcher holds no bat";
}

TEST_F(MatchHudTest, AnAlertWaitsForTheTurnPopupAndFollowsWhoIsAtFault)
{
    WaitAtThePlate();
    OpponentAtBatPopup& popup = *Hud().opponentAtBatPopup;
    popup.ShowOpponentAtBat();
    popup.AssertConnectionAlert(false);
    Run(0.9);
    EXPECT_TRUE(Sees("Opponent's Turn"));
    See("Waiting for them…", 1);

    EXPECT_TRUE(RunUntil(
        [&] {
            popup.AssertLocalConnectionAlert();
            return Sees("Trying to rejoin…");
        },
        1));
    popup.RetractConnectionAlert();
    SeeNo("Trying to rejoin…", 1);
}

TEST_F(MatchHudTest, TheBannerShowsTheOldSidesAndThenSwapsThem)
{
    WaitAtThePlate();
    MatchSwapSidesBannerPopup& banner = *Hud().matchSwapPopup;
    const auto isOnTop = [&] {
        return banner.playerContainerTransform->Position().y > banner.opponentContainerTransform->Position().y;
    };
    Run(5);
    const std::string batting = banner.playerSideText->GetText();
    const bool battedOnTop = isOnTop();
    banner.ShowSwapSides(false, false);
    Run(0.3);
    EXPECT_EQ(banner.playerSideText->GetText(), batting);
    Run(5);
    EXPECT_EQ(banner.opponentSideText->GetText(), batting);
    EXPECT_NE(isOnTop(), battedOnTop);

    banner.Owner()->SetActive(false);
    banner.ShowSwapSides(true, false);
    EXPECT_THAT(TakeErrors(), ElementsAre());
}

TEST_F(MatchHudTest, EachGearTabListsWhatItsSideWearsAndSlidesInwards)
{
    WaitAtThePlate();
    const auto& jersey = Tuning::equipmentTuning()->Jerseys.front();
    State()->Opponent()->GetGameStateData()->Equipment->SetActiveEquipment({"", "", "", jersey.id});
    Hud().SetupEquipmentTabs(*match);
    EXPECT_FALSE(Sees(Localization::Get(jersey.Name)));
    EXPECT_FALSE(Hud().opponentEquipmentTab->nothingPanel->IsActiveSelf());

    for (const auto& [tab, inwards] : {std::pair{Hud().playerEquipmentTab, 1}, {Hud().opponentEquipmentTab, -1}}) {
        const float home = tab->GetTransform()->Position().x;
        tab->TabPressed();
        Run(1);
        EXPECT_GT((tab->GetTransform()->Position().x - home) * inwards, 0);
        EXPECT_TRUE(inwards == 1 || Sees(Localization::Get(jersey.Name)));
        tab->TabPressed();
        Run(1);
        EXPECT_NEAR(tab->GetTransform()->Position().x, home, 0.01);
    }
}

TEST_F(MatchHudTest, EachOpeningOfTheDialogGetsOneAnswer)
{
    WaitAtThePlate();
    std::vector<std::optional<MatchDialog::Response>> answers;
    const MatchDialog::OnClose note = [&](std::optional<MatchDialog::Response> answer) { answers.push_back(answer); };
    Hud().dialog->OpenMonolog("Rain", "Wait for it.", note);
    Hud().dialog->OpenYesNoDialog("Sun", "Play on?", "Sure", "Later", note);
    Run(1);
    Tap("Later");
    Hud().dialog->RespondYes();
    EXPECT_THAT(answers, ElementsAre(std::nullopt, Optional(MatchDialog::Response::No)));
    SeeNo("Play on?", 1);

    Hud().dialog->OpenYesDialog("Rain", "Go home.", "OK", note);
    match->SetEnabled(true);
    PressBack();
    EXPECT_THAT(answers, SizeIs(3));
    EXPECT_FALSE(Sees("Options"));
}

TEST_F(MatchHudTest, TheOptionsKeepTheirSwitchesAndTheBackKeyOpensAndClosesThem)
{
    Start();
    AwaitRelease();
    // A celebration's view gives way to the player's choice.
    match->MatchCamera->SetCameraAnimation(CreateAsset<AnimationClip>());
    PressBack();
    Run(0.5);
    Play(InputScript().Tap("music/switch").Tap("camera/switch"));
    EXPECT_FALSE(AudioSettings::Music.IsEnabled());
    EXPECT_TRUE(AudioSettings::SoundFx.IsEnabled());
    EXPECT_TRUE(match->MatchCamera->UseHighAnchor);

    PressBack();
    SeeNo("Options", 1);
}

TEST(MatchHudCamera, ANewPlayerHasItsSwitchAtHandAndIsToldOnceWhereItIsKept)
{
    MatchStage game(Player::New);
    game.AnswerFirstQuestions();
    RulesStage::WinMatch();
    RulesStage::WinMatch();
    game.Start();
    game.AwaitRelease();
    const std::string prompt = Localization::Get("TUTORIAL_CAMERA_PROMPT");
    EXPECT_FALSE(game.Sees(prompt));

    game.Tap("#cameraToggle");
    EXPECT_TRUE(game.match->MatchCamera->UseHighAnchor);
    EXPECT_TRUE(game.Sees(prompt));
    game.SeeNo(prompt);
    game.Tap("#cameraToggle");
    EXPECT_FALSE(game.match->MatchCamera->UseHighAnchor);
    EXPECT_FALSE(game.Sees(prompt));
}

TEST_F(MatchHudTest, AForfeitNamesItsStakeAndIsConfirmedOnce)
{
    struct Case {
        MatchType kind;
        MatchPhases phase;
        bool offered, warns, costsTrophies, standard;
    };
    WaitAtThePlate({.world = 2});
    // Its matches cost the trophies that any other would.
    Before().opsEventId = "bats";
    Before().opsTuningType = GameServer::OpsTuningType::BatTournament;
    MatchOptionsMenu& menu = *Hud().options;
    for (const Case& each : {Case{MatchType::BOT, MatchPhases::SETUP, true, true, true, true},
                             {MatchType::PRACTICE, MatchPhases::SETUP, false, true, false, true},
                             {MatchType::EVENT, MatchPhases::HOMERUN_DERBY_MATCH_SETUP, true, false, false, false},
                             {MatchType::EVENT, MatchPhases::BOSS_HUNT_MATCH_SETUP, true, true, false, false}}) {
        SCOPED_TRACE(EnumName(each.phase));
        Before().matchType = each.kind;
        Before().startingMatchPhase = each.phase;
        std::vector<bool> forfeits;
        menu.Open([&](bool standard) { forfeits.push_back(standard); });
        Run(0.5);
        ASSERT_EQ(CanTap("Forfeit"), each.offered);
        if (!each.offered)
            continue;
        Tap("Forfeit");
        EXPECT_EQ(menu.confirmPanelLose->IsActiveInHierarchy(), each.warns);
        EXPECT_EQ(menu.trophiesTransform->IsActiveInHierarchy(), each.costsTrophies);
        Tap("Forfeit");
        Tap("Forfeit");
        EXPECT_THAT(forfeits, ElementsAre(each.standard));
    }
}

TEST_F(MatchHudTest, AForfeitInASeasonCostsItsEntryAndNoTrophies)
{
    SearchInSeason(*this);
    See("Tap to skip", 60);
    SeeNo("Tap to skip");
    PressBack();
    Tap("Forfeit");
    const MatchOptionsMenu& menu = *Scenes::FindComponent<MatchOptionsMenu>();
    EXPECT_TRUE(menu.coinsTransform->IsActiveInHierarchy());
    EXPECT_EQ(menu.coinsCountText->GetText(), "50");
    EXPECT_FALSE(menu.trophiesTransform->IsActiveInHierarchy());
}

TEST_F(MatchHudTest, AnEmoteClosesTheWheelUntilItHasCooledDown)
{
    WaitAtThePlate();
    EmotePanel& panel = *Hud().emotePanel;
    std::vector<std::string> shown;
    panel.OnEmoteShown.Add([&](int side, const std::string& key) {
        if (side == 0)
            shown.push_back(key);
    });
    Play(InputScript().Tap("toggleButton").Wait(0.35).Tap("slot1").Wait(0.5).Tap("slot2"));
    Play(InputScript().Wait(1).Tap("toggleButton").Wait(1).Tap("slot3"));
    Play(InputScript().Wait(1.5).Tap("toggleButton").Wait(1).Tap("slot4"));
    EXPECT_THAT(shown, ElementsAre("emoji_bear_happy", "emoji_bear_love"));
    EXPECT_THROW(panel.PresenteEmote(0, "emoji_of_a_cheater"), LookupError);
    EXPECT_EQ(shown.size(), 2);
}

TEST_F(MatchHudTest, TheWheelHidesSpareSlotsAndStaysShutWhenHiddenWhileItOpens)
{
    WaitAtThePlate();
    EmotePanel& panel = *Hud().emotePanel;
    panel.emotes.push_back(Instantiate(panel.emotes.back(), panel.background->Owner()));
    panel.Toggle();
    EXPECT_FALSE(panel.emotes.back()->Owner()->IsActiveSelf());

    Run(0.1);
    panel.ShowToggleButton(false);
    Run(1);
    EXPECT_EQ(panel.background->Size().y, 0);
    EXPECT_FALSE(CanTap("#slot1"));
    panel.ShowToggleButton(true);
    Tap("#toggleButton");
    Tap("#slot1");
}

TEST_F(MatchHudTest, EveryCelebrationIsItsOwnAndAnUnknownOneIsTheDefault)
{
    WaitAtThePlate();
    HomeRunEffectSpawner& spawner = *match->HomeRunEffectSpawner;
    std::set<std::string> parts;
    for (const std::string& id : State()->Cosmetics().GetAll(GameServer::CosmeticType::HomeRunCelebrations)) {
        State()->Opponent()->GetGameStateData()->Cosmetics->ActiveHomeRun = id;
        spawner.PlayerSwitched(State()->Opponent(), match);
        const Ref<SceneObject> built = spawner.inWorldSpawnPoint->Child(0);
        EXPECT_TRUE(parts.insert(built->Name()).second);
        EXPECT_TRUE(parts.insert(spawner.uiSpawnPoint->Child(0)->Name()).second);
        EXPECT_TRUE(parts.insert(Localization::Get(spawner.HomeRunInfo->NameLoc)).second);
        EXPECT_TRUE(spawner.HomeRunInfo->CameraAnimation());
        spawner.PlayerSwitched(State()->Opponent(), match);
        EXPECT_EQ(spawner.inWorldSpawnPoint->Child(0), built);
    }

    State()->Opponent()->GetGameStateData()->Cosmetics->ActiveHomeRun = "homerun_of_a_cheater";
    spawner.PlayerSwitched(State()->Opponent(), match);
    EXPECT_EQ(spawner.HomeRunInfo, &Tuning::homeRunEffectTuning()->DefaultHomeRunEffect);
    EXPECT_THROW(spawner.SetupHomeRunVisuals("homerun_of_a_cheater"), LookupError);
}

} // namespace
