#include "client/ui/store/page/StoreCardItem.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/rules/economy/AdFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/EquipmentFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/cosmetics/EffectInfoScreens.h"
#include "client/ui/collection/lineup/BoostWidgets.h"
#include "client/ui/crates/packs/GachaCard.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/currency/CurrencyText.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "client/ui/framework/widgets/OverrideShader.h"
#include "client/ui/framework/widgets/PipWidget.h"
#include "client/ui/framework/widgets/ProgressBar.h"
#include "client/ui/store/BallTrailEffectPurchaseScreen.h"
#include "client/ui/store/StoreItemPurchasePopupScreen.h"
#include "client/ui/store/StoreScreen.h"
#include "client/ui/store/offers/OfferDisplay.h"
#include "client/ui/store/page/StoreItems.h"
#include "client/ui/store/videos/RewardedVideo.h"
#include "engine/base/Lists.h"
#include "engine/controls/ScrollView.h"
#include "engine/core/Clock.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(StoreCardItem);

using namespace GameServer;
using ItemType = StoreCardItem::StoreItemType;

namespace {

struct KindRow {
    GachaItemType gachaType;
    std::optional<StoreOfferGroup> group;
    // Of the reveal. A bat names its own.
    const char* crateSprite;
};

// By StoreItemType.
constexpr KindRow kKinds[] = {
    {GachaItemType::Cards, StoreOfferGroup::PlayerCards, "baseball_cardpack_pro"},
    {GachaItemType::Bats, StoreOfferGroup::Bats, ""},
    {GachaItemType::Equipment, StoreOfferGroup::Gloves, "baseball_cardpack_equipment"},
    {GachaItemType::Equipment, StoreOfferGroup::Helmets, "baseball_cardpack_equipment"},
    {GachaItemType::Equipment, StoreOfferGroup::Jerseys, "baseball_cardpack_equipment"},
    {GachaItemType::BallTrail, std::nullopt, "baseball_cardpack_style"},
    {GachaItemType::Boost, StoreOfferGroup::Boosts, "baseball_cardpack_booster01"},
};

const KindRow& RowOf(ItemType kind)
{
    return At(kKinds, static_cast<int>(kind));
}

ItemType KindOfEquipment(const std::string& id)
{
    switch (const EquipmentType type = gamestate()->Equipment().GetTypeById(id)) {
    case EquipmentType::Helmet:
        return ItemType::Helmet;
    case EquipmentType::Glove:
        return ItemType::Glove;
    case EquipmentType::Jersey:
        return ItemType::Jersey;
    default:
        throw std::invalid_argument("Invalid equipment type: " + EnumName(type));
    }
}

StoreItems::Rewards Buy(ItemType kind, const std::string& id, int amount, int index, bool isAimBat)
{
    switch (kind) {
    case ItemType::PlayerCard:
        return StoreItems::BuyCard(id);
    case ItemType::Bat:
        return StoreItems::BuyBat(id, isAimBat);
    case ItemType::BallTrail:
        return StoreItems::BuyCosmetic(CosmeticType::BallTrails, id, index);
    case ItemType::Boost:
        return StoreItems::BuyBoost(id, amount);
    default:
        return StoreItems::BuyEquipment(id);
    }
}

void Celebrate(ItemType kind, const std::string& id, const StoreItems::Rewards& rewards)
{
    if (kind == ItemType::Bat)
        return StoreItems::CelebrateBats(id, rewards, {});
    MenuAudioEvents& audio = *Tuning::menuAudio();
    if (kind == ItemType::PlayerCard)
        audio.salesagentVO.purchasesuccessCards.Play();
    else
        audio.buttonSpendGems.Play();
    OpenCrateScreen::Show(rewards, std::string(RowOf(kind).crateSprite));
}

bool IsInView(const ScrollView& scroll, Vector3 corner)
{
    const Ref<RectTransform> viewport = scroll.Viewport();
    const Vector3 point = viewport->PointToLocal(corner);
    return viewport->GetRect().Contains({point.x, point.y});
}

void AdSuccessCallback()
{
    if (StoreItems::ClaimFreeItem(true))
        RewardedVideo::ReportWatched();
}

} // namespace

