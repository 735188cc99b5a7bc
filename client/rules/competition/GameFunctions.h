/*
 * Flattens the nested game tuning into one set of getters, so callers need not know which section
 * holds a value. Nearly all of them start at Game(), which raises if there is no tuning, and pass
 * through a helper for their section, which raises if that section is missing. Values are read
 * anew on each call, and the getters that return references point into the tuning itself.
 * ShowAccountDeleteButton and GetNumAllowedConnectionErrors test for the tuning first, which makes
 * them usable during startup.
 */
#pragma once

#include "client/Prelude.h"
#include "client/rules/competition/Experiment.h"
#include "client/rules/core/TuningFacade.h"
#include "client/rules/core/tuning/GameTuningData.h"

namespace GameServer {

// The "game" tuning. Reading from a section that it lacks raises a MissingReferenceError.
class GameFunctions : public TuningFacade<GameFunctions> {
    // The common way in for the getters below. The reference is only good while the tuning lives,
    // so it should not be stored.
    const GameTuningData& Game() const;
    // The return types of these helpers are deduced, so they must stay above the getters that call
    // them, or the class does not compile.
    const auto& Gameplay() const { return *Game().Gameplay; }
    const auto& Presentation() const { return *Game().GamePresentation; }
    const auto& LossStreak() const { return *Game().LossStreakManagement; }
    const auto& Pvp() const { return *Game().PvpClientConfig; }
    // Takes seconds with fractions, so a tuned 2.5 becomes two and a half seconds.
    static TimeSpan Span(float seconds) { return TimeSpan::FromSeconds(seconds); }

public:
    using TuningFacade::TuningFacade;

    // The rules of a match.
    int Outs() const { return Gameplay().Outs; }
    int Strikes() const { return Gameplay().Strikes; }
    int ExtraInnings() const { return Gameplay().ExtraInnings; }
    int VersusScreenCountdown() const { return Gameplay().VersusScreenCountdown; }
    int PromptToPlayWaitTime() const { return Gameplay().PromptToPlayWaitTime; }
    float MinDoorSize() const { return Gameplay().MinDoorSize; }
    float MaxDoorSize() const { return Gameplay().MaxDoorSize; }
    // Derived from the two limits and not tuned by itself: sizes from 1.5 to 4 give 2.5. It is
    // negative if the minimum is tuned above the maximum.
    float DoorSizeRange() const { return MaxDoorSize() - MinDoorSize(); }
    float FielderMinScale() const { return Gameplay().FielderMinScale; }
    float FielderMaxScale() const { return Gameplay().FielderMaxScale; }
    float FielderRandomSpawnRange() const { return Gameplay().FielderRandomSpawnRange; }
    // The tuning field is spelt differently from this getter, which matters when searching for its
    // uses.
    bool RefreshFieldersPerBatting() const { return Gameplay().RefreshFiledersPerBatting; }
    float PitchSpeedDisplayMultiplier() const { return Gameplay().PitchSpeedDisplayMultiplier; }
    float TimeToShowPitchSpeedIndicator() const { return Gameplay().TimeToShowPitchSpeedIndicator; }
    // MaxPitches does not look at this switch and returns its number either way, so a caller has
    // to ask both.
    bool UseMaxPitches() const { return Gameplay().UseMaxPitches; }
    int MaxPitches() const { return Gameplay().MaxPitches; }
    int ExtraPitchThreshhold() const { return Gameplay().ExtraPitchThreshhold; }
    int ExtraPitchInning() const { return Gameplay().ExtraPitchInning; }
    const auto& ExtraPitchWallBlackList() const { return Gameplay().ExtraPitchWallBlackList; }
    // Reads the field ExtraPitches of the match rules, despite the different name.
    const auto& StadiumBonus() const { return Gameplay().ExtraPitches; }

