/*
 * Fills the cards that show what a pack may hold. A pool item passes through the first Initialize,
 * which writes amount and chance, into the second, which clears the card and then branches on the
 * item's kind to one of the Show methods. Those switch on just the parts they use, so they rely on
 * Clear having hidden the rest. GenericCardsItem is separate and simpler: its Setup resets the
 * look for one rarity and count, and the other setters adjust that afterwards.
 */
#include "client/ui/crates/packs/GachaCard.h"

#include "client/audio/SoundBehaviours.h"
#include "client/common/Localization.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/match/engine/cards/EquipmentTuning.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/lineup/BatWidgets.h"
#include "client/ui/crates/packs/CardPackDetailsPopupScreen.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/visuals/ItemVisuals.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "engine/base/Lists.h"
#include "engine/base/Rounding.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(GachaCard);
REGISTER_CLASS(GenericCardsItem);

using namespace GameServer;

namespace {

constexpr auto kAmountFormat = "x{0}";
constexpr auto kChanceFormat = "{0:P2}";

// The card rarity that has the same name and colours.
CardRarities AsCardRarity(EquipmentRarities rarity)
{
    // The number of the visual found for the equipment rarity is taken as the card rarity, so the
    // two enums need not number their rarities alike.
    return static_cast<CardRarities>(UIVisualTuning::RarityVisualTuning::Rarity(rarity).number);
}

std::string NameOf(CardRarities rarity)
{
    return Localization::Get("RARITY_NAME_" + EnumName(rarity));
}

// The parent, which shows only below a text.
void ShowOnItsPlate(Text& text, const std::string& value)
{
    text.SetText(value);
    // Hides the plate together with an empty text, so no bare plate is left on the card. The text
    // must have a parent, and whatever else sits under that parent disappears with it.
    text.Owner()->Parent()->SetActive(!value.empty());
}

} // namespace

std::string PlayerNameOrId(const std::string& cardId)
{
    // GetCardName yields a translation key rather than the name itself, so the fallback applies
    // when that key has no translation.
    return Translations::Find(CardTuning::GetCardName(cardId)).value_or(ToUpper(cardId));
}

void GachaCard::Initialize(const GachaItem& item, bool showRarityBanner, bool showOnClickPlayerPopup)
{
    // The same object can be hidden for one item and shown for the next, so the active state is
    // set both ways before the early return.
    Owner()->SetActive(item.IsValid());
    if (!item.IsValid())
        return;
    Owner()->SetName(Format("GachaPool_{0}_{1}_GachaCard", EnumName(item.Type), item.ID));
    // The fraction is cut off, not rounded: an amount of 2.7 reads x2.
    AmountText->SetText(Format(kAmountFormat, RoundTowardZero<int64_t>(item.Amount)));
    // A certain item shows no chance. Summed chances can exceed 1, which is why the test is not
    // for equality.
    ChanceText->SetText(item.Chance < 1 ? Format(kChanceFormat, item.Chance) : "");
    Initialize(item.ID, item.Type, static_cast<int>(item.Rarity), showRarityBanner, showOnClickPlayerPopup);
}

void GachaCard::Initialize(const std::string& itemID, GachaItemType type, int itemRarity, bool showRarityBanner,
                           bool showOnClickPlayerPopup)
{
    // Must come before the switch, since the Show methods turn parts on but do not turn off those
    // left by an earlier item.
    Clear();
    m_rarityBanner->Owner()->SetActive(showRarityBanner);
    switch (type) {
    case GachaItemType::Currency:
        return ShowCurrency(itemID);
    case GachaItemType::Cards:
        ShowBanner(itemRarity);
        return ShowPlayer(itemID, showOnClickPlayerPopup);
    // The rarity passed in plays no part for a bat; its title and icon come from the id alone,
    // over the plain background.
    case GachaItemType::Bats: {
        const auto& bat = BatDisplay::VisualOf(itemID);
        Background->Owner()->SetActive(true);
        return ShowIcon(Localization::Get(bat.titleLoc), bat.iconName());
    }
    case GachaItemType::Equipment:
        return ShowEquipment(itemID, itemRarity);
    // A token is pictured by its rarity alone; the id is not used.
    case GachaItemType::Tokens: {
        const auto& rarities = Tuning::uiVisual()->rarity;
        return ShowIcon(rarities.GetRarityTokenTitle(itemRarity), rarities.GetRarityTokenSprite(itemRarity));
    }
    // Kinds without a case of their own, such as Emote or Boost, appear as a surprise with a
    // generic picture.
    default:
        return ShowIcon(Localization::Get("CARD_PACK_CONTENTS_SURPRISE"), "baseball_cardpack_style");
    }
}

// Leaves the name, amount and chance texts alone. The name is rewritten by whichever Show method
// follows, and the amount and chance were already set by the first Initialize, so clearing them
// here would lose them.
void GachaCard::Clear()
{
    if (const Ref<Button> button = GetComponent<Button>())
        button->SetInteractable(false);
    for (const Ref<Text>& text : {LevelText, PositionText})
        ShowOnItsPlate(*text, "");
    for (const Ref<SceneObject>& part :
         {Icon->Owner(), Foreground->Owner(), Background->Owner(), m_backgroundDynamic->Owner()})
        part->SetActive(false);
}

