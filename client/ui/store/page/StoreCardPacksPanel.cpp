#include "client/ui/store/page/StoreCardPacksPanel.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/common/events/AppEvents.h"
#include "client/match/engine/PreMatchData.h"
#include "client/rules/competition/GameModeFunctions.h"
#include "client/rules/core/Registry.h"
#include "client/rules/core/commands/CalloutStateCommands.h"
#include "client/rules/core/commands/EventRewardsCommands.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/EventRewardsFunction.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/NetworkConnectionManager.h"
#include "client/session/RewardClaims.h"
#include "client/session/Tuning.h"
#include "client/ui/crates/packs/CardPackContents.h"
#include "client/ui/crates/packs/CardPackDetailsPopupScreen.h"
#include "client/ui/crates/packs/GachaCard.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/crates/slots/FreeCrateUI.h"
#include "client/ui/framework/BottomPanelWidget.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/currency/CurrencyText.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/framework/widgets/PipWidget.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/hub/worlds/ModeSelectScreen.h"
#include "client/ui/modes/GameModeScreen.h"
#include "client/ui/modes/GameModeTuning.h"
#include "client/ui/store/Purchases.h"
#include "client/ui/store/page/EventPackProgress.h"
#include "client/ui/store/page/StoreItems.h"
#include "engine/base/Lists.h"
#include "engine/controls/PageSnap.h"
#include "engine/core/RegisterClass.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(StoreCardPackPurchaseItem);
REGISTER_CLASS(StoreCardPacksPanel);

using namespace GameServer;

namespace {

constexpr int PREVIEW_ITEM_COUNT = 3;
constexpr float kGlowSeconds = 0.2f;
constexpr std::string_view kFreePackPrefix = "store_crate_free";
constexpr CurrencyType kHeaderTokens[] = {CurrencyType::EventToken, CurrencyType::PremiumToken,
                                          CurrencyType::GenericToken};

GachaPool::Items CardsAndEquipment(GachaPool::Items items)
{
    std::erase_if(items, [](const GachaItem& item) { return !item.HasRarity(); });
    return items;
}

GachaPool::Items PreviewOf(const GachaPool& pool)
{
    GachaPool::Items picks = GachaPool::Shuffled(CardsAndEquipment(pool.FeaturedItems));
    if (picks.empty())
        picks = GachaPool::Shuffled(pool.FeaturedItems);
    if (picks.empty())
        picks = GachaPool::InDisplayOrder(CardsAndEquipment(pool.AllItems));

    GachaPool::Items others = pool.AllItems;
    SortBy(others, Descending{&GachaItem::Rarity});
    std::erase_if(others, [&](const GachaItem& item) { return IndexOf(picks, item) >= 0; });
    picks.insert(picks.end(), others.begin(), others.end());
    picks.resize(std::min<size_t>(picks.size(), PREVIEW_ITEM_COUNT));
    return picks;
}

// Gems and event tokens that are missing can be got, so their price stays a button.
void ShowCost(Ref<CurrencyText> text, Ref<Button> button, const CurrencyDict& cost)
{
    const bool isBuyable = gamestate()->Currency().CanAfford(cost) || cost.HasCurrency(CurrencyType::Premium) ||
                           cost.HasCurrency(CurrencyType::EventToken);
    text->SetPrice(cost, isBuyable);
    button->SetInteractable(isBuyable);
}

CurrencyType HeaderCurrency(const CurrencyDict& cost, const std::vector<std::string>& conversions)
{
    for (const CurrencyType token : kHeaderTokens)
        if (cost.HasCurrency(token) || IndexOf(conversions, EnumName(token)) >= 0)
            return token;
    return CurrencyType::Energy;
}

void ShowNotEnoughTokens(const CurrencyDict& cost)
{
    const std::string message = Format(Localization::Get("SHOP_CONFIRM_PLAY_MORE"), Purchases::ShortfallText(cost));
    GenericPopupScreen::OkCancelDialog("NOT_ENOUGH_TOKENS_TITLE_TEXT", message, [] { ModeSelectScreen::Show(); }, {});
    GenericPopupScreen::SetOnConfirmButtonText("PLAY_EVENTS_BUTTON");
    GenericPopupScreen::SetOnCancelButtonText("SHOP_DIALOG_BUTTON_CANCEL");
}

} // namespace

