#pragma once

#include "client/audio/AudioEvents.h"

// Every sound that the menus play.
class MenuAudioEvents : public Vantor::AudioEvents {
public:
    // Music that is playing is left alone. Also ends what the opening of a crate has left running.
    void CheckAndStartMenuMusic();
    void CheckAndStopMenuMusic();

    struct Music {
        Sound frontendMusic = "event:/Music/Menu";
        Sound countdownLoop = "event:/Music/CountdownLoop";
        Sound countdownLoopStop = "event:/Music/CountdownStop";
    } music;

    struct HubScreen {
        Sound playBall = "event:/Interface/ButtonPlayBall";
        Sound iapSuccessconfetti = "event:/Presentation/Special/IAPSuccessConfetti";
        Sound PremiumTally = "event:/Presentation/Special/TallyGems";
        Sound RegularTally = "event:/Presentation/Special/TallyCoins";
        Sound EnergyTally = "event:/Presentation/Special/TallyEnergy";
        Sound GachaTokenTally = "event:/Presentation/Special/TallyGachaTokens";
        RandomLine OfferPopUpAppear{"event:/Presentation/Special/PopUpAppear", "VO_SalesAgent_SpecialOffer", 7};
        Sound HRPackPip = "event:/Presentation/Special/HRPackPipFill";
        Sound HRPackReadySting = "event:/Presentation/Special/HRPackReady";
        Sound SelectPackGen = "event:/Interface/SelectPack";
        Sound UpdateConfirmed = "event:/Interface/UpdateConfirm";
        Sound passticketsTally = "event:/Presentation/Special/TallySeasonsPassTickets";
    } hubScreen;

    struct Buttons {
        Sound buttonBack = "event:/Interface/ButtonBack";
    } buttons;

    struct Presentation {
        Sound StingGeneric = "event:/Presentation/Special/PopUpGenSting";
        Sound DrumrollGeneric = "event:/Presentation/Special/DrumrollGen";
        Sound UnlockGeneric = "event:/Presentation/Special/UnlockGen";
        Sound HRMenuPreviewGeneric = "event:/Presentation/Special/HRMenuPreview";
        Sound wintrackSting = "event:/Presentation/Postmatch/WinTrackPrizeSting";
        RandomLine CardAvailableSting{"event:/Presentation/Cards/AvailableCardSting", "VO_Ann_AvailableLegendary", 1};
        Sound UnlockSeasonPassTier = "event:/Presentation/Special/UnlockGen";
    } presentation;

    struct DailyGems {
        RandomLine purchaseTrainerSting{"event:/Presentation/DailyGems/PurchaseTrainer", "VO_Ann_NewTrainer", 1};
        RandomLine purchaseCoachSting{"event:/Presentation/DailyGems/PurchaseCoach", "VO_Ann_NewCoach", 1};
        RandomLine purchaseManagerSting{"event:/Presentation/DailyGems/PurchaseManager", "VO_Ann_NewManager", 1};
    } dailygems;

    struct MatchmakeScreen {
        Sound opponentFound = "event:/Presentation/Prematch/OpponentFound";
        Sound versusIcon = "event:/Presentation/Prematch/VSIcon";
    } matchmakeScreen;

    struct MatchLoadingScreen {
        Sound countdownBeep = "event:/Presentation/Prematch/CountdownBeep";
        Sound userPlayerBoxSlideIn = "event:/Presentation/Prematch/BannerSlideIn";
        Sound opponentPlayerBoxSlideIn = "event:/Presentation/Prematch/BannerSlideIn";
        Sound matchPotTally = "event:/Presentation/Postmatch/PRS_MatchPotCoins";
    } matchLoadingScreen;

    struct MatchResultsScreen {
        struct PresentationResult {
            Sound music;
            Sound crowd;
        };

        struct PresentationResults {
            PresentationResult win{"event:/Music/EndgameWin"};
            PresentationResult lose{"event:/Music/EndgameLose"};
            PresentationResult tie{"event:/Music/EndgameLose"};
        } presentationResults;