// Currencies use the Foreground image in place of Icon, which stays hidden from Clear.
void GachaCard::ShowCurrency(const std::string& key)
{
    const auto& currencies = Tuning::uiVisual()->currency;
    NameText->SetText(Localization::Get(currencies.GetCurrencyLocId(key)));
    Foreground->SetSprite(currencies.GetCurrencyCardSprite(key));
    Foreground->Owner()->SetActive(true);
}

void GachaCard::ShowPlayer(const std::string& cardId, bool opensPopup)
{
    const CardFunctions cards = gamestate()->Cards();
    ShowIcon(PlayerNameOrId(cardId), Tuning::cards()->GetCardSpriteName(cardId));
    ShowOnItsPlate(*LevelText, Format(Localization::Get("CARD_LEVEL_TEXT_FORMAT"), cards.GetCardLevel(cardId)));
    ShowOnItsPlate(*PositionText, Localization::Get("CARD_POSITION_NAME_SHORT_" +
                                                    ToUpper(EnumName(cards.GetCardFieldPosition(cardId)))));
    // Clear has just disabled the button, so a tap works only for player cards whose caller asked
    // for the popup. A card without a Button is still shown.
    if (const Ref<Button> button = GetComponent<Button>(); button && opensPopup) {
        button->SetInteractable(true);
        // The id is captured by value because the tap comes long after this call has returned.
        ClickSoundBehaviour::OnTap(this, [cardId] { CardPackPlayerCardPopupScreen::Show(cardId); });
    }
}

void GachaCard::ShowEquipment(const std::string& id, int rarity)
{
    const EquipmentTuning& tuning = *Tuning::equipmentTuning();
    const auto& item = tuning.GetEquipmentById(id);
    ShowIcon(Localization::Get(item.Name), item.cardSpriteSmall);
    // The background is looked up by the equipment rarity, while the banner below needs the
    // matching card rarity.
    m_backgroundDynamic->SetSpriteName(At(tuning.RarityBGSprites, rarity).cardBGSpriteSmall);
    m_backgroundDynamic->Owner()->SetActive(true);
    ShowBanner(static_cast<int>(AsCardRarity(static_cast<EquipmentRarities>(rarity))));
}

void GachaCard::ShowIcon(const std::string& name, const std::string& spriteName)
{
    NameText->SetText(name);
    Icon->SetSpriteName(spriteName);
    Icon->Owner()->SetActive(true);
}

// Sets only colour and text; whether the banner is visible was decided in Initialize.
void GachaCard::ShowBanner(int cardRarity)
{
    m_rarityBanner->SetColor(Tuning::uiVisual()->rarity.GetRarityColour(cardRarity));
    m_rarityText->SetText(NameOf(static_cast<CardRarities>(cardRarity)));
}

void GenericCardsItem::MarkFields(Marks<GenericCardsItem>& marks)
{
    marks[&GenericCardsItem::bottomCardText].EmptyByDefault();
}

void GenericCardsItem::Setup(CardRarities rarity, int count)
{
    // Count is no rarity of its own, so it is drawn as ANY.
    const CardRarities shown = rarity == CardRarities::Count ? CardRarities::ANY : rarity;
    const auto& visual = Tuning::uiVisual()->rarity.GetVisualData(shown);
    // The bottom text is optional and starts hidden, so SetBottomCardText has to be called after
    // Setup to be seen. The same goes for ShowHighlight.
    if (bottomCardText)
        bottomCardText->Owner()->SetActive(false);
    cardCount->Owner()->SetActive(true);
    // The size tag enlarges the number but not the x before it.
    cardCount->SetText(Format("x<size=150%>{0}", count));
    cards->SetColor(visual.colour);
    cardText->SetColor(visual.textColour);
    cardText->SetText(ToUpper(NameOf(shown)));
    ShowHighlight(false);
}

void GenericCardsItem::Setup(EquipmentRarities rarity, int count)
{
    Setup(AsCardRarity(rarity), count);
}

void GenericCardsItem::ShowHighlight(bool show)
{
    highlight->Owner()->SetActive(show);
}

void GenericCardsItem::SetBottomCardText(const std::string& text)
{
    // An empty text leaves the line as it was, which is hidden straight after Setup.
    if (!bottomCardText || text.empty())
        return;
    bottomCardText->Owner()->SetActive(true);
    bottomCardText->SetText(text);
}

void GenericCardsItem::OverrideSprite(Ref<Sprite> sprite)
{
    cards->SetSprite(sprite);
    // White removes the rarity tint that Setup gave the image, so the sprite appears in its own
    // colours. Call this after Setup, which would tint it and show the count again.
    cards->SetColor(Colors::kWhite);
    cardCount->Owner()->SetActive(false);
}