void StoreCardPackPurchaseItem::SetIcon(const std::string& spriteName)
{
    m_crateIcon->SetSpriteName(spriteName);
}

void StoreCardPackPurchaseItem::ShowGlow(bool show, bool animate)
{
    m_glowFade.Kill();
    m_glowFade = Tweens::Fade(m_glow, show ? 1 : 0, kGlowSeconds);
    if (!animate)
        m_glowFade.Complete();
}

// The event pack is sold by other rules than the rest, and its product key is its crate's.
struct StoreCardPacksPanel::Pack {
    std::string productKey;
    bool isEventPack = false;

    bool IsFree() const { return productKey.starts_with(kFreePackPrefix); }
    std::string CrateKey() const
    {
        return isEventPack ? productKey : gamestate()->Store().GetCrateItemCrateKey(productKey);
    }

    const CrateVisualTuning::RewardVisual& Visual() const
    {
        const auto* visual = Tuning::crateVisual()->OfCrate(CrateKey());
        return visual ? *visual : *Tuning::crateVisual()->DefaultRewardVisual();
    }

    Pull SinglePull() const
    {
        return {1, isEventPack ? gamestate()->EventRewards().GetEventCardPackCost()
                               : gamestate()->Store().GetCrateItemCost(productKey)};
    }

    std::optional<Pull> MultiPull() const
    {
        const JSONNode info = isEventPack ? gamestate()->EventRewards().GetMultiPullInfo()
                                          : gamestate()->Store().GetMultiPullInfo(productKey);
        if (IsFree() || !info.HasKey("Count"))
            return std::nullopt;
        return Pull{static_cast<int>(info["Count"].GetLong()), CurrencyDict::Create(info["Cost"])};
    }
};

void StoreCardPacksPanel::OnWake()
{
    m_carousel->onPageChanged.Add(this, &StoreCardPacksPanel::OnCardPackChange);
    EventManager::AddListener(this, &StoreCardPacksPanel::OnEventTimer);
    EventManager::AddListener(this, &StoreCardPacksPanel::OnEventPackRenewed);
    EventManager::AddListener(this, &StoreCardPacksPanel::OnEventTierReached);
}

void StoreCardPacksPanel::OnEnable()
{
    ListPacks();
    ShowGameModeButton();
    StartRoutine(DoCalloutsCheck());
}

void StoreCardPacksPanel::ListPacks()
{
    const EventRewardsFunction events = gamestate()->EventRewards();
    if (events.GetEventCardPack().empty() && events.IsUnlocked())
        gamestate()->ExecuteCommand(CommandApi::EventRewardsCommands::AttemptUpdateEventRewards{});
    m_eventPackKey = events.GetEventCardPack();

    m_cardPackProductKeys = gamestate()->Store().GetAvailableCardPackIds();
    m_itemPanel->Populate(m_cardPackProductKeys, [this](const std::string& productKey, Ref<SceneObject> object) {
        const Ref<StoreCardPackPurchaseItem> page = object->GetComponent<StoreCardPackPurchaseItem>();
        page->ShowFx(false);
        page->ShowGlow(false, false);
        page->SetIcon(Localization::Get(PackOf(productKey).Visual().spriteAssetLoc));
        page->SetOnClickCallback({this, [this, productKey] { PurchaseButtonClicked(productKey); }});
    });
    if (m_cardPackProductKeys.empty())
        return;
    m_currentPackIndex = std::min<int>(m_currentPackIndex, std::ssize(m_cardPackProductKeys) - 1);
    m_carousel->ChangePage(m_currentPackIndex, PageMove::Snap);
    UpdateCard();
}