    // Its presentation.
    float ScoreIntroHoldTime() const { return Presentation().ScoreIntroHoldTime; }
    float PitchTime() const { return Presentation().PitchTime; }
    // The two bounds are handed out as tuned, with no check that the lower one is below the upper.
    float PitchSpeedRedHighlightLowerBound() const { return Presentation().PitchSpeedRedHighlightLowerBound; }
    float PitchSpeedRedHighlightUpperBound() const { return Presentation().PitchSpeedRedHighlightUpperBound; }
    bool SkipVersusPresentation() const { return Presentation().SkipVersusPresentation; }
    bool SkipAbilitySpinner() const { return Presentation().SkipAbilitySpinner; }
    // Whether a timer is shown and how long the selection lasts are separate values, and each side
    // has its own pair. Hiding a timer here does not change its duration.
    bool AttackerShowPitchSelectTimer() const { return Presentation().AttackerShowPitchSelectTimer; }
    bool DefenderShowPitchSelectTimer() const { return Presentation().DefenderShowPitchSelectTimer; }
    float AttackerPitchSelectDuration() const { return Presentation().AttackerPitchSelectDuration; }
    float DefenderPitchSelectDuration() const { return Presentation().DefenderPitchSelectDuration; }
    // From here on the values lie directly in the game tuning, so they can be read even when the
    // GamePresentation section is missing.
    float HomeRunPresentationTime() const { return Game().HomeRunPresentationTime; }
    float GetPlayerWalkSpeed() const { return Game().PlayerWalkSpeed; }
    bool GetShowBallGuides() const { return Game().ShowBallGuides; }
    bool GetWallColoursChange() const { return Game().WallColoursChange; }
    // This and the camera toggle are sections of their own, and each raises only when it is itself
    // missing.
    const auto& IntenseMoment() const { return *Game().IntenseMoment; }
    const auto& FTUECameraToggle() const { return *Game().FTUECameraToggle; }

    // The timings of its animations.
    const auto& GameAnimationSpeed() const { return *Game().GameAnimationSpeed; }
    // Each of these timings needs two sections, GameAnimationSpeed and then its own. Without the
    // outer one they all raise, while a missing inner one affects just its own getter.
    const auto& ScoreScreen() const { return *GameAnimationSpeed().ScoreScreen; }
    const auto& RewardToast() const { return *GameAnimationSpeed().RewardToast; }
    const auto& SwapSide() const { return *GameAnimationSpeed().SwapSide; }
    const auto& AbilityPopup() const { return *GameAnimationSpeed().AbilityPopup; }
    const auto& WallReset() const { return *GameAnimationSpeed().WallReset; }
    const auto& Ramp() const { return *GameAnimationSpeed().Ramps; }
    const auto& HomeRuns() const { return *GameAnimationSpeed().HomeRuns; }
    // The section behind this is named BonusPitchPopup, as the one behind Ramp is named Ramps.
    const auto& BonusPitch() const { return *GameAnimationSpeed().BonusPitchPopup; }

    // The tutorial.
    bool GetShowTutorialVideo() const { return Game().ShowTutorialVideo; }
    // Separate from GetShowBallGuides, and neither getter takes the other into account.
    bool GetShowBallGuidesInPracticeTutorial() const { return Game().ShowBallGuidesInPracticeTutorial; }
    // The outer section for the tutorial timings below, which raise together if it is missing.
    const auto& TutorialAnimationSpeed() const { return *Game().TutorialAnimationSpeed; }
    const auto& MascotAnimation() const { return *TutorialAnimationSpeed().MascotAnimation; }
    const auto& TapToContinue() const { return *TutorialAnimationSpeed().TapToContinue; }
    const auto& Highlight() const { return *TutorialAnimationSpeed().Highlight; }
    const auto& UIHighlight() const { return *TutorialAnimationSpeed().UIHighlight; }
    const auto& HitPanelPresentation() const { return *TutorialAnimationSpeed().HitPanelPresentation; }
    // The steps from here to Outro each have their own section, so one step can be retimed without
    // touching the rest.
    const auto& Intro() const { return *TutorialAnimationSpeed().Intro; }
    const auto& PracticeSwing() const { return *TutorialAnimationSpeed().PracticeSwing; }
    const auto& PracticeHits() const { return *TutorialAnimationSpeed().PracticeHits; }
    const auto& AvoidRedIntro() const { return *TutorialAnimationSpeed().AvoidRedIntro; }
    const auto& HitToLeft() const { return *TutorialAnimationSpeed().HitToLeft; }
    const auto& HitToRight() const { return *TutorialAnimationSpeed().HitToRight; }
    const auto& Outro() const { return *TutorialAnimationSpeed().Outro; }