        Sound rewardsPop = "event:/Presentation/Postmatch/PRS_Rewards";
        Sound matchPotTally = "event:/Presentation/Postmatch/PRS_MatchPotCoins";
        Sound trophyTallyUp = "event:/Presentation/Postmatch/PRS_TrophyBarUpBurst";
        Sound trophyTallyDown = "event:/Presentation/Postmatch/PRS_TrophyBarDownBurst";
        Sound rewardPerecntGroupA = "event:/Presentation/Postmatch/PRS_RewardPrecentA";
        Sound rewardPerecntGroupB = "event:/Presentation/Postmatch/PRS_RewardPrecentB";
        Sound rewardPerecntGroupC = "event:/Presentation/Postmatch/PRS_RewardPrecentC";
        Sound matchrewardstingRookie = "event:/Presentation/Postmatch/MatchWinRewards/Rookie";
        Sound matchrewardstingPro = "event:/Presentation/Postmatch/MatchWinRewards/Pro";
        Sound matchrewardstingAllStar = "event:/Presentation/Postmatch/MatchWinRewards/AllStar";
        Sound matchrewardSwish = "event:/Presentation/Postmatch/MatchWinRewards/SwishGen";
        Sound matchrewardLock = "event:/Presentation/Postmatch/MatchWinRewards/Lock";
        Sound eventrewardstingCoin = "event:/Presentation/Postmatch/MatchWinRewards/CoinPack";
        Sound eventrewardstingEventPack = "event:/Presentation/Postmatch/MatchWinRewards/EventPack";
        Sound progressbarRiseLoop = "event:/Presentation/Postmatch/PRS_ProgressBarLoop";
        Sound progressbarRiseComplete = "event:/Presentation/Postmatch/PRS_ProgressBarStop";
    } matchResultsScreen;

    struct EventResults {
        Sound eliminatedSting = "event:/Presentation/Special/EventEliminated";
        Sound progressSting = "event:/Presentation/Special/EventProgress";
        RandomLine eliminatorEventvictorySting{"event:/Presentation/Special/EliminatorVictorySting",
                                               "VO_Ann_EliminatorVictory", 1};
        Sound zombieEventMatchEndSting = "event:/Presentation/Special/ZombieEventMatchEnd";
        Sound zombiestatBaseDamage = "event:/Presentation/Postmatch/ZombieEvent/BaseDamage";
        Sound zombiestatBonusDamage = "event:/Presentation/Postmatch/ZombieEvent/BonusDamage";
        Sound zombiestatHitTally = "event:/Presentation/Postmatch/ZombieEvent/HitTally";
        Sound zombiestatTotal = "event:/Presentation/Postmatch/ZombieEvent/Total";
        Sound bosshuntPrizeBaranimate = "event:/Presentation/Postmatch/BHPrizeBarAnim";
        Sound bosshuntPrizeSting = "event:/Presentation/Postmatch/BHPrizeSting";
    } eventresults;

    struct CardUpgradeResultsScreen {
        Sound levelupBarBurst = "event:/Presentation/Upgrade/PRS_LUPBarBurst";
        Sound levelupSuccess = "event:/Presentation/Upgrade/PRS_LUPCompleteSting";
        Sound levelupStats = "event:/Presentation/Upgrade/PRS_LUPStat";
        Sound xpIncreaseBarBurst = "event:/Presentation/Upgrade/BarRiseXP";
        Sound xpIncreaseSting = "event:/Presentation/Upgrade/XPIncreaseSting";
        Sound salarycapincreaseBarBurst = "event:/Presentation/Upgrade/BarRiseSalary";
        RandomLine salarycapincreaseSting{"event:/Presentation/Upgrade/SalaryCapSting", "VO_Ann_SalaryCapIncrease", 1};
        Sound teamlevelupconfetti = "event:/Presentation/Upgrade/SalaryCapConfetti";
        Sound doorgrowSting = "event:/Presentation/Upgrade/DoorGrow";
        Sound fielderscaleSting = "event:/Presentation/Upgrade/FielderScale";
    } cardUpgradeResultsScreen;

    struct LeaderboardScreen {
        Sound placeUp = "event:/Presentation/Special/PlaceUp";
        Sound placeDown = "event:/Presentation/Special/PlaceUp";
    } leaderboardScreen;

    struct CoinRewardPopup {
        Sound showDialog = "event:/Presentation/Cards/RewardCurrency";
    } coinRewardPopup;

    struct OpenCrateScreen {
        struct CardReward {
            Sound Rookie;
            Sound Pro;
            Sound AllStar;
            Sound Legendary;
        };

