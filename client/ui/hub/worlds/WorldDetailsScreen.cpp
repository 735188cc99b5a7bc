/*
 * Fills a panel with one world: its heading, the trophies that unlock it, its lock and its cards.
 * Control goes from Show through CreateWorld, which makes the items and stores the game state, to
 * Refresh, which writes the texts and sets up each item. Refresh reads the stored state and the
 * stored items, so CreateWorld has to come first. Items that stand for no card carry the id
 * COMING_SOON and show a placeholder instead of a card.
 */
#include "client/ui/hub/worlds/WorldDetailsScreen.h"

#include "client/common/Localization.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/TrophyFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/TestInventoryIcon.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/widgets/OverrideShader.h"
#include "client/ui/hub/worlds/WorldTuning.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

#include <algorithm>

REGISTER_CLASS(WorldPanelCardItem);
REGISTER_CLASS(WorldPanelWidget);
REGISTER_CLASS(WorldDetailsScreen);

namespace {

// A panel is filled up with placeholders to at least this many items.
constexpr size_t kLeastItems = 10;

} // namespace

int ShowWorldHeading(int worldIndex, Ref<Text> name, Ref<Text> number, Ref<DynamicImage> picture)
{
    const auto& worlds = Tuning::worlds()->Worlds;
    const int count = static_cast<int>(worlds.size());
    // With 12 worlds, -1 and -5 both give 11, 12 gives 0 and 14 gives 2. The list must not be
    // empty, since its size is the divisor.
    const int index = worldIndex < 0 ? count - 1 : worldIndex % count;
    name->SetText(worlds[index].Name());
    number->SetText(Format(Localization::Get("WORLD_INDEX_LABEL"), index));
    picture->SetSpriteName(worlds[index].worldIcon);
    return index;
}

void WorldPanelCardItem::Setup(const std::shared_ptr<GameServerManager::GameStateApi>& gamestate)
{
    // This comes before the early return because a placeholder has to hide its card too.
    // COMING_SOON is no card id and must not reach SetCardId.
    SetComingSoonDisplay(isComingSoon);
    if (isComingSoon)
        return;
    m_cardItem->SetCardId(gamestate, cardId);
    if (!gamestate->Cards().IsCardFound(cardId))
        m_cardItem->Advertise();
}

void WorldPanelCardItem::SetComingSoonDisplay(bool comingSoon)
{
    m_comingSoonDisplay->SetActive(comingSoon);
    m_cardItem->Owner()->SetActive(!comingSoon);
}

void WorldPanelWidget::CreateWorld(const std::shared_ptr<GameServerManager::GameStateApi>& gamestate, int worldIndex)
{
    m_gamestate = gamestate;
    m_worldIndex = worldIndex;
    std::vector<std::string> cardIds;
    if (worldIndex <= std::ssize(Tuning::worlds()->Worlds))
        cardIds = gamestate->Cards().BuildCardUnlockListForDivision(worldIndex);
    // Seven cards get three placeholders behind them, while twelve stay twelve: the max keeps
    // resize from cutting a longer list.
    cardIds.resize(std::max(cardIds.size(), kLeastItems), COMING_SOON);
    PopulateItemsPanel(cardIds);
}

void WorldPanelWidget::PopulateItemsPanel(const std::vector<std::string>& cardIds)
{
    // GetCardItem and Refresh walk this list, so items of an earlier filling must not stay in it.
    m_cardWidgets.clear();
    m_itemsPanel->Populate(cardIds, [&](const std::string& cardId, Ref<SceneObject> object) {
        const Ref<WorldPanelCardItem> item = object->GetComponent<WorldPanelCardItem>();
        item->cardId = cardId;
        item->isComingSoon = cardId == COMING_SOON;
        m_cardWidgets.push_back(item);
    });
}

void WorldPanelWidget::Refresh()
{
    // The wrapped index is stored back, so the threshold and the lock below are asked for the same
    // world that the heading names.
    m_worldIndex = ShowWorldHeading(m_worldIndex, m_worldNameText, m_worldIndexText, m_worldImage);
    const GameServer::TrophyFunctions trophies = m_gamestate->Trophies();
    m_worldUnlockTrophyCountText->SetText(std::to_string(trophies.GetWorldUnlockThreshold(m_worldIndex)));
    SetLocked(trophies.IsWorldLocked(m_worldIndex));
    for (const Ref<WorldPanelCardItem> item : m_cardWidgets)
        item->Setup(m_gamestate);
}

void WorldPanelWidget::SetLocked(bool locked)
{
    m_lockedState->SetActive(locked);
    m_overrideShader->ApplyOverride(locked);
}

Ref<WorldPanelCardItem> WorldPanelWidget::GetCardItem(std::string_view cardId) const
{
    // The first match wins, so asking for COMING_SOON gives the first placeholder, if there is
    // one.
    const auto found = std::ranges::find_if(m_cardWidgets, [&](auto item) { return item->cardId == cardId; });
    return found == m_cardWidgets.end() ? nullptr : *found;
}

void WorldDetailsScreen::Show(const std::string& worldId)
{
    Show(Tuning::worlds()->GetWorldIndexById(worldId));
}

void WorldDetailsScreen::Show(int worldIndex)
{
    const Ref<WorldDetailsScreen> screen = Open();
    if (!screen)
        return;
    // A negative index is replaced here, before ShowWorldHeading could take it for the last world.
    screen->m_worldsPanel->CreateWorld(gamestate(),
                                       worldIndex < 0 ? gamestate()->Trophies().GetCurrentWorldIndex() : worldIndex);
    screen->m_worldsPanel->Refresh();
}
