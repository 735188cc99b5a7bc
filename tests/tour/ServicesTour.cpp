/*
 * Opens the video ad, the offerwall, the help desk, the friend invitation and the rating popup by
 * calling their services directly, with no way through the menus.
 */
#include "client/services/HelpShiftManager.h"
#include "client/services/ads/AdManager.h"
#include "client/services/ads/TapJoyManager.h"
#include "client/services/links/RatingsPopupScreen.h"
#include "client/services/logins/FacebookManager.h"
#include "tests/tour/Tour.h"

namespace {

void WatchVideo(GameStage&)
{
    // ShowAd returns a routine, which the manager has to be given to run. The stop settles for 1.5
    // seconds, so that the video is still playing when it is looked at.
    AdManager::Instance()->StartRoutine(AdManager::Instance()->ShowAd({}, "DefaultRewardedVideo", {}));
}

void DeclineToRate(GameStage& game)
{
    RatingsPopupScreen::Show();
    game.Tap("No Thanks");
}

const Tour kServices{
    "Services",
    {
        {"platform.VideoPlacard", "half watched", Player::Calm, WatchVideo, {}, 1.5},
        {"platform.Overlay", "offerwall", Player::Calm,
         [](GameStage&) { TapJoyManager::Instance()->ShowOfferwall({}); }},
        {"platform.Overlay", "help desk", Player::Calm, [](GameStage&) { HelpShiftManager::ShowFAQ(); }},
        {"platform.Overlay", "friends", Player::Calm, [](GameStage&) { FacebookManager::FacebookInvite(); }},
        {"RatingsPopupScreen", "rating", Player::Calm, [](GameStage&) { RatingsPopupScreen::Show(); }},
        {"RatingsPopupScreen", "feedback", Player::Calm, DeclineToRate},
    }};

} // namespace
