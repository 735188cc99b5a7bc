#pragma once

#include "client/ui/store/StoreScreen.h"

class DynamicFillTemplatePool;
class ItemPanel;
class StoreDailyRewardOffersPanel;

namespace engine {
class PageSnap;
class ScrollView;
} // namespace engine

// The store's special offers in a carousel, and the daily gems below them. A page has a live dialog only while it
// shows.
class StoreOffersPanel : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // The pages are made anew only if the offers have changed.
    void Init(bool scrollToSection);
    void Reload();
    void ScrollToSection(StoreScreen::StoreSection);
    // In the next frame. The index -1 is any offer of that id, and an offer that is not there means the first page.
    void ScrollToOffer(const std::string& offerId, int offerIndex);

private:
    // An offer's id and its index in its group.
    using Entry = std::pair<std::string, int>;

    void OnWake() override;
    void OnEnable() override;
    void OnDisable() override;

    Routine FollowTheOffers();
    static std::vector<Entry> ListOffers();
    void FillCarousel(const std::vector<Entry>&);
    void ReplaceOffers(const std::vector<Entry>&);
    void AddSalesOffer(const Entry&, Ref<SceneObject> page);
    int FindOfferInScroll(const std::string& offerId, int offerIndex) const;
    Routine PageNextFrame(Entry target);
    void ShowArrows();

    Ref<SceneObject> m_specialOffersGroup;
    Ref<ItemPanel> m_specialOffersContainer;
    Ref<PageSnap> m_specialOffersScroll;
    Ref<SceneObject> m_leftArrow, m_rightArrow;
    Ref<DynamicFillTemplatePool> m_dynamicFillTemplatePool;
    Ref<StoreDailyRewardOffersPanel> m_dailyRewardsOffers;
    Ref<ScrollView> m_scroll;

    std::vector<Entry> m_currentSalesOfferTuples;
    RoutineHandle m_paging;
    bool m_isCovered = false;

    BOOST_DESCRIBE_CLASS(StoreOffersPanel, (Component), (), (),
                         (m_specialOffersGroup, m_specialOffersContainer, m_specialOffersScroll, m_leftArrow,
                          m_rightArrow, m_dynamicFillTemplatePool, m_dailyRewardsOffers, m_scroll))
};
