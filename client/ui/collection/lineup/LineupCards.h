#pragma once

#include "client/Prelude.h"
#include "client/rules/core/CardFieldPosition.h"
#include "engine/base/OrderedMap.h"
#include "engine/core/SceneObject.h"
#include "engine/tween/Tween.h"

#include <vector>

namespace engine {
class ScrollView;
}

class DynamicFillTemplatePool;
class DynamicLoadScrollViewItem;
class ItemPanel;
class TestInventoryIcon;
struct BenchSorting;

// What the lists of cards around a line-up share.
namespace LineupCards {

// A position's popup slides in and out.
constexpr float kSlideInSeconds = 0.4f;
constexpr float kSlideOutSeconds = 0.2f;

// By card id.
using Icons = OrderedMap<std::string, Ref<TestInventoryIcon>>;

std::string PositionName(GameServer::CardFieldPosition);
// One that the player lacks says where it is found.
void ShowCard(Ref<TestInventoryIcon>, const std::string& cardId);
// At its position, which one of the markers is named after.
void ShowOnField(Ref<TestInventoryIcon>, const std::string& cardId, Ref<SceneObject> markers);
// Also marks it if it is in the line-up, and offers it.
void ShowCandidate(Ref<TestInventoryIcon>, const std::string& cardId, bool incrementViewed);
// A tap shows the details of a card in the line-up, and compares any other with the one on its position.
void OfferOnTap(Ref<TestInventoryIcon>);
void Refresh(const Icons&);
// All cards in their groups. A place borrows its icon from the pool while it is near the view, and the icons, which are
// the screen's own, follow. Answers the places.
std::vector<Ref<DynamicLoadScrollViewItem>> FillBench(Ref<Component> screen, Icons&, Ref<ItemPanel> bench,
                                                      Ref<DynamicFillTemplatePool>, const BenchSorting&,
                                                      bool incrementViewed);
void ScrollToTop(Ref<ScrollView>);
// The card ends where the other rectangle is now, and as large.
Tween FlyOnto(Ref<RectTransform> card, Ref<RectTransform> place, float seconds);

} // namespace LineupCards
