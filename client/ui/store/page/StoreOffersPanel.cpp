#include "client/ui/store/page/StoreOffersPanel.h"

#include "client/common/events/AppEvents.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/lists/DynamicFillTemplatePool.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/store/offers/IAPSpecialOfferDialog.h"
#include "client/ui/store/offers/SalesOfferData.h"
#include "client/ui/store/page/StoreCurrencyPanel.h"
#include "client/ui/store/page/StoreDailyRewardOffersPanel.h"
#include "engine/controls/PageSnap.h"
#include "engine/controls/ScrollView.h"
#include "engine/core/RegisterClass.h"
#include "engine/ui/Layout.h"

REGISTER_CLASS(StoreOffersPanel);

using namespace GameServer;
using enum StoreScreen::StoreSection;

void StoreOffersPanel::OnWake()
{
    m_specialOffersScroll->onPageChanged.Add(this, [this](int) { ShowArrows(); });
}

void StoreOffersPanel::OnEnable()
{
    // Whoever comes back from a reveal goes on with the offer that it was bought from.
    Init(!std::exchange(m_isCovered, false));
    StartRoutine(FollowTheOffers());
}

void StoreOffersPanel::OnDisable()
{
    // Another tab would have switched off the panel itself.
    m_isCovered = Owner()->IsActiveSelf();
}

// One that runs out while it shows would leave an empty page behind.
Routine StoreOffersPanel::FollowTheOffers()
{
    std::vector<Entry> shown = ListOffers();
    while (true) {
        co_await Seconds{1};
        if (!GameServerManager::IsReady())
            co_return;
        if (std::vector<Entry> entries = ListOffers(); entries != shown) {
            shown = std::move(entries);
            ReplaceOffers(shown);
        }
    }
}

void StoreOffersPanel::Init(bool scrollToSection)
{
    // On the one tab the currencies choose what the header shows.
    if (!GetComponent<StoreCurrencyPanel>())
        EventManager::Raise(GameEvents::SetDynamicHeaderCurrencyEvent(CurrencyType::Energy));
    FillCarousel(ListOffers());
    StoreCurrencyPanel::ScrollTo(m_scroll, nullptr);
    if (scrollToSection)
        ScrollToOffer("", -1);
}

void StoreOffersPanel::FillCarousel(const std::vector<Entry>& entries)
{
    m_specialOffersGroup->SetActive(!entries.empty());
    if (entries.empty() || std::ranges::is_permutation(entries, m_currentSalesOfferTuples))
        return;
    m_currentSalesOfferTuples = entries;
    m_specialOffersContainer->Populate(
        entries, [this](const Entry& entry, Ref<SceneObject> page) { AddSalesOffer(entry, page); });
    m_specialOffersScroll->ChangePage(std::min<int>(m_specialOffersScroll->Page(), std::ssize(entries) - 1),
                                      PageMove::Snap);
}

// The whole carousel may come or go, and what is read below it stays under the finger.
void StoreOffersPanel::ReplaceOffers(const std::vector<Entry>& entries)
{
    RectTransform& list = *m_scroll->content;
    const Vector2 place = list.AnchoredPosition();
    const float height = list.Size().y;
    FillCarousel(entries);
    Layout::RebuildNow(&list);
    if (place.y > 0)
        list.SetAnchoredPosition({place.x, std::max(place.y + list.Size().y - height, 0.0f)});
}

void StoreOffersPanel::Reload()
{
    Init(false);
    ScrollToSection(SpecialOffers);
}

// Some offers show all that they sell on one page.
std::vector<StoreOffersPanel::Entry> StoreOffersPanel::ListOffers()
{
    const StoreFunctions store = gamestate()->Store();
    std::vector<Entry> entries;
    for (const std::string& id : store.GetActiveIAPSalesOffers(ServerTime::UtcNow())) {
        if (store.IsOfferHidden(id))
            continue;
        for (const int index : store.GetSalesOfferIndices(id)) {
            entries.emplace_back(id, index);
            if (store.IsMultiOffer(id) || store.IsTripleOffer(id))
                break;
        }
    }
    return entries;
}

void StoreOffersPanel::AddSalesOffer(const Entry& entry, Ref<SceneObject> page)
{
    const auto fill = [entry](Ref<SceneObject> view) {
        const Ref<IAPSpecialOfferDialog> dialog = view->GetComponent<IAPSpecialOfferDialog>();
        dialog->SetupScreen(gamestate(), entry.first, entry.second, true, {}, {});
        dialog->SetIsInScrollList(true);
    };
    const Ref<DynamicFillTemplatePoolItem> item = m_dynamicFillTemplatePool->Bind(page, fill);
    const Ref<SalesOfferData> look = SalesOfferData::Of(entry.first, entry.second);
    item->presetTemplates = false;
    item->ownTemplate = look ? look->DialogTemplate() : nullptr;
    page->GetComponent<DynamicLoadScrollViewItem>()->SetEnabled(static_cast<bool>(item->ownTemplate));
}

int StoreOffersPanel::FindOfferInScroll(const std::string& offerId, int offerIndex) const
{
    const auto found = std::ranges::find_if(m_currentSalesOfferTuples, [&](const Entry& entry) {
        return entry.first == offerId && (offerIndex == -1 || entry.second == offerIndex);
    });
    return found == m_currentSalesOfferTuples.end() ? 0 : static_cast<int>(found - m_currentSalesOfferTuples.begin());
}

void StoreOffersPanel::ScrollToOffer(const std::string& offerId, int offerIndex)
{
    m_paging.Stop();
    if (IsActiveAndEnabled())
        m_paging = StartRoutine(PageNextFrame({offerId, offerIndex}));
}

Routine StoreOffersPanel::PageNextFrame(Entry target)
{
    co_await NextFrame{};
    m_specialOffersScroll->ChangePage(FindOfferInScroll(target.first, target.second), PageMove::Snap);
}

void StoreOffersPanel::ShowArrows()
{
    m_leftArrow->SetActive(m_specialOffersScroll->Page() > 0);
    m_rightArrow->SetActive(m_specialOffersScroll->Page() < std::ssize(m_currentSalesOfferTuples) - 1);
}

void StoreOffersPanel::ScrollToSection(StoreScreen::StoreSection section)
{
    Ref<Component> target;
    if (section == SpecialOffers)
        target = m_specialOffersGroup->GetRectTransform();
    else if (section == DailyRewardOffers)
        target = m_dailyRewardsOffers;
    StoreCurrencyPanel::ScrollTo(m_scroll, target);
}
