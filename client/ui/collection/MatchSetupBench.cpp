#include "client/rules/economy/CardFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/startup/Localization.h"
#include "client/ui/collection/CardTuning.h"
#include "client/ui/collection/MatchSetupScreen.h"
#include "client/ui/collection/PlayerGroupWidget.h"
#include "client/ui/collection/TestInventoryIcon.h"
#include "client/ui/framework/SmallControls.h"
#include "client/ui/framework/lists/DynamicFillTemplatePool.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "engine/base/Format.h"
#include "engine/base/Strings.h"
#include "engine/controls/ScrollView.h"
#include "engine/tween/Tweens.h"

#include <limits>
#include <map>

using GameServer::CardFunctions;
using GameServer::CardRarities;
using SortingMethod = MatchSetupScreen::SortingMethod;
using enum MatchSetupScreen::SortingMethod;

namespace {

// From an ascending order to its descending one.
constexpr int kReversal = 4;
constexpr int kNoFurtherLevel = std::numeric_limits<int>::max();

bool IsDescending(SortingMethod method)
{
    return method >= POSITION_DESC && method != UPGRADES;
}

SortingMethod AscendingOf(SortingMethod method)
{
    return IsDescending(method) ? static_cast<SortingMethod>(static_cast<int>(method) - kReversal) : method;
}

int KeyOf(const CardFunctions& cards, const std::string& cardId, SortingMethod kind)
{
    switch (kind) {
    case POSITION_ASC:
        return static_cast<int>(cards.GetCardFieldPosition(cardId));
    case COST_ASC:
        return cards.GetCardSalaryCost(cardId);
    case RARITY_ASC:
        return static_cast<int>(cards.GetCardRarity(cardId));
    case DIVISION_ASC:
        return cards.GetCardDivision(cardId);
    default:
        const auto [duplicates, required] = cards.GetCardLevelProgress(cardId);
        return required == -1 ? kNoFurtherLevel : required - duplicates;
    }
}

std::map<int, std::vector<std::string>> CardsByKey(SortingMethod kind)
{
    const CardFunctions cards = GameServerManager::GetGameStateApi()->Cards();
    std::map<int, std::vector<std::string>> cardsByKey;
    // Rarities and divisions show one card that is still to come.
    std::string teaser;
    for (const std::string& cardId : Tuning::cards()->GetAllCards()) {
        std::vector<std::string>& list = cardsByKey[KeyOf(cards, cardId, kind)];
        if (kind == POSITION_ASC || Tuning::cards()->IsCardReadyForGame(cardId))
            list.push_back(cardId);
        else if (kind == RARITY_ASC || kind == DIVISION_ASC)
            teaser = cardId;
    }
    if (!teaser.empty())
        cardsByKey[KeyOf(cards, teaser, kind)].push_back(teaser);
    return cardsByKey;
}

std::string RarityLabel(CardRarities rarity)
{
    return ToUpper(Localization::Get("RARITY_NAME_" + EnumName(rarity)));
}

std::string LabelOf(int key, SortingMethod kind)
{
    if (kind == POSITION_ASC)
        return LineupCards::PositionName(static_cast<GameServer::CardFieldPosition>(key));
    if (kind == RARITY_ASC)
        return RarityLabel(static_cast<CardRarities>(key));
    return key == 0 ? RarityLabel(CardRarities::BEGINNER) : Format(Localization::Get("WORLD_INDEX_LABEL"), key);
}

} // namespace

std::vector<MatchSetupScreen::BenchGroup> MatchSetupScreen::SortBench(SortingMethod method)
{
    const SortingMethod kind = AscendingOf(method);
    const auto cardsByKey = CardsByKey(kind);
    std::vector<std::pair<int, std::vector<std::string>>> lists(cardsByKey.begin(), cardsByKey.end());
    if (IsDescending(method))
        std::ranges::reverse(lists);

    std::vector<BenchGroup> groups;
    if (kind == COST_ASC)
        groups.push_back({Localization::Get("CARD_COST_SORTING_METHOD_TITLE_IN_ROSTER"), {}});
    if (kind == UPGRADES)
        for (const char* term : {"CARD_UPGRADE_AVAILABLE_IN_ROSTER", "CARD_UPGRADE_UNAVAILABLE_IN_ROSTER",
                                 "CARD_UPGRADE_INVALID_IN_ROSTER"})
            groups.push_back({Localization::Get(term), {}});

    for (const auto& [key, cardIds] : lists) {
        if (kind != COST_ASC && kind != UPGRADES)
            groups.push_back({LabelOf(key, kind), {}});
        BenchGroup& group = kind == UPGRADES ? groups[key <= 0 ? 0 : key < kNoFurtherLevel ? 1 : 2] : groups.back();
        group.cardIds.insert(group.cardIds.end(), cardIds.begin(), cardIds.end());
    }
    return groups;
}

void MatchSetupScreen::ToggleOrder(SortingMethod ascending)
{
    const auto descending = static_cast<SortingMethod>(static_cast<int>(ascending) + kReversal);
    ChangeOrder(m_sortingMethod == ascending ? descending : ascending);
}

void MatchSetupScreen::ChangeOrder(SortingMethod method)
{
    m_sortingMethod = method;
    SetOrderButtonAndRect();
    AddSortedBenchPlayer();
}

void MatchSetupScreen::SetOrderButtonAndRect()
{
    for (const auto& [kind, button] : {std::pair{POSITION_ASC, m_positionButton},
                                       {COST_ASC, m_costButton},
                                       {RARITY_ASC, m_rarityButton},
                                       {DIVISION_ASC, m_divisionButton},
                                       {UPGRADES, m_upgradesButton}}) {
        if (kind != AscendingOf(m_sortingMethod))
            button->SetNone();
        else if (IsDescending(m_sortingMethod))
            button->SetDescending();
        else
            button->SetAscending();
    }

    // The content hangs by its top edge.
    const Ref<RectTransform> content = m_dugoutScrollRect->content;
    m_dugoutScrollRect->velocity = {};
    Tweens::KillAll(content);
    Tweens::MoveAnchored(content, Axes::Y(0), content->AnchoredPosition().y == 0 ? 0 : 0.8f);
}

void MatchSetupScreen::AddSortedBenchPlayer()
{
    m_benchCardsToWidget.Clear();
    m_benchPlayersPanel->Populate(SortBench(m_sortingMethod), [&](const BenchGroup& group, Ref<SceneObject> item) {
        const auto widget = item->GetComponent<PlayerGroupWidget>();
        widget->SetGroupLabel(group.label);
        widget->Populate(group.cardIds, [&](const std::string& cardId, Ref<SceneObject> placeholder) {
            AddSortedBenchPlayerItem(cardId, placeholder);
        });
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
