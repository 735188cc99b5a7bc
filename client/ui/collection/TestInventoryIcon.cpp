#include "client/ui/collection/TestInventoryIcon.h"

#include "client/common/Localization.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/rules/core/commands/CollectionCommands.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/RosterBadges.h"
#include "client/ui/framework/texts/FormattedIntText.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "client/ui/framework/widgets/OverrideShader.h"
#include "client/ui/framework/widgets/ProgressBar.h"
#include "engine/base/Format.h"
#include "engine/base/Strings.h"
#include "engine/controls/Button.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Sprite.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(TestInventoryIcon);

using GameServer::CardRarities;

void TestInventoryIcon::MarkFields(Marks<TestInventoryIcon>& marks)
{
    using T = TestInventoryIcon;
    const auto optional = [&](auto... part) { (marks[part].EmptyByDefault(), ...); };
    optional(&T::playerNameText, &T::cardPositionText, &T::frame, &T::sparkles, &T::LevelTextImage, &T::CostText,
             &T::CostContainer, &T::RosterPlayer, &T::rosterBadges, &T::newBadge, &T::upgradeState, &T::swapState,
             &T::lockedState, &T::foundState, &T::comingSoonState, &T::PlayerLockPanel, &T::PlayerLockIcon,
             &T::beginnerPlayer, &T::beginnerPlayerText, &T::calloutLocation, &T::highlightTransform);
}

void TestInventoryIcon::SetCardId(GameState gamestate, std::string cardId)
{
    m_gamestate = std::move(gamestate);
    m_cardId = std::move(cardId);
    const GameServer::CardFunctions& cards = m_gamestate->Cards();
    vtDictionary<std::string, int64_t> info;
    m_cardsRequiredForMax = cards.GetCardInformation(m_cardId, info, false);
    const bool isFound = info.At("is_card_found") == 1;
    const auto means = cards.CanAffordUpgrade(m_cardId);
    const auto [duplicates, required] =
        cards.GetCardLevelProgress(m_cardId, static_cast<int>(info.At("duplicate_count")));

    ClearTweens();
    SetNewBadge(false);
    m_isRosterPlayer = false;
    ShowPart(RosterPlayer, false);
    ShowBadges(info.At("is_card_new") == 1, means, info.At("should_swap_beginner") == 1);

    ShowIdentity();
    ShowRarity(isFound);
    SetCardLevelText(static_cast<int>(info.At("level")));
    SetSwapState(false);
    SetUpgradeState(means.duplicateCards, means.currency);
    SetCardLevelProgress(duplicates, required);

    SetLockedState(!isFound, cards.IsCardLocked(m_cardId, isFound));
    SetFoundState(isFound);
    SetComingSoonState(!cards.IsCardEnabled(m_cardId));
}

void TestInventoryIcon::SetOpponentsCard(GameState gamestate, std::string cardId, int level)
{
    m_gamestate = std::move(gamestate);
    m_cardId = std::move(cardId);
    ShowIdentity();
    ShowRarity(true);
    SetCardLevelText(level);
}

void TestInventoryIcon::Refresh()
{
    const bool wasRosterPlayer = m_isRosterPlayer;
    SetCardId(m_gamestate, m_cardId);
    SetRosterPlayer(wasRosterPlayer, false);
}

void TestInventoryIcon::SetRosterPlayer(bool showActiveBadge, bool incrementViewed)
{
    m_isRosterPlayer = showActiveBadge;
    ShowPart(RosterPlayer, showActiveBadge);
    if (!rosterBadges)
        return;
    const GameServer::CardFunctions& cards = m_gamestate->Cards();
    ShowBadges(cards.IsCardNew(m_cardId), cards.CanAffordUpgrade(m_cardId),
               !showActiveBadge && cards.ShouldSwapBeginner(m_cardId));
    if (incrementViewed)
        m_gamestate->ExecuteCommand(GameServer::CommandApi::IncrementCardViewedCount{.cardId = m_cardId});
}

void TestInventoryIcon::ShowBadges(bool isNew, bool canUpgrade, bool shouldSwap)
{
    using enum RosterBadgeState;
    if (rosterBadges)
        rosterBadges->SetBadgeState((isNew ? New : None) | (canUpgrade ? Upgrade : None) | (shouldSwap ? Swap : None));
}

void TestInventoryIcon::ShowIdentity()
{
    const GameServer::CardFunctions& cards = m_gamestate->Cards();
    const std::string position = ToUpper(EnumName(cards.GetCardFieldPosition(m_cardId)));
    playerImage->SetSprite(Tuning::cards()->GetCardSpriteSmall(m_cardId));
    ShowTerm(playerNameText, CardTuning::GetCardName(m_cardId), ToUpper(m_cardId));
    ShowTerm(cardPositionText, "CARD_POSITION_NAME_SHORT_" + position, position);
    SetCardCost(cards.GetCardSalaryCost(m_cardId));
}

