/*
 * Turns a pack id into a picture in two steps: the game state gives the icon's asset id, and the
 * crate visuals give the entry that names the sprite.
 */
#include "client/ui/crates/CardPackImageWidget.h"

#include "client/common/NotYetBuilt.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "engine/core/RegisterClass.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(CardPackImageWidget);

void CardPackImageWidget::SetData(const std::shared_ptr<GameServerManager::GameStateApi>& gamestate,
                                  const std::string& packId)
{
    // An empty id leaves the present picture as it is.
    if (packId.empty())
        return;
    m_crateVisualData = Tuning::crateVisual()->GetRewardVisuals(gamestate->Crates().GetCrateIconAssetId(packId));
    // The member has been overwritten by now, so a failed lookup leaves it empty while the old
    // sprite stays.
    if (!m_crateVisualData)
        return Log::Error("No visual data exists for pack '" + packId + "'");
    m_packImage->SetSpriteName(m_crateVisualData->spriteAssetLoc);
    NotYetBuilt("CardPackImageWidget with its division and its effects");
}

Ref<Image> CardPackImageWidget::GetImage() const
{
    return m_packImage->image();
}
