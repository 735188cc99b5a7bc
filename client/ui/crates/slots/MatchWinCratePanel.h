#pragma once

#include "client/ui/framework/GameMenuWidget.h"

#include <vector>

class ItemPanel;
class MatchWinCrateInfo;

// One slot on the hub. A crate that is ready opens at a tap; any other shows its popup.
class MatchWinCrateSlot : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void SetData(const std::shared_ptr<GameServerManager::GameStateApi>&, int crateSlotIndex,
                 const Callback<int>& onCrateSlotStateChanged);
    void OnForceOpenButton();
    void OnStartUnlockButton();

    Ref<MatchWinCrateInfo> GetMatchWinCrateInfo() const { return m_matchWinCrate; }
    Ref<Transform> GetCalloutLocation() const { return m_calloutLocation; }
    Ref<RectTransform> GetHighlightLocation() const { return GetRectTransform(); }

private:
    Ref<MatchWinCrateInfo> m_matchWinCrate;
    Ref<Transform> m_calloutLocation;
    int m_crateSlotIndex = -1;

    BOOST_DESCRIBE_CLASS(MatchWinCrateSlot, (Component), (OnForceOpenButton, OnStartUnlockButton), (),
                         (m_matchWinCrate, m_calloutLocation))
};

// The row of slots: the template MatchWinCrates.
class MatchWinCratePanel : public GameMenuWidget {
public:
    void SetupScreen();

    // Throws for an index outside the row.
    Ref<MatchWinCrateSlot> GetMatchWinCrateSlotByIndex(int index) const { return m_crateSlots.at(index); }
    // The slot that holds the crate of the third match, if one does.
    Ref<MatchWinCrateSlot> GetGoldPack() const;
    void ShowAddCrateToSlotPresentation(int index) { GetMatchWinCrateSlotByIndex(index)->Owner()->SetActive(false); }

private:
    void OnOpen() override { SetupScreen(); }
    void OnRefresh() override { SetupScreen(); }

    void Bind(int index);
    void OnCrateSlotStateChanged(int slot);

    Ref<ItemPanel> m_cratesPanel;
    std::vector<Ref<MatchWinCrateSlot>> m_crateSlots;

    BOOST_DESCRIBE_CLASS(MatchWinCratePanel, (GameMenuWidget), (), (), (m_cratesPanel))
};
