#pragma once

#include "client/rules/economy/GuaranteedCards.h"
#include "client/session/GameServerManager.h"
#include "client/ui/crates/packs/GachaPool.h"
#include "engine/core/Component.h"
#include "engine/data/Marks.h"

class ItemPanel;

namespace engine {
class Text;
}

// Lists what a pack may hold: from its pool if the rules have one for it, else from the crate's tuning. Its template is
// a column as high as it needs, for a ScrollList.
class CardPackContents : public Component {
public:
    using GameState = std::shared_ptr<GameServerManager::GameStateApi>;

    static constexpr bool kNeedsRect = true;
    static void MarkFields(Marks<CardPackContents>&);
    // Where its players come from. Empty for a pack of no stadium.
    static std::string StadiumText(const std::string& packId, bool isExclusive);

    // The extra cards are of any rarity, and come on top of the pack's own.
    void Populate(const GameState&, const std::string& packId, int extraAnyCards);

    Ref<Text> totalCardsText;
    Ref<Text> cardsFromStadiumText;
    Ref<Text> chanceForLegendaryText;
    Ref<SceneObject> featuredItemsDescriptionBanner, itemsDescriptionBanner;
    // For a pool.
    Ref<ItemPanel> featuredItemsGrid, largeFeaturedItemsGrid, itemsGrid;
    // For a tuned crate.
    Ref<ItemPanel> genericCardsItems, genericCurrencyItems, genericCurrencyCardItems, batsItems, playerCardItems;
    int featuredItemsCount = 3;
    // Whether currencies show beside player cards.
    bool showCurrencyGrid = true;

private:
    void Clear();
    void ShowCount(int64_t count);
    void ShowStadium(const std::string& packId, bool isExclusive);

    void PopulateGacha(const std::string& poolId);

    void PopulateLegacy(const std::string& packId);
    void ShowCardsByRarity(const std::string& packId, std::vector<GameServer::GuaranteedCards::Card>);
    void AddGenericCardsItem(const GameServer::GuaranteedCards::Card&, Ref<SceneObject> row);
    void ShowBats(const std::string& packId);
    void ShowCurrencies(const std::string& packId, bool hasPlayers);

    GameState m_gamestate;
    int m_extraAnyCards = 0;
    bool m_containsLegendary = false;
    bool m_guaranteesLegendary = false;

    BOOST_DESCRIBE_CLASS(CardPackContents, (Component),
                         (totalCardsText, cardsFromStadiumText, chanceForLegendaryText, featuredItemsDescriptionBanner,
                          itemsDescriptionBanner, featuredItemsGrid, largeFeaturedItemsGrid, itemsGrid,
                          genericCardsItems, genericCurrencyItems, genericCurrencyCardItems, batsItems, playerCardItems,
                          featuredItemsCount, showCurrencyGrid),
                         (), ())
};

// The particular cards that a pack holds by luck. It hides for a pack without any.
class ChanceCardPackContents : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Populate(const CardPackContents::GameState&, const std::string& packId);

    Ref<Text> headerText;
    Ref<ItemPanel> playerCardItems;

private:
    BOOST_DESCRIBE_CLASS(ChanceCardPackContents, (Component), (headerText, playerCardItems), (), ())
};
