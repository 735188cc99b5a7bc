#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/match/engine/MatchEvents.h"
#include "client/match/engine/MatchPhases.h"
#include "client/match/engine/phases/NetDeterministicRandomSources.h"
#include "client/pvp/transport/PayloadTypes.h"
#include "client/rules/core/BoostType.h"
#include "client/rules/core/CardFieldPosition.h"
#include "client/rules/core/EquipmentType.h"
#include "client/rules/economy/CardRarities.h"
#include "client/session/GameServerManager.h"
#include "engine/core/Component.h"

#include <array>
#include <deque>

class AbilityBase;
class Ball;
class BaseballPlayer;
class Bat;
class Batter;
class BattersEye;
class BossHuntField;
class Bot;
class Door;
class EquipmentManager;
class Field;
class Fielder;
class HomeRunEffectSpawner;
class MatchCamera;
class MatchGameModeHud;
class MatchHud;
class MatchPhase;
class PitchData;
class Pitcher;
class PostMatchData;
class PreMatchData;
enum class DisconnectReasons;
struct DisconnectVerdict;
enum class EquipmentOperations;

namespace engine {
class Collider;
class Material;
class Mesh;
} // namespace engine

namespace GameEvents {
struct ApplicationFocused;
}

namespace GameServer {
struct MatchPlayer;
struct MatchStats;
} // namespace GameServer

// Runs the one match of a field scene: it holds the state that phases, playfield, abilities and HUD share, and moves
// from phase to phase. Side 0 is the local player and side 1 the opponent. Each group of operations below has a source
// file of its own.
class MatchManager : public Component {
public:
    using NetDeterministicRandomSources = ::NetDeterministicRandomSources;
    using GameStateView = std::shared_ptr<GameServerManager::I_GameStateApi>;
    using CardFieldPosition = GameServer::CardFieldPosition;

    // The player gives up an event mode, whose loop then ends the match in its own way.
    struct ForfeitEvent : EventManager::BaseEvent {};

    struct BatData {
        std::string batId;
        Ref<Mesh> batMesh;
        Ref<Material> batMaterial;
        vtDictionary<std::string, float> statBonus;
    };

    struct BatterCard {
        std::string spriteName;
        int level = 0;
        GameServer::CardRarities rarity{};
        std::string cardId;
    };

    // One of the two cards that roll next for their abilities. In the middle of an at-bat, the batter's is the next
    // one's.
    struct RollingCard {
        std::string id;
        int level = 0;
        int side = 0;
        Ref<AbilityData> ability;
    };

    struct BoostAbility {
        int PlayerID = 0;
        // Of its owner when it was activated.
        GameServer::BoostType Role{};
        Ref<::AbilityData> AbilityData;
        std::shared_ptr<AbilityBase> Ability;
    };

    MatchManager();
    ~MatchManager() override;

    // The phases: MatchManager.cpp.
    // False for the phase that is current.
    bool TryChangePhase(MatchPhases newPhase);
    // Ahead of time. An event match that ends this way is lost.
    void EndMatch();
    static auto Gamestate() { return gamestate(); }
    // Of the side at bat.
    GameStateView GetPlayerGameState() const;
    NetDeterministicRandomSources& NetRandom();
    bool IsPvpMatch() const { return m_isPvpMatch; }
    // Whether there is an opponent, human or not.
    bool IsBotMatch() const;
    // Ends every slow motion, whoever began it.
    void RestoreTime();
    void ReloadScene();
    void DEBUG_ForceReturnToUI();
    void DEBUG_TriggerFireworks();

