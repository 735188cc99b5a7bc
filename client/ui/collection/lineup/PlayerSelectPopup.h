#pragma once

#include "client/ui/collection/lineup/PositionPanel.h"
#include "client/ui/framework/GameMenu.h"
#include "engine/core/RectTransform.h"

// The roster's choice of a card for one position.
class PlayerSelectPopup : public GameMenu<PlayerSelectPopup> {
public:
    static Ref<PlayerSelectPopup> Show(Ref<TestInventoryIcon> icon, GameServer::CardFieldPosition pos);

    // The swap has been made.
    void PresentSwapCard(const std::string& benchCardId, const std::string& deckCardId);
    // Not the whole refresh, which would hand the bars back while an upgrade has shut them.
    void RefreshCards() { m_positionPanel->Refresh(); }
    void UpdateSelectedPlayer(const std::string& /*cardID*/) { OnBackPressed(); }
    // Without the slide.
    void ClosePopupPanel();
    void OnBackPressed() override;

private:
    void OnFirstOpen() override;
    void OnRefresh() override;

    Routine ShowPopupPanel(Ref<TestInventoryIcon> icon);
    Routine ClosePopupPanelAsync();
    Routine PresentSwapCardTweenForPopupPanel(std::string benchId, std::string deckId);

    Ref<PositionPanel> m_positionPanel;
    Ref<RectTransform> m_popupTopPanel;
    Ref<RectTransform> m_popupBottomPanel;
    Ref<SceneObject> m_bottomPanel;
    // The lower and the upper anchor of each half while it shows.
    Vector2 m_popupTopPanelAnchorTargetY{0.545f, 1};
    Vector2 m_popupBottomPanelAnchorTargetY{0.0545f, 0.545f};

    // As the template parks them.
    RectTransform::Values m_hiddenTopPanel;
    RectTransform::Values m_hiddenBottomPanel;

    BOOST_DESCRIBE_CLASS(PlayerSelectPopup, (GameMenu), (), (),
                         (m_positionPanel, m_popupTopPanel, m_popupBottomPanel, m_bottomPanel,
                          m_popupTopPanelAnchorTargetY, m_popupBottomPanelAnchorTargetY))
};
