/*
 * Checks that the manager rebuilds its match records and decks at a boot, sets a deck for one side
 * alone and keeps screenshots as copies. The fixture adds the manager to a session that has
 * already booted, so its records appear only after a Reboot, which the tests call first where they
 * need them.
 */
#include "client/match/engine/PostMatchData.h"
#include "client/match/engine/PreMatchData.h"
#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/core/tuning/CardsTuningData.h"
#include "client/session/GameManager.h"
#include "client/session/Tuning.h"
#include "engine/render/Camera.h"
#include "tests/client/session/PlayerStage.h"
#include "tests/support/FakeAnswers.h"

namespace {

using namespace testing;
using engine::Ref;

struct MatchHolder : PlayerStage {
    MatchHolder() { Tuning::Init(); }

    const Ref<GameManager> manager = Add<GameManager>();
};

TEST_F(MatchHolder, EveryBootMakesNewRecordsAndLoadouts)
{
    EXPECT_EQ(GameManager::InningsPerMatch(), 0);
    EXPECT_THAT(manager->GetPlayerCardDeck(0), IsEmpty());

    // Until this boot reaches the manager, the innings are 0 and the decks empty, as checked
    // above.
    Reboot();
    const auto first = manager->preMatchData;
    EXPECT_EQ(GameManager::InningsPerMatch(), gamestate->Match().GetInningsPerMatch());
    EXPECT_THAT(manager->GetPlayerCardDeck(1), SizeIs(opponent->Cards().ActiveDeckCards().size()));
    EXPECT_THROW(manager->LoadCardDeck(2), LookupError);

    FakeAnswer("get_active_deck", R"(["Pitcher0", "Catcher0"])");
    Reboot();
    EXPECT_NE(manager->preMatchData, first);
    EXPECT_THAT(manager->GetPlayerCardDeck(0), ElementsAre("Pitcher0", "Pitcher1"));

    FakeAnswer("get_active_deck", "[]");
    manager->LoadCardDeck(0);
    // An empty answer does not leave an empty deck: it is filled to the size that the tuning
    // gives.
    EXPECT_THAT(manager->GetPlayerCardDeck(0), SizeIs(GameServerManager::Tuning()->cards->Deck->Size));
}

TEST_F(MatchHolder, ADeckIsSetForItsSideOnly)
{
    const GameManager::CardIds starters = gamestate->Cards().ActiveDeckCards();
    const GameManager::CardIds bots = opponent->Cards().ActiveDeckCards();
    GameManager::CardIds deck = starters;
    deck.front() = "Pitcher1";
    RulesStage::Do("Debug_GrantCards", "Pitcher1", 1);

    // Index 2 is no side. Here the call returns and the player's deck stays as it was, while
    // LoadCardDeck(2) throws.
    manager->SetPlayerCardDeck(2, deck);
    EXPECT_EQ(gamestate->Cards().ActiveDeckCards(), starters);
    manager->SetPlayerCardDeck(0, deck);
    EXPECT_EQ(gamestate->Cards().ActiveDeckCards(), deck);
    EXPECT_EQ(opponent->Cards().ActiveDeckCards(), bots);

    // The bot's own cards in another order make a deck that differs from the old one without
    // granting it anything.
    const GameManager::CardIds reversed(bots.rbegin(), bots.rend());
    manager->SetPlayerCardDeck(1, reversed);
    EXPECT_EQ(opponent->Cards().ActiveDeckCards(), reversed);
}

TEST_F(MatchHolder, AScreenshotIsACopyAndTakesThePlaceOfTheLastOne)
{
    Reboot();
    manager->screenshotRenderTexture = CreateAsset<Texture>(8, 4);
    const Ref<Camera> camera = Add<Camera>();
    manager->TakeScreenshot(camera);
    const Ref<Texture> first = manager->postMatchData->screenshot;

    camera->clearColor = Colors::kRed;
    manager->TakeScreenshot(camera);
    // Blackening the source after the shot tells a copy from a shared texture: a shared one would
    // read black below. In an 8 by 4 texture, (7, 3) is the far corner.
    manager->screenshotRenderTexture->Fill(Colors::kBlack);
    Frame();
    EXPECT_EQ(manager->postMatchData->screenshot->PixelAt(7, 3), Colors::kRed);
    // The first screenshot is gone once the second has replaced it and a frame has passed, and the
    // camera no longer draws into the texture.
    EXPECT_FALSE(first || camera->target);
}

} // namespace
