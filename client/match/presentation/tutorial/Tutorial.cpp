/*
 * Compares the number of matches played with the limits in the tuning to tell how far a newcomer
 * is. Nothing is cached, so an answer can change as soon as a match ends.
 */
#include "client/match/presentation/tutorial/Tutorial.h"

#include "client/match/presentation/tutorial/TutorialTuning.h"
#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/core/Registry.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"

int Tutorial::GetMatchCount()
{
    // The rules still answer while the game boots anew, when IsReady would make a newcomer of everybody.
    const bool hasRules = GameServerManager::Instance() && GameServer::Registry::registry != QSDK::QSDKObject();
    return hasRules ? gamestate()->Match().AllMatchesPlayed() : 0;
}

bool Tutorial::IsActive()
{
    const Ref<TutorialTuning> tuning = Tuning::tutorial();
    return tuning && GetMatchCount() <= tuning->numberOfMatches;
}

bool Tutorial::IsSkippingPopups()
{
    const Ref<TutorialTuning> tuning = Tuning::tutorial();
    return tuning && GetMatchCount() < tuning->skipPopupMatchCount;
}

bool Tutorial::IsInOtisMatch()
{
    return GetMatchCount() == 1;
}

bool Tutorial::HasTutorialMatchLeft()
{
    const Ref<TutorialTuning> tuning = Tuning::tutorial();
    // The count doubles as an index into matchParameters, so it must stay below the size: with
    // three entries, 0 to 2 pass.
    return tuning && GetMatchCount() < std::ssize(tuning->matchParameters);
}

bool Tutorial::IsForcedBotMatch()
{
    const Ref<TutorialTuning> tuning = Tuning::tutorial();
    return tuning && GetMatchCount() <= tuning->numberOfMatches + tuning->numberOfBotMatches;
}
