#include "client/ui/crates/reveal/OpenCrateScreen.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/cheats/overlays/DebugWidgets.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/UserDataCalloutState.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/RewardClaims.h"
#include "client/session/Tuning.h"
#include "client/startup/BootFlow.h"
#include "client/ui/collection/CardDetailsWidget.h"
#include "client/ui/collection/CardUpgradePromptScreen.h"
#include "client/ui/collection/EquipmentWidget.h"
#include "client/ui/crates/reveal/CardExchangeProgressWidget.h"
#include "client/ui/crates/reveal/PickRewardDisplay.h"
#include "client/ui/crates/reveal/RewardItemWidget.h"
#include "client/ui/crates/reveal/SummaryRewardDisplay.h"
#include "client/ui/crates/reveal/TokenConvertPopupScreen.h"
#include "client/ui/framework/CurrencyHeaderWidget.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/MainPanel.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/progression/leagues/WeeklyLeagueCardBonusWidget.h"
#include "client/ui/store/videos/AdBonusCrateScreen.h"
#include "engine/assets/Resources.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"
#include "engine/localisation/Translations.h"
#include "engine/render/Particles.h"
#include "engine/render/Sprite.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(OpenCrateScreen);

using namespace GameServer;

namespace {

constexpr std::string_view CARD_TYPE_VAR = "CardType";
constexpr std::string_view ON_TAP_VAR = "TappedToContinue";
constexpr std::string_view CARDS_REMAINING_VAR = "CardsRemaining";
constexpr int kNoCardType = -1;
constexpr float kHurriedSpeed = 5;
// The back key is dead here, so a faulty animation must not hold the player for ever.
constexpr float kLongestStepSeconds = 5;

constexpr CurrencyType kFlownIntoHeader[] = {CurrencyType::Premium,    CurrencyType::Regular,
                                             CurrencyType::Energy,     CurrencyType::GenericToken,
                                             CurrencyType::EventToken, CurrencyType::PremiumToken};

bool WantsUpgradePrompt(const GameServerManager::GameStateApi& gamestate)
{
    return gamestate.User().GetCalloutState().value_or(UserDataCalloutState()).ChangedDeckCards;
}

void ShowUpgradePrompt(const GameServerManager::GameStateApi& gamestate, const GrantedRewards& rewards)
{
    const CardFunctions cards = gamestate.Cards();
    std::vector<std::string> newCards, swapCards, upgradeCards;
    for (const GrantedRewards::Card& card : rewards.cards) {
        const bool fitsUnderCap = !cards.CanCardAffordSwap(card.id);
        if (card.isNew && fitsUnderCap)
            newCards.push_back(card.id);
        else if (cards.ShouldSwapBeginner(card.id) && fitsUnderCap)
            swapCards.push_back(card.id);
        else if (cards.CanAffordUpgrade(card.id))
            upgradeCards.push_back(card.id);
    }
    CardUpgradePromptScreen::Show(newCards, swapCards, upgradeCards);
}

void LogRewards(const GrantedRewards& rewards)
{
    std::vector<std::string> cards, exchanges;
    for (const GrantedRewards::Card& card : rewards.cards)
        cards.push_back(card.ToString());
    for (const auto& [key, amount] : rewards.totalExchangeRewards)
        exchanges.push_back(key);
    Log::Warning(Format("OpenCrateScreen = rewardId: {0}, cards: {1}, totalCardCount: {2}, ", rewards.rewardId,
                        Join(cards, ", "), rewards.totalCardCount) +
                 Format("showAdBonus: {0}, exchangeRewards: {1}", rewards.canShowAdBonus, Join(exchanges, ", ")));
}

} // namespace

void OpenCrateScreen::Show(const std::optional<GrantedRewards>& rewards, const RevealCallback& onScreenClosed,
                           Source source)
{
    const RewardVisual* visual = rewards ? GetRewardVisualKey(*rewards) : nullptr;
    Show(rewards, visual ? visual : Tuning::crateVisual()->DefaultRewardVisual(), onScreenClosed, source);
}

