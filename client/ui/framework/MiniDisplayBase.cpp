/*
 * Lists the thumbnail itself when UpdateVisuals agrees, and on showing it reports a view named
 * after its class and the top menu.
 */
#include "client/ui/framework/MiniDisplayBase.h"

#include "client/services/Analytics.h"
#include "client/ui/framework/MenuManager.h"

void MiniDisplayBase::UpdateOffers(const GameState& gamestate, DateTime serverTime, Offers& offers)
{
    if (UpdateVisuals(gamestate, {}, serverTime))
        offers.emplace_back("", this);
}

Ref<RectTransform> MiniDisplayBase::Show(const GameState&, const std::string&)
{
    Owner()->SetActive(true);
    Analytics::RecordUIView(Format("{0}_{1}", ClassName(), MenuManager::NameOfTopMenu()));
    return GetRectTransform();
}
