/*
 * Maps the moments of a match to the paths of their sound events. Constructing the table only
 * stores paths and voice keys; an event is looked up in the banks when it is first played, so a
 * mistyped path shows up only then, in the log. Playing changes a wrapper, which keeps its latest
 * instance, so code must reach these members by reference if it wants to stop a sound later. Plain
 * sounds carry just a path, while the random lines also carry the keys from which each play draws
 * its voice line.
 */
#pragma once

#include "client/audio/AudioEvents.h"

#include <array>

// Every sound that a match plays.
class GameplayAudioEvents : public Vantor::AudioEvents {
public:
    // The two calls of one umpire stay together, so that a single draw gives both in the same
    // voice. The tables below fill these structs by position, so the order of the members matters.
    struct UmpireEvents {
        Sound umpireOut;
        Sound umpireStrike;
    };

    // Filled by position: the spawn path first, then the death path.
    struct MinionVO {
        Sound spawn;
        Sound death;
    };

    // Filled by position in the order entering, moving, being hit and dying.
    struct BossVO {
        Sound matchenter;
        // Both bosses below put their "Spin" event here.
        Sound move;
        Sound gethit;
        Sound death;
    };

    // Not by the match's seed: two peers may hear different umpires.
    UmpireEvents& GetRandomUmpireVoice();

    // A bare path goes through the constructor that takes a `const char*`. Key and RandomKeys stay
    // empty, so the instance gets no callback for a voice line.
    Sound batSwing = "event:/SoundEffects/Bat/BatSwing";
    // Its parameter "HitCount" is the index of the ball's target.
    Sound ballHitGen = "event:/SoundEffects/Ball/BallHit";
    Sound ballHitSkin = "event:/SoundEffects/Ball/BallHitSkin";
    Sound ballCatch = "event:/SoundEffects/Ball/BallCatch";
    // Has no path, so Play returns at once, without a lookup and without a line in the log.
    Sound ballHitDoor;

    // The last argument is the number of takes: 3 gives the keys "VO_Ann_PickOff_01" to
    // "VO_Ann_PickOff_03". Raising it needs a recording for each further number.
    RandomLine pickOff{"event:/SoundEffects/Abilities/CARD_PickOff", "VO_Ann_PickOff", 3};

    Sound doorsRefreshing = "event:/SoundEffects/WallRefresh";
    Sound doorRefreshSingleDoor = "event:/SoundEffects/WallRefreshSingleDoor";
    // Home and away, special and general are told apart by four separate events, not by a
    // parameter as in `ballHitGen`. The caller has to choose the member.
    Sound doorHRSpecialHome = "event:/SoundEffects/HRHomeSpecial";
    Sound doorHRSpecialAway = "event:/SoundEffects/HRAwaySpecial";
    Sound doorHRGenHome = "event:/SoundEffects/HRHomeGen";
    Sound doorHRGenAway = "event:/SoundEffects/HRAwayGen";
    // One event for each result of a hit on a door, from an out to a home run.
    Sound doorHitOut = "event:/SoundEffects/Ball/BallHitDoorOut";
    Sound doorHitSingle = "event:/SoundEffects/Ball/BallHitDoorSingle";
    Sound doorHitDouble = "event:/SoundEffects/Ball/BallHitDoorDouble";
    Sound doorHitTripple = "event:/SoundEffects/Ball/BallHitDoorTripple";
    Sound doorHitHR = "event:/SoundEffects/Ball/BallHitDoorHR";
    Sound doorSlide = "event:/SoundEffects/Abilities/GEN_DoorSlide";
    Sound doorPoof = "event:/SoundEffects/Abilities/Gen_SmokePoof";
    // Its parameter "BaseCount" is the number of batters on the field.
    Sound presentationHRGen = "event:/SoundEffects/HomerunVFXGen";
    Sound rampUp = "event:/SoundEffects/Abilities/RampUp";
    Sound rampDown = "event:/SoundEffects/Abilities/RampDown";

