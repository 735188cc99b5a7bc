#include "client/backend_kit/JSONNode.h"
#include "client/rules/core/state/ClubStateData.h"
#include "client/rules/core/tuning/CrateTuningData.h"
#include "client/rules/core/tuning/TuningData.h"
#include "client/ui/crates/packs/CardPackContents.h"
#include "client/ui/crates/packs/CardPackDetailsPopupScreen.h"
#include "client/ui/crates/packs/CardPackImageWidget.h"
#include "client/ui/crates/packs/GachaCard.h"
#include "engine/text/Text.h"
#include "tests/support/FakeAnswers.h"
#include "tests/support/GameStage.h"
#include "tests/support/ResultsStage.h"
#include "tests/support/RulesStage.h"
#include "tests/support/Sounds.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::FieldsAre;

namespace {

GameServer::CrateTuningData& CrateTuning()
{
    return *const_cast<GameServer::TuningData&>(*GameServerManager::Tuning()).crates;
}

std::vector<std::string> GachaCardsOnShow()
{
    std::vector<std::string> lines;
    for (const auto& card : CardPackDetailsPopupScreen::Instance()->Owner()->GetComponentsInChildren<GachaCard>())
        lines.push_back(card->NameText->GetText() + " " + card->AmountText->GetText());
    return lines;
}

TEST(GachaPool, SumsEntriesOfOneIdAndKindAndDropsWhatIsInactiveOrUnknown)
{
    const RulesStage stage;
    const GachaPool pool(JSONNode::ParseJSON(R"({"pulls": 4, "items": [
        {"active": true, "item": "a", "type": "Cards", "rarity": 2, "chance": 0.5, "amount": [1, 3]},
        {"active": true, "item": "a", "type": "Bats", "chance": 0.25, "amount": [1, 2, 3]},
        {"active": false, "item": "a", "type": "Cards", "chance": 0.5, "amount": 100},
        {"active": true, "item": "b", "type": "cards", "chance": 1, "amount": 1},
        {"active": true, "item": "a", "type": "Cards", "rarity": 4, "chance": 0.5, "amount": [2], "featured": true}]})"));

    const auto cards = FieldsAre("a", GachaItemType::Cards, 2, 1.0, 5.0, true);
    EXPECT_THAT(pool.AllItems, ElementsAre(cards, FieldsAre("a", GachaItemType::Bats, 0, 0.25, 0.0, false)));
    EXPECT_THAT(pool.GuaranteedItems, ElementsAre(cards));
    EXPECT_THAT(pool.FeaturedItems, ElementsAre(cards));
    EXPECT_THROW(pool.AllItems[0] + pool.AllItems[1], std::invalid_argument);
}

TEST(PackDetails, APoolIsListedByKindAndRarityWithoutTicketsThatCannotBeGranted)
{
    GameStage game(Player::Calm);
    FakeAnswer("can_grant_tickets", "0");
    FakeAnswer("crate_uses_gacha", "true");
    FakeAnswer("dump_pool", R"({"pulls": 3, "items": [
        {"active": true, "item": "jersey_starlight", "type": "Equipment", "rarity": 3, "chance": 0.125, "amount": 1},
        {"active": true, "item": "SeasonTicket", "type": "Currency", "chance": 1, "amount": 9},
        {"active": true, "item": "ProToken", "type": "Tokens", "rarity": 2, "chance": 1, "amount": 2.9},
        {"active": true, "item": "AllstarToken", "type": "Tokens", "rarity": 3, "chance": 1, "amount": 4},
        {"active": true, "item": "Regular", "type": "Currency", "chance": 1, "amount": 50}]})");

    // The second time its rows are used again.
    for (int round = 0; round < 2; ++round) {
        CardPackDetailsPopupScreen::Show("gold");
        game.See("Holds 3 cards");
        EXPECT_THAT(GachaCardsOnShow(), ElementsAre("Coins x50", testing::EndsWith("x4"), testing::EndsWith("x2"),
                                                    testing::EndsWith("x1")));
        game.ScrollTo("Legendary");
        game.Tap("OK");
    }
}

TEST(PackDetails, ShowsEachPackAfreshAndLeadsToItsCertainCard)
{
    GameStage game(Player::Calm);
    CardPackDetailsPopupScreen::Show("gold");
    game.See("Holds 35 cards");
    game.See("ALL-STAR");
    EXPECT_FALSE(game.CanTap("#infoButton"));
    CardPackDetailsPopupScreen::Instance()->popup->cardpackContents->Populate(game.State(), "gold", 2);
    game.See("Holds 37 cards");

    CardPackDetailsPopupScreen::Show("season_legend");
    game.See("This player is guaranteed!");
    EXPECT_FALSE(game.Sees("ALL-STAR"));
    game.Tap(PlayerNameOrId("Pitcher8"));
    game.See("Player Card");
}

TEST(PackDetails, NameTheBatsAndCurrenciesBesideThePlayers)
{
    GameStage game(Player::Rich);
    CardPackDetailsPopupScreen::Show("series_champion");
    game.See("Holds 48 cards");
    game.See("Coins");
    game.See("Thunder Bat");
}

TEST(PackDetails, EveryShippedPackCanBeShown)
{
    GameStage game(Player::Rich);
    for (const std::string& pack : CrateTuning().Crates.Keys()) {
        CardPackDetailsPopupScreen::Show(pack);
        game.Frame();
        EXPECT_THAT(game.TakeErrors(), testing::IsEmpty()) << pack;
    }
}

TEST(PackMarker, SoundsOnlyWhenItIsReachedFromAhead)
{
    using enum CardPackProgressHandle::State;
    GameStage game(Player::Calm);
    const auto marker =
        Results::ShowWidgets(R"({"template": "PackMarker"})")->GetComponentInChildren<CardPackProgressHandle>();
    marker->SetTier(1);
    TakePlayedSounds();
    for (const auto state : {CURRENT, CURRENT, PAST, CURRENT})
        marker->SetState(state);
    EXPECT_THAT(TakePlayedSounds(), ElementsAre(testing::EndsWith("Tier02Sting")));
}

TEST(CratePerks, TellTheLeaguesBonusAndTheClubsBoost)
{
    GameStage game(Player::Calm);
    std::ranges::fill(CrateTuning().LeagueCardBonus, 0.29);
    GameServer::ClubStateData::Instance =
        GameServer::ClubStateData::CreateDummyIncompleteClubStateData("club", "Otters", {});
    GameServer::ClubStateData::Instance->Attributes.Division = 2;

    CardPackDetailsPopupScreen::Show("gold");
    game.Run(1);
    game.Tap("#infoButton");
    game.See("+29%");
    game.See("+25%");
    game.See("Find more ALL-STAR cards in your packs.");
    game.Tap("#closePerks");
    game.SeeNo("+29%");
    game.See("What's Inside");
}

} // namespace
