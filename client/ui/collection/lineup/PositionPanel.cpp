/*
 * Shows the card of one position large beside the list of cards that could replace it, and
 * animates a swap between them. Show fills the list and records each icon by card id; Refresh,
 * CanPresentSwap and PresentSwap all work from that map. The large card and its career details
 * share one place, so showing one hides the other. A swap flies copies, which leaves the listed
 * icons where they are.
 */
#include "client/ui/collection/lineup/PositionPanel.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/CardIconHosts.h"
#include "client/ui/collection/PlayerGroupWidget.h"
#include "client/ui/collection/TestInventoryIcon.h"
#include "client/ui/collection/lineup/PlayerGameStatPanel.h"
#include "engine/assets/Instantiate.h"
#include "engine/base/Finally.h"
#include "engine/controls/ScrollView.h"
#include "engine/core/RectTransform.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Particles.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(PositionPanel);

using GameServer::CardFieldPosition;

namespace {

constexpr float kSwapSeconds = 0.4f;

} // namespace

void PositionPanel::MarkFields(Marks<PositionPanel>& marks)
{
    // The effect may be missing, and PresentSwap tests for it.
    marks[&PositionPanel::m_swapCardEffect].EmptyByDefault();
}

void PositionPanel::Show(const std::string& cardId, CardFieldPosition position, bool incrementViewed)
{
    m_positionLabel->SetText(LineupCards::PositionName(position));
    // Without this, cards of the previous position would stay in the map, and CanPresentSwap could
    // answer true for icons no longer listed.
    m_popupBenchCardsToWidget.Clear();
    m_popupBenchPlayerGroup->Populate(gamestate()->Cards().GetCardListForPosition(position),
                                      [&](const std::string& id, Ref<SceneObject> item) {
                                          const auto icon = item->GetComponent<TestInventoryIcon>();
                                          LineupCards::ShowCandidate(icon, id, incrementViewed);
                                          m_popupBenchCardsToWidget.Set(id, icon);
                                      });
    // The panel is reused for other positions and would otherwise keep the scroll place of the
    // last one.
    m_scrollRect->SetNormalizedPosition(Axis::Vertical, 1);
    ShowContextCard(cardId);
    Tuning::menuAudio()->rosterScreen.showContextMenu.Play();
}

void PositionPanel::ShowContextCard(const std::string& cardId)
{
    contextMenuWidget->Show(gamestate(), cardId, contextMenuWidget->GetTransform());
    LineupCards::OfferOnTap(contextMenuWidget->inventoryIcon);
    // A career left open would belong to the card shown before.
    m_playerDetailsPopup->SetActive(false);
}

void PositionPanel::ShowBattingDetails()
{
    // Filled before it is shown, and from the card that is large at this moment.
    m_playerGameStatPanel->SetCardId(ContextCardId());
    SwitchToDetails(true);
}

void PositionPanel::SwitchToDetails(bool showDetails)
{
    m_playerDetailsPopup->SetActive(showDetails);
    contextMenuWidget->Owner()->SetActive(!showDetails);
}

const std::string& PositionPanel::ContextCardId() const
{
    return contextMenuWidget->inventoryIcon->GetCardId();
}

void PositionPanel::Refresh()
{
    LineupCards::Refresh(m_popupBenchCardsToWidget);
    // Skipped while the large card is hidden, as when the career details stand in its place.
    if (contextMenuWidget->Owner()->IsActiveSelf())
        contextMenuWidget->Refresh();
}

bool PositionPanel::CanPresentSwap(const std::string& benchId, const std::string& deckId) const
{
    return m_popupBenchCardsToWidget.Contains(benchId) && m_popupBenchCardsToWidget.Contains(deckId);
}

// Needs CanPresentSwap to be true for the same two ids, since both icons are fetched before
// anything moves. The old card flies from the large place to its icon in the list while the new
// one flies the other way.
Routine PositionPanel::PresentSwap(std::string benchId, std::string deckId)
{
    const Ref<TestInventoryIcon> incoming = m_popupBenchCardsToWidget.At(benchId);
    const Ref<TestInventoryIcon> outgoing = m_popupBenchCardsToWidget.At(deckId);
    {
        const Ref<RectTransform> leaving = LiftContextCard();
        const Ref<RectTransform> arriving = CopyOf(incoming);
        // Runs when the block is left, so the copies are gone before the real card appears. It
        // also runs if the coroutine is destroyed in mid-flight, which keeps stray copies off the
        // screen.
        const Finally discard([&] {
            for (const Ref<RectTransform>& copy : {leaving, arriving})
                if (copy)
                    copy->Owner()->Destroy();
        });
        // Only the second flight is awaited; both take kSwapSeconds and end together.
        LineupCards::FlyOnto(leaving, outgoing->GetRectTransform(), kSwapSeconds);
        co_await LineupCards::FlyOnto(arriving, contextMenuWidget->inventoryIcon->GetRectTransform(), kSwapSeconds);
    }
    ShowContextCard(benchId);
    incoming->SetRosterPlayer(true, true);
    outgoing->SetRosterPlayer(false, true);
    if (m_swapCardEffect)
        m_swapCardEffect->Play();
    // Leaves the result in view before the caller goes on. With the flight of 0.4 seconds the
    // whole swap lasts about 0.9.
    co_await Seconds{0.5f};
}

Ref<RectTransform> PositionPanel::LiftContextCard()
{
    // Copied before Hide, while the large card is still showing.
    const Ref<RectTransform> copy = CopyOf(contextMenuWidget->inventoryIcon);
    contextMenuWidget->Hide();
    m_playerDetailsPopup->SetActive(false);
    return copy;
}

Ref<RectTransform> PositionPanel::CopyOf(Ref<TestInventoryIcon> icon) const
{
    // Created beside the original, so that it starts with the same surroundings, and then moved to
    // the panel, where it can fly clear of the list.
    const Ref<SceneObject> copy = Instantiate(icon->Owner(), icon->Owner()->Parent());
    copy->SetParent(Owner());
    return copy->GetRectTransform();
}
