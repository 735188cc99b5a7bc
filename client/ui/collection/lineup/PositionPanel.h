#pragma once

#include "client/Prelude.h"
#include "client/rules/core/CardFieldPosition.h"
#include "engine/base/OrderedMap.h"
#include "engine/core/Component.h"
#include "engine/data/Marks.h"
#include "engine/tween/Tween.h"

namespace engine {
class Particles;
class ScrollView;
class Text;
} // namespace engine

class CardIconContextMenuWidget;
class PlayerGroupWidget;
class TestInventoryIcon;

// What the lists of cards around a line-up share.
namespace LineupCards {

// By card id. An icon is empty while its card is scrolled out of view.
using Icons = OrderedMap<std::string, Ref<TestInventoryIcon>>;

std::string PositionName(GameServer::CardFieldPosition);
// One that the player lacks says where it is found.
void ShowCard(Ref<TestInventoryIcon>, const std::string& cardId);
// At its position, which one of the markers is named after.
void ShowOnField(Ref<TestInventoryIcon>, const std::string& cardId, Ref<SceneObject> markers);
// Also marks it if it is in the line-up, and lets a tap offer it for its position.
void ShowCandidate(Ref<TestInventoryIcon>, const std::string& cardId, bool incrementViewed);
// The details of a card in the line-up; any other is compared with the one on its position.
void OnClickBenchPlayerCard(const std::string& cardId);
void Refresh(const Icons&);
void ScrollToTop(Ref<ScrollView>);
// The card ends where the other rectangle is now, and as large.
Tween FlyOnto(Ref<RectTransform> card, Ref<RectTransform> place, float seconds);

} // namespace LineupCards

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
    // Hides the large card, and answers a copy in its place for the caller to move and destroy.
    Ref<RectTransform> LiftContextCard();

    const std::string& ContextCardId() const;
    const LineupCards::Icons& Icons() const { return m_popupBenchCardsToWidget; }

    Ref<CardIconContextMenuWidget> contextMenuWidget;

private:
    void ShowContextCard(const std::string& cardId);
    Ref<RectTransform> CopyOf(Ref<TestInventoryIcon>) const;

    Ref<Text> m_positionLabel;
    Ref<PlayerGroupWidget> m_popupBenchPlayerGroup;
    Ref<ScrollView> m_scrollRect;
    Ref<Particles> m_swapCardEffect;

    LineupCards::Icons m_popupBenchCardsToWidget;

    BOOST_DESCRIBE_CLASS(PositionPanel, (Component), (contextMenuWidget), (),
                         (m_positionLabel, m_popupBenchPlayerGroup, m_scrollRect, m_swapCardEffect))
};
