#include "client/ui/collection/CardStatItem.h"

#include "client/common/NotYetBuilt.h"
#include "client/startup/Localization.h"
#include "client/ui/collection/BatInfoPopupDialog.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/widgets/ProgressBar.h"
#include "engine/base/Rounding.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(CardStatItem);
REGISTER_CLASS(HitPossibilityWidget);

void CardStatItem::SetStatItem(const Stat& stat)
{
    SetNullRow(stat.name, false);
    statValueText->SetText(stat.valueText);
    statProgressBar->SetProgress(stat.value / 100);
    statProgressBar->SetAppliedBonusesBar(RoundTowardZero(stat.value + stat.batValue), 100);
    statProgressBar->SetMaxPotentialBar(RoundTowardZero(stat.maxValue), 100);
    if (stat.batValue <= 0)
        return;
    batBonusContainer->SetActive(true);
    batImage->SetSpriteName(BatIconOf(stat.bat));
    batBonusText->SetText(stat.batValueText);
}

void CardStatItem::SetNullRow(const std::string& name, bool isNullRow)
{
    std::string term = "STATS_" + ToUpper(name);
    std::ranges::replace(term, ' ', '_');
    statNameText->SetText(Localization::Get(term));
    statValueText->Owner()->SetActive(!isNullRow);
    batBonusContainer->SetActive(false);
}

void CardStatItem::SetEquipmentStatItem(std::shared_ptr<GameServerManager::GameStateApi>, bool, const EquipmentStat&)
{
    NotYetBuilt("CardStatItem.SetEquipmentStatItem");
}

void HitPossibilityWidget::SetHitPossibilityText(std::string_view text)
{
    valueText->SetText(text);
}
