#pragma once

#include "client/rules/economy/CardRarities.h"
#include "client/ui/crates/packs/GachaPool.h"
#include "client/ui/framework/GameMenuWidget.h"
#include "engine/data/Marks.h"

class DynamicImage;

namespace engine {
class Graphic;
class Image;
class Sprite;
class Text;
} // namespace engine

// One thing that a pack may hold.
class GachaCard : public GameMenuWidget {
public:
    // An invalid item hides the card.
    void Initialize(const GachaItem&, bool showRarityBanner, bool showOnClickPlayerPopup);
    // Leaves the amount and the chance as they are.
    void Initialize(const std::string& itemID, GachaItemType, int itemRarity, bool showRarityBanner,
                    bool showOnClickPlayerPopup);

    Ref<Text> NameText;
    Ref<Text> LevelText;
    Ref<Text> ChanceText;
    Ref<Text> AmountText;
    Ref<Text> PositionText;
    Ref<DynamicImage> Icon;
    Ref<Image> Foreground;
    Ref<Graphic> Background;

private:
    void Clear();
    void ShowCurrency(const std::string& key);
    void ShowPlayer(const std::string& cardId, bool opensPopup);
    void ShowEquipment(const std::string& id, int rarity);
    void ShowIcon(const std::string& name, const std::string& spriteName);
    void ShowBanner(int cardRarity);

    Ref<DynamicImage> m_backgroundDynamic;
    Ref<Graphic> m_rarityBanner;
    Ref<Text> m_rarityText;

    BOOST_DESCRIBE_CLASS(GachaCard, (GameMenuWidget),
                         (NameText, LevelText, ChanceText, AmountText, PositionText, Icon, Foreground, Background), (),
                         (m_backgroundDynamic, m_rarityBanner, m_rarityText))
};

// So many cards of one rarity.
class GenericCardsItem : public Component {
public:
    static constexpr bool kNeedsRect = true;
    static void MarkFields(Marks<GenericCardsItem>&);

    void Setup(GameServer::CardRarities, int count);
    void Setup(GameServer::EquipmentRarities, int count);
    void ShowHighlight(bool show);
    void SetBottomCardText(const std::string&);
    // In place of the cards and their count.
    void OverrideSprite(Ref<Sprite>);

    Ref<Image> cards;
    Ref<Image> highlight;
    Ref<Text> cardCount;
    Ref<Text> cardText;
    Ref<Text> bottomCardText;

private:
    BOOST_DESCRIBE_CLASS(GenericCardsItem, (Component), (cards, highlight, cardCount, cardText, bottomCardText), (), ())
};

// The card's name, or its id in capitals when it has none.
std::string PlayerNameOrId(const std::string& cardId);