    // Sides and innings: MatchManagerInnings.cpp.
    static int GetNextPlayerIndex(int baseIndex) { return baseIndex == 0 ? 1 : 0; }
    // The side that pitches.
    int GetNextPlayerIndex() const { return GetNextPlayerIndex(currentPlayerIndex); }
    bool IsPlayerTurn() const { return IsBotMatch() && currentPlayerIndex == 0; }
    bool IsBotTurn() const { return IsBotMatch() && currentPlayerIndex == 1; }
    int CurrentInning() const { return innings[currentPlayerIndex]; }
    int HalfInningsStarted() const { return innings[0] + innings[1]; }
    // Also sets `lastInning`. An override of -1 means the side at bat.
    bool ShouldEndGame(int addedInning = 0, int currentPlayerOverride = -1);
    // Asked between two pitches.
    bool IsHalfInningOver() const;
    // With those of the runners who are still on their way home.
    int RunsOf(int playerIndex) const;
    int GetCumulativeInningsScore(int playerIndex, int inningLimit) const;
    // In the half inning that the side has started last.
    int GetPlayerCurrentInningScore(int playerIndex) const;
    int GetLatestInningScore(int playerIndex) const { return GetPlayerCurrentInningScore(playerIndex); }
    // Its entry of `scoreTracker`, which is added if it is missing.
    int& RunsOfThisHalfInning();
    void SwitchSides();
    // Gives the home-run effect and the ball the cosmetics of the side at bat.
    void UpdateCosmetics();
    // 0 when pitches are not limited.
    int MaxPitches() const { return m_maxPitches; }
    int TotalPitchesLeft() const { return m_totalPitchesLeft; }
    // In a player's first matches.
    static bool AreBallGuidesOffered();
    void SetShowScoreSequence(bool isActive) { m_isShowingScoreSequence = isActive; }
    bool IsShowingScoreSequence() const { return m_isShowingScoreSequence; }
    void ShowTurnStartMessage();

    // The line-ups and their figures: MatchManagerLineUp.cpp.
    const GameServer::MatchPlayer& Side(int playerIndex) const;
    // These two raise a LookupError before the side's first CycleBatter.
    std::string GetCurrentBatterId() const;
    int GetCurrentBatterLevel() const;
    std::string GetNextBatterId() const;
    int GetNextBatterLevel() const;
    std::string GetCurrentPitcherId() const;
    int GetCurrentPitcherLevel() const;
    void CycleBatter(int playerIndex);
    std::vector<BatterCard> GetNextBatterCards(int playerIndex, int count) const;
    Ref<Pitcher> AddPitcher();
    void UpdatePitcher();
    // On the HUD.
    void ShowPitcherCard() const;
    void WalkPitcherOffField();
    // Does nothing while a batter is at the plate.
    void UpdateBatter(bool overrideHand, bool isLeftHandOverride);
    void SetCurrentBatterHand(bool leftHand);
    void SetupEquippedBats(const std::string& localEquippedBat, const std::string& oppEquippedBat);
    void SetCurrentUniform(Ref<BaseballPlayer>, int playerIndex, const std::string& playerId) const;
    void SetCurrentHelmet(Ref<BaseballPlayer>, int playerIndex, const std::string& playerId) const;
    void SetCurrentGlove(Ref<BaseballPlayer>, int playerIndex, bool isPitcher) const;
    // Empty when the side wears none.
    std::string GetCurrentEquipment(int playerIndex, GameServer::EquipmentType) const;
    // Of the side at bat. 0 for a stat that its bat lacks.
    float GetEquippedBatBonusModifier(const std::string& statBonusKey) const;
    float GetEquippedBatPitchSpeedScale() const { return GetEquippedBatBonusModifier("Control"); }
    float GetEquippedBatAbilityTriggerScale() const { return GetEquippedBatBonusModifier("Boost"); }
    float GetEquippedBatHitWallScale() const { return GetEquippedBatBonusModifier("Power"); }

    // One pitch: MatchManagerPitch.cpp.
    // The player's tap.
    void OnHitAreaButtonPress();
    // From the release until the ball is hit or reaches the strike zone. A swing at any other time must miss.
    bool IsPitchLive() const { return m_isPitchLive; }
    // At this pitch, from its wind-up until the ball passed the bat.
    bool HasSwungEarly() const { return m_hasSwungEarly; }
    void OnPitcherWindUp();
    void OnPitcherPitch();
    void OnBallPitched(float speed, Ref<PitchData>);
    void OnBatterSwing();
    void OnBatterHit();
    void OnStrikeOutTriggerEnter(Ref<Collider> other);
    void OnScore(Ref<Door>, ScoreTypes);
    void OnFielderCatchBall();
    // Those of the wall, then the home-run door.
    std::vector<Ref<Door>> AllDoors() const;
    void OpenAllDoors();
    void ReleaseBall();
    void LogHitOutcome(int doorIndex, ScoreTypes);
    void OnAbilityTrigger(Ref<AbilityData>, int playerIndex, bool isJerseyAbility);
    void PlayAbilityTriggerSound(bool isPitcherAbility) const;