void OpenCrateScreen::Show(const std::optional<GrantedRewards>& rewards, const RewardVisual* visual,
                           const RevealCallback& onScreenClosed, Source source)
{
    if (!visual) {
        Log::Warning("Reward visual is null");
        visual = Tuning::crateVisual()->DefaultRewardVisual();
    }
    Show(rewards, Translations::Text(visual->spriteAssetLoc), onScreenClosed, source);
}

void OpenCrateScreen::Show(const std::optional<GrantedRewards>& rewards, const std::string& crateSpriteName,
                           const RevealCallback& onScreenClosed, Source source)
{
    const Ref<OpenCrateScreen> screen = rewards ? Open() : nullptr;
    if (!screen)
        return;
    screen->StopAllRoutines();
    screen->m_rewards = *rewards;
    screen->m_crateSpriteName = DynamicImage::ProcessSpriteName(crateSpriteName);
    screen->m_onScreenClosed = onScreenClosed;
    screen->m_rewardSourceType = source;
    screen->m_flow = screen->StartRoutine(screen->PresentScreenFlow());
}

const OpenCrateScreen::RewardVisual* OpenCrateScreen::GetRewardVisualKey(const GrantedRewards& rewards)
{
    const bool goesByCrate = rewards.crateVisualKey.empty() && !rewards.rewardId.empty();
    const Ref<CrateVisualTuning> visuals = Tuning::crateVisual();
    return goesByCrate ? visuals->OfCrate(rewards.rewardId) : visuals->GetRewardVisuals(rewards.crateVisualKey);
}

void OpenCrateScreen::ReturnToHubAfterComplete(const GameState& gamestate, const GrantedRewards& rewards)
{
    AttemptReturnToHubAfterComplete(gamestate, rewards);
}

bool OpenCrateScreen::AttemptReturnToHubAfterComplete(const GameState& gamestate, const GrantedRewards& rewards)
{
    ShowCurrencyPresentation(rewards);
    if (!WantsUpgradePrompt(*gamestate))
        return false;
    if (Instance() && MenuManager::GetTopMenu() == Instance())
        Close();
    ShowUpgradePrompt(*gamestate, rewards);
    return true;
}

void OpenCrateScreen::RestartHubAfterComplete(const GameState&, const GrantedRewards& rewards)
{
    ShowCurrencyPresentation(rewards).OnComplete([] {
        if (MenuManager::GetTopMenu().As<HubScreen>())
            BootFlow::RestartMenuSystem();
    });
}

Sequence OpenCrateScreen::ShowCurrencyPresentation(const std::optional<GrantedRewards>& rewards,
                                                   std::optional<Vector3> startPosition)
{
    const Sequence all = Tweens::NewSequence();
    if (!rewards) {
        Log::Error("Currency Presentation without a reward");
        return all;
    }
    const Vector3 start =
        Instance() ? Instance()->m_packImage->GetTransform()->Position() : startPosition.value_or(MainPanel::Center());
    for (const CurrencyType currency : kFlownIntoHeader)
        if (const int64_t amount = rewards->currency.ValueOr(currency, 0); amount > 0)
            all.Append(HeaderPanelWidget::PresentCurrencyChange(currency, amount, start, false));
    // An empty sequence would not run the caller's completion action.
    return all.Wait(0.01f);
}

void OpenCrateScreen::OnOpen()
{
    GameMenu::OnOpen();
    m_screenTaps = 0;
    CalloutScreen::Hide();
}

// A full screen that covered it has stopped the flow. The rewards are the player's anyway.
void OpenCrateScreen::OnRefresh()
{
    GameMenu::OnRefresh();
    if (!m_flow.IsRunning())
        m_flow = StartRoutine(EndNextFrame());
}

void OpenCrateScreen::OnClose()
{
    GameMenu::OnClose();
    m_countUp.Kill();
    StopSounds();
}

Routine OpenCrateScreen::PresentScreenFlow()
{
    auto& sounds = audioEvents()->openCrateScreen;
    LogRewards(m_rewards);
    Owner()->GetComponentInChildren<DebugText>(Inactive::Include)->SetText(m_rewards.rewardId);
    SetUpCrate();
    sounds.packopenLoop.Play();
    sounds.packopenSnapshot.Play();
    sounds.packAppear.Play();
    co_await WaitForStep(CARD_TYPE_VAR, kNoCardType);

    Tweens::MoveAnchored(m_userPromptTransform, Axes::Y(0), 0.3f).With(Ease::OutBack, 1.17f);
    co_await WaitForScreenTap();
    sounds.selectPack.Play();
    co_await TakeAway();

    try {
        co_await PresentCrateContents();
    } catch (const Error& error) {
        Log::Error(Format("The reveal ends early: {0}", error.what()));
    }
    EndReveal();
}