void StoreCardPacksPanel::ShowGameModeButton()
{
    const GameModeFunctions modes = gamestate()->GameModes();
    const std::string activeKey = modes.GetActiveGameMode().Key;
    m_gameModeButton->SetActive(!activeKey.empty() && modes.IsModeUnlocked());
    if (activeKey.empty())
        return;
    if (const auto& record = GameManager::Instance()->preMatchData)
        record->gameModeData = Tuning::gameModes()->GetEventData(activeKey);
    m_eventIcon->SetSpriteName(Tuning::gameModes()->GetGameModeIconName(activeKey));
}

Routine StoreCardPacksPanel::DoCalloutsCheck()
{
    co_await NextFrame{};
    if (CalloutManager::FreeCrateCheck(true)) {
        ScrollToSection(StoreScreen::StoreSection::FreePack);
        const Ref<CalloutScreen> callouts = CalloutScreen::Instance();
        callouts->OnCalloutTapped = {};
        CalloutScreen::ShowHighlight(m_freeCrateUI->GetRectTransform(), 0);
        callouts->OnHighlightDismissed = [callouts] { callouts->OnCalloutDismissed = {}; };
        callouts->OnCalloutDismissed = [callouts] { callouts->OnHighlightDismissed = {}; };
    } else if (CalloutManager::ReturnToHubCheck()) {
        CalloutScreen::ShowHighlight(BottomPanelWidget::Instance()->GetHomeButtonRectTransform(), 0);
        gamestate()->ExecuteCommand(CommandApi::CalloutState::ShowedReturnToHub{});
    } else {
        CalloutScreen::Hide();
    }
}

StoreCardPacksPanel::Pack StoreCardPacksPanel::PackOf(const std::string& productKey) const
{
    return {productKey, productKey == m_eventPackKey};
}

StoreCardPacksPanel::Pack StoreCardPacksPanel::SelectedPack() const
{
    return PackOf(At(m_cardPackProductKeys, m_carousel->Page()));
}

Ref<StoreCardPackPurchaseItem> StoreCardPacksPanel::Page(int index) const
{
    return m_itemPanel->GetSpawnedItemAtIndex(index)->GetComponent<StoreCardPackPurchaseItem>();
}

int StoreCardPacksPanel::FreePackIndex() const
{
    for (int index = 0; index < std::ssize(m_cardPackProductKeys); ++index)
        if (PackOf(m_cardPackProductKeys[index]).IsFree())
            return index;
    return -1;
}

void StoreCardPacksPanel::ScrollToSection(StoreScreen::StoreSection section)
{
    using enum StoreScreen::StoreSection;
    const auto turnTo = [this](const std::string& pack) {
        m_carousel->ChangePage(std::max(IndexOf(m_cardPackProductKeys, pack), 0), PageMove::Snap);
    };
    if (section == EventPack)
        turnTo(m_eventPackKey);
    else if (section == EquipmentOffers)
        turnTo(gamestate()->Store().GetEquipmentOffer());
    else if (section == FreePack)
        m_carousel->ChangePage(FreePackIndex(), PageMove::Snap);
}

void StoreCardPacksPanel::OnCardPackChange(int index)
{
    if (index >= std::ssize(m_cardPackProductKeys))
        return;
    m_currentPackIndex = index;
    UpdateCard();
}

void StoreCardPacksPanel::UpdateCard()
{
    const int selected = m_carousel->Page();
    const int count = std::ssize(m_cardPackProductKeys);
    for (int index = 0; index < count; ++index)
        Page(index)->ShowGlow(index == selected, true);
    m_leftArrow->Owner()->SetActive(selected > 0);
    m_rightArrow->Owner()->SetActive(selected < count - 1);
    UpdateFreeCratePip();

    const Pack pack = SelectedPack();
    const GachaPool pool(Registry::gacha_manager.Call("dump_pool", pack.CrateKey()).GetJSONNode());
    UpdateHeader(pack, pool);
    UpdatePreviewItems(pack, pool);
    UpdatePrice(pack);
    ShowCurrencyInHeader();
    m_eventResetTimer->SetActive(pack.isEventPack);
    if (pack.isEventPack)
        EventManager::Raise(EventRewardsUtil::ReturnEventTimer());
}

