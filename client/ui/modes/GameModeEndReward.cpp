#include "client/ui/modes/GameModeEndReward.h"

#include "client/common/Localization.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/currency/CurrencyItems.h"
#include "client/ui/modes/gamemode/GameModeRewards.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(GameModeEndReward);

void GameModeEndReward::Setup(GameServer::CurrencyType currencyType, int64_t amount)
{
    m_packContainer->SetActive(false);
    m_currencyItem->Owner()->SetActive(true);
    m_currencyItem->Setup(currencyType, amount);
}

void GameModeEndReward::Setup(const std::string& crateID)
{
    m_currencyItem->Owner()->SetActive(false);
    m_packContainer->SetActive(true);
    const CrateVisualTuning::RewardVisual& visual = VisualOfReward(crateID);
    m_cardPackImage->SetSpriteName(Localization::Get(visual.spriteAssetLoc));
    m_cardPackName->SetText(Localization::Get(visual.NameLoc));
}