    // Runners, runs and outs: MatchManagerScoring.cpp.
    void MoveBatters(int movePoints, ScoreTypes);
    // One who will score leaves `batters` now. His run counts when he arrives.
    void MoveBatter(Ref<Batter>, int movePoints);
    // Counts the runs of those who are still on their way home.
    void SettleOpenRuns();
    void UpdateScore();
    // Whether that effect of the side at bat takes place. Without the effect nothing is drawn.
    bool RollEquipment(EquipmentOperations);
    void StrikeOutCurrentBatter(int outValue);
    void AddAnOut();
    void ClearAllBatters();
    // First base is 0 here,
    void LoadRunnerAtBase(int baseIndex, const std::string& runnerId);
    // and 1 in these two.
    bool HasRunnerAtBaseIndex(int baseIndex) const { return GetRunnerIDAtBaseIndex(baseIndex).has_value(); }
    std::optional<std::string> GetRunnerIDAtBaseIndex(int baseIndex) const;
    void PlayOutSound();
    void PlayStrikeSound();
    // By the runners, who must still be on base.
    void NameHomeRun() const;
    void ShowHomeRunPresentation();
    GameServer::MatchStats& Stats(int playerIndex) const;
    void IncreasePitcherStats(GameServer::PitcherStatKey, int value);
    void IncreaseBatterStats(GameServer::BatterStatKey, int value);
    void IncreaseBatterStats(const std::string& batterId, GameServer::BatterStatKey, int value);
    void UpdateHitStreak(bool wasHit);
    int GetCurrentHitStreak() const { return m_currentHitStreak[currentPlayerIndex]; }

    // Doors, fielders and the rest of the playfield: defined beside the classes that they move.
    void RandomizeDoors();
    std::vector<DoorState> GetRandomDoorStates();
    ScoreTypes GetRandomDoorScoreType(IRandom&) const;
    int GetWallHitCount() const;
    float GetEquipmentHitWallScale() const;
    void EvenlySpaceDoors(bool secretDoors);
    void SetAllDOorsType(ScoreTypes);
    void HideAllDoors(float delay);
    void RandomizeFielders();
    void UpdateFielders();
    void AddFielder(int playerIndex, CardFieldPosition);
    void ClearFielders();
    void ClearFielder(Ref<Fielder>);
    void RemoveFielders(int count);
    std::pair<std::string, int> FindPlayerCardByPosition(int playerIndex, CardFieldPosition) const;
    float CalculateFielderSize(const std::string& cardId, int level, int playerIndex) const;
    void UpdateBallTrail(const GameStateView&);
    void UpdateLastHitBallMarkerVisibility();
    Ref<BattersEye> CreateBattersEye();

    // Boosts: MatchManagerBoosts.cpp.
    // The last step before every pitch. Two peers leave it together, and with the same boosts.
    Routine RunBoostWindow();
    RollingCard GetRollingCard(bool isPitcher) const;
    // Those that help their owners in this half inning. The others stay until their owners bat or pitch again.
    std::vector<BoostAbility> TakeDueBoosts();
    bool IsBoostPhaseActive() const;
    bool HasBoostEquipped() const;
    void UpdateBoostHUD();

    // The moves of a remote opponent: MatchManagerRemote.cpp. Offline nothing is sent and nothing awaited.
    void TrySendRemoteAttackerReadyForTurn();
    void TrySendRemotePitchSelection(int pitchIndex);
    // After each swing of the player. Throws while the opponent bats.
    void TryRemoteSwing(const std::optional<Pvp::Net::HitResultArgs>& hit);
    void TrySendRemoteStrikeOut();
    // False when the match does not await that move. Virtual, so that the link can be tried without a field.
    virtual bool HandleRemoteAttackerReadyForTurn();
    virtual bool HandleRemotePitchSelection(const Pvp::Net::SelectPitchArgs&);
    virtual bool HandleRemoteAsyncSwing();
    virtual bool HandleRemoteSwingResults(const Pvp::Net::SwingResultsArgs&);
    virtual bool HandleRemoteActivateBoost();
    virtual void HandleRemoteBoostPhaseEnd();
    // Has the HUD's emote panel present it for player 1. Throws a LookupError for a key that is unknown.
    virtual void HandleRemoteEmote(const std::string& emoteKey);
    bool AwaitingRemoteAttackerReadyForTurn() const;
    bool AwaitingRemotePitchSelection() const;
    bool AwaitingRemoteSwingResults() const;
    bool AwaitingSendAttackerReadyForTurn() const { return IsBotMatch() && NeedToSendReady; }
    bool AwaitingSendPitchSelection() const { return IsPvpMatch() && IsBotTurn() && NeedToSendPitch; }
    void RetractRemoteSwingEvents();
    void RetractRemotePitchSelection() { RemotePitchSelection.reset(); }
    void RetractRemoteAttackerReadyForTurn() { ReceivedRemoteAttackerReadyForTurn = false; }
    void RetractRemoteSwingResults() { RemoteSwingResults.reset(); }

