#pragma once

#include "client/Prelude.h"
#include "engine/core/Object.h"
#include "engine/localisation/Translations.h"

// The look of one boss hunt. So far only what the hub's tiles and the reminders read.
class BossHuntTuning : public Asset {
public:
    struct MetaData {
        std::vector<std::string> RewardDisplayImagesLoc;

        BOOST_DESCRIBE_CLASS(MetaData, (), (RewardDisplayImagesLoc), (), ())
    };

    std::string EventFluffLoc() const { return Translations::Text(eventFluffLocId); }
    std::string EventThemeLoc() const { return Translations::Text(eventThemeLocId); }
    std::string EventBossNameLoc() const { return Translations::Text(eventBossNameLocId); }

    // Terms whose texts name sprites.
    std::string eventBanner;
    std::string eventButton;
    std::string eventIcon_Mini;
    std::string eventFluffLocId;
    std::string eventThemeLocId;
    std::string eventBossNameLocId;
    MetaData FrontEndDisplayData;

    BOOST_DESCRIBE_CLASS(BossHuntTuning, (Asset),
                         (eventBanner, eventButton, eventIcon_Mini, eventFluffLocId, eventThemeLocId,
                          eventBossNameLocId, FrontEndDisplayData),
                         (), ())
};
