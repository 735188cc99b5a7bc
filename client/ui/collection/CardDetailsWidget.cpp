#include "client/ui/collection/CardDetailsWidget.h"

#include "client/rules/economy/CardFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/startup/Localization.h"
#include "client/ui/collection/CardTuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(CardDetailsWidget);

void CardDetailsWidget::MarkFields(Marks<CardDetailsWidget>& marks)
{
    marks[&CardDetailsWidget::playerNameText].EmptyByDefault();
    marks[&CardDetailsWidget::cardPositionText].EmptyByDefault();
}

void CardDetailsWidget::SetupWidget(const std::string& cardId)
{
    const GameServer::CardFunctions cards = gamestate()->Cards();
    playerImage->SetSpriteName(Tuning::cards()->GetCardSpriteName(cardId));
    frame->SetColor(Tuning::uiVisual()->rarity.GetRarityColour(cards.GetCardRarity(cardId)));
    if (playerNameText)
        playerNameText->SetText(Localization::Get(CardTuning::GetCardName(cardId)));
    if (cardPositionText) {
        const std::string position = ToUpper(EnumName(cards.GetCardFieldPosition(cardId)));
        cardPositionText->SetText(Localization::Get("CARD_POSITION_NAME_SHORT_" + position));
    }
}