    // Giving up, and losing the link: MatchManagerEarlyEnd.cpp.
    // For whoever closes the game before its results: once a pitch has decided the match, and again when all are home.
    void KeepDecisionIfOver();
    // Before a match that is over shows its winner. With a remote opponent the relay may know better than the scores.
    Routine SettleResult();
    bool HasVerdict() const { return m_hasVerdict; }
    void RequestForfeitMatchUI();
    void RaiseForfeitEvent();
    // Straight to the hub, without results.
    void Disconnect();
    // Decides who has lost. The match ends once the player has read why.
    void OnPvpDisconnected(DisconnectReasons);
    bool ShouldPerformDisconnectCheck() const;
    bool IsPvpConnecting() const;
    bool IsPvpConnected() const;
    bool IsPvpPrematurelyDisconnected() const;
    // While the match waits for the peer.
    void WarnOfSilence(bool isPeerLate) const;

    // Set in the scene.
    Ref<::MatchHud> MatchHud;
    Ref<MatchGameModeHud> GameModeHud;
    Ref<::MatchCamera> MatchCamera;
    Ref<::Ball> Ball;
    Ref<::Bat> Bat;
    Ref<::Field> Field;
    Ref<::Bot> Bot;
    Ref<::HomeRunEffectSpawner> HomeRunEffectSpawner;
    Ref<Transform> WorldRoot;
    Ref<SceneObject> batterTemplate;
    Ref<SceneObject> pitcherTemplate;
    Ref<SceneObject> fielderTemplate;
    Ref<SceneObject> BattersEyeTemplate;
    std::vector<Ref<Material>> playerUniforms;
    Ref<Material> defaultGlove;
    bool showLastHitMarkerForBothPlayers = true;

    // The GameManager's records.
    std::shared_ptr<::PreMatchData> PreMatchData;
    std::shared_ptr<::PostMatchData> PostMatchData;
    const std::unique_ptr<::EquipmentManager> EquipmentManager;
    Ref<::BossHuntField> BossHuntField;

    MatchPhases CurrentMatchPhase = MatchPhases::SETUP;
    Event<> OnTurnStart;
    // The side at bat.
    int currentPlayerIndex = 0;
    std::array<int, 2> scores{};
    // The half innings that each side has started, and its runs in each.
    std::array<int, 2> innings{};
    std::array<std::vector<int>, 2> scoreTracker;
    int outs = 0;
    int strikes = 0;
    int ExtraPitchesEarned = 0;
    bool lastInning = false;
    bool practiceMatch = false;
    bool HasShownPitchText = false;
    bool IsDoingHomeRunAnimation = false;
    bool CleanupAbilityActive = false;
    bool SacrifiseAbilityActive = false;

    std::array<int, 2> currentBatterCardIndex{-1, -1};
    std::array<BatData, 2> playerBatData;
    Ref<Pitcher> pitcher;
    // Empty between two at-bats.
    Ref<Batter> currentBatter;
    // The runners on base, in the order in which they got there.
    std::vector<Ref<Batter>> batters;
    std::vector<Ref<Fielder>> fielders;
    // Also holds the spots of fielders that an ability has sent off.
    std::vector<CardFieldPosition> fieldersFieldPositionMap;
    Ref<BattersEye> battersEye;
    // Activated, and waiting for an at-bat to present them.
    std::vector<BoostAbility> BoostAbilities;

    // The scene's time at the release of this pitch.
    std::optional<float> PitchStartTime;
    bool NeedToSendReady = false;
    bool NeedToSendPitch = false;
    bool ReceivedRemoteAttackerReadyForTurn = false;
    bool RemoteBoostPhaseEnd = false;
    std::optional<Pvp::Net::SelectPitchArgs> RemotePitchSelection;
    std::optional<Pvp::Net::SwingResultsArgs> RemoteSwingResults;
    // The missed swings of this pitch, as times after the release: the player's, and the peer's that are yet to be
    // shown.
    std::deque<TimeSpan> RemoteSwingEventQueue;
    std::deque<TimeSpan> PlaybackSwingEventQueue;

protected:
    void OnWake() override;
    void OnUpdate() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    MatchPhase& CurrentPhase() const;
    void AddListeners();
    void RemoveListeners();
    void StartMusic();
    void OnFrontEndHidden();
    void ReadRules();
    void OnGameServerReady();
    void DEBUG_ForceReturnToUI_Helper(bool inMatch, bool won);

