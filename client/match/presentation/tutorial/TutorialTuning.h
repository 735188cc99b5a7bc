/*
 * Holds the limits that pace a newcomer's first matches and the authored opponents for them.
 * Tutorial compares the count of matches played with these limits and checks it against the size
 * of matchParameters. The values given here are defaults, and a new field must also join the
 * description of its type, or reflection will not see it.
 */
#pragma once

#include "client/Prelude.h"
#include "engine/core/Object.h"

class BotData;

// One authored match against a bot.
struct TutorialMatchParameters {
    uint16_t startingPlayerIndex = 0;
    Ref<BotData> botData;
    std::vector<std::string> enemyDeck{"Pitcher0",   "Catcher0",   "FirstBase0",   "SecondBase0", "ThirdBase0",
                                       "ShortStop0", "LeftField0", "CenterField0", "RightField0", "DesignatedHitter0"};
    float PlayerHitWallMultiplier = 1;
    float PitchSpeedMultiplier = 1;
};
BOOST_DESCRIBE_STRUCT(TutorialMatchParameters, (),
                      (startingPlayerIndex, botData, enemyDeck, PlayerHitWallMultiplier, PitchSpeedMultiplier))

// A new player's first matches: Tuning::tutorial().
class TutorialTuning : public Asset {
public:
    // The reference points into matchParameters, so it must not be kept across a change to that
    // list.
    const TutorialMatchParameters& GetMatchParameters(int matchId) const;
    bool ShowInterstitialAds() const;

    int numberOfSwings = 3;
    int numberOfHits = 3;
    // An inclusive limit: with 2, Tutorial::IsActive holds for counts 0, 1 and 2.
    int numberOfMatches = 2;
    // An exclusive limit: with 6, popups are skipped for counts 0 to 5.
    int skipPopupMatchCount = 6;
    float pitcherSpeedMultiplier = 0.75f;
    int strikeOutsBeforeGuidePopup = 3;
    int missesBeforeGuidePopup = 3;
    float highlightOpacity = 0.25f;
    int matchesToShowBallGuide = 2;
    // Comes on top of numberOfMatches, again inclusive: 2 + 6 forces bots for counts 0 to 8.
    int numberOfBotMatches = 6;
    int inningsPerMatch = 2;
    int matchesToShowArrowHelper = 2;
    int matchesBeforeInterstitialAds = 3;
    // By the number of matches played.
    std::vector<TutorialMatchParameters> matchParameters;

    BOOST_DESCRIBE_CLASS(TutorialTuning, (Asset),
                         (numberOfSwings, numberOfHits, numberOfMatches, skipPopupMatchCount, pitcherSpeedMultiplier,
                          strikeOutsBeforeGuidePopup, missesBeforeGuidePopup, highlightOpacity, matchesToShowBallGuide,
                          numberOfBotMatches, inningsPerMatch, matchesToShowArrowHelper, matchesBeforeInterstitialAds,
                          matchParameters),
                         (), ())
};