        Sound packAppear = "event:/Presentation/Cards/PackAppear";
        Sound numberAppear = "event:/Presentation/Cards/NumberAppear";
        Sound selectPack = "event:/Interface/SelectPack";
        Sound rewardFlyUp = "event:/Presentation/Cards/RewardFlyUp";
        Sound cardcountPip = "event:/Presentation/Cards/CounterPip";
        Sound packopenLoop = "event:/Presentation/Cards/Anim_PackOpenLoop";
        Sound packopenSnapshot = "snapshot:/Anim_PackOpen";
        CardReward newCardReward{
            {"event:/Presentation/Cards/RewardNewRookie", "VO_Ann_NewRookie_01"},
            {"event:/Presentation/Cards/RewardNewPro", "VO_Ann_NewPro_01"},
            {"event:/Presentation/Cards/RewardNewAllStar", "VO_Ann_NewAllStar_01"},
            {"event:/Presentation/Cards/RewardNewLegendary", "VO_Ann_NewLegendary_01"},
        };
        CardReward cardReward{
            "event:/Presentation/Cards/RewardRookie",
            "event:/Presentation/Cards/RewardPro",
            "event:/Presentation/Cards/RewardAllStar",
            "event:/Presentation/Cards/RewardLegendary",
        };
        CardReward cardExchange{
            {"event:/Presentation/Cards/ExchangeRookie", "VO_Ann_ExchangeRookie_01"},
            {"event:/Presentation/Cards/ExchangePro", "VO_Ann_ExchangePro_01"},
            {"event:/Presentation/Cards/ExchangeAllStar", "VO_Ann_ExchangeAllStar_01"},
            {"event:/Presentation/Cards/ExchangeLegendary", "VO_Ann_ExchangeLegendary_01"},
        };
        CardReward newGearReward{
            "event:/Presentation/Cards/GearRewardNewRookie",
            "event:/Presentation/Cards/GearRewardNewPro",
            "event:/Presentation/Cards/GearRewardNewAllStar",
            "event:/Presentation/Cards/GearRewardNewLegendary",
        };
        CardReward gearReward{
            "event:/Presentation/Cards/GearRewardRookie",
            "event:/Presentation/Cards/GearRewardPro",
            "event:/Presentation/Cards/GearRewardAllStar",
            "event:/Presentation/Cards/GearRewardLegendary",
        };
        Sound rewardCurrency = "event:/Presentation/Cards/RewardCurrency";
        Sound rewardBats = "event:/Presentation/Cards/RewardCurrency";
        Sound rewardPortrait = "event:/Presentation/Cards/RewardPortrait";
        Sound rewardEmote = "event:/Presentation/Cards/RewardEmote";
    } openCrateScreen;

    struct WorldUnlockScreen {
        RandomLine unlockPresentation{"event:/Presentation/Special/StadiumUnlocked", "VO_Ann_StadiumUnlock", 1};
        RandomLine teamLevelUpSting{"event:/Presentation/Upgrade/TeamLevelUpSting", "VO_Ann_TeamLevelUp", 1};
    } worldUnlockScreen;

    struct GameModeUnlock {
        RandomLine eliminatorUnlocksting{"event:/Presentation/Special/EliminatorUnlocked", "VO_Ann_EliminatorUnlocked",
                                         1};
        RandomLine batblitzBegin{"event:/Presentation/Special/BatBlitzBegin", "VO_Ann_BatBlitzBegin", 1};
        RandomLine eventUnlockedGen{"event:/Presentation/Special/EventUnlockedGen", "VO_Ann_EventGenUnlocked", 1};
        RandomLine pennantraceUnlocked{"event:/Presentation/Special/PennantRaceUnlocked", "VO_Ann_PennantRaceUnlocked",
                                       1};
        RandomLine clubsUnlocked{"event:/Presentation/Special/ClubsUnlocked", "VO_Ann_ClubsUnlocked", 1};
        Sound zombieEventUnlocked = "event:/Presentation/Special/ZombieEventUnlocked";
        RandomLine seasonpassUnlocked{"event:/Presentation/Special/SeasonPassUnlocked", "VO_Ann_SeasonPassUnlocked", 1};
    } gamemodeunlock;