    // Bots, and help for a player who keeps losing.
    const std::string& DebugBotData() const { return Game().Debug->DebugBotData; }
    // 0 unless it is tuned.
    float GetBotEmoteCooldown() const;
    // Only hands out the tuned numbers. Counting the player's matches and losses is left to the
    // caller.
    int LossStreakMatchesToConsider() const { return LossStreak().MatchesToConsider; }
    int LossStreakLossesRequiredForOverride() const { return LossStreak().LossesRequiredForOverride; }
    const std::string& LossStreakBotOverride() const { return LossStreak().BotOverride; }
    // Needs a section inside LossStreakManagement, so it can raise where the three getters above
    // succeed.
    const auto& LossStreakPracticeRecommendation() const { return *LossStreak().PracticeRecommendation; }

    // Matches against other players.
    const auto& GetVireoHosts() const { return Game().VireoHosts; }
    // A plain count, unlike the timeouts after it, which Span turns from seconds into a TimeSpan.
    int AttackerSwingLimit() const { return Pvp().AttackerSwingLimit; }
    TimeSpan MatchmakingTimeout() const { return Span(Pvp().MatchmakingTimeout); }
    TimeSpan HeartbeatTimeout() const { return Span(Pvp().HeartbeatTimeout); }
    TimeSpan InMatchHeartbeatThreshold() const { return Span(Pvp().InMatchHeartbeatThreshold); }
    // The warning and the disconnect are tuned separately and their order is not checked. For the
    // warning to come first, its number must be the smaller one when both are measured from the
    // same moment.
    TimeSpan AttackerReadyWarningTimeout() const { return Span(Pvp().AttackerReadyWarningTimeout); }
    TimeSpan AttackerReadyDisconnectTimeout() const { return Span(Pvp().AttackerReadyDisconnectTimeout); }
    // The Send values have their own fields and are not derived from the pair above, so changing
    // one pair leaves the other as it was.
    TimeSpan SendAttackerReadyWarningTimeout() const { return Span(Pvp().SendAttackerReadyWarningTimeout); }
    TimeSpan SendAttackerReadyDisconnectTimeout() const { return Span(Pvp().SendAttackerReadyDisconnectTimeout); }
    TimeSpan SwingResultWarningTimeout() const { return Span(Pvp().SwingResultWarningTimeout); }
    TimeSpan SwingResultDisconnectTimeout() const { return Span(Pvp().SwingResultDisconnectTimeout); }
    TimeSpan PitchSelectWarningTimeout() const { return Span(Pvp().PitchSelectWarningTimeout); }
    TimeSpan PitchSelectDisconnectTimeout() const { return Span(Pvp().PitchSelectDisconnectTimeout); }
    TimeSpan SendPitchSelectWarningTimeout() const { return Span(Pvp().SendPitchSelectWarningTimeout); }
    TimeSpan SendPitchSelectDisconnectTimeout() const { return Span(Pvp().SendPitchSelectDisconnectTimeout); }
    // Has no matching warning among these getters.
    TimeSpan BadPitchResultDisconnectTimeout() const { return Span(Pvp().BadPitchResultDisconnectTimeout); }

    // Outside of matches.
    const CurrencyDict& NameChangeCost() const { return Game().NameChange->Cost; }
    // This and the chat timeout stay plain floats and do not pass through Span, so they cannot be
    // mixed with the TimeSpan timeouts without converting them.
    float ClubsScreenTimeToSearchUntilFailure() const { return Game().ClubsScreenTimeToSearchUntilFailure; }
    float ClubChatLoadTimeout() const { return Game().ClubChatLoadTimeout; }
    bool EnableCardXPFixup() const { return Game().EnableCardXPFixup; }
    bool UseStadiumSalaryCap() const { return Game().UseStadiumSalaryCap; }
    bool EnableDailyChallenges() const { return Game().EnableDailyChallenges; }
    // These two also answer before there is any tuning: false, and 1.
    bool ShowAccountDeleteButton() const;
    // The fallback of 1 covers only absent tuning. Once there is tuning, the number is read
    // through Game() and a tuned 0 is returned as 0.
    int GetNumAllowedConnectionErrors() const;

    // An experiment whose dates make no sense does not run.
    vtDictionary<std::string, Experiment> GetActiveABTests() const;
    // The player's variant of each.
    vtDictionary<std::string, std::string> GetParticipatingExperiments() const;
};

} // namespace GameServer
