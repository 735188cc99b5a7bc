/*
 * Shows or hides the bonus label of a product, depending on its first-purchase multiplier.
 */
#include "client/ui/store/offers/FirstTimePurchaseBonusDisplayWidget.h"

#include "client/common/Localization.h"
#include "client/rules/economy/IAPFunctions.h"
#include "client/session/GameStateApi.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(FirstTimePurchaseBonusDisplayWidget);

void FirstTimePurchaseBonusDisplayWidget::UpdateDisplay(
    const std::shared_ptr<GameServerManager::GameStateApi>& gamestate, const std::string& iapKey)
{
    const double multiplier = gamestate->IAPs().GetFirstTimeBonus(iapKey);
    // A later call can show it again, as the object is only deactivated. The format drops a zero
    // fraction: 2 gives "2", 1.5 gives "1.5".
    Owner()->SetActive(multiplier > 1);
    if (multiplier > 1)
        displayText->SetText(Format(Localization::Get("STORE_DOUBLE_GEMS_OFFER"), ToText(multiplier, "0.#")));
}
