#include "client/ui/store/StoreScreen.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/BehaviourExtensions.h"
#include "client/common/events/AppEvents.h"
#include "client/rules/economy/AdFunctions.h"
#include "client/rules/economy/DailyRewardsFunctions.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/NetworkConnectionManager.h"
#include "client/ui/framework/MainPanel.h"
#include "client/ui/framework/layout/RectMatchers.h"
#include "client/ui/framework/widgets/TabSystem.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "client/ui/progression/logins/DailyLoginRewardsScreen.h"
#include "client/ui/store/DailyRewardsOfferScreen.h"
#include "client/ui/store/page/StoreCardPacksPanel.h"
#include "client/ui/store/page/StoreCurrencyPanel.h"
#include "client/ui/store/page/StoreItemsPanel.h"
#include "client/ui/store/page/StoreOfferCurrencyPanel.h"
#include "client/ui/store/page/StoreOffersPanel.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Preferences.h"

REGISTER_CLASS(StoreScreen);

namespace {

constexpr auto kFirstTimeInStore = "FirstTimeInStore";

template<class Panel>
void OpenTab(Ref<Tab> tab, Ref<Panel> panel, StoreScreen::StoreSection section)
{
    tab->ClickedTab();
    panel->ScrollToSection(section);
}

} // namespace

void StoreScreen::Show(bool playVendorVoice, StoreSection scrollSection, bool openDailyOffers)
{
    if (playVendorVoice && Instance())
        Instance()->Greet();
    Analytics::StorePageOpened();
    if (const Ref<StoreScreen> store = Open())
        BehaviourExtensions::TryStartCoroutine(store, store->YieldScrollToSection(scrollSection, openDailyOffers));
}

void StoreScreen::AttemptShow(bool playVendorVoice, StoreSection scrollSection)
{
    if (NetworkConnectionManager::Instance()->IsOnline(false))
        Show(playVendorVoice, scrollSection, false);
}

void StoreScreen::OpenToSpecialOffer(bool playVendorVoice, const std::string& offerId, int offerIndex)
{
    Show(playVendorVoice, StoreSection::SpecialOffers, false);
    if (const Ref<StoreScreen> store = Instance())
        store->OffersPanelOfLayout()->ScrollToOffer(offerId, offerIndex);
}

void StoreScreen::OpenToDailyRewards(bool playVendorVoice)
{
    Show(playVendorVoice, StoreSection::DailyRewardOffers, true);
}

void StoreScreen::Greet()
{
    if (!std::exchange(m_canPlayEnterStoreVendorVoice, false))
        return;
    auto& agent = audioEvents()->salesagentVO;
    if (Preferences::GetInt(kFirstTimeInStore) != 0) {
        agent.storeIntro.Play();
        return;
    }
    Preferences::SetInt(kFirstTimeInStore, 1);
    agent.storeIntroFTUE.Play();
}

Routine StoreScreen::YieldScrollToSection(StoreSection section, bool openDailyOffers)
{
    if (section != StoreSection::None) {
        ScrollToSection(section);
    } else if (isABTest && CalloutManager::FreeCrateCheck(true)) {
        m_cardPacksTab->ClickedTab();
    } else if (CalloutManager::DailyRewardsOfferCheck()) {
        ScrollToSection(StoreSection::DailyRewardOffers);
        openDailyOffers = true;
    } else {
        const bool hasGemsWaiting = gamestate()->DailyRewards().HasRewardAvailable();
        ScrollToSection(hasGemsWaiting ? StoreSection::DailyRewardOffers : StoreSection::None);
    }
    if (!openDailyOffers)
        co_return;
    co_await NextFrame{};
    DailyRewardsOfferScreen::Show(DailyRewardManagerType::Trainer);
}

void StoreScreen::ScrollToSection(StoreSection section, const Callback<>& scrollCompleteCB)
{
    LandOn(section);
    scrollCompleteCB();
}

void StoreScreen::LandOn(StoreSection section)
{
    using enum StoreSection;
    switch (section) {
    case None:
        return (isABTest ? m_offerCurrencyTab : m_cardPacksTab)->ClickedTab();
    case CardOffers:
    case BatOffers:
        return OpenTab(m_itemsTab, m_itemsPanel, section);
    case FreePack:
    case EventPack:
    case CardPackOffers:
    case EquipmentOffers:
        return OpenTab(m_cardPacksTab, m_cardPacksPanel, section);
    case SpecialOffers:
    case DailyRewardOffers:
        return isABTest ? OpenTab(m_offerCurrencyTab, m_offerCurrencyPanel, section)
                        : OpenTab(m_offersTab, m_offersPanel, section);
    case FreeStuff:
    case PremiumOffers:
    case RegularOffers:
    case PremiumTokenOffers:
        return isABTest ? OpenTab(m_offerCurrencyTab, m_offerCurrencyPanel, section)
                        : OpenTab(m_currencyTab, m_currencyPanel, section);
    case CosmeticDeals:
        return;
    }
}

