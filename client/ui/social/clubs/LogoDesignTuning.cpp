/*
 * Finds emblem images by id. OnLoaded maps each id to its place in the image lists, and lookups go
 * through these maps.
 */
#include "client/ui/social/clubs/LogoDesignTuning.h"

#include "engine/core/RegisterClass.h"

REGISTER_CLASS(LogoDesignTuning);

namespace {

vtDictionary<std::string, int> PlacesOf(const std::vector<LogoDesignTuning::SerializableIconData>& images)
{
    vtDictionary<std::string, int> places;
    for (int place = 0; place < std::ssize(images); ++place)
        places.Add(images[place].Id, place);
    return places;
}

} // namespace

// The maps hold places, not images, so a list changed after loading would need them built again.
void LogoDesignTuning::OnLoaded()
{
    m_ForegroundById = PlacesOf(LogoForegroundImages);
    m_BackgroundById = PlacesOf(LogoBackgroundImages);
}

// Both ids must be known. Asking here first avoids the error that the lookups throw.
bool LogoDesignTuning::Has(const std::string& foregroundId, const std::string& backgroundId) const
{
    return m_ForegroundById.Contains(foregroundId) && m_BackgroundById.Contains(backgroundId);
}

const std::string& LogoDesignTuning::GetForegroundIconNameById(const std::string& iconId) const
{
    return LogoForegroundImages[GetForegroundIndexById(iconId)].icon;
}

const std::string& LogoDesignTuning::GetBackgroundIconNameById(const std::string& iconId) const
{
    return LogoBackgroundImages[GetBackgroundIndexById(iconId)].icon;
}