void StoreCardItem::MarkFields(Marks<StoreCardItem>& marks)
{
    using Self = StoreCardItem;
    OfferDisplay::MarkOptional(marks, &Self::m_badgeText, &Self::m_bonusText, &Self::m_bonusState);
}

bool StoreCardItem::IsEquipment(StoreItemType type)
{
    return RowOf(type).gachaType == GachaItemType::Equipment;
}

StoreOfferGroup StoreCardItem::GroupOf(StoreItemType type)
{
    return RowOf(type).group.value();
}

GachaItemType StoreCardItem::GetGachaItemType() const
{
    return RowOf(m_itemType).gachaType;
}

void StoreCardItem::SetupCardType(const std::string& id, StoreItemType type, const OfferData& data, bool isFreeItem,
                                  bool isAimBat)
{
    m_itemID = id;
    m_itemType = type;
    m_offerData = data;
    m_isFreeItem = isFreeItem;
    m_isAimBat = isAimBat;
    m_maxDuplicates = false;
    m_onCardClickCallback = {this, &StoreCardItem::ShowDetails};
    m_onPurchaseButtonClickCallback = {this, &StoreCardItem::AskToBuy};

    m_window->SetColor(m_plainColor);
    m_boostContainer->SetActive(type == ItemType::Boost);
    m_ballTrailContainer->SetActive(type == ItemType::BallTrail);
    m_gachaCard->Owner()->SetActive(type != ItemType::Boost && type != ItemType::BallTrail);
    m_inStockText->Owner()->Parent()->SetActive(!isAimBat && type != ItemType::BallTrail);
    for (const Ref<SceneObject>& part : {m_progressBar->Owner(), m_newBannerImage, m_playerCardCostContainer,
                                         m_ownedCheckmark, m_ballTrailBadgeContainer})
        part->SetActive(false);
    SetupWithCardData();
}

void StoreCardItem::SetupWithCardData()
{
    const bool isInStock = m_offerData.CurrentStock > 0;
    const int videoClaims = m_isFreeItem ? gamestate()->Ads().GetStoreFreeItemClaimsRemaining() : 0;
    const int stock = m_offerData.CurrentStock + videoClaims;

    m_buyButton->SetActive(!m_isFreeItem);
    m_claimButton->SetActive(m_isFreeItem && isInStock);
    m_rewardVideoClaimButton->SetActive(m_isFreeItem && !isInStock && videoClaims > 0);
    m_freeItemTimerContainer->SetActive(m_isFreeItem && stock < 1);
    m_pipWidget->Setup(m_isFreeItem ? stock : 0);

    SetSoldoutState(stock < 1 && !m_isAimBat);
    StoreItems::ShowStock(m_inStockText, stock);
    m_quantityText->SetText(Format("x{0}", m_offerData.Amount));
    m_currencyText->SetPrice(m_offerData.Cost, {}, false);
}

void StoreCardItem::SetSoldoutState(bool soldout)
{
    m_isSoldOut = soldout;
    for (const Ref<OverrideShader>& shader : m_soldOutShaders)
        shader->ApplyOverride(soldout);
}

void StoreCardItem::SetPriceText(CurrencyType currency, int64_t price, bool canAfford, bool disabled)
{
    m_currencyText->SetPrice(currency, price, canAfford, disabled);
}

void StoreCardItem::SetIAPPriceText(const std::string& price)
{
    m_currencyText->SetIAPPrice(price);
}

void StoreCardItem::SetBadgeTextId(const std::string& textId)
{
    SetBadgeText(textId.empty() ? "" : Localization::Get(textId));
}

void StoreCardItem::SetBadgeText(const std::string& text)
{
    OfferDisplay::ShowParent(m_badgeText, !text.empty());
    if (m_badgeText)
        m_badgeText->SetText(text);
}

void StoreCardItem::SetBonusState(bool hasBonus, const std::string& bonusStr)
{
    OfferDisplay::Show(m_bonusState, hasBonus);
    if (m_bonusText)
        m_bonusText->SetText(bonusStr);
}

