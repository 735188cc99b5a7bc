#include "client/ui/collection/lineup/PositionPanel.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/CardDetailsPopupScreen.h"
#include "client/ui/collection/CardIconHosts.h"
#include "client/ui/collection/PlayerGroupWidget.h"
#include "client/ui/collection/TestInventoryIcon.h"
#include "engine/assets/Instantiate.h"
#include "engine/base/Finally.h"
#include "engine/base/Strings.h"
#include "engine/controls/Button.h"
#include "engine/controls/ScrollView.h"
#include "engine/core/RectTransform.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Particles.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(PositionPanel);

using GameServer::CardFieldPosition;

namespace {

constexpr Color kLockedWorldColor{0.9f, 0.44f, 0.44f, 1};
constexpr Color kOpenWorldColor{1, 0.98f, 0.5f, 1};
constexpr float kSwapSeconds = 0.4f;

GameServer::CardFunctions Cards()
{
    return gamestate()->Cards();
}

void OfferOnTap(Ref<TestInventoryIcon> icon)
{
    icon->Selectable()->onClick.Clear();
    icon->Selectable()->onClick.Add(icon.Get(), [icon] { LineupCards::OnClickBenchPlayerCard(icon->GetCardId()); });
}

} // namespace

std::string LineupCards::PositionName(CardFieldPosition position)
{
    return Localization::Get("CARD_POSITION_NAME_" + ToUpper(EnumName(position)));
}

void LineupCards::ShowCard(Ref<TestInventoryIcon> icon, const std::string& cardId)
{
    icon->SetCardId(gamestate(), cardId);
    if (!Cards().IsCardFound(cardId))
        icon->ShowUnlockWorld(Cards().IsCardLocked(cardId) ? kLockedWorldColor : kOpenWorldColor);
}

void LineupCards::ShowOnField(Ref<TestInventoryIcon> icon, const std::string& cardId, Ref<SceneObject> markers)
{
    ShowCard(icon, cardId);
    const std::string position = EnumName(Cards().GetCardFieldPosition(cardId));
    icon->Owner()->SetName(position);
    // By its anchors, so that it stays there when the window changes.
    const Vector2 place = markers->FindChild(position)->GetRectTransform()->AnchorMin();
    icon->GetRectTransform()->SetAnchorMin(place);
    icon->GetRectTransform()->SetAnchorMax(place);
    // There is no room for a callout above the outfield.
    if (icon->calloutLocation)
        icon->calloutLocation->SetLocalPosition({0, position.ends_with("Field") ? -165.0f : 130.0f, 0});
}

void LineupCards::ShowCandidate(Ref<TestInventoryIcon> icon, const std::string& cardId, bool incrementViewed)
{
    ShowCard(icon, cardId);
    icon->SetRosterPlayer(Cards().IsInActiveDeck(cardId), incrementViewed);
    OfferOnTap(icon);
}

void LineupCards::OnClickBenchPlayerCard(const std::string& cardId)
{
    Tuning::menuAudio()->rosterScreen.selectCard.Play();
    if (!Tuning::cards()->IsCardReadyForGame(cardId))
        return;
    const std::string deckCardId = Cards().GetActiveCardByPosition(Cards().GetCardFieldPosition(cardId));
    if (deckCardId == cardId)
        CardDetailsPopupScreen::Show(cardId);
    else
        CardComparePopupScreen::Show(deckCardId, cardId);
}

void LineupCards::Refresh(const Icons& icons)
{
    for (const auto& [cardId, icon] : icons)
        if (icon)
            ShowCandidate(icon, cardId, false);
}

void LineupCards::ScrollToTop(Ref<ScrollView> list)
{
    // The content hangs by its top edge.
    const Ref<RectTransform> content = list->content;
    list->velocity = {};
    Tweens::KillAll(content);
    Tweens::MoveAnchored(content, Axes::Y(0), content->AnchoredPosition().y == 0 ? 0 : 0.8f);
}

