#include "client/ui/crates/packs/CardPackContents.h"

#include "client/audio/SoundBehaviours.h"
#include "client/common/Localization.h"
#include "client/rules/core/Registry.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/SeasonPassFunctions.h"
#include "client/rules/economy/TrophyFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/CardDetailsWidget.h"
#include "client/ui/collection/lineup/BatWidgets.h"
#include "client/ui/crates/packs/CardPackDetailsPopupScreen.h"
#include "client/ui/crates/packs/GachaCard.h"
#include "client/ui/framework/currency/CurrencyItems.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "engine/base/Lists.h"
#include "engine/base/Rounding.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(CardPackContents);
REGISTER_CLASS(ChanceCardPackContents);

using namespace GameServer;

namespace {

constexpr auto kSeasonTicket = "SeasonTicket";

// A list without items takes no room.
template<class Items, class AddItem>
void Fill(Ref<ItemPanel> panel, const Items& items, const AddItem& addItem)
{
    panel->Owner()->SetActive(!items.empty());
    panel->Populate(items, addItem);
}

void AddGachaItem(const GachaItem& item, Ref<SceneObject> row)
{
    row->GetComponent<GachaCard>()->Initialize(item, item.HasRarity(), true);
}

bool IsAny(const GuaranteedCards::Card& entry)
{
    return entry.CardType == CrateCardType::Player
               ? static_cast<CardRarities>(entry.Rarity) >= CardRarities::Count
               : static_cast<EquipmentRarities>(entry.Rarity) == EquipmentRarities::ANY;
}

void AddPlayerCardsItem(const std::pair<std::string, int>& card, Ref<SceneObject> row)
{
    row->GetComponent<CardDetailsWidget>()->SetupWidget(card.first);
    ClickSoundBehaviour::OnTap(row->GetTransform(),
                               [cardId = card.first] { CardPackPlayerCardPopupScreen::Show(cardId); });
}

void AddBatItem(const std::pair<std::string, int>& bats, Ref<SceneObject> row)
{
    row->GetComponent<BatItemDisplayWidget>()->Setup(bats.first, bats.second);
}

// The amount is what is certain. Where all of it is drawn by chance, the currency's name stands in its place.
void AddGenericCurrencyItem(const std::string& key, int64_t amount, bool mayBeMore, bool asCard, Ref<SceneObject> row)
{
    const std::string text = amount == 0 ? Localization::Get(Tuning::uiVisual()->currency.GetCurrencyLocId(key))
                                         : std::to_string(amount) + (mayBeMore ? "+" : "");
    row->GetComponent<GenericCurrencyItem>()->Setup(text, key, asCard);
}

} // namespace

void CardPackContents::MarkFields(Marks<CardPackContents>& marks)
{
    marks[&CardPackContents::cardsFromStadiumText].EmptyByDefault();
}

void CardPackContents::Populate(const GameState& gamestate, const std::string& packId, int extraAnyCards)
{
    m_gamestate = gamestate;
    m_extraAnyCards = extraAnyCards;
    Clear();
    if (Registry::crates_manager.Call("crate_uses_gacha", packId).GetBool())
        PopulateGacha(packId);
    else
        PopulateLegacy(packId);
}

void CardPackContents::Clear()
{
    for (const Ref<ItemPanel>& panel : {featuredItemsGrid, largeFeaturedItemsGrid, itemsGrid, genericCardsItems,
                                        genericCurrencyItems, genericCurrencyCardItems, batsItems, playerCardItems}) {
        panel->ClearChildren();
        panel->Owner()->SetActive(false);
    }
    for (const Ref<SceneObject>& line : {totalCardsText->Owner(), chanceForLegendaryText->Owner(),
                                         featuredItemsDescriptionBanner, itemsDescriptionBanner})
        line->SetActive(false);
    if (cardsFromStadiumText)
        cardsFromStadiumText->Owner()->SetActive(false);
}

