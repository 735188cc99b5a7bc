#include "client/ui/store/offers/SalesOfferData.h"

#include "client/rules/economy/StoreFunctions.h"
#include "client/session/GameServerManager.h"
#include "client/session/GameStateApi.h"
#include "client/startup/AssetBundleLoader.h"
#include "engine/base/Log.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(SalesOfferData);
REGISTER_CLASS(SeasonPassOfferData);

Ref<SalesOfferData> SalesOfferData::Of(const std::string& offerId, int offerIndex)
{
    const GameServer::StoreFunctions store = gamestate()->Store();
    const int index = offerIndex == kPrimaryIndex ? store.GetSalesOfferPrimaryIndex(offerId) : offerIndex;
    const std::string visualKey = store.GetSalesOfferVisualKey(offerId, index);
    const Ref<SalesOfferData> data = AssetBundleLoader::Load<SalesOfferData>(visualKey);
    if (!data)
        Log::Error("Unable to find SalesOfferData for visualKey " + visualKey + ", OfferId " + offerId + ".");
    return data;
}

Ref<SceneObject> SalesOfferData::DialogTemplate() const
{
    return AssetBundleLoader::Load<SceneObject>(EnumName(PopupTemplateType));
}
