#include "client/ui/store/page/StoreItemsPanel.h"

#include "client/common/BehaviourExtensions.h"
#include "client/common/Localization.h"
#include "client/common/events/AppEvents.h"
#include "client/rules/economy/EquipmentFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/ui/store/Purchases.h"
#include "client/ui/store/page/StoreCardItem.h"
#include "client/ui/store/page/StoreItems.h"
#include "engine/assets/Instantiate.h"
#include "engine/base/Strings.h"
#include "engine/controls/ScrollView.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(StoreItemShelf);
REGISTER_CLASS(StoreItemsPanel);

using namespace GameServer;
using ItemType = StoreCardItem::StoreItemType;
using OfferData = StoreFunctions::OfferData;

namespace {

constexpr float kGutter = 24;
// Nobody should pay for what is about to happen anyway.
constexpr double kLastSecondsWithoutRefresh = 300;

template<class SetUp>
void FillFrom(const StoreFunctions::OfferGroup& group, Ref<StoreItemShelf> shelf, const SetUp& setUp)
{
    const std::vector<std::string> ids = group.Offers.Keys();
    shelf->Fill(std::ssize(ids), [&](int i, StoreCardItem& tile) { setUp(tile, ids[i], group.Offers.At(ids[i])); });
}

// The first offer of each kind.
void FillGear(const StoreFunctions::CardOffersData& offers, Ref<StoreItemShelf> shelf)
{
    const auto groupOf = [&](ItemType kind) -> auto& {
        return offers.GetOfferGroup(StoreCardItem::GroupOf(kind)).Offers;
    };
    std::vector<ItemType> kinds;
    if (gamestate()->Equipment().GetIsEquipmentUnlocked())
        kinds = {ItemType::Glove, ItemType::Helmet, ItemType::Jersey};
    std::erase_if(kinds, [&](ItemType kind) { return groupOf(kind).empty(); });
    shelf->Fill(std::ssize(kinds), [&](int i, StoreCardItem& tile) {
        const auto& [id, offer] = *groupOf(kinds[i]).begin();
        tile.SetupEquipmentCard(id, offer, kinds[i], false);
    });
}

} // namespace

void StoreItemShelf::Fill(int count, const std::function<void(int, StoreCardItem&)>& setUp)
{
    count = std::min(count, m_capacity);
    const Ref<SceneObject> row = m_tiles->Owner();
    const float tileWidth = m_tileTemplate->GetRectTransform()->Size().x;
    Owner()->SetActive(count > 0);
    GetRectTransform()->SetSize(Axis::Horizontal, std::max(count * (tileWidth + kGutter) - kGutter, 0.0f));

    while (row->ChildCount() < count)
        Instantiate(m_tileTemplate, row);
    for (int i = 0; i < row->ChildCount(); ++i) {
        row->Child(i)->SetActive(i < count);
        if (i < count)
            setUp(i, *row->Child(i)->GetComponent<StoreCardItem>());
    }
}

std::vector<Ref<StoreCardItem>> StoreItemShelf::Tiles() const
{
    return m_tiles->Owner()->GetComponentsInChildren<StoreCardItem>();
}

void StoreItemsPanel::OnWake()
{
    m_scroll->onValueChanged.Add(this, [this](Vector2) { CheckAllVisibility(); });
    m_refreshTimer->onTick.Add(this, [this](TimeSpan left) {
        m_refreshButton->SetInteractable(left.TotalSeconds() > kLastSecondsWithoutRefresh);
    });
}

void StoreItemsPanel::RefreshPanel()
{
    EventManager::Raise(GameEvents::SetDynamicHeaderCurrencyEvent(CurrencyType::Energy));
    ShowRefreshCost();
    FillShelves();
    BehaviourExtensions::Yield(this, [this] { CheckAllVisibility(); });
}

void StoreItemsPanel::ShowRefreshCost()
{
    std::string cost;
    for (const auto& [currency, amount] : gamestate()->Store().GetRefreshCardOfferCost())
        cost += Format(" <sprite name=Currency{0} color=#FFFFFFFF> {1}", currency, amount);
    m_refreshCostText->SetText(Replace(Localization::Get("SHOP_BUTTON_REFRESH"), "{X}", cost));
}

