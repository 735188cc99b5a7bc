#pragma once

#include "client/Prelude.h"
#include "engine/core/Object.h"
#include "engine/localisation/Translations.h"

// The look of one boss hunt. So far only what the reminders read, and it is not loaded yet.
class BossHuntTuning : public Asset {
public:
    std::string EventThemeLoc() const { return Translations::Text(eventThemeLocId); }
    std::string EventBossNameLoc() const { return Translations::Text(eventBossNameLocId); }

    std::string eventThemeLocId;
    std::string eventBossNameLocId;
};
