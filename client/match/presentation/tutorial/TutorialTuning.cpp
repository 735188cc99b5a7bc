/*
 * Answers from the tuning: a match's parameters by index, and whether enough matches were played
 * for interstitial ads.
 */
#include "client/match/presentation/tutorial/TutorialTuning.h"

#include "client/match/engine/bot/BotData.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "engine/base/Lists.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(TutorialTuning);

// The id must be a valid index; for the current match, HasTutorialMatchLeft tells whether it is.
const TutorialMatchParameters& TutorialTuning::GetMatchParameters(int matchId) const
{
    return At(matchParameters, matchId);
}

bool TutorialTuning::ShowInterstitialAds() const
{
    return Tutorial::GetMatchCount() >= matchesBeforeInterstitialAds;
}
