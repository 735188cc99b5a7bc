/*
 * Fills the large view of a card in layers: the face, then the locked, cost and line-up state,
 * then the upgrade and the stat panels. ShowFace comes first because it stores the card id and the
 * game state that the later steps read. The upgrade step also answers whether the player can pay,
 * which decides if the panels preview the next level. Further setters and animations alter a view
 * that is filled already.
 */
#include "client/ui/collection/CardDetailsWidget.h"

#include "client/common/Localization.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/CardStatItem.h"
#include "client/ui/collection/CardStatPanels.h"
#include "client/ui/collection/UpgradeResultsScreens.h"
#include "client/ui/collection/UpgradeStateWidget.h"
#include "client/ui/collection/lineup/PlayerGameStatPanel.h"
#include "client/ui/collection/lineup/PlayerSelectPopup.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/texts/FormattedIntText.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "client/ui/framework/widgets/OverrideShader.h"
#include "client/ui/framework/widgets/ProgressBar.h"
#include "client/ui/store/CurrencyConversionDynamicOfferPopupScreen.h"
#include "engine/base/Format.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(CardDetailsWidget);

using GameServer::CardFunctions;
using GameServer::CardRarities;

namespace {

// Switches the parent instead of the text, so whatever else lies under that parent goes with it. A
// widget without this text is left alone.
void ShowWithParent(Ref<Text> text, bool show, std::string_view words = {})
{
    if (!text)
        return;
    text->Owner()->Parent()->SetActive(show);
    if (show)
        text->SetText(words);
}

} // namespace

void CardDetailsWidget::MarkFields(Marks<CardDetailsWidget>& marks)
{
    using T = CardDetailsWidget;
    const auto optional = [&](auto... part) { (marks[part].EmptyByDefault(), ...); };
    optional(&T::frame, &T::playerNameText, &T::cardPositionText, &T::rarityText, &T::countText, &T::costText,
             &T::lockedText, &T::cardXpIcon, &T::newBadge, &T::beginnerPlayer, &T::activePlayer,
             &T::specialAbilityDisplay, &T::specialAbilityPanel, &T::statsPanel, &T::hitPossiblityPanel,
             &T::playerGameStatPanel);
}

CardDetailsWidget::RowFiller CardDetailsWidget::getAddUpgradeItemFunc(GameState gamestate, const std::string& cardId,
                                                                      bool canUpgrade)
{
    // Level and bat are read once and captured by value, so the filler stays usable after this
    // call but keeps the values of this moment. An upgrade or a change of bat needs a new one.
    const int level = gamestate->Cards().GetCardLevel(cardId);
    const std::string batId = gamestate->Bats().GetActiveBat();
    return [=](const NumericUpgrade& table, Ref<SceneObject> row) {
        row->GetComponent<CardStatItem>()->SetCardStat(table, level, batId, canUpgrade);
    };
}

void CardDetailsWidget::SetupWidget(std::string cardId)
{
    ShowFace(std::move(cardId));
    const CardFunctions cards = m_gamestate->Cards();
    const bool isBeginner = cards.GetCardRarity(m_cardId) == CardRarities::BEGINNER;
    // A beginner card is not locked even if the player lacks it. Of the others, a missing one
    // counts as locked even where IsCardLocked denies it.
    const bool isLocked = !isBeginner && (cards.IsCardLocked(m_cardId) || !cards.IsCardFound(m_cardId));
    m_cardsRequiredForMax = cards.GetCardMaxDuplicatesAvailable(m_cardId, false);

    StopLevelAndBar();
    SetCardLevelText(cards.GetCardLevel(m_cardId));
    SetUpgradeIconAndMessage(false);
    SetLockedState(isLocked, isBeginner);
    SetNewBadge(false);
    SetCardCount(0);
    SetPlayerCost(cards.GetCardSalaryCost(m_cardId));
    ShowPart(beginnerPlayer, isBeginner);
    ShowPart(activePlayer, cards.IsInActiveDeck(m_cardId));

    ShowPart(cardXpIcon, false);
    // The order of the tests matters. ShowUpgrade uses upgradeState unchecked and also fills the
    // progress, so it must not run for a locked or beginner card, whose progress parts
    // SetLockedState has hidden. For these the panels get false and show no next level.
    ShowPanels(!isBeginner && !isLocked && upgradeState && ShowUpgrade());
}

void CardDetailsWidget::ShowFace(std::string cardId)
{
    m_gamestate = gamestate();
    m_cardId = std::move(cardId);
    const CardFunctions cards = m_gamestate->Cards();
    const std::string position = ToUpper(EnumName(cards.GetCardFieldPosition(m_cardId)));
    playerImage->SetSpriteName(Tuning::cards()->GetCardSpriteName(m_cardId));
    ShowTerm(playerNameText, CardTuning::GetCardName(m_cardId), ToUpper(m_cardId));
    ShowTerm(cardPositionText, "CARD_POSITION_NAME_SHORT_" + position, position);

    const CardRarities rarity = cards.GetCardRarity(m_cardId);
    const UIVisualTuning::RarityVisualTuning& looks = Tuning::uiVisual()->rarity;
    if (frame)
        frame->SetColor(looks.GetRarityColour(rarity));
    if (!rarityText)
        return;
    rarityText->SetText(Localization::Get(Format("RARITY_NAME_{0}", EnumName(rarity))));
    rarityText->SetColor(looks.GetRarityTextColour(rarity));
}

