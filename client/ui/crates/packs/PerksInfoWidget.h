#pragma once

#include "client/Prelude.h"
#include "client/rules/economy/CardRarities.h"
#include "engine/core/Component.h"

class ItemPanel;

namespace engine {
class Image;
class Sprite;
class Text;
} // namespace engine

// By how much a club's league raises the chance of one rarity.
class PerkCardsItem : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Setup(GameServer::CardRarities, int percentage);
    void OverrideSprite(Ref<Sprite>);

    Ref<Image> cards;
    Ref<Text> cardText;

private:
    BOOST_DESCRIBE_CLASS(PerkCardsItem, (Component), (cards, cardText), (), ())
};

// What the player's weekly league and club add to packs, and the tokens that one pack may hold. It lies over the screen
// whose template holds it.
class CratePerksPopup : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // The key may be empty.
    void Show(const std::string& crateKey);
    void Close() { popupRoot->SetActive(false); }

    Ref<SceneObject> popupRoot;
    Ref<Transform> dialogPanel;
    Ref<SceneObject> weeklyHasPerksDisplay, weeklyNoPerksDisplay;
    Ref<Text> percentage;
    Ref<Text> weeklyDescriptionText;
    Ref<SceneObject> clubHasPerksDisplay, clubNoPerksDisplay;
    Ref<ItemPanel> perkCardsItems;
    Ref<Text> clubDescriptionText;
    Ref<SceneObject> chanceTokenSection;
    Ref<ItemPanel> chanceTokenItems;

private:
    void ShowWeeklyPerks();
    void ShowClubPerks();

    BOOST_DESCRIBE_CLASS(CratePerksPopup, (Component),
                         (popupRoot, dialogPanel, weeklyHasPerksDisplay, weeklyNoPerksDisplay, percentage,
                          weeklyDescriptionText, clubHasPerksDisplay, clubNoPerksDisplay, perkCardsItems,
                          clubDescriptionText, chanceTokenSection, chanceTokenItems, Close),
                         (), ())
};

// The button to that popup, which shows only when there is something to tell: the template PerksButton.
class PerksInfoWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void SetCrateKey(const std::string& crateKey);
    void OnViewCratePerksButtonClicked() { perkPopup->Show(m_crateKey); }

    Ref<SceneObject> infoButton;
    Ref<CratePerksPopup> perkPopup;

private:
    void OnEnable() override { Refresh(); }
    void Refresh();

    std::string m_crateKey;

    BOOST_DESCRIBE_CLASS(PerksInfoWidget, (Component), (infoButton, perkPopup, OnViewCratePerksButtonClicked), (), ())
};

// Fills a list of PerkCardsItems with what that club league adds to packs. Answers the last rarity that it raises.
std::optional<GameServer::CardRarities> PopulateClubPerks(ItemPanel&, int division);
std::string DescribeClubPerks(GameServer::CardRarities);