    // The crowd answers the same play with a different member for each side, so the caller must
    // know whether the home or the away team is concerned.
    Sound crowdScoreHome = "event:/SoundEffects/Crowd/ScoreHome";
    Sound crowdScoreAway = "event:/SoundEffects/Crowd/ScoreAway";
    Sound crowdHitSingleHome = "event:/SoundEffects/Crowd/HitSingleHome";
    Sound crowdHitDoubleHome = "event:/SoundEffects/Crowd/HitDoubleHome";
    Sound crowdHitTripleHome = "event:/SoundEffects/Crowd/HitTripleHome";
    Sound crowdHitHRHome = "event:/SoundEffects/Crowd/HRHome";
    Sound crowdOutHome = "event:/SoundEffects/Crowd/HitOutHome";
    Sound crowdHitSingleAway = "event:/SoundEffects/Crowd/HitSingleAway";
    Sound crowdHitDoubleAway = "event:/SoundEffects/Crowd/HitDoubleAway";
    Sound crowdHitTripleAway = "event:/SoundEffects/Crowd/HitTripAway";
    Sound crowdHitHRAway = "event:/SoundEffects/Crowd/HRAway";
    Sound crowdOutAway = "event:/SoundEffects/Crowd/HitOutHome";
    Sound crowdChange = "event:/SoundEffects/Crowd/Change";
    Sound crowdHitZombieBoss = "event:/SoundEffects/Crowd/HitZombieBoss";
    Sound crowdHitZombieGeneric = "event:/SoundEffects/Crowd/HitZombieGen";

    // The outer braces are for std::array and the inner ones for the plain array within it. Each
    // row gives the out call, then the strike call. GetRandomUmpireVoice goes by size(), so a
    // sixth umpire needs only a new row and a 6 in the type. With fewer rows than the type says,
    // the rest would be umpires without paths, and so silent.
    std::array<UmpireEvents, 5> umpireVoices{{
        {"event:/VO/UmpA/Out", "event:/VO/UmpA/Strike"},
        {"event:/VO/UmpB/Out", "event:/VO/UmpB/Strike"},
        {"event:/VO/UmpC/Out", "event:/VO/UmpC/Strike"},
        {"event:/VO/UmpD/Out", "event:/VO/UmpD/Strike"},
        {"event:/VO/UmpE/Out", "event:/VO/UmpE/Strike"},
    }};

    // Draws from "VO_Ann_GameOver_01" and "VO_Ann_GameOver_02"; the takes after these belong to
    // `gameEndLoss`.
    RandomLine gameEndWin{"event:/VO/Announcer/Ingame/EndGameCardPlayerWin", "VO_Ann_GameOver", 2};
    // The keys are listed because the form with a stem starts counting at 01, and this line needs
    // takes 03 and 04. The second argument is only the key before the first play, since every play
    // draws a new one from the list.
    RandomLine gameEndLoss{"event:/VO/Announcer/Ingame/EndGameCardPlayerLose",
                           "VO_Ann_GameOver_03",
                           {"VO_Ann_GameOver_03", "VO_Ann_GameOver_04"}};

    // The index is one less than the number in the path: element 0 plays "ScoreTally1" and element
    // 3 plays "ScoreTally4".
    std::array<Sound, 4> scoreTally{
        "event:/SoundEffects/ScoreTally1",
        "event:/SoundEffects/ScoreTally2",
        "event:/SoundEffects/ScoreTally3",
        "event:/SoundEffects/ScoreTally4",
    };

    // Uses an event of the interface, so a change to that event in the bank is heard here as well.
    Sound opponentTurnTap = "event:/Interface/ButtonLocked";
    Sound cardsUp = "event:/SoundEffects/HUD_CardVsCardUp";
    Sound cardsDown = "event:/SoundEffects/HUD_CardVsCardDown";
    Sound pitchSelect = "event:/SoundEffects/HUD_PitchSelect";
    Sound intenseMomentBegin = "event:/SoundEffects/PRS_IntenseMomentBegin";
    Sound intenseMomentEnd = "event:/SoundEffects/PRS_IntenseMomentEnd";
    Sound scoreUpdate = "event:/Presentation/Postmatch/PRS_ScoreUpdate";

