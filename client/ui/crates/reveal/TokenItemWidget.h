#pragma once

#include "client/rules/core/CurrencyType.h"
#include "client/rules/economy/CardRarities.h"
#include "engine/core/Component.h"
#include "engine/data/Marks.h"

namespace engine {
class Text;
}

class DynamicImage;
class ItemPanel;

inline constexpr GameServer::CurrencyType kCardTokens[] = {
    GameServer::CurrencyType::RookieToken, GameServer::CurrencyType::ProToken, GameServer::CurrencyType::AllstarToken,
    GameServer::CurrencyType::LegendaryToken};

// Card tokens of one rarity: the template TokenTile.
class TokenItemWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;
    static void MarkFields(Marks<TokenItemWidget>&);

    // The chance is a fraction.
    void Setup(GameServer::CardRarities, int amount, float chance);
    void SetCount(int amount);
    void SetChanceText(float chance);

    Ref<Text> countText;
    Ref<Text> nameText;
    Ref<Text> chanceText;
    Ref<DynamicImage> rarityTokenImage;

private:
    BOOST_DESCRIBE_CLASS(TokenItemWidget, (Component), (countText, nameText, chanceText, rarityTokenImage), (), ())
};

// Fills a list of TokenTiles with the most that the pack may hold of each token. False when it holds none by chance.
bool PopulateChanceTokens(ItemPanel&, const std::string& crateKey, bool withChances);
// Fills one list with the tokens that the pack is sure to hold and one with those by chance, and hides an empty one.
// False when both are.
bool PopulateTokens(ItemPanel& guaranteed, ItemPanel& byChance, const std::string& crateKey);
