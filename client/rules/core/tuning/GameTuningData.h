#pragma once

#include "client/Prelude.h"
#include "client/rules/core/CurrencyDict.h"
#include "client/rules/core/Section.h"
#include "client/rules/core/tuning/GameAnimationTuning.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct GameTuningData : GameAnimationTuning {
    struct NameChangeData {
        CurrencyDict Cost;
    };

    // A host of the real-time matchmaking service.
    struct VireoHostData {
        std::string Key;
        bool Enabled = false;
        std::string VireoHostId;
        std::string VireoHost;
        int VireoPort = 0;
        bool VireoSecure = false;
    };

    struct StadiumBonusPitches {
        int ExtraPitchIndicators = 1;
        int ExtraFinalPitchIndicator = 1;
        int ExtraPossiblePitches = 3;
    };

    struct GameplayData {
        int Outs = 3;
        int Strikes = 3;
        int ExtraInnings = -1;
        int VersusScreenCountdown = 3;
        int PromptToPlayWaitTime = 8;
        float MinDoorSize = 0.2f;
        float MaxDoorSize = 0.7f;
        float FielderMinScale = 0.8f;
        float FielderMaxScale = 2;
        float FielderRandomSpawnRange = 0.05f;
        bool RefreshFiledersPerBatting = true;
        float PitchSpeedDisplayMultiplier = 1;
        float TimeToShowPitchSpeedIndicator = 2.5f;
        bool UseMaxPitches = true;
        int MaxPitches = 10;
        int ExtraPitchThreshhold = 5;
        int ExtraPitchInning = 2;
        std::vector<std::string> ExtraPitchWallBlackList;
        std::vector<StadiumBonusPitches> ExtraPitches;
    };

    struct GamePresentationData {
        static constexpr float PitchSpeedRedHighlightUpperBound = 70;
        static constexpr float PitchSpeedRedHighlightLowerBound = 40;

        bool SkipVersusPresentation = true;
        bool SkipAbilitySpinner = true;
        float ScoreIntroHoldTime = 2.5f;
        float PitchTime = 1.5f;
        bool AttackerShowPitchSelectTimer = false;
        float AttackerPitchSelectDuration = 2;
        bool DefenderShowPitchSelectTimer = true;
        float DefenderPitchSelectDuration = 2;
    };

    struct IntenseMomentRule {
        std::string Context;
        bool EdgeCollider = false;
        std::vector<std::string> ContextParams;
        std::vector<std::string> Results;
    };

    struct IntenseMomentData {
        bool Enabled = false;
        float TimeScaleFactor = 0;
        float MaxDuration = 0;
        bool CombineDoors = false;
        std::vector<IntenseMomentRule> Rules;
    };

    struct GameDataDebug {
        std::string DebugBotData = "hard_bot_3";
        bool StatsDEnabled = false;
        bool ErrorNimbusWarningEnabled = false;
        bool CatchUnregisteredErrors = false;
        double DebugLogClearTimer = 10;
    };

    struct BattingPracticeRecommendationData {
        int TrophyCount = 370;
        int LossGap = 4;
    };

    struct LossStreakManagementData {
        int MatchesToConsider = 20;
        int LossesRequiredForOverride = 2;
        std::string BotOverride = "loss_streak_bot";
        Section<BattingPracticeRecommendationData> PracticeRecommendation = kNew;
    };

    // Times in seconds.
    struct PvpClientConfigData {
        float MatchmakingTimeout = 0;
        float HeartbeatTimeout = 0;
        float InMatchHeartbeatThreshold = 0;
        float AttackerReadyWarningTimeout = 0;
        float AttackerReadyDisconnectTimeout = 0;
        float SendAttackerReadyWarningTimeout = 0;
        float SendAttackerReadyDisconnectTimeout = 0;
        float SwingResultWarningTimeout = 0;
        float SwingResultDisconnectTimeout = 0;
        float PitchSelectWarningTimeout = 0;
        float PitchSelectDisconnectTimeout = 0;
        float SendPitchSelectWarningTimeout = 0;
        float SendPitchSelectDisconnectTimeout = 0;
        float BadPitchResultDisconnectTimeout = 0;
        int AttackerSwingLimit = 0;
    };

    struct FTUECameraToggleData {
        bool ForceShowToggle = false;
        int NewPlayerGamesToShow = 1;
        float CameraPromptShowDuration = 2;
    };

    Section<NameChangeData> NameChange;
    float MaximumAllowedSecondsBeforeReboot = 0;
    float MaximumAllowedSecondsBeforeRebootInMatch = 0;
    std::vector<VireoHostData> VireoHosts;
    Section<GameplayData> Gameplay = kNew;
    Section<GamePresentationData> GamePresentation = kNew;
    Section<GameAnimationSpeedData> GameAnimationSpeed = kNew;
    Section<IntenseMomentData> IntenseMoment = kNew;
    Section<TutorialAnimationSpeedData> TutorialAnimationSpeed = kNew;
    Section<GameDataDebug> Debug = kNew;
    Section<LossStreakManagementData> LossStreakManagement = kNew;
    Section<PvpClientConfigData> PvpClientConfig;
    Section<FTUECameraToggleData> FTUECameraToggle = kNew;
    bool ShowTutorialVideo = true;
    bool ShowBallGuides = true;
    bool ShowBallGuidesInPracticeTutorial = true;
    int NumAllowedConnectionErrors = 1;
    float ClubsScreenTimeToSearchUntilFailure = 3.5f;
    float HomeRunPresentationTime = 2;
    float ClubChatLoadTimeout = 3.5f;
    bool ShowAccountDeleteButton = true;
    bool WallColoursChange = false;
    float PlayerWalkSpeed = 2;
    bool EnableCardXPFixup = false;
    bool UseStadiumSalaryCap = false;
    bool EnableDailyChallenges = false;
};