// The arrows point to the free pack while crates wait there.
void StoreCardPacksPanel::UpdateFreeCratePip()
{
    const int freePack = FreePackIndex();
    const int waiting = freePack < 0 ? 0 : FreeCrateIndicator::GetPipCount();
    m_leftArrowPip->Setup(freePack < m_carousel->Page() ? waiting : 0);
    m_rightArrowPip->Setup(freePack > m_carousel->Page() ? waiting : 0);
}

void StoreCardPacksPanel::UpdateHeader(const Pack& pack, const GachaPool& pool)
{
    m_cardPackTitle->SetText(Localization::Get(pack.isEventPack ? "EVENT_CARD_PACK" : pack.Visual().NameLoc));

    const std::string crateKey = pack.CrateKey();
    const bool hasPlayers = std::ranges::count(pool.AllItems, GachaItemType::Cards, &GachaItem::Type) > 0;
    const bool isExclusive = hasPlayers && pool.AllItems.size() == 1;
    std::string description = hasPlayers ? CardPackContents::StadiumText(crateKey, isExclusive) : "";
    if (const std::string& extra = gamestate()->Crates().GetCrateOverrideLoc(crateKey);
        !description.empty() && !extra.empty())
        description += "\n" + Localization::Get(extra);
    m_cardPackDescription->SetText(description);
    m_cardPackDescription->Owner()->SetActive(!description.empty());
}

void StoreCardPacksPanel::UpdatePreviewItems(const Pack& pack, const GachaPool& pool)
{
    m_previewItems->Populate(PreviewOf(pool), [&](const GachaItem& item, Ref<SceneObject> card) {
        card->GetComponent<GachaCard>()->Initialize(item, item.HasRarity() && !pack.isEventPack, true);
    });
}

void StoreCardPacksPanel::UpdatePrice(const Pack& pack)
{
    const Pull single = pack.SinglePull();
    const std::optional<Pull> multi = pack.MultiPull();
    m_purchaseInfoButton->Owner()->SetActive(pack.isEventPack);
    m_freeCrateUI->Owner()->SetActive(pack.IsFree());
    m_purchaseButton->Owner()->SetActive(!pack.IsFree() && !multi);
    m_multiPullContainer->SetActive(multi.has_value());

    if (multi) {
        const std::string openFormat = Localization::Get("OPEN_CARD_PACK_AMOUNT");
        ShowCost(m_singleCurrencyText, m_singlePullButton, single.cost);
        m_singlePullText->SetText(Format(openFormat, single.count));
        ShowCost(m_multiCurrencyText, m_multiPullButton, multi->cost);
        m_multiPullText->SetText(Format(openFormat, multi->count));
    } else {
        ShowCost(m_currencyText, m_purchaseButton, single.cost);
    }
}

void StoreCardPacksPanel::ShowCurrencyInHeader() const
{
    if (m_cardPackProductKeys.empty())
        return;
    const Pack pack = SelectedPack();
    const CurrencyType inHeader =
        pack.IsFree() ? CurrencyType::Energy
                      : HeaderCurrency(pack.MultiPull().value_or(pack.SinglePull()).cost,
                                       gamestate()->Store().GetCrateConversionCurrencies(pack.productKey));
    EventManager::Raise(GameEvents::SetDynamicHeaderCurrencyEvent(inHeader));
}

void StoreCardPacksPanel::PurchaseButtonClicked(const std::string& productKey)
{
    if (productKey == SelectedPack().productKey)
        OnPurchaseButtonClicked();
    else
        m_carousel->ChangePage(IndexOf(m_cardPackProductKeys, productKey));
}

void StoreCardPacksPanel::OnPurchaseButtonClicked()
{
    Tuning::menuAudio()->openCrateScreen.selectPack.Play();
    const Pack pack = SelectedPack();
    if (pack.IsFree())
        m_freeCrateUI->OnPressed();
    else
        AskToBuy(pack, pack.SinglePull());
}

