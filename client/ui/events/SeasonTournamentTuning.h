#pragma once

#include "client/Prelude.h"
#include "engine/core/Object.h"
#include "engine/localisation/Translations.h"

// The look of one season tournament. So far only what the reminders read, and it is not loaded yet.
class SeasonTournamentTuning : public Asset {
public:
    std::string EventThemeLoc() const { return Translations::Text(eventThemeLocId); }

    std::string eventThemeLocId;
};
