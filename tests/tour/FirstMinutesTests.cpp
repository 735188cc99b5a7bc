#include "client/common/Localization.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "engine/device/InputScript.h"
#include "tests/support/MatchStage.h"
#include "tests/support/Pupil.h"
#include "tests/tour/guide/Album.h"
#include "tests/tour/guide/ScreenFaults.h"

#include <gmock/gmock.h>

namespace {

// A stranger's first visit, by taps alone. Every screen on the way is checked as a stop of the tour is, and
// `tools/pictures FirstMinutes` draws them.
class Newcomer : public MatchStage {
public:
    Newcomer()
        : MatchStage(Player::New)
    {
        // A human one will do, because the first opponents let a newcomer win.
        batter.timingError = 0.04f;
    }

    void LearnToPlay()
    {
        Pupil pupil(*this);
        pupil.Arrive();
        pupil.Graduate();
    }

    // Whoever loses tries again. That is never the first game, whose opponent must not win.
    void WinMatch()
    {
        while (!PlayMatch()) {
            TapUntil("Second Wind");
            Tap("No Thanks");
            TapUntil("PLAY");
            GoToTheBallpark();
            Look("Boosts");
            Tap("#BoostSelectScreen/playButton");
        }
        Look("Victory!");
    }

    bool PlayMatch()
    {
        Join(++m_matches);
        // The coach has a word between the first innings, and waits for a tap.
        bool hasSeenTheEnd = false;
        for (int second = 0; match && second < 600; ++second, Run(1)) {
            if (match->CurrentMatchPhase != MatchPhases::SCORE_INTRO)
                continue;
            hasSeenTheEnd |= Sees("Game Over");
            Play(InputScript().Tap({540, 900}));
        }
        EXPECT_TRUE(hasSeenTheEnd);
        return After().victory();
    }

    void ReturnHome()
    {
        // A video may double the coins from the third game on.
        if (m_matches > 2) {
            TapUntil("More coins");
            Tap("No Thanks");
        }
        TapUntil("Home");
        Look("PLAY");
    }

    void NameTheTeam()
    {
        TapUntil("New Stadium!");
        Look("Willow Park");
        TapUntil("Every great team needs a name");
        Look("Tap to continue");
        Tap("#shades");
        Tap("#userInfo");
        Look("Team Profile");
        Tap("#changeNameButton");
        Look("Rename");
        Tap("Rename");
        Look("Team Name");
        Type("Night Owls");
        Tap("Save for Free");
        SeeNo("Team Name");
        Look("Team Profile");
        Tap("#closeButton");
    }

    void ClaimTheFirstDay()
    {
        Look("First Week");
        Tap("Claim");
        SeeNo("First Week");
        Look("Night Owls");
    }

    void OpenTheCrate()
    {
        Tap("UNLOCK");
        Look("Crates hold new players");
        Tap("UNLOCK");
        Tap("OPEN");
        TapUntil("You Got");
        Look("Collect");
        Tap("Collect");
        Look("One More Crate!");
        Tap("No Thanks");
        Look("PLAY");
    }

    // Answers the card.
    std::string FieldAndUpgradeTheNewPlayer()
    {
        const auto cards = State()->Cards();
        const std::vector<std::string> bench = cards.OwnedCardsNotInDeck();
        const std::string card = bench.at(0);
        const std::string name = Localization::Get(CardTuning::GetCardName(card));
        const std::string starter = cards.GetActiveCardByPosition(cards.GetCardFieldPosition(card));

        Tap("Roster");
        Look("Team cost");
        Tap(Localization::Get(CardTuning::GetCardName(starter)));
        Look(name);
        Tap(name);
        Look("Swap");
        Tap("UPGRADE");
        Look("Level Up!");
        TapUntil("Swap");
        Tap("Swap");
        Look("Team cost");
        return card;
    }

    void GoToTheBallpark()
    {
        Tap("PLAY");
        Look("Choose a Game");
        Tap("One on One");
        Look("Trophies won here");
        Tap("#playButton");
        Look("This is your line-up");
        Play(InputScript().Tap({540, 600}));
        SeeNo("This is your line-up");
        Tap("#playButton");
    }

    int MatchesPlayed() const { return m_matches; }

    void TapUntil(const std::string& text, Where where = Where::current())
    {
        Play(InputScript().TapUntilText(text), where);
    }

    void Look(const std::string& text, Where where = Where::current())
    {
        See(text, 20, where);
        Run(3);
        Album::Add(Format("Step {0:00}", ++m_steps));
        EXPECT_THAT(FindScreenFaults(), testing::IsEmpty()) << "at line " << where.line();
    }

private:
    int m_matches = 0;
    int m_steps = 0;
};

TEST(FirstMinutes, LeadFromAnEmptyFolderToASecondWinThatARestartFinds)
{
    Newcomer player;
    player.LearnToPlay();
    player.WinMatch();
    player.NameTheTeam();
    player.ClaimTheFirstDay();
    player.OpenTheCrate();
    const std::string card = player.FieldAndUpgradeTheNewPlayer();
    player.Tap("Home");
    player.GoToTheBallpark();
    player.WinMatch();
    player.ReturnHome();
    EXPECT_LT(Clock::RealTime(), 6 * 60 * player.MatchesPlayed());
    const int64_t coins = player.State()->Currency().GetBalance("Regular");

    player.Restart();
    player.Look("Night Owls");
    EXPECT_EQ(player.State()->Match().GetMatchRecord().Wins, 2);
    EXPECT_EQ(player.State()->Currency().GetBalance("Regular"), coins);
    EXPECT_EQ(player.State()->Cards().GetCardLevel(card), 2);
    EXPECT_TRUE(player.State()->Cards().IsInActiveDeck(card));
}

} // namespace