Tween LineupCards::FlyOnto(Ref<RectTransform> card, Ref<RectTransform> place, float seconds)
{
    // By scale and not by size, so that the card's texts grow and shrink with it.
    const float ratio = place->Size().x * place->WorldScale().x / (card->Size().x * card->WorldScale().x);
    return Tweens::NewSequence()
        .Join(Tweens::Move(card, place->Position(), seconds))
        .Join(Tweens::Scale(card, card->LocalScale().x * ratio, seconds));
}

void PositionPanel::MarkFields(Marks<PositionPanel>& marks)
{
    marks[&PositionPanel::m_swapCardEffect].EmptyByDefault();
}

void PositionPanel::Show(const std::string& cardId, CardFieldPosition position, bool incrementViewed)
{
    m_positionLabel->SetText(LineupCards::PositionName(position));
    m_popupBenchCardsToWidget.Clear();
    m_popupBenchPlayerGroup->Populate(Cards().GetCardListForPosition(position),
                                      [&](const std::string& id, Ref<SceneObject> item) {
                                          const auto icon = item->GetComponent<TestInventoryIcon>();
                                          LineupCards::ShowCandidate(icon, id, incrementViewed);
                                          m_popupBenchCardsToWidget.Set(id, icon);
                                      });
    m_scrollRect->SetNormalizedPosition(Axis::Vertical, 1);
    ShowContextCard(cardId);
    Tuning::menuAudio()->rosterScreen.showContextMenu.Play();
}

void PositionPanel::ShowContextCard(const std::string& cardId)
{
    contextMenuWidget->Show(gamestate(), cardId, contextMenuWidget->GetTransform());
    OfferOnTap(contextMenuWidget->inventoryIcon);
}

const std::string& PositionPanel::ContextCardId() const
{
    return contextMenuWidget->inventoryIcon->GetCardId();
}

void PositionPanel::Refresh()
{
    LineupCards::Refresh(m_popupBenchCardsToWidget);
    if (contextMenuWidget->Owner()->IsActiveSelf())
        contextMenuWidget->Refresh();
}

bool PositionPanel::CanPresentSwap(const std::string& benchId, const std::string& deckId) const
{
    return m_popupBenchCardsToWidget.Contains(benchId) && m_popupBenchCardsToWidget.Contains(deckId);
}

Routine PositionPanel::PresentSwap(std::string benchId, std::string deckId)
{
    const Ref<TestInventoryIcon> incoming = m_popupBenchCardsToWidget.At(benchId);
    const Ref<TestInventoryIcon> outgoing = m_popupBenchCardsToWidget.At(deckId);
    {
        const Ref<RectTransform> leaving = LiftContextCard();
        const Ref<RectTransform> arriving = CopyOf(incoming);
        const Finally discard([&] {
            for (const Ref<RectTransform>& copy : {leaving, arriving})
                if (copy)
                    copy->Owner()->Destroy();
        });
        LineupCards::FlyOnto(leaving, outgoing->GetRectTransform(), kSwapSeconds);
        co_await LineupCards::FlyOnto(arriving, contextMenuWidget->inventoryIcon->GetRectTransform(), kSwapSeconds);
    }
    ShowContextCard(benchId);
    incoming->SetRosterPlayer(true, true);
    outgoing->SetRosterPlayer(false, true);
    if (m_swapCardEffect)
        m_swapCardEffect->Play();
    co_await Seconds{0.5f};
}

Ref<RectTransform> PositionPanel::LiftContextCard()
{
    const Ref<RectTransform> copy = CopyOf(contextMenuWidget->inventoryIcon);
    contextMenuWidget->Hide();
    return copy;
}

Ref<RectTransform> PositionPanel::CopyOf(Ref<TestInventoryIcon> icon) const
{
    const Ref<SceneObject> copy = Instantiate(icon->Owner(), icon->Owner()->Parent());
    copy->SetParent(Owner());
    return copy->GetRectTransform();
}
