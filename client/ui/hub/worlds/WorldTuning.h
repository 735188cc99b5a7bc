#pragma once

#include "client/common/vtDictionary.h"
#include "engine/core/Object.h"

namespace Vantor {
class FMODEventWrapper;
}

// The stadiums: Tuning::worlds(). They stand in the same order as in the rules' tuning, and the first is for practice.
class WorldTuning : public Asset {
public:
    struct SerializableLevel {
        std::string sceneName;

        BOOST_DESCRIBE_CLASS(SerializableLevel, (), (sceneName), (), ())
    };

    struct SerializableWorld {
        std::string Name() const;

        std::string Id;
        std::string LocName;
        std::vector<SerializableLevel> levels;
        std::string Theme = "<theme text>";
        std::string worldIcon;
        std::string worldBackground;
        std::string fieldScene;

        BOOST_DESCRIBE_CLASS(SerializableWorld, (),
                             (Id, LocName, levels, Theme, worldIcon, worldBackground, fieldScene), (), ())
    };

    void OnLoaded() override;

    // -1 for an unknown id.
    int GetWorldIndexById(const std::string& worldId) const { return m_ById.ValueOr(worldId, -1); }
    const std::string& GetFieldScenePath(int worldId) const;
    // Among the worlds, then among the theme worlds. Null when none plays on that field.
    const SerializableWorld* GetWorldDataFromFieldName(const std::string& fieldName) const;
    // No world has music of its own.
    Vantor::FMODEventWrapper* GetRandomMusicClip() const { return nullptr; }

    std::vector<SerializableWorld> Worlds;
    std::vector<SerializableWorld> ThemeWorlds;

private:
    vtDictionary<std::string, int> m_ById;

    BOOST_DESCRIBE_CLASS(WorldTuning, (Asset), (Worlds, ThemeWorlds), (), ())
};