    Sound pennantDoorHitOut = "event:/SoundEffects/PennantRace/BallHitDoorPennantOut";
    Sound pennantDoorHitLow = "event:/SoundEffects/PennantRace/BallHitDoorPennantLow";
    Sound pennantDoorHitMed = "event:/SoundEffects/PennantRace/BallHitDoorPennantMed";
    Sound pennantDoorHitHigh = "event:/SoundEffects/PennantRace/BallHitDoorPennantHigh";
    // The multipliers are single members and not an array, so a factor has to be mapped to its
    // member by the caller; 2 is the lowest and 5 the highest.
    Sound pennantDoorHit2x = "event:/SoundEffects/PennantRace/Multiplier2x";
    Sound pennantDoorHit3x = "event:/SoundEffects/PennantRace/Multiplier3x";
    Sound pennantDoorHit4x = "event:/SoundEffects/PennantRace/Multiplier4x";
    Sound pennantDoorHit5x = "event:/SoundEffects/PennantRace/Multiplier5x";
    // Counted from 0, so tier 1 is element 0 and tier 5 is element 4. One pair of braces is enough
    // here, as each element is a single path.
    std::array<Sound, 5> pennantRewardTiers{
        "event:/SoundEffects/PennantRace/ScoreSlider/Tier01Sting",
        "event:/SoundEffects/PennantRace/ScoreSlider/Tier02Sting",
        "event:/SoundEffects/PennantRace/ScoreSlider/Tier03Sting",
        "event:/SoundEffects/PennantRace/ScoreSlider/Tier04Sting",
        "event:/SoundEffects/PennantRace/ScoreSlider/Tier05Sting",
    };
    Sound pennantTallyLow = "event:/SoundEffects/PennantRace/ScoreTallyLow";
    Sound pennantTallyMedium = "event:/SoundEffects/PennantRace/ScoreTallyMed";
    Sound pennantTallyHigh = "event:/SoundEffects/PennantRace/ScoreTallyHigh";
    Sound pennantScoreTallyMultiplier = "event:/SoundEffects/PennantRace/ScoreTallyMultiplier";
    Sound pennantPrizeBanner = "event:/Presentation/Special/PennantPrizeBanner";
    Sound pennantHighScoreFirework = "event:/SoundEffects/PennantRace/HighScoreFireworks";
    Sound PR_ScoreTally = "event:/Presentation/Postmatch/PR_ScoreTally";
    Sound PR_PrizeAppear = "event:/Presentation/Postmatch/PR_PrizeScreenAppear";
    // With one take the list holds only "VO_Ann_PennantPrize_01", so every play draws the same
    // line.
    RandomLine PR_PrizeWon{"event:/VO/Announcer/Menu/Modes/VO_PRWinPrizeSFX", "VO_Ann_PennantPrize", 1};
    Sound PR_LowApplause = "event:/Presentation/Postmatch/PR_LoseApplause";

    Sound practiceStart = "event:/SoundEffects/PraticePitchStart";
    Sound boosterButtonUse = "event:/Interface/ButtonBoosterUse";

    Sound slowMotionStart = "event:/SoundEffects/Abilities/CARD_SlowMotion";
    Sound iceEffect = "event:/SoundEffects/Abilities/GEN_IceEffect";
    Sound fireEffect = "event:/SoundEffects/Abilities/CARD_Scorcher";
    Sound abilityFielderArmyPop = "event:/SoundEffects/Abilities/CARD_FielderArmyPop";
    Sound changeFielderSize = "event:/SoundEffects/Abilities/CARD_BigFielders";
    Sound abilityLockItDown = "event:/SoundEffects/Abilities/CARD_LockItDown";
    Sound abilityHitIncrease = "event:/SoundEffects/Abilities/CARD_HitIncrease";
    Sound abilityPitcherFocus = "event:/SoundEffects/Abilities/CARD_PitcherFocus";
    Sound abilityAddAnOut = "event:/SoundEffects/Abilities/GEN_WallHitDown";
    Sound abilityAddAHit = "event:/SoundEffects/Abilities/GEN_WallHitUp";
    Sound abilityGoingDeep = "event:/SoundEffects/Abilities/CARD_GoingDeep";
    Sound abilityDoublePlay = "event:/SoundEffects/Abilities/CARD_DoublePlay";
    Sound abilityRallyCaps = "event:/SoundEffects/Abilities/CARD_RallyCaps";
    // The event belongs to the ability and the voice line is put into it by key, here one of
    // "VO_Ann_Distraction_01" to "VO_Ann_Distraction_05".
    RandomLine abilityDistraction{"event:/SoundEffects/Abilities/CARD_Distraction", "VO_Ann_Distraction", 5};
    Sound abilityBattersEye = "event:/SoundEffects/Abilities/CARD_BattersEye";
    RandomLine abilityCleanUp{"event:/SoundEffects/Abilities/CARD_CleanUp", "VO_Ann_CleanUp", 5};
    // Three takes, unlike the five of the two random ability lines above.
    RandomLine abilitySacrifice{"event:/SoundEffects/Abilities/CARD_Sacrifice", "VO_Ann_Sacrifice", 3};

