// The sections of a new player's document, as far as they depend neither on the tuning nor on the time.

#include "kit/shared/Defaults.h"

namespace kit {
namespace {

const Defaults kGameData{R"({"GameData": {
    "Version": 6,
    "User": {
        "ClubId": "", "ProfilePicture": "none", "ProfilePortrait": "", "HasChangedName": false,
        "FriendInvitesSent": 0, "FriendGiftsSent": 0,
        "CalloutState": {
            "PromptedLocalNotifications": false, "OpenedFreeCrate": false, "OpenedHomeRunCrate": false,
            "ChangedDeckCards": false, "MatchPrompt": false, "MatchPrompt2": false, "VisitedLeaderboard": false,
            "VisitedFriendsLeaderboard": false, "GotFreeCoins": false, "ClaimedAchievement": false,
            "OpenedMatchWinCrate": false, "ViewedFreeRewardsPanel": false, "SwappedBat": false,
            "GetLoginReward": false, "PurchasedFreeBatsInStore": false, "ViewedXPSystem": false,
            "VisitedClubs": false, "VisitedClubsMessageBoard": false, "VisitedClubsLeaderboard": false,
            "VisitedDailyRewardsOffer": false, "VisitedDailyQuests": false, "ViewedGoldPack": false,
            "VisitedMatchFlowLineUp": false, "MatchFlowLineUpPanelClosed": false, "MatchFlowLineUpPanelOpen": false,
            "VisitedMatchFlowBattingOrder": false, "VisitedWeeklyLeague": false, "VisitedSeasonPass": false,
            "EventUnlocked": false, "ReturnToHub": false, "EventTokenFTUE": false, "PennantRaceRewardsFTUE": false,
            "BoostFTUE": false, "VisitedBigSwingRaceScreen": false, "VisitedGameModeScreen": false,
            "VisitedHomeRunBlastScreen": false, "ToggledCameraAngle": false
        }
    },
    "Cards": {
        "Owned": {}, "ActiveDeck": 0, "ActiveBattingOrder": [], "BattingOrder": [1, 2, 3, 4, 5, 6, 7, 8, 9],
        "LastViewedNewCard": "", "CardUpgradeProgress": {"XP": {"Level": 0}}
    },
    "Currency": {"balance": {
        "Premium": 0, "Regular": 0, "XP": 0, "Trophy": 0, "Event1": 0, "DailyQuestPoint": 0, "WeeklyQuestPoint": 0,
        "SeasonTicket": 0, "RookieExchange": 0, "ProExchange": 0, "AllstarExchange": 0, "RookieToken": 0,
        "ProToken": 0, "AllstarToken": 0, "LegendaryToken": 0, "RookieEquipmentExchange": 0,
        "ProEquipmentExchange": 0, "AllstarEquipmentExchange": 0, "RookieEquipmentToken": 0, "ProEquipmentToken": 0,
        "AllstarEquipmentToken": 0, "LegendaryEquipmentToken": 0, "EventToken": 0, "PremiumToken": 0,
        "GenericToken": 0, "Energy": 0, "Fame": 0
    }},
    "Bats": {"Owned": {}, "FTUEFreeBatsPurchased": [], "ActiveBat": "default_bat", "LastUsedBat": "default_bat"},
    "Boosts": {"Offensive": "", "Defensive": ""},
    "Equipment": {
        "ActiveEquipment": {"Helmet": "", "Glove": "", "Shoes": "", "Jersey": ""},
        "ActiveEquipmentLevels": {"Helmet": 0, "Glove": 0, "Shoes": 0, "Jersey": 0}
    },
    "Cosmetics": {"ActiveHomeRun": "", "ActiveBallTrail": ""},
    "Trophies": {"Max": 0, "TrophyProgressByWorld": []},
    "Crates": {
        "CrateQueues": {}, "HomeRunCrate": {"Progress": 0}, "MatchCrates": [], "MatchWinCratesReceived": 0,
        "AdBonusCrateKey": "", "AdBonusCrateSourceKeyword": "Invalid"
    },
    "MatchResult": {
        "AllMatchesPlayed": 0, "WinStreak": 0, "MatchHistory": [],
        "result": {"Wins": 0, "Losses": 0, "Draws": 0, "GoalsScored": 0, "GoalsConceded": 0},
        "allTimeRecords": {
            "WinStreak": 0, "PointsForInATurn": 0, "PointsAgainstInATurn": 0,
            "PointsForInAMatch": 0, "PointsAgainstInAMatch": 0,
            "TotalPointsInAMatchPlayer": 0, "TotalPointsInAMatchOpponent": 0,
            "BestMatchScoreDifferentialPlayer": 0, "BestMatchScoreDifferentialOpponent": 0,
            "WorstMatchScoreDifferentialPlayer": 0, "WorstMatchScoreDifferentialOpponent": 0, "CoinsWon": 0
        },
        "batterCareerStats": {
            "statKeys": ["AtBatCount", "RunsScored", "SinglesCount", "DoublesCount", "TriplesCount", "HomerunsCount",
                         "RBI", "StrikeOuts", "GrandSlams", "Strikes", "OutCount", "FielderHitCount"],
            "playerStatsSum": [0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0], "playerStats": {}
        },
        "pitcherCareerStats": {
            "statKeys": ["Wins", "Losses", "PitchCount", "InningsPitchCount", "StrikeOuts", "HomeRunsAllowed",
                         "RunsAllowed"],
            "playerStatsSum": [0, 0, 0, 0, 0, 0, 0], "playerStats": {}
        }
    },
    "SeasonPass": {"SeasonPassPurchased": false},
    "WeeklyLeagueIndex": 0,
    "Achievements": {"Progress": {}},
    "SeasonTournament": {
        "tournamentState": {
            "tournaments": {}, "ActiveTournamentId": "", "LastViewedTournamentId": "", "LeagueIndex": 0,
            "LastViewedTournamentTime": 0, "LastViewedTournamentPoints": 0.0, "LastViewedTournamentRecord": {},
            "FirstStartTime": 0
        },
        "Rounds": [], "QualifiedRound": -1, "FailedQualificationRound": -1,
        "Difficulty": "", "ActiveTuningId": "", "ActiveSeasonId": ""
    },
    "GameModes": {
        "ParticipatingGameModes": {},
        "ParticipatingEliminationTournament": {
            "EventId": "", "EventKey": "", "Difficulty": "", "Wins": 0, "Losses": 0, "BuyBackCount": 0,
            "Forfeited": false, "StartTime": 0
        },
        "ParticipatingBatTournament": {"EventId": "", "EventKey": ""},
        "ParticipatingBossHunt": {
            "EventId": "", "EventKey": "", "Difficulty": "", "RemainingBossHealth": 0, "VideoBoostEndTime": 0
        },
        "UIDByGameModeType": {}
    },
    "GameEventData": {"ViewedBossHuntUnlockedDialogs": [], "ViewedNewActiveEventDialogs": []},
    "Ad": {
        "LastMultipliedRewardedAdSeen": 0, "TotalVideoAdsWatched": 0,
        "PostMatchRewards": {"LastRewardedAdSeen": 0, "VideoViewCount": 0, "Reward": {}, "Multiplier": 0.0},
        "ChainRewards": {"LastRefreshDate": 0, "ChainRewardId": ""}
    },
    "Store": {
        "cardOffers": {"StartTime": 0, "Duration": 0, "Cards": []},
        "salesOffers": {}, "salesOffersCoolDown": {}, "salesOfferTriggers": []
    },
    "PendingRewards": {"pending": []},
    "PendingCrates": {"Crates": []},
    "Social": {
        "SentGifts": {}, "SentInvites": {}, "Messages": {}, "Rewards": {}, "social_ids": {},
        "HasReceivedFacebookConnectReward": false
    },
    "ClubLeaderboard": {"LastViewedTime": 0, "LastViewedLeague": 0},
    "TeamInfo": {},
    "IAPLog": [], "ProductIDToIAPTuningMap": {}, "MaxIAPPurchase": 0.0,
    "randSeeds": {}, "randSeedsCount": {}, "randSeedsLog": [], "debugTimeTravelOffset": 0
}})"};

// Only what several features share. Each declares the rest beside its rules.
const Defaults kKitData{R"({"KitData": {
    "Queue": [],
    "Cards": {"AdditionalSalaryCap": 0},
    "Equipment": {"Owned": {}, "OpenedCrates": 0},
    "Boosts": {"Purchases": {}, "Uses": {}},
    "Cosmetics": {
        "HomeRunCelebrations": {"Owned": [], "New": []}, "Emotes": {"New": []},
        "BallTrails": {"Owned": [], "New": []}, "Portraits": {"Owned": [], "New": []}
    },
    "Settings": {"Stadium": 0, "Privacy": false, "PushNotifications": false, "Walk": -1, "Viewed": {}},
    "ClubMedals": 0,
    "Inbox": []
}})"};

} // namespace
} // namespace kit