Ref<StoreOffersPanel> StoreScreen::OffersPanelOfLayout() const
{
    return isABTest ? m_offerCurrencyPanel->offers : m_offersPanel;
}

bool StoreScreen::IsOnItemsTab() const
{
    return m_itemsPanel->IsActiveAndEnabled();
}

void StoreScreen::ResetCurrentPackIndex()
{
    if (const Ref<StoreScreen> store = Instance())
        store->m_cardPacksPanel->ResetCurrentPackIndex();
}

void StoreScreen::RefreshItemsPanel()
{
    if (const Ref<StoreScreen> store = Instance(); store && store->IsOnItemsTab())
        store->m_itemsPanel->RefreshPanel();
}

void StoreScreen::RefreshOffersPanel()
{
    if (const Ref<StoreScreen> store = Instance(); store && store->OffersPanelOfLayout()->IsActiveAndEnabled())
        store->OffersPanelOfLayout()->Reload();
}

void StoreScreen::ShowItemPurchasePopup(const std::string& id, GachaItemType type)
{
    if (const Ref<StoreScreen> store = Instance(); store && store->IsOnItemsTab())
        store->m_itemsPanel->ShowItemPurchasePopup(id, type);
}

std::vector<std::string> StoreScreen::ItemsOnDisplay(GachaItemType type)
{
    const Ref<StoreScreen> store = Instance();
    return store && store->IsOnItemsTab() ? store->m_itemsPanel->ItemsOnDisplay(type) : std::vector<std::string>();
}

int StoreScreen::GetActiveCardOfferCount() const
{
    return m_itemsPanel->GetPlayerCardOfferCount();
}

void StoreScreen::OpenChainVideoScreen()
{
    DailyLoginRewardsScreen::Show(DailyLoginRewardsScreen::TabScreen::VideoRewards);
}

void StoreScreen::OnBackPressed()
{
    HubScreen::Show();
}

void StoreScreen::OnFirstOpen()
{
    GameMenu::OnFirstOpen();
    FitValidArea();
    m_tabSystem->onTabSwitched.Add(this, &StoreScreen::OnTabSwitched);
}

// Takes over how the area hangs in the screen, not where it is: the page itself may still be gliding in.
void StoreScreen::FitValidArea()
{
    using enum SpecialRectTransformMatcher::RectType;
    if (const Ref<SpecialRectTransformReference> areas = SpecialRectTransformReference::Instance())
        m_validArea->SetValues(areas->GetRequiredTransform(WITHOUT_XP_BOTTOM)->GetValues());
}

void StoreScreen::OnOpen()
{
    GameMenu::OnOpen();
    Init();
}

void StoreScreen::OnRefresh()
{
    GameMenu::OnRefresh();
    Init();
}

void StoreScreen::OnClose()
{
    GameMenu::OnClose();
    m_canPlayEnterStoreVendorVoice = true;
}

void StoreScreen::Init()
{
    MainPanel::Highlight(MainPanel::Store);
    MainPanel::SnapToMenu(this);
    m_offerCurrencyTab->Owner()->SetActive(isABTest);
    m_offersTab->Owner()->SetActive(!isABTest);
    m_currencyTab->Owner()->SetActive(!isABTest);
    // After a reveal the panel wakes before the header, which then has not heard what the pack costs.
    if (m_cardPacksPanel->IsActiveAndEnabled())
        m_cardPacksPanel->ShowCurrencyInHeader();
}

void StoreScreen::OnTabSwitched(int tabIndex, int)
{
    if (const Ref<Tab> tab = m_tabSystem->GetTab(tabIndex))
        Analytics::RecordUIClick("StoreScreen", tab->Owner()->Name());
}

void StoreScreen::OnEnable()
{
    m_itemsTabPipRoutine = StartRoutine(UpdateItemsTabPip());
}

void StoreScreen::OnDisable()
{
    m_itemsTabPipRoutine.Stop();
    if (GameServerManager::IsReady())
        EventManager::Raise(GameEvents::SetDynamicHeaderCurrencyEvent(GameServer::CurrencyType::Energy));
}

Routine StoreScreen::UpdateItemsTabPip()
{
    while (true) {
        if (GameServerManager::IsReady())
            m_itemsTabPipWidget->SetActive(gamestate()->Store().IsFreeItemOfferAvailable() ||
                                           gamestate()->Ads().GetStoreFreeItemClaimsRemaining() > 0);
        co_await Seconds{1};
    }
}