void OpenCrateScreen::SetUpCrate()
{
    m_presentation->Reset();
    m_presentation->speed = 1;
    // The animator takes its first step only in the next frame.
    m_presentation->Controller()->states.front().clip->Pose(m_presentation->Owner(), 0);

    if (!m_crateSpriteName.empty()) {
        const std::string open = m_crateSpriteName + "_open";
        m_packImage->SetSpriteName(m_crateSpriteName);
        m_packImageTop->SetSpriteName(m_crateSpriteName);
        m_packImageBottom->SetSpriteName(Resources::Find<Sprite>(open) ? open : m_crateSpriteName);
    }
    m_itemCount->Owner()->SetActive(true);
    m_itemCount->SetCount(CountItems());
    m_presentation->SetInteger(CARDS_REMAINING_VAR, m_itemCount->GetCurrentCount());

    Tweens::KillAll(m_userPromptTransform);
    m_userPromptTransform->SetAnchoredPosition({0, -1000});
    m_userPromptTransform->Owner()->SetActive(true);
    m_leagueBonus->Owner()->SetActive(false);
    m_confetti->Clear();
    ResetDisplay();
}

Routine OpenCrateScreen::PresentCrateContents()
{
    m_leagueBonus->Populate("");
    co_await PresentClubMedals();
    co_await PresentSeasonTicketCurrency();
    co_await PresentCosmetics();
    co_await PresentCurrencies();
    for (const auto& [batId, count] : m_rewards.bats)
        co_await PresentBat(batId, count);
    co_await PresentBatChoice();
    co_await PresentBoosts();
    for (const GrantedRewards::ICard& item : m_rewards.equipment)
        co_await PresentEquipmentCard(item, m_rewards.duplicateEquipmentConversionReward.Find(item.id));
    for (const GrantedRewards::ICard& card : m_rewards.cards)
        co_await PresentCard(card, m_rewards.duplicateCardConversionReward.Find(card.id));
    co_await PresentCardChoice();
    RewardClaims::ConfirmSeen(m_rewards);

    Tweens::KillAll(m_userPromptTransform);
    m_userPromptTransform->Owner()->SetActive(false);
    co_await Seconds{0.3f};
    m_leagueBonus->Owner()->SetActive(false);
    m_itemCount->Owner()->SetActive(false);
    co_await PresentSummary();
    co_await Seconds{0.3f};
}

Routine OpenCrateScreen::PresentSummary()
{
    ResetDisplay();
    if (m_resultsSummary->Setup(m_rewards, m_rewardSourceType) <= 1)
        co_return;
    co_await NextFrame{};
    m_resultsSummary->Show();
    co_await Seconds{0.3f};
    co_await WaitForScreenTap();

    if (m_rewards.cards.empty())
        co_return;
    StopSounds();
    if (m_onScreenClosed || !WantsUpgradePrompt(*gamestate()))
        co_return;
    // Closing stops the flow at its next wait, so the prompt takes the place of the usual end.
    Close();
    ShowUpgradePrompt(*gamestate(), m_rewards);
    CardUpgradePromptScreen::Instance()->AttemptShowAdBonus({}, m_rewards);
}

Routine OpenCrateScreen::EndNextFrame()
{
    co_await NextFrame{};
    EndReveal();
}

void OpenCrateScreen::EndReveal()
{
    RewardClaims::ConfirmSeen(m_rewards);
    // Copies, because what follows may open the next reveal.
    const GrantedRewards rewards = m_rewards;
    const RevealCallback onScreenClosed = std::exchange(m_onScreenClosed, nullptr);
    const bool offersAdBonus = rewards.canShowAdBonus && gamestate()->Crates().IsAdBonusCrateAvailable() &&
                               !CalloutManager::ReturnToHubCheck();
    Close();
    if (offersAdBonus)
        AdBonusCrateScreen::Show(onScreenClosed, gamestate(), rewards);
    else if (!TokenConvertPopupScreen::AttemptToShowTokenConversion(gamestate(), rewards, onScreenClosed))
        onScreenClosed(gamestate(), rewards);
}

