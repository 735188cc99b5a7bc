/*
 * Holds the look and sound of one boss hunt as plain data with a few lookups. The nested structs
 * form a tree below the asset: GameplayDisplayData serves the match, FrontEndDisplayData the menus
 * and the result, and Difficulties the choice of difficulty. Each struct names its fields a second
 * time in BOOST_DESCRIBE_CLASS, which is all that reflection sees of them, so a new or renamed
 * field has to be entered there as well. Texts are kept as ids and translated only when a getter
 * asks for them.
 */
#pragma once

#include "client/Prelude.h"
#include "client/audio/FMODEventWrapper.h"
#include "engine/core/SceneObject.h"
#include "engine/localisation/Translations.h"
#include "engine/math/Color.h"

// Declared only, since MatchData below is just a Ref to it.
class BossHuntMatchData;

// How one boss hunt looks and sounds, in the menus and on the field.
class BossHuntTuning : public Asset {
public:
    using Sound = FMODEventWrapper;
    using RandomSound = FMODRandomProgrammerEventWrapper;

    // Here and for a minion, the effect may be missing.
    struct BossGameplayData {
        Ref<SceneObject> BossTemplate, HitEffect;
        Sound Move, Hit, Death, CrowdHit, FoleySpin, FoleyHit, FoleyFatalHit;

        BOOST_DESCRIBE_CLASS(BossGameplayData, (),
                             (BossTemplate, HitEffect, Move, Hit, Death, CrowdHit, FoleySpin, FoleyHit, FoleyFatalHit),
                             (), ())
    };

    struct MinionGameplayData {
        Ref<SceneObject> MinionTemplate, HitEffect;
        Sound Spawn, Death, FoleyHit, CrowdHit;

        BOOST_DESCRIBE_CLASS(MinionGameplayData, (), (MinionTemplate, HitEffect, Spawn, Death, FoleyHit, CrowdHit), (),
                             ())
    };

    struct GameplayData {
        BossGameplayData BossData;
        // The three sizes share one struct, so a field added to MinionGameplayData has to be
        // filled in for each of them.
        MinionGameplayData MinionSmallData, MinionRegularData, MinionBigData;
        Sound EventMatchMusic, RampUpSoundEvent, RampDownSoundEvent;
        RandomSound StartMatchSoundEvent, EndMatchSoundEvent;

        // The order differs from the declarations above. That is allowed, because each entry is
        // bound by its name, but code that walks the description meets the members in this order.
        BOOST_DESCRIBE_CLASS(GameplayData, (),
                             (BossData, MinionSmallData, MinionRegularData, MinionBigData, EventMatchMusic,
                              StartMatchSoundEvent, EndMatchSoundEvent, RampUpSoundEvent, RampDownSoundEvent),
                             (), ())
    };

    struct ResultsData {
        std::string ResultDisplayIcon;
        Color DisplayColor = Colors::kWhite;
        std::string ResultText1LocId, ResultText2LocId;
        RandomSound ResultSoundEvent;

        BOOST_DESCRIBE_CLASS(ResultsData, (),
                             (ResultDisplayIcon, DisplayColor, ResultText1LocId, ResultText2LocId, ResultSoundEvent),
                             (), ())
    };

    // A match is won when it leaves the boss dead.
    struct ResultsDisplayData {
        ResultsData WinData, LossData;

        BOOST_DESCRIBE_CLASS(ResultsDisplayData, (), (WinData, LossData), (), ())
    };

    struct MetaData {
        RandomSound EnterEventSoundEvent, EventUnlockedSoundEvent, EventEndedSoundEvent;
        Sound EnterMatchSoundEvent;
        ResultsDisplayData ResultsDisplay;
        std::vector<std::string> RewardDisplayImagesLoc;

        // Here too the order is not that of the declarations: EnterMatchSoundEvent comes second.
        BOOST_DESCRIBE_CLASS(MetaData, (),
                             (EnterEventSoundEvent, EnterMatchSoundEvent, EventUnlockedSoundEvent, EventEndedSoundEvent,
                              ResultsDisplay, RewardDisplayImagesLoc),
                             (), ())
    };

    // Difficulty is the key that GetVisualDifficultyInfo compares, character by character, so
    // "Hard" and "hard" would be two different ones. The title and the colour are only for
    // display.
    struct DifficultyInfo {
        std::string Difficulty;
        std::string TitleLoc;
        Color DifficultyColor = Colors::kWhite;

        BOOST_DESCRIBE_CLASS(DifficultyInfo, (), (Difficulty, TitleLoc, DifficultyColor), (), ())
    };

    // This getter and the two after it look the text up on each call and store nothing, so the
    // asset itself holds no translated text.
    std::string EventFluffLoc() const { return Translations::Text(eventFluffLocId); }
    std::string EventThemeLoc() const { return Translations::Text(eventThemeLocId); }
    std::string EventBossNameLoc() const { return Translations::Text(eventBossNameLocId); }
    // The first with that key. An unknown one has no title.
    DifficultyInfo GetVisualDifficultyInfo(std::string_view difficultyKey) const
    {
        // The match is returned as a copy, so the caller may keep it however the list changes. If
        // a key occurs twice, the later entry is never reached.
        for (const DifficultyInfo& info : Difficulties)
            if (info.Difficulty == difficultyKey)
                return info;
        // A default entry has an empty key and white as its colour. Callers get no exception for
        // an unknown key, so one that must notice it has to test the returned Difficulty.
        return {};
    }

    std::string sceneName;
    // Terms whose texts name sprites,
    std::string eventBanner, eventButton, eventIcon_Mini;
    // and sprites.
    std::string eventBackground, eventBorder, eventMinion;
    // Ids, not texts: menus should go through the getters above.
    std::string eventFluffLocId, eventThemeLocId, eventBossNameLocId;
    GameplayData GameplayDisplayData;
    MetaData FrontEndDisplayData;
    std::vector<DifficultyInfo> Difficulties;
    Ref<BossHuntMatchData> MatchData;

    BOOST_DESCRIBE_CLASS(BossHuntTuning, (Asset),
                         (sceneName, eventBanner, eventButton, eventIcon_Mini, eventBackground, eventBorder,
                          eventMinion, eventFluffLocId, eventThemeLocId, eventBossNameLocId, GameplayDisplayData,
                          FrontEndDisplayData, Difficulties, MatchData),
                         (), ())
};
