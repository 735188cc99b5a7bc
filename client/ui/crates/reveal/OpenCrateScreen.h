#pragma once

#include "client/rules/economy/PendingReward.h"
#include "client/ui/crates/reveal/RevealCallback.h"
#include "client/ui/framework/GameMenu.h"
#include "client/ui/framework/visuals/ItemVisuals.h"
#include "engine/animation/Animator.h"
#include "engine/controls/Handlers.h"
#include "engine/tween/Tween.h"

namespace engine {
class Particles;
}

class CardDetailsWidget;
class CardExchangeProgressWidget;
class CardItemCount;
class CurrencyHeaderWidget;
class DynamicImage;
class EquipmentWidget;
class PickRewardDisplay;
class RewardItemWidget;
class SummaryRewardDisplay;
class WeeklyLeagueCardBonusWidget;

// Opens a crate and shows, one after another, the rewards that the player has already been given.
class OpenCrateScreen : public GameMenu<OpenCrateScreen>,
                        public ClickHandler,
                        public StateObserver,
                        public IOutlastAbsence {
public:
    using GrantedRewards = GameServer::GrantedRewards;
    using Source = GameServer::PendingReward::Type;
    using RewardVisual = CrateVisualTuning::RewardVisual;
    using GameState = std::shared_ptr<GameServerManager::GameStateApi>;

    // The animation chooses an entrance by these numbers. In the summary, Count stands for a card.
    // clang-format off
    enum class CardRewardType {
        Rookie, Pro, Allstar, Legendary, SeasonTicket, Regular, Premium, Token, Emote, Bat, Portrait, HomeRun,
        BallTrails, ClubMedals, PickCardReward, PickBatReward, EquipmentRookie, EquipmentPro, EquipmentAllstar,
        EquipmentLegendary, Energy, EventToken, PremiumToken, GenericToken, Count, CardExchange, Boost,
    };
    // clang-format on

    struct CardTypeEffects {
        Ref<SceneObject> Front, Idle, Back;

        BOOST_DESCRIBE_CLASS(CardTypeEffects, (), (Front, Idle, Back), (), ())
    };

    // Without rewards nothing opens and nothing is called. A reveal that is running gives way to the new one.
    static void Show(const std::optional<GrantedRewards>&, const RevealCallback& onScreenClosed, Source);
    static void Show(const std::optional<GrantedRewards>&, const RewardVisual*, const RevealCallback& onScreenClosed,
                     Source);
    static void Show(const std::optional<GrantedRewards>&, const std::string& crateSpriteName,
                     const RevealCallback& onScreenClosed = &ReturnToHubAfterComplete, Source = Source::NoType);
    // Null for rewards that came in no known crate.
    static const RewardVisual* GetRewardVisualKey(const GrantedRewards&);

    // The usual end: the currency flies into the header, and the upgrade prompt opens for a player who has changed
    // the line-up before. The second answers whether it did.
    static void ReturnToHubAfterComplete(const GameState&, const GrantedRewards&);
    static bool AttemptReturnToHubAfterComplete(const GameState&, const GrantedRewards&);
    // The end of what the hub has claimed by itself: once the currency has arrived, the hub begins anew with what else
    // waits. Not under a player who has moved on meanwhile.
    static void RestartHubAfterComplete(const GameState&, const GrantedRewards&);
    static Sequence ShowCurrencyPresentation(const std::optional<GrantedRewards>&,
                                             std::optional<Vector3> startPosition = {});

    void OnPointerClick(const PointerEvent&) override { OnClaimClick(); }
    void OnClaimClick();
    void OnBackPressed() override {}

private:
    using CurrencyType = GameServer::CurrencyType;
    using Choices = vtDictionary<std::string, GrantedRewards::ChoiceReward>;
    using Action = std::function<void()>;
    // What sets the reveal of a card apart from that of equipment.
    struct Cards;
    struct Gear;

    void OnOpen() override;
    void OnRefresh() override;
    void OnClose() override;
    void OnStepEnded() override { OnAnimationStepComplete(); }

    // The flow, and what its steps share.
    Routine PresentScreenFlow();
    void SetUpCrate();
    Routine PresentCrateContents();
    Routine PresentSummary();
    Routine EndNextFrame();
    void EndReveal();
    void StopSounds();

    Routine WaitForScreenTap();
    Routine WaitForStep(std::string_view parameter, int value);
    Routine BringIn(CardRewardType);
    Routine TakeAway();
    Routine TapAndStep();
    void OnAnimationStepComplete();
    void ResetDisplay();
    void EnableEffects(std::optional<CardRewardType>);
    void LowerCounter(int items);

    // OpenCrateScreenItems.cpp
    int CountItems() const;
    int64_t AmountToReveal(CurrencyType) const;
    bool TryFill(int items, const Action& fill);
    Routine PresentItem(CardRewardType, int items, Action fill, Action onArrived);
    Routine PresentClubMedals();
    Routine PresentSeasonTicketCurrency();
    Routine PresentCosmetics();
    Routine PresentCurrencies();
    Routine PresentCurrency(CardRewardType, CurrencyType, int64_t amount);
    Routine PresentSurplusTokens(CurrencyType token);
    Routine PresentBat(std::string batId, int count);
    Routine PresentBoosts();
    Routine PresentBatChoice();
    Routine PresentCardChoice();
    Routine PresentChoice(CardRewardType, std::string pendingId, GrantedRewards::ChoiceReward, std::string* selection);
    Routine WaitForClaim(std::string pendingId, bool isAccepted);

    // OpenCrateScreenCards.cpp
    using Surplus = GrantedRewards::MaxDupeCardReward;
    Routine PresentCard(GrantedRewards::ICard, const Surplus*);
    Routine PresentEquipmentCard(GrantedRewards::ICard, const Surplus*);
    Routine PresentCardExchange(std::string itemId, int rarity);
    Routine PresentEquipmentExchange(std::string itemId, int rarity);
    Routine PresentDuplicateRewardCurrency(int64_t amount);
    template<class Kind>
    static CardRewardType TypeOf(typename Kind::Rarities);
    template<class Kind>
    Routine PresentCopies(GrantedRewards::ICard, const Surplus*);
    template<class Kind>
    Routine CelebrateNew();
    template<class Kind>
    Routine PresentExchange(std::string chainKey, int rarity);
    template<class Kind>
    Routine CountExchangeUp(int rarity, int64_t amount, float afterSeconds);
    template<class Kind>
    Routine PresentExchanged(GrantedRewards::ICard);
    template<class Kind>
    void ShowBanner(const std::string& id);
    template<class Kind>
    void FillDuplicatesBar(const std::string& id);

    Ref<Animator> m_presentation;
    // The closed crate, the lid that flies off, and what stays at the foot of the screen.
    Ref<DynamicImage> m_packImage, m_packImageTop, m_packImageBottom;
    Ref<CardItemCount> m_itemCount;
    Ref<WeeklyLeagueCardBonusWidget> m_leagueBonus;
    // These five rest at the origin of their parents.
    Ref<RectTransform> m_userPromptTransform;
    Ref<RectTransform> m_duplicateRewardItem;
    Ref<CardExchangeProgressWidget> m_cardExchangeProgress;
    Ref<CardDetailsWidget> m_exchangedCardTemplate;
    Ref<EquipmentWidget> m_exchangedEquipmentTemplate;
    Ref<CardDetailsWidget> m_cardTemplate;
    Ref<EquipmentWidget> m_equipmentTemplate;
    Ref<Graphic> m_cardBannerBackground;
    Ref<Text> m_cardRarityText;
    Ref<SceneObject> m_upgradeReadyText;
    Ref<Text> m_duplicateCurrencyDupesText;
    Ref<RewardItemWidget> m_rewardItem;
    Ref<PickRewardDisplay> m_pickRewardDisplay;
    Ref<SceneObject> m_pickHint;
    Ref<SummaryRewardDisplay> m_resultsSummary;
    Ref<CurrencyHeaderWidget> m_currencyWidget;
    Ref<Particles> m_confetti;
    CardTypeEffects m_genericEffects, m_commonEffects, m_rareEffects, m_allstarEffects, m_legendaryEffects;

    // Choices join it once they are made, and exchange currency leaves it as it is presented.
    GrantedRewards m_rewards;
    std::string m_crateSpriteName;
    RevealCallback m_onScreenClosed;
    Source m_rewardSourceType = Source::NoType;
    RoutineHandle m_flow;
    Sequence m_countUp;
    bool m_waitForAnimStepToComplete = false;
    int m_screenTaps = 0;

    BOOST_DESCRIBE_CLASS(OpenCrateScreen, (GameMenu), (OnClaimClick), (),
                         (m_presentation, m_packImage, m_packImageTop, m_packImageBottom, m_itemCount, m_leagueBonus,
                          m_userPromptTransform, m_duplicateRewardItem, m_cardExchangeProgress, m_exchangedCardTemplate,
                          m_exchangedEquipmentTemplate, m_cardTemplate, m_equipmentTemplate, m_cardBannerBackground,
                          m_cardRarityText, m_upgradeReadyText, m_duplicateCurrencyDupesText, m_rewardItem,
                          m_pickRewardDisplay, m_pickHint, m_resultsSummary, m_currencyWidget, m_confetti,
                          m_genericEffects, m_commonEffects, m_rareEffects, m_allstarEffects, m_legendaryEffects))
};
