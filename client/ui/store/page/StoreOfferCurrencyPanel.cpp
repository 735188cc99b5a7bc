#include "client/ui/store/page/StoreOfferCurrencyPanel.h"

#include "client/rules/economy/StoreFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/store/page/StoreCurrencyPanel.h"
#include "client/ui/store/page/StoreOffersPanel.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(StoreOfferCurrencyPanel);

using namespace GameServer;
using enum StoreScreen::StoreSection;

void StoreOfferCurrencyPanel::OnWake()
{
    currencies->onPurchased.Add(this, [this] { offers->Init(true); });
}

// Those that the tuning does not list come first.
void StoreOfferCurrencyPanel::ArrangeSections()
{
    const StoreFunctions store = gamestate()->Store();
    for (const std::string& key : store.OfferCurrencySectionOrder())
        if (const Ref<SceneObject> section = m_sections->FindChild(key))
            section->MoveToLast();
}

void StoreOfferCurrencyPanel::ScrollToSection(StoreScreen::StoreSection section)
{
    if (section == SpecialOffers || section == DailyRewardOffers)
        offers->ScrollToSection(section);
    else
        currencies->ScrollToSection(section);
}
