#pragma once

#include "client/audio/FMODEventWrapper.h"
#include "client/common/vtDictionary.h"
#include "client/match/presentation/modes/GameModeData.h"
#include "engine/math/Color.h"
#include "engine/render/Sprite.h"

#include <boost/describe/enum.hpp>

BOOST_DEFINE_ENUM_CLASS(GameModeVariation, PENNANT_RACE, HOMERUN_DERBY)

// The game modes by their keys: Tuning::gameModes().
class GameModeTuning : public Asset {
public:
    struct SerializedGameModeTuningItem {
        // A term.
        std::string name;
        std::string tuningId;
        // Terms whose texts name sprites.
        std::string eventIcon;
        std::string hubScreenIcon;
        // A sprite for where the icons would be too coarse.
        std::string largePicture;
        FMODEventWrapper unlockedStinger;
        GameModeVariation variation = GameModeVariation::PENNANT_RACE;
        Ref<GameModeData> gameModeData;
        // Of its screens: the backdrop, and the colour of their panels and footers.
        Ref<Sprite> backgroundSprite;
        Color panelColor;

        BOOST_DESCRIBE_CLASS(SerializedGameModeTuningItem, (),
                             (name, tuningId, eventIcon, hubScreenIcon, largePicture, unlockedStinger, variation,
                              gameModeData, backgroundSprite, panelColor),
                             (), ())
    };

    void OnLoaded() override;

    // All throw vtKeyNotFoundException for an unknown key.
    const std::string& GetGameModeName(std::string_view eventKey) const { return ById.At(eventKey).name; }
    std::string GetGameModeIconName(std::string_view eventKey) const;
    std::string GetGameModeHubIconName(std::string_view eventKey) const;
    const std::string& GetLargePictureName(std::string_view eventKey) const { return ById.At(eventKey).largePicture; }
    FMODEventWrapper GetGameModeUnlockedStinger(std::string_view eventKey) const
    {
        return ById.At(eventKey).unlockedStinger;
    }
    GameModeVariation GetGameVariation(std::string_view eventKey) const { return ById.At(eventKey).variation; }
    Ref<GameModeData> GetEventData(std::string_view eventKey) const { return ById.At(eventKey).gameModeData; }

    std::vector<SerializedGameModeTuningItem> gameModes;
    vtDictionary<std::string, SerializedGameModeTuningItem> ById;

    BOOST_DESCRIBE_CLASS(GameModeTuning, (Asset), (gameModes), (), ())
};
