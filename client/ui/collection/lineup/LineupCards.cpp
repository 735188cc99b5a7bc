#include "client/ui/collection/lineup/LineupCards.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/BenchSorting.h"
#include "client/ui/collection/CardDetailsPopupScreen.h"
#include "client/ui/collection/PlayerGroupWidget.h"
#include "client/ui/collection/TestInventoryIcon.h"
#include "client/ui/framework/lists/DynamicFillTemplatePool.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "engine/base/Strings.h"
#include "engine/controls/Button.h"
#include "engine/controls/ScrollView.h"
#include "engine/tween/Tweens.h"

using GameServer::CardFieldPosition;

namespace {

constexpr Color kLockedWorldColor{0.9f, 0.44f, 0.44f, 1};
constexpr Color kOpenWorldColor{1, 0.98f, 0.5f, 1};

GameServer::CardFunctions Cards()
{
    return gamestate()->Cards();
}

void OnClickBenchPlayerCard(const std::string& cardId)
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

void LineupCards::OfferOnTap(Ref<TestInventoryIcon> icon)
{
    icon->Selectable()->onClick.Clear();
    icon->Selectable()->onClick.Add(icon.Get(), [icon] { OnClickBenchPlayerCard(icon->GetCardId()); });
}

void LineupCards::Refresh(const Icons& icons)
{
    for (const auto& [cardId, icon] : icons)
        if (icon)
            ShowCandidate(icon, cardId, false);
}

std::vector<Ref<DynamicLoadScrollViewItem>> LineupCards::FillBench(Ref<Component> screen, Icons& icons,
                                                                   Ref<ItemPanel> bench,
                                                                   Ref<DynamicFillTemplatePool> pool,
                                                                   const BenchSorting& sorting, bool incrementViewed)
{
    std::vector<Ref<DynamicLoadScrollViewItem>> places;
    const auto addPlace = [&](const std::string& cardId, Ref<SceneObject> place) {
        const auto show = [&icons, cardId, incrementViewed](Ref<SceneObject> view) {
            const auto icon = view->GetComponent<TestInventoryIcon>();
            ShowCandidate(icon, cardId, incrementViewed);
            icons.Set(cardId, icon);
        };
        const auto forget = [&icons, cardId](const std::any&) { icons.Remove(cardId); };
        pool->Bind(place, {screen.Get(), show})->UnFill = {screen.Get(), forget};
        places.push_back(place->GetComponent<DynamicLoadScrollViewItem>());
    };
    icons.Clear();
    bench->Populate(sorting.Groups(Cards()), [&](const BenchSorting::Group& group, Ref<SceneObject> item) {
        const auto widget = item->GetComponent<PlayerGroupWidget>();
        widget->SetGroupLabel(group.label);
        widget->Populate(group.cardIds, addPlace);
    });
    return places;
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
