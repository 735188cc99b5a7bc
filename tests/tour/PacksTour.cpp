#include "client/rules/core/tuning/CrateTuningData.h"
#include "client/rules/core/tuning/TuningData.h"
#include "client/ui/crates/packs/CardPackDetailsPopupScreen.h"
#include "client/ui/crates/packs/CardPackImageWidget.h"
#include "tests/support/FakeAnswers.h"
#include "tests/support/ResultsStage.h"
#include "tests/tour/Tour.h"

namespace {

Tour::Story Details(std::string pack)
{
    return [=](GameStage&) { CardPackDetailsPopupScreen::Show(pack); };
}

Tour::Story Card(std::string card)
{
    return [=](GameStage&) { CardPackPlayerCardPopupScreen::Show(card); };
}

void ShowPool(GameStage&)
{
    FakeAnswer("crate_uses_gacha", "true");
    FakeAnswer("dump_pool", R"({"pulls": 5, "items": [
        {"active": true, "item": "Pitcher7", "type": "Cards", "rarity": 4, "chance": 0.025, "amount": 1, "featured": true},
        {"active": true, "item": "jersey_starlight", "type": "Equipment", "rarity": 3, "chance": 0.1, "amount": 2, "featured": true},
        {"active": true, "item": "Regular", "type": "Currency", "chance": 1, "amount": [100, 250]},
        {"active": true, "item": "ProToken", "type": "Tokens", "rarity": 2, "chance": 0.25, "amount": 3},
        {"active": true, "item": "maple_bat", "type": "Bats", "chance": 0.5, "amount": 2},
        {"active": true, "item": "trail_flame", "type": "BallTrail", "chance": 0.125, "amount": 1}]})");
    CardPackDetailsPopupScreen::Show("event_pack");
}

void ShowPerks(GameStage& game)
{
    auto& crates = *const_cast<GameServer::TuningData&>(*GameServerManager::Tuning()).crates;
    crates.Crates.At("gold").Rewards->ChanceTokens = {{0.25, "AllstarToken", {1, 3}}, {0.05, "LegendaryToken", {1, 1}}};
    CardPackDetailsPopupScreen::Show("gold");
    game.Run(1);
    game.Tap("#infoButton");
}

void ShowPictures(GameStage&)
{
    const Ref<SceneObject> sheet = Results::ShowWidgets(R"(
        {"template": "PackMarker", "offset": [-240, 0]}, {"template": "PackMarker"},
        {"template": "PackMarker", "offset": [240, 0]}, {"template": "OfferGear", "offset": [0, 320]})");
    const auto markers = sheet->GetComponentsInChildren<CardPackProgressHandle>();
    for (int i = 0; i < std::ssize(markers); ++i) {
        markers[i]->SetPackImage("Golden");
        markers[i]->SetScore(50 * (i + 1));
        markers[i]->SetState(static_cast<CardPackProgressHandle::State>(i));
    }
    sheet->GetComponentInChildren<EquipmentImageWidget>()->SetData({"jersey_starlight", 12});
}

// clang-format off
const Tour kPacks{"Packs", {
    {"CardPackDetailsPopupScreen", "of cards and currencies", Player::Calm, Details("gold")},
    {"CardPackDetailsPopupScreen", "with cards by chance", Player::Rich, Details("store_allstar")},
    {"CardPackDetailsPopupScreen", "with gear and a card by chance", Player::Rich, Details("event_pack_big")},
    {"CardPackDetailsPopupScreen", "of one certain card", Player::Calm, Details("season_legend")},
    {"CardPackDetailsPopupScreen", "of gear", Player::Rich, Details("store_equipment_1")},
    {"CardPackDetailsPopupScreen", "of a pool", Player::Rich, Details("event_pack")},
    {"CardPackDetailsPopupScreen", "of a pool of every kind", Player::Rich, ShowPool},
    {"CardPackDetailsPopupScreen", "of a few tickets", Player::Rich, Details("season_accelerator")},
    {"CratePerksPopup", "with tokens by chance", Player::Rich, ShowPerks},
    {"CardPackPlayerCardPopupScreen", "of a card not found yet", Player::Calm, Card("Pitcher8")},
    {"CardPackPlayerCardPopupScreen", "of a batter", Player::Rich, Card("DesignatedHitter7")},
    {"CardPackProgressHandle", "in every state", Player::Calm, ShowPictures, Results::RemoveWidgets},
}};
// clang-format on

} // namespace