    Sound abilityTriggerTextUser = "event:/SoundEffects/Abilities/AbilityTextUser";
    Sound abilityTriggerTextOpponent = "event:/SoundEffects/Abilities/AbilityTextOpponent";
    Sound changeTeamBatText = "event:/SoundEffects/TextSwishBatterTeam";
    Sound changeSidesText = "event:/SoundEffects/TextSwishChangeSides";
    // Draws one of five takes, "VO_Ann_ExtraInnings_01" to "VO_Ann_ExtraInnings_05".
    RandomLine extrainningsTextSting{"event:/Presentation/Special/ExtraInningsSting", "VO_Ann_ExtraInnings", 5};

    Sound FoleyZombieGenGetHit = "event:/SoundEffects/Foley/HitByBallZombie";
    Sound FoleyZombieBossGetHit = "event:/SoundEffects/Foley/HitByBallBoss";
    Sound FoleyZombieBossFatalHit = "event:/SoundEffects/Foley/FatalHitBoss";
    Sound FoleyZombieBossSpin = "event:/SoundEffects/Foley/BossSpin";
    Sound FoleyPlayerGetHit = "event:/SoundEffects/Foley/PlayerGetHit";

    // These sets differ only in their paths, so code that is handed a MinionVO works for each kind
    // and size.
    MinionVO zombiesmallVO{"event:/VO/Event/Zombie/ZombieSmall/Spawn", "event:/VO/Event/Zombie/ZombieSmall/Death"};
    MinionVO zombiemedVO{"event:/VO/Event/Zombie/ZombieMed/Spawn", "event:/VO/Event/Zombie/ZombieMed/Death"};
    MinionVO zombielargeVO{"event:/VO/Event/Zombie/ZombieLarge/Spawn", "event:/VO/Event/Zombie/ZombieLarge/Death"};
    MinionVO turkeysmallVO{"event:/VO/Event/Zombie/TurkeySmall/Spawn", "event:/VO/Event/Zombie/TurkeySmall/Death"};
    MinionVO turkeymedVO{"event:/VO/Event/Zombie/TurkeyMed/Spawn", "event:/VO/Event/Zombie/TurkeyMed/Death"};
    MinionVO turkeylargeVO{"event:/VO/Event/Zombie/TurkeyLarge/Spawn", "event:/VO/Event/Zombie/TurkeyLarge/Death"};

    // The four paths follow the order of the members in BossVO; swapping two lines would compile
    // and play the wrong sound.
    BossVO zombiebossVO{
        "event:/VO/Event/Zombie/ZombieBoss/EnterMatch",
        "event:/VO/Event/Zombie/ZombieBoss/Spin",
        "event:/VO/Event/Zombie/ZombieBoss/GetHit",
        "event:/VO/Event/Zombie/ZombieBoss/Death",
    };
    // Fills the same four slots as `zombiebossVO`, so either can stand for the other.
    BossVO turkeybossVO{
        "event:/VO/Event/TurkeyBoss/ZombieBoss/EnterMatch",
        "event:/VO/Event/TurkeyBoss/ZombieBoss/Spin",
        "event:/VO/Event/TurkeyBoss/ZombieBoss/GetHit",
        "event:/VO/Event/TurkeyBoss/ZombieBoss/Death",
    };

    // For a one-shot event each play creates an instance with a freshly drawn key, so a call that
    // comes up often in a match can vary among its takes.
    RandomLine announcerPlayBall{"event:/VO/Announcer/Ingame/VO_PlayBall", "VO_Ann_Playball", 3};
    RandomLine announcerSingle{"event:/VO/Announcer/Ingame/VO_Single", "VO_Ann_Single", 3};
    RandomLine announcerDouble{"event:/VO/Announcer/Ingame/VO_Double", "VO_Ann_Double", 3};
    RandomLine announcerTriple{"event:/VO/Announcer/Ingame/VO_Triple", "VO_Ann_Triple", 3};
    RandomLine announcerHomeRun{"event:/VO/Announcer/Ingame/VO_Homerun", "VO_Ann_Homerun", 3};
    RandomLine announcerHomeRunSpecial{
        "event:/VO/Announcer/Ingame/VO_HomerunSpecial",
        "VO_Ann_HomerunSpecial_01",
        {"VO_Ann_HomerunSpecial_02", "VO_Ann_HomerunSpecial_03", "VO_Ann_HomerunSpecial_03"}};
    // Five takes, with keys ending in 01 to 05. The stem says "FieldersArmy" while the path says
    // "FielderArmy"; the two are looked up separately and need not match.
    RandomLine abilityFielderArmyAnnouncer{"event:/VO/Announcer/Ingame/VO_CARD_FielderArmy", "VO_Ann_FieldersArmy", 5};
};
