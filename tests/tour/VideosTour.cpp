/*
 * Shows the offers that reward watching a video, each after the event that gives it a reason: a
 * lost match, a won match, claimed rewards or a boss hunt. The stories prepare that event first
 * and show the offer last. The offers with a "No Thanks" button are left through Decline.
 */
#include "client/rules/competition/BossHuntFunctions.h"
#include "client/rules/economy/GrantedRewards.h"
#include "client/session/GameStateApi.h"
#include "client/ui/store/videos/AdBonusCrateScreen.h"
#include "client/ui/store/videos/BoostVideoOfferButton.h"
#include "client/ui/store/videos/ChainVideoRewards.h"
#include "client/ui/store/videos/PostMatchVideoOffers.h"
#include "platform/ads/LocalAdNetwork.h"
#include "tests/support/BossHunts.h"
#include "tests/support/LocalService.h"
#include "tests/support/ResultsStage.h"
#include "tests/support/RulesStage.h"
#include "tests/tour/Tour.h"

namespace {

void Decline(GameStage& game)
{
    game.Tap("No Thanks");
}

// A score of 2 to 3 is a loss, and so there are trophies to win back. The offer comes up from the
// results, not from a call here.
void LoseTrophies(GameStage& game)
{
    Results::Show({.score = 2, .opponentScore = 3});
    game.See("Second Wind");
}

void OfferCoins(GameStage&)
{
    RulesStage::WinMatch();
    DoubleMatchRewardsSpecialOfferPopupScreen::Show({});
}

void OfferBonusCrate(GameStage& game)
{
    AdBonusCrateScreen::Show({}, game.State(), {});
}

void OfferBonusCrateWithoutVideo(GameStage& game)
{
    // The ad network has to run out of videos before the screen opens, so that it opens without
    // one to offer.
    Local<platform::LocalAdNetwork>().video = platform::LocalAdNetwork::Video::None;
    OfferBonusCrate(game);
}

// Refreshing first starts the chain, and the two claims then stand for two watched videos.
void OpenChain(GameStage&)
{
    RulesStage::Do("RefreshChainVideoRewards");
    RulesStage::Do("ClaimNextChainVideoReward", 0);
    RulesStage::Do("ClaimNextChainVideoReward", 2);
    ChainVideoRewardsScreen::Show();
}

void OfferDamage(GameStage& game)
{
    // The popup needs the key and type of a running event, so the story waits for a hunt to take
    // them from.
    const GameServer::OpEventInfo hunt = AwaitHunt(game, GameServer::OpsTuningType::BossHunt);
    BoostVideoPopupScreen::Show(hunt.modeKey, hunt.modeType);
}

// clang-format off
const Tour kVideos{"Videos", {
    {"RegainMatchTrophiesSpecialOfferPopupScreen", "after a loss", Player::Rich, LoseTrophies, Decline},
    {"DoubleMatchRewardsSpecialOfferPopupScreen", "after a win", Player::Calm, OfferCoins, Decline},
    {"AdBonusCrateScreen", "with a video", Player::Calm, OfferBonusCrate, Decline},
    {"AdBonusCrateScreen", "without a video", Player::Calm, OfferBonusCrateWithoutVideo, Decline},
    {"ChainVideoRewardsScreen", "after two videos", Player::Calm, OpenChain},
    {"BoostVideoPopupScreen", "before a video", Player::Rich, OfferDamage},
}};
// clang-format on

} // namespace
