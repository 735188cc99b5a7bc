/*
 * Lays card and equipment tiles on a canvas of their own, so that many states can be compared in
 * one picture. A Sheet creates the canvas when it is constructed, and each Add puts one more tile
 * on it. The Sheet object ends with its story but the canvas stays in the scene, which is why each
 * stop leaves through RemoveSheet.
 */
#include "client/match/engine/abilities/BaseEquipmentData.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/rules/economy/EquipmentFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/CardIconHosts.h"
#include "client/ui/collection/EquipmentWidget.h"
#include "client/ui/collection/TestInventoryIcon.h"
#include "engine/assets/Resources.h"
#include "engine/assets/Templates.h"
#include "engine/base/Lists.h"
#include "engine/core/RectTransform.h"
#include "engine/core/Scene.h"
#include "engine/localisation/Translations.h"
#include "tests/support/RulesStage.h"
#include "tests/tour/Tour.h"

namespace {

// Must match the name in the template that Sheet parses, or RemoveSheet finds nothing to destroy.
constexpr auto kSheet = "TileSheet";

// Lays tiles out in rows of four, over whatever screen shows.
class Sheet {
public:
    template<class T>
    Ref<T> Add(std::string_view templateName, int columns = 1)
    {
        const Ref<SceneObject> tile = Instantiate(Resources::Find<SceneObject>(templateName), m_root);
        // Cell 5 is column 1 of row 1, at x = 258 * 1 - 387 = -129 and y = 770 - 364 = 406. A wide
        // tile is centred over its columns: two columns from cell 0 give column 0.5 and x = -258.
        // The row comes from the first cell alone, so a wide tile has to start where its columns
        // still fit into the row.
        const float column = static_cast<float>(m_cells % 4) + static_cast<float>(columns - 1) / 2;
        tile->GetRectTransform()->SetAnchoredPosition(
            {258 * column - 387, 770 - 364 * static_cast<float>(m_cells / 4)});
        m_cells += columns;
        return tile->GetComponent<T>();
    }

    // Returns the tile with its card already set, so that callers can put a special state on top.
    Ref<TestInventoryIcon> AddCard(const std::string& id)
    {
        const auto tile = Add<TestInventoryIcon>("CardTile");
        tile->SetCardId(GameServerManager::GetGameStateApi(), id);
        return tile;
    }

private:
    Ref<SceneObject> m_root = Instantiate(Templates::Parse(R"({"name": "TileSheet", "look": "Canvas",
        "Canvas": {"sortOrder": 1000}, "children": [{"look": "Backdrop"}]})"));
    int m_cells = 0;
};

void ShowCards(GameStage&)
{
    const auto state = GameServerManager::GetGameStateApi();
    // The grants come before the tiles, which read the state when their card is set. LeftField3 is
    // granted before its level is raised.
    RulesStage::Do("Debug_GrantCards", "ShortStop6", 1000);
    RulesStage::Do("Debug_GrantCards", "LeftField3", 1);
    RulesStage::Do("Debug_SetCardsLevel", "LeftField3", 10);

    Sheet sheet;
    sheet.AddCard("Catcher0")->SetRosterPlayer(true, false);
    for (const char* id : {"Pitcher1", "Catcher1", "Pitcher7", "ShortStop6", "LeftField3", "Pitcher2", "Catcher8"})
        sheet.AddCard(id);
    sheet.AddCard("Catcher1")->SetSwapState(true);
    sheet.AddCard("Pitcher1")->SetComingSoonState(true);
    sheet.Add<CardImageDisplayWidget>("CardImageDisplayWidget")->SetData(state, "Pitcher1", 12);
    const auto menu = sheet.Add<CardIconContextMenuWidget>("CardIconContextMenuWidget");
    menu->Show(state, "Pitcher1", menu->GetTransform());

    for (const char* id : {"Pitcher7", "DesignatedHitter0"}) {
        const auto large = sheet.Add<TestInventoryIcon>("LargeCardTile", 2);
        // Twelve cells are taken by now, so the two large tiles share the fourth row. Add places
        // them at y = 770 - 3 * 364 = -322, and being taller than the row they move down to -558.
        large->GetRectTransform()->SetAnchoredPosition(large->GetRectTransform()->AnchoredPosition() +
                                                       Vector2{0, -236});
        large->SetCardId(state, id);
    }
}

void ShowLongestNames(GameStage&)
{
    std::vector<std::string> ids = Tuning::cards()->GetAllCards();
    // Sorts by the size of the translated name, not of the id. Taking the first 20, which fill
    // five rows, needs at least 20 cards in the tuning.
    SortBy(ids,
           Descending{[](const std::string& id) { return Translations::Text(CardTuning::GetCardName(id)).size(); }});
    Sheet sheet;
    for (const std::string& id : std::span(ids).first(20))
        sheet.AddCard(id);
}

void ShowEquipment(GameStage&)
{
    const auto state = GameServerManager::GetGameStateApi();
    Sheet sheet;
    for (const std::string& id : Tuning::equipmentTuning()->GetAllEquipment())
        sheet.Add<EquipmentWidget>("EquipmentTile")->Setup(state, id);

    const auto& jersey = Tuning::equipmentTuning()->GetEquipmentById("jersey_starlight");
    // Four columns from the start of a row centre the widget at x = 258 * 1.5 - 387 = 0. The at(0)
    // needs an item with at least one stat.
    sheet.Add<JerseyStatWidget>("JerseyStatWidget", 4)
        ->SetData(jersey.id, jersey.equipmentData->GetStatDetails(jersey, {.Level = 10}).at(0));
}

// The order makes the states: the glove is set up before all equipment is granted and so shows as
// locked, the shoes after it and so as owned. The empty id with a type gives the empty slot.
void ShowMissingEquipment(GameStage&)
{
    const auto state = GameServerManager::GetGameStateApi();
    Sheet sheet;
    sheet.Add<EquipmentWidget>("EquipmentTile")->Setup(state, "", GameServer::EquipmentType::Glove);
    sheet.Add<EquipmentWidget>("EquipmentTile")->Setup(state, "glove_carbon");
    RulesStage::Do("Debug_GrantAllEquipment", 1);
    const auto won = sheet.Add<EquipmentWidget>("EquipmentTile");
    won->Setup(state, "shoes_starlight");
    won->SetCardCount(12);
}

void RemoveSheet(GameStage&)
{
    Scenes::FindObject(kSheet)->Destroy();
}

// clang-format off
const Tour kTiles{"Tiles", {
    {"TestInventoryIcon", "in every state", Player::Rich, ShowCards, RemoveSheet},
    {"TestInventoryIcon", "with the longest names", Player::Calm, ShowLongestNames, RemoveSheet},
    {"EquipmentWidget", "of every item", Player::Rich, ShowEquipment, RemoveSheet},
    {"EquipmentWidget", "empty or locked or just won", Player::Calm, ShowMissingEquipment, RemoveSheet},
}};
// clang-format on

} // namespace
