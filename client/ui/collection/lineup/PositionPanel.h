#pragma once

#include "client/ui/collection/lineup/LineupCards.h"
#include "engine/core/Component.h"
#include "engine/data/Marks.h"

namespace engine {
class Particles;
class ScrollView;
class Text;
} // namespace engine

class CardIconContextMenuWidget;
class PlayerGameStatPanel;
class PlayerGroupWidget;

// The card of one position, large, and all that could take its place. It stands on the root of the
// screen that slides it in and out.
class PositionPanel : public Component {
public:
    static void MarkFields(Marks<PositionPanel>&);

    void Show(const std::string& cardId, GameServer::CardFieldPosition, bool incrementViewed);
    void Refresh();
    // Whether both cards are listed.
    bool CanPresentSwap(const std::string& benchId, const std::string& deckId) const;
    // The two cards change places.
    Routine PresentSwap(std::string benchId, std::string deckId);
    // The career of the large card, in its place.
    void ShowBattingDetails();
    void HideBattingDetails() { SwitchToDetails(false); }
    // Hides the large card, and answers a copy in its place for the caller to move and destroy.
    Ref<RectTransform> LiftContextCard();

    const std::string& ContextCardId() const;
    const LineupCards::Icons& Icons() const { return m_popupBenchCardsToWidget; }

    Ref<CardIconContextMenuWidget> contextMenuWidget;

private:
    void ShowContextCard(const std::string& cardId);
    void SwitchToDetails(bool showDetails);
    Ref<RectTransform> CopyOf(Ref<TestInventoryIcon>) const;

    Ref<Text> m_positionLabel;
    Ref<PlayerGroupWidget> m_popupBenchPlayerGroup;
    Ref<ScrollView> m_scrollRect;
    Ref<Particles> m_swapCardEffect;
    Ref<SceneObject> m_playerDetailsPopup;
    Ref<PlayerGameStatPanel> m_playerGameStatPanel;

    LineupCards::Icons m_popupBenchCardsToWidget;

    BOOST_DESCRIBE_CLASS(PositionPanel, (Component), (contextMenuWidget, ShowBattingDetails, HideBattingDetails), (),
                         (m_positionLabel, m_popupBenchPlayerGroup, m_scrollRect, m_swapCardEffect,
                          m_playerDetailsPopup, m_playerGameStatPanel))
};
