#include "client/ui/collection/PlayerGroupWidget.h"

#include "client/ui/framework/lists/ItemPanel.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(PlayerGroupWidget);

void PlayerGroupWidget::SetGroupLabel(const std::string& labelText)
{
    groupLabel->SetText(labelText);
}

void PlayerGroupWidget::Populate(const std::vector<std::string>& cardIds, const AddPlayerItem& addPlayerItem)
{
    cardsPanel->Populate(cardIds, addPlayerItem);
}