void CardPackContents::ShowCount(int64_t count)
{
    const int64_t total = count + m_extraAnyCards;
    const auto term = total > 1 ? "CARD_PACK_CONTENTS_ITEM_COUNT" : "CARD_PACK_CONTENTS_SINGULAR_ITEM_COUNT";
    totalCardsText->Owner()->SetActive(true);
    totalCardsText->SetText(Format(Localization::Get(term), total));
}

std::string CardPackContents::StadiumText(const std::string& packId, bool isExclusive)
{
    const GameState gamestate = ::gamestate();
    const int division = gamestate->Crates().GetDivisionForCrateKey(packId, true);
    if (division == -1 && !isExclusive)
        return "";
    const bool isLast = division == gamestate->Trophies().GetMaxWorldIndex();
    const auto term = isExclusive     ? "CARD_PACK_CONTENTS_CARD_EXCLUSIVE"
                      : division == 1 ? "CARD_PACK_CONTENTS_CARD_FROM_STADIUM_1"
                      : isLast        ? "CARD_PACK_CONTENTS_CARD_FROM_STADIUM_MAX"
                                      : "CARD_PACK_CONTENTS_CARD_FROM_STADIUM_GENERAL";
    return Replace(Localization::Get(term), "[x]", std::to_string(division));
}

void CardPackContents::ShowStadium(const std::string& packId, bool isExclusive)
{
    const std::string text = StadiumText(packId, isExclusive);
    if (!cardsFromStadiumText || text.empty())
        return;
    cardsFromStadiumText->Owner()->SetActive(true);
    cardsFromStadiumText->SetText(text);
}

void CardPackContents::PopulateGacha(const std::string& poolId)
{
    const GachaPool pool(Registry::gacha_manager.Call("dump_pool", poolId).GetJSONNode());
    const GachaItemType soleKind = pool.AllItems.size() == 1 ? pool.AllItems[0].Type : GachaItemType::Invalid;
    ShowCount(pool.Pulls);
    if (soleKind != GachaItemType::Currency)
        ShowStadium(poolId, soleKind == GachaItemType::Cards);

    GachaPool::Items others = GachaPool::InDisplayOrder(pool.AllItems);
    GachaPool::Items featured = pool.FeaturedItems.empty() ? others : GachaPool::Shuffled(pool.FeaturedItems);
    if (!m_gamestate->SeasonPass().CanGrantTickets())
        for (GachaPool::Items* items : {&featured, &others})
            std::erase_if(*items, [](const GachaItem& item) { return item.ID == kSeasonTicket; });
    if (std::ssize(featured) > featuredItemsCount)
        featured.resize(featuredItemsCount);
    std::erase_if(others, [&](const GachaItem& item) { return IndexOf(featured, item) >= 0; });

    featuredItemsDescriptionBanner->SetActive(!featured.empty());
    Fill(others.empty() ? largeFeaturedItemsGrid : featuredItemsGrid, featured, AddGachaItem);
    itemsDescriptionBanner->SetActive(!featured.empty() && !others.empty());
    Fill(itemsGrid, others, AddGachaItem);
}

void CardPackContents::PopulateLegacy(const std::string& packId)
{
    const CrateFunctions crates = m_gamestate->Crates();
    const GuaranteedCards byRarity = crates.GetGuaranteedCardsByRarity(packId).value_or(GuaranteedCards());
    auto byId = crates.GetGuaranteedCardsByCardId(packId);
    const bool isSingleCard = byId.size() == 1;
    const bool hasPlayers = byRarity.TotalCards > byRarity.TotalEquipmentCards;
    if (hasPlayers) {
        ShowCount(byRarity.TotalCards);
        ShowStadium(packId, isSingleCard);
    }

    std::erase_if(byId, [](const auto& card) { return card.second <= 0; });
    if (isSingleCard)
        Fill(playerCardItems, byId, AddPlayerCardsItem);
    else
        ShowCardsByRarity(packId, byRarity.Cards);
    ShowBats(packId);
    if (!hasPlayers || showCurrencyGrid)
        ShowCurrencies(packId, hasPlayers);
}