    struct TournamentLeagueChangeScreen {
        RandomLine promoted{"event:/Presentation/Special/LeaguePromote", "VO_Ann_Promoted", 2};
        Sound demoted = "event:/Presentation/Special/LeagueDemote";
        Sound nochange = "event:/Presentation/Special/LeagueNoChange";
    } tournamentLeagueChangeScreen;

    struct TournamentCompleteScreen {
        RandomLine tournamentEnd{"event:/Presentation/Special/TournamentEnd", "VO_Ann_TurnOver", 1};
        Sound zombieEventEnd = "event:/Presentation/Special/ZombieEventEnd";
    } tournamentCompleteScreen;

    struct RosterScreen {
        Sound swapCards = "event:/Presentation/Cards/Swap";
        Sound selectCard = "event:/Interface/SelectCard";
        Sound showContextMenu = "event:/Interface/ButtonGenSmall";
    } rosterScreen;

    struct OpenMatchWinCrate {
        Sound startTimer = "event:/Interface/ButtonStartTimer";
    } openMatchWinCrateScreen;

    Sound buttonSmall = "event:/Interface/ButtonGenSmall";
    Sound buttonMed = "event:/Interface/ButtonGenMed";
    Sound buttonLocked = "event:/Interface/ButtonLocked";
    Sound buttonConfirm = "event:/Interface/ButtonConfirm";
    Sound buttonPurchase = "event:/Interface/ButtonPurchaseGen";
    Sound buttonPurchaseEnergy = "event:/Interface/ButtonPurchaseEnergy";
    Sound buttonSpendGems = "event:/Interface/ButtonSpendGems";
    Sound buttonEntermatchGeneric = "event:/Interface/EnterMatchGeneric";
    Sound buttonEntermatchZombie = "event:/Interface/EnterMatchZombie";
    Sound buttonEventTileGeneric = "event:/Interface/EventTileGen";
    Sound buttonEventTileZombie = "event:/Interface/EventTileZombie";

    struct PegballMiniGame {
        Sound enterOrganSting = "event:/SoundEffects/Organ_StartPegball";
        Sound ballHit = "event:/SoundEffects/Pegball/BallHit";
        Sound walltargetHit = "event:/SoundEffects/Pegball/WallTargetHit";
        // Its parameter "PegCounter", 0 to 7, is the number of pegs hit before.
        Sound pegHitparameter = "event:/SoundEffects/Pegball/PegHitParam";
        Sound crowdReact = "event:/SoundEffects/Crowd/CrowdReact_Pegball";
    } pegballMiniGame;

    struct ZombieAnnouncerVO {
        Sound zombieEventMatchwin = "event:/VO/ZombieAnnouncer/Win";
        Sound zombieEventMatchlose = "event:/VO/ZombieAnnouncer/Lose";
        Sound zombieEvententerMatch = "event:/VO/ZombieAnnouncer/EnterMatchZombie";
    } zombieannouncerVO;

    struct AnnouncerVO {
        RandomLine eliminatorMatchwin{"event:/VO/Announcer/Menu/Modes/VO_EventProgressGen", "VO_Ann_EventProgressWin",
                                      5};
    } announcerVO;

    struct SalesAgentVO {
        // Null for a currency that has no line.
        Sound* purchasesuccessCurrency(std::string_view currencyKey);

        RandomLine storeIntroFTUE{"event:/VO/SalesAgent/VO_IntroFTUE", "VO_SalesAgent_StoreIntro", 1};
        RandomLine storeIntro{"event:/VO/SalesAgent/VO_Intro", "VO_SalesAgent_StoreIntro", 12};
        RandomLine purchasesuccessGems{"event:/VO/SalesAgent/VO_PurchaseSuccessGems", "VO_SalesAgent_PurchaseGems", 3};
        RandomLine purchasesuccessBats{"event:/VO/SalesAgent/VO_PurchaseSuccessBatSkins",
                                       "VO_SalesAgent_PurchaseGeneric", 1};
        RandomLine purchasesuccessCoins{"event:/VO/SalesAgent/VO_PurchaseSuccessCoins", "VO_SalesAgent_PurchaseCoins",
                                        3};
        RandomLine purchasesuccessCards{"event:/VO/SalesAgent/VO_PurchaseSuccessCards", "VO_SalesAgent_PurchaseCards",
                                        3};
    } salesagentVO;
};