void StoreCardItem::SetupPlayerCard(const std::string& id, const OfferData& data, bool showCardCost, bool isFreeItem)
{
    SetupCardType(id, ItemType::PlayerCard, data, isFreeItem);
    const CardFunctions cards = gamestate()->Cards();
    const int rarity = static_cast<int>(cards.GetCardRarity(id));
    m_gachaCard->Initialize(id, GachaItemType::Cards, rarity, false, false);
    m_window->SetColor(Tuning::uiVisual()->rarity.GetRarityColour(rarity));
    m_playerCardCostContainer->SetActive(showCardCost);
    m_playerCardCostText->SetText(Format("${0}", cards.GetCardSalaryCost(id)));

    if (gamestate()->Store().IsCardOfferNewPurchase(id))
        return m_newBannerImage->SetActive(true);
    vtDictionary<std::string, int64_t> info;
    const int requiredForMax = cards.GetCardInformation(id, info, false);
    const auto [duplicates, required] = cards.GetCardLevelProgress(id, static_cast<int>(info.At("duplicate_count")));
    UpdateProgressBar(duplicates, required, requiredForMax);
}

void StoreCardItem::SetupEquipmentCard(const std::string& id, const OfferData& data, StoreItemType type,
                                       bool isFreeItem)
{
    SetupCardType(id, type, data, isFreeItem);
    const EquipmentFunctions equipment = gamestate()->Equipment();
    const EquipmentRarities rarity = equipment.GetCardRarity(id);
    m_gachaCard->Initialize(id, GachaItemType::Equipment, static_cast<int>(rarity), false, true);
    m_window->SetColor(Tuning::uiVisual()->rarity.GetRarityColour(rarity));

    const std::optional<EquipmentData> owned = equipment.GetEquipmentData(id);
    if (!owned || (owned->Duplicates == 0 && owned->Level <= 1))
        return m_newBannerImage->SetActive(true);
    UpdateProgressBar(owned->Duplicates, equipment.GetDuplicatesNeededForLevel(id, -1),
                      equipment.GetCardsRequiredForMax(id));
}

void StoreCardItem::SetupBatCard(const std::string& id, const OfferData& data, bool isFreeItem, bool isAimBat)
{
    SetupCardType(id, ItemType::Bat, data, isFreeItem, isAimBat);
    m_gachaCard->Initialize(id, GachaItemType::Bats, static_cast<int>(CardRarities::ANY), false, true);
}

void StoreCardItem::SetupBoostItemCard(const std::string& id, const OfferData& data, bool isFreeItem)
{
    SetupCardType(id, ItemType::Boost, data, isFreeItem);
    m_boostWidget->Setup(id, data.Amount);
    m_boostTitle->SetText(Localization::Get(Tuning::boostTuning()->TryGetValue(id)->TitleLoc));
}

void StoreCardItem::SetupBallTrailCard(int index)
{
    constexpr CosmeticType kTrails = CosmeticType::BallTrails;
    const StoreFunctions store = gamestate()->Store();
    const std::string id = store.GetCosmeticOfferIdForIndex(kTrails, index);
    const CosmeticEffect effect = CosmeticEffect::Of(gamestate()->Cosmetics(), kTrails, id);
    const std::string discount = store.GetCosmeticOfferDiscountDisplayForIndex(kTrails, index);

    m_ballTrailIndex = index;
    SetupCardType(id, ItemType::BallTrail,
                  {.Cost = store.GetCosmeticOfferPriceForIndex(kTrails, index), .CurrentStock = effect.isOwned ? 0 : 1},
                  false);
    m_ballTrailTitle->SetText(Localization::Get(effect.nameLoc));
    m_ballTrailImage->SetSpriteName(effect.icon);
    m_ownedCheckmark->SetActive(effect.isOwned);
    m_buyButton->SetActive(!effect.isOwned);
    m_ballTrailBadgeContainer->SetActive(!effect.isOwned && !discount.empty());
    m_ballTrailBadgeText->SetText(Format(Localization::Get("SHOP_PERCENT_OFF"), discount));
}

void StoreCardItem::SetupFreeItemCard(const std::string& id, const OfferData& data)
{
    if (data.OfferType == "player_cards")
        SetupPlayerCard(id, data, false, true);
    else if (data.OfferType == "equipment_cards")
        SetupEquipmentCard(id, data, KindOfEquipment(id), true);
    else if (data.OfferType == "bat_cards")
        SetupBatCard(id, data, true, false);
}

