#include "client/ui/hub/HubWorldWidget.h"

#include "client/rules/economy/TrophyFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/widgets/ProgressBar.h"
#include "client/ui/hub/worlds/WorldTuning.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(HubWorldWidget);

void HubWorldWidget::OnRefresh()
{
    const auto trophies = gamestate()->Trophies();
    const auto& worlds = Tuning::worlds()->Worlds;
    const int index = trophies.GetCurrentWorldIndex();
    m_worldIcon->SetSpriteName(worlds.at(index).worldIcon);
    m_worldName->SetText(worlds.at(index).Name());

    const bool hasNext = index + 1 < std::ssize(worlds);
    m_nextWorldLock->SetActive(hasNext);
    if (hasNext)
        return m_trophyProgress->SetProgress(trophies.GetTrophyCount(), trophies.GetWorldUnlockThreshold(index + 1));
    m_trophyProgress->SetProgress(1.f);
    m_trophyProgress->SetProgressText(std::to_string(trophies.GetTrophyCount()));
}