void OpenCrateScreen::StopSounds()
{
    audioEvents()->openCrateScreen.packopenLoop.Stop();
    audioEvents()->openCrateScreen.packopenSnapshot.Stop();
}

void OpenCrateScreen::OnClaimClick()
{
    if (m_waitForAnimStepToComplete)
        m_presentation->speed = kHurriedSpeed;
    else
        ++m_screenTaps;
}

Routine OpenCrateScreen::WaitForScreenTap()
{
    m_screenTaps = 0;
    co_await Until([this] { return m_screenTaps > 0; });
}

Routine OpenCrateScreen::WaitForStep(std::string_view parameter, int value)
{
    m_waitForAnimStepToComplete = true;
    m_presentation->ExpectStep();
    m_presentation->SetInteger(parameter, value);

    const Stopwatch waited(TimeBase::Game);
    co_await Until([&] { return !m_waitForAnimStepToComplete || waited.HasReached(kLongestStepSeconds); });
    if (m_waitForAnimStepToComplete)
        Log::Warning(Format("The reveal goes on without the end of the step '{0}'.", m_presentation->StateName()));
    OnAnimationStepComplete();
}

Routine OpenCrateScreen::BringIn(CardRewardType type)
{
    EnableEffects(type);
    m_presentation->SetFlag(ON_TAP_VAR, false);
    audioEvents()->openCrateScreen.rewardFlyUp.Play();
    co_await WaitForStep(CARD_TYPE_VAR, static_cast<int>(type));
    m_presentation->SetInteger(CARD_TYPE_VAR, kNoCardType);
}

Routine OpenCrateScreen::TakeAway()
{
    return WaitForStep(ON_TAP_VAR, true);
}

Routine OpenCrateScreen::TapAndStep()
{
    co_await WaitForScreenTap();
    co_await TakeAway();
}

void OpenCrateScreen::OnAnimationStepComplete()
{
    m_waitForAnimStepToComplete = false;
    m_presentation->speed = 1;
}

void OpenCrateScreen::ResetDisplay()
{
    m_countUp.Kill();
    Tweens::KillAll(m_cardExchangeProgress->GetTransform());
    const Ref<Component> parts[] = {
        m_resultsSummary,    m_cardBannerBackground,  m_duplicateRewardItem,        m_cardTemplate,
        m_equipmentTemplate, m_exchangedCardTemplate, m_exchangedEquipmentTemplate, m_cardExchangeProgress,
        m_pickRewardDisplay, m_currencyWidget};
    for (const Ref<Component>& part : parts)
        part->Owner()->SetActive(false);
    m_upgradeReadyText->SetActive(false);
    m_rewardItem->ResetDisplay();
    // An effect plays when it is switched on, also for a second item of the same kind.
    EnableEffects(std::nullopt);
}

void OpenCrateScreen::EnableEffects(std::optional<CardRewardType> type)
{
    using enum CardRewardType;
    const auto enable = [type](const CardTypeEffects& effects, std::initializer_list<CardRewardType> types) {
        for (const Ref<SceneObject>& effect : {effects.Front, effects.Idle, effects.Back})
            effect->SetActive(type && std::ranges::count(types, *type) > 0);
    };
    enable(m_genericEffects, {SeasonTicket, Regular, Premium, Token, Emote, Bat, Portrait, Energy, Boost});
    enable(m_commonEffects, {Rookie, EquipmentRookie});
    enable(m_rareEffects, {Pro, EquipmentPro});
    enable(m_allstarEffects, {Allstar, EquipmentAllstar});
    enable(m_legendaryEffects, {Legendary, EquipmentLegendary});
}

void OpenCrateScreen::LowerCounter(int items)
{
    m_itemCount->DecrementCount(items);
    m_itemCount->Owner()->SetActive(m_itemCount->GetCurrentCount() > 0);
    m_presentation->SetInteger(CARDS_REMAINING_VAR, m_itemCount->GetCurrentCount());
}