void StoreCardItem::UpdateProgressBar(int64_t owned, int64_t required, int64_t requiredForMax)
{
    const bool isAtLastLevel = required == -1;
    m_progressBar->Owner()->SetActive(true);
    m_progressBar->ClearAnimations();
    if (isAtLastLevel)
        m_progressBar->SetProgress(1);
    else
        m_progressBar->SetProgress(owned, required);
    m_progressBar->GetComponent<ProgressBarVisual>()->SetReadyForUpgrade(!isAtLastLevel && owned >= required);

    if (!isAtLastLevel && owned < requiredForMax)
        return;
    m_progressBar->SetProgressText(Localization::Get("MAX_TEXT"));
    m_maxDuplicates = IsEquipment(m_itemType);
}

bool StoreCardItem::IsMaxPurchased() const
{
    if (m_itemType == ItemType::PlayerCard)
        return gamestate()->Cards().IsCardAtMaxLevel(m_itemID);
    if (m_itemType == ItemType::BallTrail)
        return gamestate()->Cosmetics().IsOwned(CosmeticType::BallTrails, m_itemID);
    return IsEquipment(m_itemType) && gamestate()->Equipment().IsCardAtMaxLevel(m_itemID);
}

bool StoreCardItem::IsNowVisible(const ScrollView& scroll)
{
    const bool isInside = std::ranges::all_of(GetRectTransform()->WorldCorners(),
                                              [&](Vector3 corner) { return IsInView(scroll, corner); });
    return !std::exchange(m_visible, isInside) && isInside;
}

bool StoreCardItem::IsVisible(const ScrollView& scroll) const
{
    return std::ranges::any_of(GetRectTransform()->WorldCorners(),
                               [&](Vector3 corner) { return IsInView(scroll, corner); });
}

void StoreCardItem::ShowDetails()
{
    MenuAudioEvents& audio = *Tuning::menuAudio();
    (m_itemType == ItemType::PlayerCard ? audio.openCrateScreen.selectPack : audio.buttonMed).Play();
    if (m_itemType == ItemType::Boost)
        BoostPreviewPopupScreen::Show(m_itemID);
    else if (m_itemType == ItemType::BallTrail)
        BallTrailEffectPurchaseScreen::Show(CosmeticType::BallTrails, m_itemID, m_ballTrailIndex);
    else
        ShowItemPurchasePopup();
}

void StoreCardItem::ShowItemPurchasePopup() const
{
    StoreItemPurchasePopupScreen::Show(m_itemID, m_offerData, m_itemType, m_isFreeItem);
}

void StoreCardItem::AskToBuy()
{
    if (m_isSoldOut || m_isFreeItem || m_maxDuplicates)
        return;
    Tuning::menuAudio()->buttonMed.Play();
    StoreItems::AskToBuy(m_offerData.Cost, PurchaseAction());
}

// It takes copies, because the tile may show another item by the time that the player says yes.
Callback<> StoreCardItem::PurchaseAction() const
{
    return [kind = m_itemType, id = m_itemID, amount = m_offerData.Amount, index = m_ballTrailIndex,
            isAimBat = m_isAimBat] {
        if (!gamestate()->Store().IsOfferAvailable(id))
            return StoreItems::ShowOfferUnavailable();
        const StoreItems::Rewards rewards = Buy(kind, id, amount, index, isAimBat);
        StoreScreen::RefreshItemsPanel();
        if (rewards)
            Celebrate(kind, id, rewards);
    };
}

bool StoreCardItem::TakeClaimTap()
{
    return std::exchange(m_claimFrame, Clock::FrameCount()) != Clock::FrameCount();
}

void StoreCardItem::OnClaimButtonClicked()
{
    if (TakeClaimTap())
        StoreItems::ClaimFreeItem(false);
}

void StoreCardItem::OnRewardVideoClaimButtonClicked()
{
    if (TakeClaimTap())
        RewardedVideo::Show("StoreFreeItem", &AdSuccessCallback);
}
