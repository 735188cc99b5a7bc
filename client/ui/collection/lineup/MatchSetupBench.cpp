#include "client/rules/economy/CardFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/PlayerGroupWidget.h"
#include "client/ui/collection/TestInventoryIcon.h"
#include "client/ui/collection/lineup/MatchSetupScreen.h"
#include "client/ui/framework/lists/DynamicFillTemplatePool.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "engine/controls/ScrollView.h"
#include "engine/tween/Tweens.h"

void MatchSetupScreen::ToggleOrder(BenchSorting::Key key)
{
    m_sortingMethod.Toggle(key);
    ShowBench();
}

void MatchSetupScreen::OnChangeOrderUpgrades()
{
    m_sortingMethod.key = BenchSorting::Key::Upgrades;
    m_sortingMethod.isDescending = false;
    ShowBench();
}

void MatchSetupScreen::ShowBench()
{
    using enum BenchSorting::Key;
    for (const auto& [key, button] : {std::pair{Position, m_positionButton},
                                      {Cost, m_costButton},
                                      {Rarity, m_rarityButton},
                                      {Division, m_divisionButton},
                                      {Upgrades, m_upgradesButton}})
        m_sortingMethod.ShowOn(button, key);
    LineupCards::ScrollToTop(m_dugoutScrollRect);
    AddSortedBenchPlayer();
}

void MatchSetupScreen::AddSortedBenchPlayer()
{
    m_benchCardsToWidget.Clear();
    m_benchPlayersPanel->Populate(
        m_sortingMethod.Groups(gamestate()->Cards()), [&](const BenchSorting::Group& group, Ref<SceneObject> item) {
            const auto widget = item->GetComponent<PlayerGroupWidget>();
            widget->SetGroupLabel(group.label);
            widget->Populate(group.cardIds, std::bind_front(&MatchSetupScreen::AddSortedBenchPlayerItem, this));
        });
}

void MatchSetupScreen::AddSortedBenchPlayerItem(const std::string& cardId, Ref<SceneObject> item)
{
    const auto entry = m_dynamicFillTemplatePool->Bind(item, {this, [this, cardId](Ref<SceneObject> view) {
                                                                  const auto icon =
                                                                      view->GetComponent<TestInventoryIcon>();
                                                                  LineupCards::ShowCandidate(icon, cardId, true);
                                                                  m_benchCardsToWidget.Set(cardId, icon);
                                                              }});
    entry->UnFill = {this, [this, cardId](const std::any&) { m_benchCardsToWidget.Set(cardId, {}); }};
}
