#pragma once

#include "client/rules/core/CurrencyType.h"
#include "client/rules/economy/CardRarities.h"
#include "engine/core/Component.h"
#include "engine/data/Marks.h"

namespace engine {
class Text;
}

class DynamicImage;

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