BOOST_DESCRIBE_STRUCT(GameTuningData::NameChangeData, (), (Cost))
BOOST_DESCRIBE_STRUCT(GameTuningData::VireoHostData, (), (Key, Enabled, VireoHostId, VireoHost, VireoPort, VireoSecure))
BOOST_DESCRIBE_STRUCT(GameTuningData::StadiumBonusPitches, (),
                      (ExtraPitchIndicators, ExtraFinalPitchIndicator, ExtraPossiblePitches))
BOOST_DESCRIBE_STRUCT(GameTuningData::GameplayData, (),
                      (Outs, Strikes, ExtraInnings, VersusScreenCountdown, PromptToPlayWaitTime, MinDoorSize,
                       MaxDoorSize, FielderMinScale, FielderMaxScale, FielderRandomSpawnRange,
                       RefreshFiledersPerBatting, PitchSpeedDisplayMultiplier, TimeToShowPitchSpeedIndicator,
                       UseMaxPitches, MaxPitches, ExtraPitchThreshhold, ExtraPitchInning, ExtraPitchWallBlackList,
                       ExtraPitches))
BOOST_DESCRIBE_STRUCT(GameTuningData::GamePresentationData, (),
                      (SkipVersusPresentation, SkipAbilitySpinner, ScoreIntroHoldTime, PitchTime,
                       AttackerShowPitchSelectTimer, AttackerPitchSelectDuration, DefenderShowPitchSelectTimer,
                       DefenderPitchSelectDuration))
BOOST_DESCRIBE_STRUCT(GameTuningData::IntenseMomentRule, (), (Context, EdgeCollider, ContextParams, Results))
BOOST_DESCRIBE_STRUCT(GameTuningData::IntenseMomentData, (),
                      (Enabled, TimeScaleFactor, MaxDuration, CombineDoors, Rules))
BOOST_DESCRIBE_STRUCT(GameTuningData::GameDataDebug, (),
                      (DebugBotData, StatsDEnabled, ErrorNimbusWarningEnabled, CatchUnregisteredErrors,
                       DebugLogClearTimer))
BOOST_DESCRIBE_STRUCT(GameTuningData::BattingPracticeRecommendationData, (), (TrophyCount, LossGap))
BOOST_DESCRIBE_STRUCT(GameTuningData::LossStreakManagementData, (),
                      (MatchesToConsider, LossesRequiredForOverride, BotOverride, PracticeRecommendation))
BOOST_DESCRIBE_STRUCT(GameTuningData::PvpClientConfigData, (),
                      (MatchmakingTimeout, HeartbeatTimeout, InMatchHeartbeatThreshold, AttackerReadyWarningTimeout,
                       AttackerReadyDisconnectTimeout, SendAttackerReadyWarningTimeout,
                       SendAttackerReadyDisconnectTimeout, SwingResultWarningTimeout, SwingResultDisconnectTimeout,
                       PitchSelectWarningTimeout, PitchSelectDisconnectTimeout, SendPitchSelectWarningTimeout,
                       SendPitchSelectDisconnectTimeout, BadPitchResultDisconnectTimeout, AttackerSwingLimit))
BOOST_DESCRIBE_STRUCT(GameTuningData::FTUECameraToggleData, (),
                      (ForceShowToggle, NewPlayerGamesToShow, CameraPromptShowDuration))
BOOST_DESCRIBE_STRUCT(GameTuningData, (),
                      (NameChange, MaximumAllowedSecondsBeforeReboot, MaximumAllowedSecondsBeforeRebootInMatch,
                       VireoHosts, Gameplay, GamePresentation, GameAnimationSpeed, IntenseMoment,
                       TutorialAnimationSpeed, Debug, LossStreakManagement, PvpClientConfig, FTUECameraToggle,
                       ShowTutorialVideo, ShowBallGuides, ShowBallGuidesInPracticeTutorial, NumAllowedConnectionErrors,
                       ClubsScreenTimeToSearchUntilFailure, HomeRunPresentationTime, ClubChatLoadTimeout,
                       ShowAccountDeleteButton, WallColoursChange, PlayerWalkSpeed, EnableCardXPFixup,
                       UseStadiumSalaryCap, EnableDailyChallenges))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::GameTuningData>();