void StoreItemsPanel::FillShelves()
{
    using Id = const std::string&;
    const StoreFunctions store = gamestate()->Store();
    const StoreFunctions::CardOffersData offers = store.GetAllCardOffersData();
    FillFrom(offers.GetOfferGroup(StoreOfferGroup::Boosts), m_boosts,
             [](StoreCardItem& tile, Id id, const OfferData& offer) { tile.SetupBoostItemCard(id, offer, false); });
    FillFrom(offers.GetOfferGroup(StoreOfferGroup::PlayerCards), m_playerCards,
             [](StoreCardItem& tile, Id id, const OfferData& offer) { tile.SetupPlayerCard(id, offer, false, false); });
    FillFrom(offers.GetOfferGroup(StoreOfferGroup::Bats), m_bats,
             [](StoreCardItem& tile, Id id, const OfferData& offer) { tile.SetupBatCard(id, offer, false, false); });
    FillGear(offers, m_equipmentCards);

    int trails = 0;
    while (trails < StoreFunctions::kBallTrailOffers &&
           !store.GetCosmeticOfferIdForIndex(CosmeticType::BallTrails, trails).empty())
        ++trails;
    m_ballTrails->Fill(trails, [](int slot, StoreCardItem& tile) { tile.SetupBallTrailCard(slot); });
    FillFrom(store.GetFreeOfferData().value_or(StoreFunctions::OfferGroup()), m_freeItem,
             [](StoreCardItem& tile, Id id, const OfferData& offer) { tile.SetupFreeItemCard(id, offer); });
}

void StoreItemsPanel::ScrollToSection(StoreScreen::StoreSection)
{
    m_scroll->SetNormalizedPosition(Axis::Vertical, 1);
}

void StoreItemsPanel::ShowItemPurchasePopup(const std::string& id, GachaItemType type)
{
    for (const Ref<StoreCardItem>& tile : TilesOfType(type))
        if (tile->ItemID() == id)
            return tile->ShowItemPurchasePopup();
}

std::vector<std::string> StoreItemsPanel::ItemsOnDisplay(GachaItemType type) const
{
    std::vector<std::string> ids;
    for (const Ref<StoreCardItem>& tile : TilesOfType(type))
        ids.push_back(tile->ItemID());
    return ids;
}

int StoreItemsPanel::GetPlayerCardOfferCount() const
{
    return static_cast<int>(m_playerCards->Tiles().size());
}

std::vector<Ref<StoreCardItem>> StoreItemsPanel::TilesOfType(GachaItemType type) const
{
    if (type == GachaItemType::Cards)
        return m_playerCards->Tiles();
    if (type == GachaItemType::Equipment)
        return m_equipmentCards->Tiles();
    return type == GachaItemType::Bats ? m_bats->Tiles() : std::vector<Ref<StoreCardItem>>();
}

void StoreItemsPanel::OnRefreshButtonPressed()
{
    const auto expireTime = [] { return gamestate()->Store().GetCardOffersExpireTime(); };
    // New ones may come by themselves while the question stands, and nobody has seen those.
    const auto purchase = [this, expireTime, whenAsked = expireTime()] {
        if (expireTime() == whenAsked)
            PurchaseRefresh();
    };
    StoreItems::AskToBuy(gamestate()->Store().GetRefreshCardOfferCost(), {this, purchase});
}

void StoreItemsPanel::PurchaseRefresh()
{
    const auto result = gamestate()->ExecuteCommand(CommandApi::Store::RefreshCardOffers{._isPurchasedRefresh = true});
    Analytics::PurchaseRefreshStoreCardOffers(result);
    RefreshPanel();
}

void StoreItemsPanel::CheckAllVisibility()
{
    for (const Ref<StoreItemShelf>& shelf :
         {m_playerCards, m_equipmentCards, m_ballTrails, m_bats, m_freeItem, m_boosts})
        for (const Ref<StoreCardItem>& tile : shelf->Tiles())
            if (tile->IsNowVisible(*m_scroll) && !tile->IsMaxPurchased())
                Analytics::StoreItemImpression(tile->ItemID(), tile->GetGachaItemType());
}
