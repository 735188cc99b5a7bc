#pragma once

#include "client/ui/framework/GameMenu.h"
#include "engine/base/OrderedMap.h"

namespace engine {
class ScrollView;
}

class BatCardWidget;
class BatInfoWidget;
class BatSelectButton;
class ItemPanel;

// One entry of the list of bats.
class SelectBatWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void SetData(const std::string& batId);
    void SetEquipped(bool);
    void SetOnClickCallback(const Callback<>& action) { m_onClickCallback = action; }
    void OnClicked() { m_onClickCallback(); }

    Ref<BatCardWidget> cardWidget;
    Ref<BatSelectButton> stateButton;

private:
    Callback<> m_onClickCallback;

    BOOST_DESCRIBE_CLASS(SelectBatWidget, (Component), (cardWidget, stateButton, OnClicked), (), ())
};

// The choice of the active bat: every bat that can be had, and the one in hand beside the one that was picked.
class BatSwapPopupScreen : public GamePopup<BatSwapPopupScreen> {
public:
    using OnBatSwapped = Callback<const std::string&>;

    // The callback comes with each swap until the popup closes.
    static void Show(const OnBatSwapped& swapCB = {});
    static void Reload();

    void OnSwapClicked();
    void OnGoStoreClicked();
    void UpdateButtonDisplay() { CalloutCheck(); }

    // For the first-time guide. An area is empty for -1, and while the popup does not exist.
    static Ref<RectTransform> GetBlockingArea(int index);
    // Lays the guide's area over the first bat that the player holds, and keeps the list there.
    void HighlightBlockingGuidePopup();

    // A callout points at the swap button.
    static inline Event<> OnSwapButtonEnabled;
    static inline Event<const std::string&> OnBatSwapPressed;

    Ref<Transform> dialogPanel;
    Ref<ItemPanel> batsList;
    Ref<ScrollView> scrollRect;
    Ref<RectTransform> batsListContainer;
    std::vector<Ref<RectTransform>> blockingAreas;
    Ref<BatInfoWidget> selectedBatWidget;

private:
    void OnOpen() override;
    void OnRefresh() override;
    void OnClose() override;

    void Populate();
    void AddBats(const std::string& batId, Ref<SceneObject> item);
    void UpdateEquippedBat(const std::string& batId);
    void UpdateSelectedBat(const std::string& batId);
    Routine ScrollToSelected();
    Routine HighlightOnceLaidOut(Ref<RectTransform> entry);
    void HighlightTargetPanel(Ref<RectTransform> entry);

    Ref<SelectBatWidget> FirstHeldBat() const;
    void CalloutCheck();
    void SetBatCallout(Ref<SelectBatWidget> entry, const std::string& calloutName);

    Ref<BatInfoWidget> m_compareBatWidget;
    std::string m_selectedBatId;
    OnBatSwapped m_batSwapCB;
    OrderedMap<std::string, Ref<SelectBatWidget>> m_batMap;

    BOOST_DESCRIBE_CLASS(BatSwapPopupScreen, (GamePopup),
                         (dialogPanel, batsList, scrollRect, batsListContainer, blockingAreas, selectedBatWidget,
                          OnSwapClicked, OnGoStoreClicked, UpdateButtonDisplay, HighlightBlockingGuidePopup),
                         (), ())
};