bool CardDetailsWidget::ShowUpgrade()
{
    const CardFunctions cards = m_gamestate->Cards();
    const auto requirements = cards.GetCardLevelUpgradeRequirements(m_cardId);
    const auto [hasCurrency, hasDuplicates] = cards.CanAffordUpgrade(m_cardId);
    // A requirement of -1 is no count to reach, so the card is not ready then, whatever
    // CanAffordUpgrade says of the duplicates.
    const bool isReady = hasDuplicates && requirements.Duplicates != -1;

    SetCardLevelProgress(cards.GetCardDuplicateCount(m_cardId), requirements.Duplicates);
    ShowReadyForUpgrade(isReady);
    upgradeState->SetIconState(isReady);
    upgradeState->SetButtonState(isReady, hasCurrency, hasDuplicates, requirements);
    ShowPart(cardXpIcon, showXPBadge);
    if (cardXpIcon)
        cardXpIcon->Setup(requirements.XP);
    // Ready and payable differ. With enough duplicates but too little currency the icon is set to
    // ready, while the answer is false and the stat rows leave out the gain.
    return isReady && hasCurrency;
}

void CardDetailsWidget::ShowPanels(bool canUpgrade)
{
    // The banner is filled below but stays hidden until AnimateAbility slides it in, so it has its
    // content by then.
    ShowPart(specialAbilityDisplay, false);
    if (specialAbilityDisplay)
        specialAbilityDisplay->SetCardId(m_cardId, false);
    if (specialAbilityPanel)
        specialAbilityPanel->SetCardId(m_cardId, canUpgrade);
    if (playerGameStatPanel)
        playerGameStatPanel->SetCardId(m_cardId);
    if (statsPanel)
        statsPanel->Populate(Tuning::cards()->GetCardUpgrades(m_cardId),
                             getAddUpgradeItemFunc(m_gamestate, m_cardId, canUpgrade));
    if (!hitPossiblityPanel)
        return;

    const bool bats = m_gamestate->Cards().GetCardFieldPosition(m_cardId) != GameServer::CardFieldPosition::Pitcher;
    hitPossiblityPanel->Owner()->Parent()->Parent()->SetActive(bats);
    if (bats)
        HitPossibilityWidget::Populate(hitPossiblityPanel, Tuning::cards()->GetDoorChanceList(m_cardId));
}

void CardDetailsWidget::SetLockedState(bool locked, bool isBeginner)
{
    GreyOut(locked);
    ShowPart(progressBar, !locked && !isBeginner);
    ShowPart(upgradeState, !locked && !isBeginner);
    const int division = m_gamestate->Cards().GetCardDivision(m_cardId);
    ShowWithParent(lockedText, locked, Format(Localization::Get("CARD_DETAILS_DIVISION_UNLOCK"), division));
}

void CardDetailsWidget::SetCardCount(int64_t count)
{
    // A count of 0 leaves the cost as it is, and a cost of 0 leaves the count, so the last
    // positive one wins. SetupWidget passes a count of 0 and then the cost: 3 shows $3, and 0
    // leaves both hidden.
    ShowWithParent(countText, count > 0, Format("+{0}", count));
    if (count > 0)
        ShowWithParent(costText, false);
}

void CardDetailsWidget::SetPlayerCost(int cost)
{
    ShowWithParent(costText, cost > 0, Format("${0}", cost));
    if (cost > 0)
        ShowWithParent(countText, false);
}

void CardDetailsWidget::DecrementCardLevelProgress(int decrementBy)
{
    // Starts from the real count at each call, so calls do not add up. With 12 duplicates of 20, a
    // decrement of 10 shows 2, and the same call again still shows 2. The game state does not
    // change.
    const auto [duplicates, required] = m_gamestate->Cards().GetCardLevelProgress(m_cardId);
    ShowDuplicates(duplicates - decrementBy, required);
}

float CardDetailsWidget::AnimateAbility()
{
    constexpr float kSeconds = 0.5f;
    if (!specialAbilityDisplay)
        return 0;
    ShowPart(specialAbilityDisplay, true);
    const Ref<RectTransform> banner = specialAbilityDisplay->GetRectTransform();
    // The slide ends where the banner stands now: resting at x 40, it starts at 640 and returns to
    // 40. A slide still running must be finished first, or a place halfway, such as 340, would
    // become the new rest.
    Tweens::CompleteAll(banner);
    Tweens::MoveAnchored(banner, Axes::X(banner->AnchoredPosition().x + 600), kSeconds).From().With(Ease::OutBack);
    return kSeconds;
}

void CardDetailsWidget::OnUpgradeButtonClicked()
{
    const CardFunctions cards = m_gamestate->Cards();
    // Currency comes first, so a player short of both sees the offer before the message about
    // cards. The offer gets this same method as its callback, and when that runs, both checks are
    // made afresh.
    const auto [hasCurrency, hasDuplicates] = cards.CanAffordUpgrade(m_cardId);
    if (!hasCurrency)
        return CurrencyConversionDynamicOfferPopupScreen::Show(cards.GetCardLevelUpgradeRequirements(m_cardId).Price,
                                                               {this, &CardDetailsWidget::OnUpgradeButtonClicked});
    if (!hasDuplicates)
        return GenericPopupScreen::Show("", Localization::Get("CARDS_UPGRADE_NOT_ENOUGH_CARDS"), false, false);

    CardUpgradeResultsScreen::Show(m_cardId);
    if (const Ref<PlayerSelectPopup> popup = PlayerSelectPopup::Instance())
        popup->RefreshCards();
}
