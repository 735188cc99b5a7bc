/*
 * Maps world ids to positions when the asset loads, and finds a world's field by position or a
 * world by its field.
 */
#include "client/ui/hub/worlds/WorldTuning.h"

#include "engine/base/Lists.h"
#include "engine/core/RegisterClass.h"
#include "engine/localisation/Translations.h"

REGISTER_CLASS(WorldTuning);

std::string WorldTuning::SerializableWorld::Name() const
{
    return Translations::Text(LocName);
}

void WorldTuning::OnLoaded()
{
    // Emptied first, so that loading again leaves no ids of an earlier list behind.
    m_ById.Clear();
    for (int index = 0; index < std::ssize(Worlds); ++index)
        m_ById.Add(Worlds[index].Id, index);
}

const std::string& WorldTuning::GetFieldScenePath(int worldId) const
{
    // Here worldId is a position in Worlds, such as 1, not the text in Id.
    return At(Worlds, worldId).fieldScene;
}

const WorldTuning::SerializableWorld* WorldTuning::GetWorldDataFromFieldName(const std::string& fieldName) const
{
    // Goes through pointers to the two lists, so neither is copied and the result points into the
    // asset itself. It dangles once that list is resized.
    for (const auto* worlds : {&Worlds, &ThemeWorlds})
        for (const SerializableWorld& world : *worlds)
            if (world.fieldScene == fieldName)
                return &world;
    return nullptr;
}
