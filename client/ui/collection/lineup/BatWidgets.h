#pragma once

#include "client/common/EventManager.h"
#include "client/ui/framework/GameMenuWidget.h"
#include "client/ui/framework/visuals/ItemVisuals.h"
#include "engine/data/Marks.h"

namespace engine {
class Text;
}

class DynamicImage;
class OverrideShader;
class PipWidget;

namespace BatDisplay {

// "season_bat" stands for the bat of the running season; every other id for itself.
std::string Resolve(const std::string& batId);
BatVisualTuning::BatVisual& VisualOf(const std::string& batId);
// Its name and its picture. Either place may be empty.
void Show(const std::string& batId, Ref<Text> name, Ref<DynamicImage> picture);
// Has a place for the count.
std::string CountSyntax(int count);
// What the match adds to the chance of the card's ability, in percent. A pitcher's does not grow.
float AbilityBonus(const std::string& batId, const std::string& cardId);
// What it adds in the game mode that is open.
std::string GameModeBonusText(const std::string& batId);

} // namespace BatDisplay

// A bat with the number that the player holds: the templates BatCard, and BatButton for a screen's bar.
class BatCardWidget : public GameMenuWidget {
public:
    static void MarkFields(Marks<BatCardWidget>&);

    void Setup(const std::string& batId);
    void UpdateDisplay();
    void SetHighlighted(bool);

    Ref<Text> nameText;
    Ref<Text> amountText;
    Ref<DynamicImage> batImage;
    Ref<SceneObject> selectedHighlight;
    Ref<SceneObject> eventBonus;
    Ref<PipWidget> Pip;

private:
    void OnFirstOpen() override;
    void OnRefresh() override { UpdateDisplay(); }

    std::string m_batId;

    BOOST_DESCRIBE_CLASS(BatCardWidget, (GameMenuWidget),
                         (nameText, amountText, batImage, selectedHighlight, eventBonus, Pip), (), ())
};

// Follows the active bat, and opens the choice of another. It hides while the player has no choice.
class BatSwapButton : public GameMenuWidget {
public:
    static void MarkFields(Marks<BatSwapButton>&);

    void UpdateDisplay();
    void OnClickBatSwap();

    Ref<Text> titleText;
    Ref<DynamicImage> batImage;
    Ref<PipWidget> badge;

private:
    void OnOpen() override { UpdateDisplay(); }
    void OnRefresh() override { UpdateDisplay(); }
    void OnUpdate() override;

    std::string m_equippedBat;

    BOOST_DESCRIBE_CLASS(BatSwapButton, (GameMenuWidget), (titleText, batImage, badge, OnClickBatSwap), (), ())
};

// One bat of the choice for the game mode that is open, with what it adds there.
class BatSelectWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    struct BatSelectedEvent : EventManager::BaseEvent {
        explicit BatSelectedEvent(std::string batId)
            : BatId(std::move(batId))
        {}

        std::string BatId;
    };

    // For a confirmation it only shows the bat: no amount, no price.
    void Setup(const std::string& batId, bool forConfirmation);
    bool IsSelected() const { return m_selectedHighlight->IsActiveSelf(); }
    void OnBatPressed();
    void OnPurchaseButtonPressed() { OfferBat(); }

    // Takes the bat in hand, where it stays, and tells the choice. False when the rules refuse it.
    static bool Equip(const std::string& batId);

protected:
    virtual std::string BonusText(bool isDefault) const;
    virtual void OfferBat() const;

    std::string m_batId;
    int m_batCount = 0;

private:
    void OnEnable() override;
    void OnDisable() override;

    void OnBatSelected(const BatSelectedEvent&);

    Ref<Text> m_nameText;
    Ref<Text> m_bonusText;
    Ref<Text> m_amountText;
    Ref<DynamicImage> m_batImage;
    Ref<SceneObject> m_selectedHighlight;
    Ref<OverrideShader> m_overrideShader;
    Ref<SceneObject> m_purchaseButton;

    BOOST_DESCRIBE_CLASS(BatSelectWidget, (Component), (OnBatPressed, OnPurchaseButtonPressed), (),
                         (m_nameText, m_bonusText, m_amountText, m_batImage, m_selectedHighlight, m_overrideShader,
                          m_purchaseButton))
};

// Shows the one of its three marks that fits a bat: to take, in hand, or to buy.
class BatSelectButton : public Component {
public:
    void Setup(const std::string& batId);
    void Refresh();

private:
    Ref<SceneObject> m_selectButton;
    Ref<SceneObject> m_activeButton;
    Ref<SceneObject> m_purchaseButton;

    std::string m_batID;

    BOOST_DESCRIBE_CLASS(BatSelectButton, (Component), (), (), (m_selectButton, m_activeButton, m_purchaseButton))
};

// A bat among rewards.
class BatItemDisplayWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;
    static void MarkFields(Marks<BatItemDisplayWidget>&);

    // The syntax has a place for the amount; without one the amount stands alone. The full name stands in the term for
    // one bat.
    void Setup(const std::string& batId, int amount, const std::string& amountSyntax = {}, bool fullName = false);

    Ref<Text> titleText;
    Ref<Text> totalText;
    Ref<DynamicImage> batImage;

private:
    BOOST_DESCRIBE_CLASS(BatItemDisplayWidget, (Component), (titleText, totalText, batImage), (), ())
};

// The coins that a bat has added to a match's reward.
class BatBonusRewardWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // A bonus of a quarter is 0.25.
    void Setup(const std::string& batId, int64_t amount, float bonusPercent);

    Ref<Text> rewardAmountText;
    Ref<Text> bonusPercentText;
    Ref<DynamicImage> batImage;

private:
    BOOST_DESCRIBE_CLASS(BatBonusRewardWidget, (Component), (rewardAmountText, bonusPercentText, batImage), (), ())
};