void TestInventoryIcon::ShowRarity(bool isFound)
{
    const CardRarities rarity = m_gamestate->Cards().GetCardRarity(m_cardId);
    const Ref<UIVisualTuning> look = Tuning::uiVisual();
    if (frame)
        frame->SetColor(isFound ? look->rarity.GetRarityColour(rarity) : look->screen.sprites.buttons.disabledSprite);
    ShowPart(sparkles, isFound && rarity >= CardRarities::ALLSTAR);

    m_isBeginner = rarity == CardRarities::BEGINNER;
    ShowPart(beginnerPlayer, m_isBeginner);
    if (m_isBeginner && beginnerPlayerText) {
        beginnerPlayerText->SetColor(Colors::kWhite);
        beginnerPlayerText->SetText(Localization::Get("RARITY_NAME_BEGINNER"));
    } else if (!isFound) {
        // Or the label would still say what it said of the tile's last card.
        ShowUnlockWorld(Colors::kWhite);
    }
}

void TestInventoryIcon::Advertise()
{
    SetLockedState(false, false);
    SetFoundState(true);
    ShowRarity(true);
    ShowPart(progressBar, false);
    ShowPart(LevelTextImage, false);
    ShowPart(beginnerPlayer, true);
    beginnerPlayerText->SetColor(Colors::kWhite);
    beginnerPlayerText->SetText(
        Tuning::uiVisual()->rarity.GetRarityTitle(m_gamestate->Cards().GetCardRarity(m_cardId)));
}

void TestInventoryIcon::SetCardCost(int cost)
{
    if (!CostText)
        return;
    CostText->SetText(Format("${0}", cost));
    CostText->Owner()->Parent()->SetActive(cost != 0);
}

void TestInventoryIcon::ShowUnlockWorld(Color textColor)
{
    ShowPart(beginnerPlayer, true);
    if (!beginnerPlayerText)
        return;
    const int division = m_gamestate->Cards().GetCardDivision(m_cardId);
    beginnerPlayerText->SetText(Format(Localization::Get("WORLD_INDEX_LABEL"), division));
    beginnerPlayerText->SetColor(textColor);
}

void TestInventoryIcon::SetProgressBarAndBeginnerPlayer(bool show)
{
    ShowPart(progressBar, show && !m_isBeginner);
    ShowPart(beginnerPlayer, show);
}

void TestInventoryIcon::SetCardLevelProgress(int duplicates, int required)
{
    ShowDuplicates(duplicates, required);
    ShowReadyForUpgrade(required != -1 && duplicates >= required);
}

void TestInventoryIcon::DecrementCardLevelProgress(int decrementBy)
{
    const auto [duplicates, required] = m_gamestate->Cards().GetCardLevelProgress(m_cardId);
    ShowDuplicates(duplicates - decrementBy, required);
}

float TestInventoryIcon::AnimateCardLevelProgress(int duplicates, int required, float timeToAnimateFull,
                                                  Callback<> onFull)
{
    return AnimateDuplicates(duplicates, required, timeToAnimateFull, onFull, {});
}

void TestInventoryIcon::SetSwapState(bool active)
{
    const bool isOffered = active && m_gamestate && m_gamestate->Cards().IsCardFound(m_cardId);
    ShowPart(swapState, isOffered);
    StopSwapShake();
    if (swapState && isOffered)
        Tweens::ShakeRotation(swapState, Vector3{0, 0, 20}, 1).Forever();
    SetInteractable(isOffered || !active);
    ShowPart(progressBar, !active && !m_isBeginner);
    if (active)
        SetUpgradeState(false, false);
}

void TestInventoryIcon::SetUpgradeState(bool hasCards, bool canAfford)
{
    if (!upgradeState)
        return;
    ShowPart(upgradeState, hasCards);
    ShowReadyForUpgrade(hasCards);
    StopArrow();
    if (hasCards && canAfford)
        Tweens::JumpLocal(upgradeState, {}, 10, 2, 1).Forever();
}

void TestInventoryIcon::SetLockedState(bool locked, bool stadiumLocked)
{
    ShowPart(lockedState, locked);
    GreyOut(locked);
    ShowPart(PlayerLockPanel, locked);
    ShowPart(PlayerLockIcon, stadiumLocked);
    ShowPart(LevelTextImage, !locked);
}

void TestInventoryIcon::SetComingSoonState(bool comingSoon)
{
    ShowPart(comingSoonState, comingSoon);
    ShowPart(CostContainer, !comingSoon);
    ShowPart(playerImage, !comingSoon);
}

void TestInventoryIcon::SetInteractable(bool interactable)
{
    if (const Ref<Button> button = Selectable())
        button->SetInteractable(interactable);
}

void TestInventoryIcon::ClearTweens()
{
    StopArrow();
    StopSwapShake();
    StopLevelAndBar();
    Tweens::CompleteAll(newBadge);
}

void TestInventoryIcon::StopArrow()
{
    if (!upgradeState)
        return;
    Tweens::KillAll(upgradeState);
    upgradeState->SetLocalPosition({});
}

void TestInventoryIcon::StopSwapShake()
{
    if (!swapState)
        return;
    Tweens::KillAll(swapState);
    swapState->SetLocalRotation({});
}

Ref<Button> TestInventoryIcon::Selectable() const
{
    return GetComponent<Button>();
}

bool TestInventoryIcon::SwapIconActive() const
{
    return rosterBadges && rosterBadges->IsBadgeActive(RosterBadgeState::Swap);
}