    Routine I_ShowTurnStartMessage();
    void SetupEquippedBatData(int playerIndex, const std::string& batId, const std::string& defaultBatKey);
    Ref<Batter> CreateBatter(Vector3 position, Quaternion rotation, const std::string& cardId) const;

    void SetPitchLive(bool isLive);
    void RemindOfOpponentsTurn() const;
    void EndPlay();
    void OnIntenseMomentEnter();
    void OnIntenseMomentExit();

    struct WallConfig {
        std::vector<int> isHitDoor;
        bool reversesForLeftHanded = false;
    };

    std::optional<WallConfig> ChooseWallConfig();
    float GetHitDoorWidth() const;

    void SendHome(Ref<Batter>);
    void OnBatterReachedTarget(Ref<BaseballPlayer>, Ref<Transform> target);
    void SettleRunOf(Ref<BaseballPlayer>);
    Routine PlayHomeRunAnimation(Ref<BaseballPlayer>);
    Ref<Batter> CreateTeamMate(int number, const Transform& pose) const;

    void SetUpBoosts();
    GameServer::BoostType RoleOf(int playerIndex) const;
    std::string BoostOf(int playerIndex) const;
    bool CanUseBoost(int playerIndex) const;
    bool WouldCardTrigger(int playerIndex, Ref<AbilityData>);
    bool SpendBoost();
    void OnBoostActivate(const GameEvents::Match::BoostActivateEvent&);
    void SendActivateBoost();
    Routine ExchangeBoostPhaseEnd();
    void ActivateRemoteBoost();

    void SendRemoteSwingResults(const std::optional<Pvp::Net::HitResultArgs>& hit);
    void UpdateRemoteSwingSynchronization();
    void ReplayRemoteHit();
    void OnEmoteShown(int pIndex, const std::string& emoteId);

    void KeepDecision() const;
    Routine AgreeOnResult();
    DisconnectVerdict JudgeDisconnect(bool isKnownToBeConnected) const;
    bool IsTooLateToLose() const;
    void OnForfeitConfirmed(bool standardForfeit);
    void OnApplicationFocusedEvent(const GameEvents::ApplicationFocused&);
    void DelayedInternetCheck();
    void DelayedVireoCheck();
    void CheckEarlyMatchTermination();

    // By their number in MatchPhases.
    std::vector<std::unique_ptr<MatchPhase>> m_phases;
    NetDeterministicRandomSources m_netRandom{0, NetDeterministicRandomSources::SyncHints::Detached};
    std::vector<EventManager::EventListenerHandle> m_listeners;
    // Asked once, since the question goes to the kit.
    bool m_isPvpMatch = false;
    bool m_isShowingScoreSequence = false;
    size_t m_umpireVoice = 0;

    int m_maxPitches = 0;
    int m_totalPitchesLeft = 0;
    int m_lastPitchSpeed = 0;
    bool m_isPitchLive = false;
    bool m_hasSwungEarly = false;
    bool m_haveSentSwingResults = false;
    float m_intenseMomentTimeout = 3;
    CallbackId m_pendingIntenseMomentTimeout;

    int m_totalLifetimeHits = 0;
    // The player's, in tenths.
    float m_activeBattingAverage = 0;
    std::array<int, 2> m_currentHitStreak{};
    std::vector<Ref<BaseballPlayer>> m_runnersGoingHome;
    Ref<BaseballPlayer> m_homeRunBatter;

    bool m_isUsingBoost = false;
    std::string m_offensiveBoostID;
    std::string m_defensiveBoostID;
    bool m_remoteBoostRequested = false;

    bool m_isDecided = false;
    bool m_disconnected = false;
    // The first forfeit or lost link decides.
    bool m_hasVerdict = false;
    bool m_pendingEarlyMatchTermination = false;

    BOOST_DESCRIBE_CLASS(MatchManager, (Component),
                         (MatchHud, GameModeHud, MatchCamera, Ball, Bat, Field, Bot, HomeRunEffectSpawner, WorldRoot,
                          batterTemplate, pitcherTemplate, fielderTemplate, BattersEyeTemplate, playerUniforms,
                          defaultGlove, showLastHitMarkerForBothPlayers, OnHitAreaButtonPress, ReloadScene,
                          DEBUG_ForceReturnToUI, DEBUG_TriggerFireworks),
                         (), ())
};