void CardPackContents::ShowCardsByRarity(const std::string& packId, std::vector<GuaranteedCards::Card> cards)
{
    const CrateFunctions crates = m_gamestate->Crates();
    std::erase_if(cards, [](const GuaranteedCards::Card& entry) { return entry.Count < 1; });
    // The extra ones are of any rarity, or of the lowest that the pack promises.
    const auto rank = [](const GuaranteedCards::Card& entry) {
        return std::pair(entry.CardType != CrateCardType::Player, IsAny(entry) ? -1 : entry.Rarity);
    };
    if (!cards.empty())
        std::ranges::min_element(cards, {}, rank)->Count += m_extraAnyCards;
    m_containsLegendary =
        crates.ContainsCardRarity(crates.GetDivisionForCrateKey(packId, true), CardRarities::LEGENDARY);
    m_guaranteesLegendary =
        std::ranges::count(cards, static_cast<int>(CardRarities::LEGENDARY), &GuaranteedCards::Card::Rarity) > 0;
    Fill(genericCardsItems, cards, std::bind_front(&CardPackContents::AddGenericCardsItem, this));
}

void CardPackContents::AddGenericCardsItem(const GuaranteedCards::Card& entry, Ref<SceneObject> row)
{
    const bool isPlayer = entry.CardType == CrateCardType::Player;
    const auto cardRarity = static_cast<CardRarities>(entry.Rarity);
    const auto gearRarity = static_cast<EquipmentRarities>(entry.Rarity);
    const bool isAny = IsAny(entry);
    const bool isLegendary =
        isPlayer ? cardRarity == CardRarities::LEGENDARY : gearRarity == EquipmentRarities::LEGENDARY;

    const Ref<GenericCardsItem> item = row->GetComponent<GenericCardsItem>();
    if (isPlayer) {
        item->Setup(cardRarity, entry.Count);
    } else {
        item->Setup(gearRarity, entry.Count);
        item->SetBottomCardText(Localization::Get("EQUIPMENT_TAB_TITLE"));
    }
    item->ShowHighlight(isAny ? m_containsLegendary : isLegendary);
    if (isAny && m_containsLegendary)
        chanceForLegendaryText->Owner()->SetActive(!m_guaranteesLegendary);
}

void CardPackContents::ShowBats(const std::string& packId)
{
    vtDictionary<std::string, int> bats;
    m_gamestate->Crates().GetCrateBatRewards(packId, bats);
    Fill(batsItems, bats, AddBatItem);
}

// Beside player cards they take less room.
void CardPackContents::ShowCurrencies(const std::string& packId, bool hasPlayers)
{
    const CrateFunctions crates = m_gamestate->Crates();
    CurrencyDict currencies, drawn;
    crates.GetCrateCurrencyGuaranteedReward(packId, currencies);
    crates.GetCrateCurrencyRandomReward(packId, currencies);
    crates.GetCrateCurrencyRandomReward(packId, drawn);
    if (!m_gamestate->SeasonPass().CanGrantTickets())
        currencies.Remove(kSeasonTicket);
    Fill(hasPlayers ? genericCurrencyItems : genericCurrencyCardItems, currencies,
         [&](const auto& currency, Ref<SceneObject> row) {
             AddGenericCurrencyItem(currency.first, currency.second, drawn.Contains(currency.first), !hasPlayers, row);
         });
}

void ChanceCardPackContents::Populate(const CardPackContents::GameState& gamestate, const std::string& packId)
{
    auto cards = gamestate->Crates().GetChanceCards(packId);
    std::erase_if(cards, [](const auto& card) { return card.Chance <= 0; });
    Owner()->SetActive(!cards.empty());
    if (cards.empty())
        return;
    headerText->SetText(Format(Localization::Get("CARDPACK_DESC_HIGHCHANCE_CARD_PACK"),
                               RoundHalfToEven(cards[0].Chance * 100), PlayerNameOrId(cards[0].CardId)));
    playerCardItems->Populate(cards, [](const auto& card, Ref<SceneObject> row) {
        row->GetComponent<CardDetailsWidget>()->SetupWidget(card.CardId);
    });
}
