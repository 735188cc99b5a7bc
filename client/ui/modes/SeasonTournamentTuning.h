#pragma once

#include "client/Prelude.h"
#include "engine/core/Object.h"
#include "engine/localisation/Translations.h"

// The look of one season tournament. So far only what the hub's tiles and the reminders read.
class SeasonTournamentTuning : public Asset {
public:
    std::string EventFluffLoc() const { return Translations::Text(eventFluffLocId); }
    std::string EventThemeLoc() const { return Translations::Text(eventThemeLocId); }

    // Terms whose texts name sprites.
    std::string eventBanner;
    std::vector<std::string> RewardDisplayImagesLoc;
    std::string eventFluffLocId;
    std::string eventThemeLocId;

    BOOST_DESCRIBE_CLASS(SeasonTournamentTuning, (Asset),
                         (eventBanner, RewardDisplayImagesLoc, eventFluffLocId, eventThemeLocId), (), ())
};