void StoreCardPacksPanel::OnMultiPurchaseButtonClicked()
{
    Tuning::menuAudio()->openCrateScreen.selectPack.Play();
    const Pack pack = SelectedPack();
    AskToBuy(pack, pack.MultiPull().value());
}

void StoreCardPacksPanel::AskToBuy(const Pack& pack, const Pull& pull)
{
    if (gamestate()->Currency().CanAfford(pull.cost))
        StoreItems::ShowConfirmation(pull.cost, [pack, pull] { OnCardPackPurchase(pack, pull); });
    else if (pack.isEventPack)
        ShowNotEnoughTokens(pull.cost);
    else
        Purchases::ShowNotEnough(pull.cost);
}

void StoreCardPacksPanel::OnCardPackPurchase(const Pack& pack, const Pull& pull)
{
    // A renewal behind the question would sell another pack than the one that the player said yes to.
    if (pack.isEventPack && gamestate()->EventRewards().GetEventCardPack() != pack.productKey)
        return StoreItems::ShowOfferUnavailable();

    const auto reveal = [pack, pull](const std::optional<GrantedRewards>& rewards) {
        if (!rewards)
            return Purchases::ShowRefusal();
        const RevealCallback showProgress = [](const auto&, const GrantedRewards&) {
            EventPackProgressPopupScreen::ShowAfterPurchase();
        };
        Tuning::menuAudio()->salesagentVO.purchasesuccessCards.Play();
        OpenCrateScreen::Show(rewards, &pack.Visual(), pack.isEventPack ? showProgress : RevealCallback(),
                              PendingReward::Type::NoType);
        if (pack.isEventPack)
            EventManager::Raise(EventRewardsUtil::EventRewardPackPurchasedEvent());
        Analytics::cratePurchase(pack.productKey, pack.isEventPack ? std::optional(pull.cost) : std::nullopt);
        Analytics::OpenCrate("store", rewards->rewardId, rewards->rewardId, rewards);
    };
    if (pack.isEventPack)
        gamestate()->ExecuteCommand(CommandApi::EventRewardsCommands::OpenEventRewardCrate{.pullCount = pull.count});
    else
        gamestate()->ExecuteCommand(
            CommandApi::Store::PurchaseStoreCrate{.storeItemId = pack.productKey, .pullCount = pull.count});
    RewardClaims::AwaitRewards(pack.isEventPack ? "OpenEventRewardCrate" : "PurchaseStoreCrate", reveal);
}

void StoreCardPacksPanel::OnCardPackInfoClicked()
{
    CardPackDetailsPopupScreen::Show(SelectedPack().CrateKey());
}

void StoreCardPacksPanel::OnPurchaseEventPackInfoClicked()
{
    EventPackProgressPopupScreen::Show(false);
}

void StoreCardPacksPanel::OnPennantRaceButtonPressed()
{
    if (!NetworkConnectionManager::Instance()->IsOnline(false))
        return;
    const GameModeFunctions modes = gamestate()->GameModes();
    if (!modes.IsModeUnlocked() || modes.GetActiveGameMode().GetState() != ActiveGameMode::State::Active)
        return HubScreen::Show();
    Tuning::menuAudio()->buttonEntermatchGeneric.Play();
    GameModeScreen::Show(GameModeScreen::GameModeScreenTab::None);
}

void StoreCardPacksPanel::OnEventTimer(const EventRewardsUtil::UpdateTimerEvent& timer)
{
    if (m_eventResetTimer->IsActiveInHierarchy())
        timer.ShowOn(*m_eventResetTimerText);
}

// The pack may have changed, and it may have gone from the list.
void StoreCardPacksPanel::OnEventPackRenewed(const EventRewardsUtil::UpdateEventPack&)
{
    if (IsActiveAndEnabled() && gamestate()->EventRewards().GetEventCardPack() != m_eventPackKey)
        ListPacks();
}

void StoreCardPacksPanel::OnEventTierReached(const ShowEventCardFX&)
{
    if (m_eventResetTimer->IsActiveInHierarchy())
        Page(m_carousel->Page())->ShowFx(true);
}
