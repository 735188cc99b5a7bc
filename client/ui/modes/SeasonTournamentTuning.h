/*
 * Keeps the look of a season as data: names of pictures, terms, colours and sounds, with one list
 * for the rounds and one for the difficulties. The rules' round format and the difficulty key are
 * what tie an entry to the state of play, through the two lookups. The fluff and theme terms are
 * stored as ids and become text when asked for. The descriptions at the end of each type name its
 * members for reflection, so a new member has to be added there as well to be seen by it.
 */
#pragma once

#include "client/audio/FMODEventWrapper.h"
#include "client/rules/competition/SeasonTournamentTuningData.h"
#include "engine/core/Object.h"
#include "engine/localisation/Translations.h"
#include "engine/math/Color.h"

// The look of one season tournament: Tuning::GetSeasonTournamentVisualTuning. A member with "Loc" in its name is a
// term.
class SeasonTournamentTuning : public Asset {
public:
    using RoundFormat = GameServer::SeasonTournamentTuningData::RoundFormat;

    // Any may be left out.
    struct SoundEvents {
        FMODRandomProgrammerEventWrapper EventUnlocked, EventEnded, QualifiedForSeason, DidNotQualify, SeasonHasBegun,
            SeasonHasEnded, PlayoffsHaveBegun, QualifiedForPlayoffs, DidNotQualifyTryAgain;

        BOOST_DESCRIBE_CLASS(SoundEvents, (),
                             (EventUnlocked, EventEnded, QualifiedForSeason, DidNotQualify, SeasonHasBegun,
                              SeasonHasEnded, PlayoffsHaveBegun, QualifiedForPlayoffs, DidNotQualifyTryAgain),
                             (), ())
    };

    // RoundType is the key that GetVisualRoundInfo compares. Of two entries with the same type,
    // the later one is never returned by it.
    struct RoundInfo {
        RoundFormat RoundType = RoundFormat::Qualifier;
        std::string TitleLoc;
        std::string DescLoc;
        Color BGColor = Colors::kWhite;

        BOOST_DESCRIBE_CLASS(RoundInfo, (), (RoundType, TitleLoc, DescLoc, BGColor), (), ())
    };

    // Difficulty is the key, compared as it is written; TitleLoc is what stands for it on screen.
    struct DifficultyInfo {
        std::string Difficulty;
        std::string TitleLoc;
        Color DifficultyColor = Colors::kWhite;

        BOOST_DESCRIBE_CLASS(DifficultyInfo, (), (Difficulty, TitleLoc, DifficultyColor), (), ())
    };

    // Translated at each call and not kept, so the asset holds the id alone.
    std::string EventFluffLoc() const { return Translations::Text(eventFluffLocId); }
    std::string EventThemeLoc() const { return Translations::Text(eventThemeLocId); }

    // The first of its kind. Both raise a LookupError when there is none.
    const DifficultyInfo& GetVisualDifficultyInfo(std::string_view difficultyKey) const;
    const RoundInfo& GetVisualRoundInfo(RoundFormat) const;

    std::string sceneName;
    // Terms whose texts name sprites.
    std::string eventBanner;
    std::vector<std::string> RewardDisplayImagesLoc;
    // Sprites.
    std::string eventBorders;
    std::string eventBackground;
    std::string eventFluffLocId;
    std::string eventThemeLocId;
    SoundEvents EventSoundEvents;
    std::vector<RoundInfo> Rounds;
    std::vector<DifficultyInfo> Difficulties;

    BOOST_DESCRIBE_CLASS(SeasonTournamentTuning, (Asset),
                         (sceneName, eventBanner, RewardDisplayImagesLoc, eventBorders, eventBackground,
                          eventFluffLocId, eventThemeLocId, EventSoundEvents, Rounds, Difficulties),
                         (), ())
};
