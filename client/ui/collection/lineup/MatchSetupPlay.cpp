#include "client/match/engine/PreMatchData.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/pvp/matchmaking/MatchmakingScreen.h"
#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/competition/MetagameFunctions.h"
#include "client/rules/core/Registry.h"
#include "client/rules/core/commands/CollectionCommands.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/BoostFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/EnergyFunctions.h"
#include "client/session/GameManager.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/RosterScreen.h"
#include "client/ui/collection/lineup/BoostSelectScreen.h"
#include "client/ui/collection/lineup/MatchSetupScreen.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/modes/race/MetagameBatSelectScreen.h"
#include "client/ui/store/CurrencyConversionDynamicOfferPopupScreen.h"
#include "client/ui/store/StoreItemPurchasePopupScreen.h"
#include "client/ui/store/offers/OfferDisplay.h"
#include "client/ui/store/videos/RewardedVideo.h"
#include "engine/base/Lists.h"

using namespace GameServer;

namespace {

const std::string kAimBatId = "aimassist_bat";

} // namespace

bool MatchSetupScreen::CheckSalaryCap(const std::shared_ptr<GameServerManager::GameStateApi>& gamestate)
{
    if (!gamestate->Cards().HasExceededSalaryCap())
        return false;
    Open();
    RosterScreen::ExplainSalaryCap();
    return true;
}

void MatchSetupScreen::OnWorldButtonClicked()
{
    GameManager::PreMatch().worldId = m_worldIndex;
    const std::string metagameId = gamestate()->Metagame().GetActiveMetagame();
    const Callback<> showNextScreen{this, [this, metagameId] { ShowNextScreen(metagameId); }};

    if (CheckSalaryCap(gamestate()))
        return;
    if (!gamestate()->Match().CanAffordEntryFee(m_worldIndex))
        return OfferEntryFee(showNextScreen);
    if (!OfferAimAssistBat(showNextScreen))
        showNextScreen();
}

void MatchSetupScreen::OfferEntryFee(const Callback<>& onBought)
{
    if (gamestate()->Energy().IsEnabled())
        GenericPopupScreen::Show("CURRENCY_CONVERSION_DYNAMIC_OFFER_TITLE", "CURRENCY_CONVERSION_DYNAMIC_OFFER_TEXT",
                                 false, false);
    else
        CurrencyConversionDynamicOfferPopupScreen::Show(
            CurrencyDict::Create("Regular", gamestate()->Match().GetEntryFee(m_worldIndex)), onBought);
}

bool MatchSetupScreen::OfferAimAssistBat(const Callback<>& onDeclined)
{
    const BatFunctions bats = gamestate()->Bats();
    if (bats.GetActiveBat() != bats.GetDefaultBat() || IndexOf(bats.GetAllBats(false), kAimBatId) < 0)
        return false;

    if (bats.GetBatCount(kAimBatId) >= 1) {
        GenericPopupScreen::OkCancelDialog("AIMASSIST_BAT_SWAP_TITLE", "AIMASSIST_BAT_SWAP_MESSAGE",
                                           {this, [this] { SwapToBat(kAimBatId); }}, onDeclined);
        return true;
    }
    if (!Registry::match_manager.Call("has_pre_game_ad_offer").GetBool())
        return false;

    const Callback<> watch{this, [this] { WatchPreGameAdOffer(kAimBatId); }};
    const Callback<> buy{this,
                         [this] { StoreItemPurchasePopupScreen::ShowAimBat(kAimBatId, SwapAfterReveal(kAimBatId)); }};
    GenericPopupScreen::DoubleOptionDialog("AIMASSIST_BAT_SWAP_TITLE", "AIMASSIST_BAT_ACQUIRE_MESSAGE",
                                           "AIMASSIST_BAT_ACQUIRE_AD", "AIMASSIST_BAT_ACQUIRE_GEMS", watch, buy, true,
                                           onDeclined);
    return true;
}

void MatchSetupScreen::WatchPreGameAdOffer(const std::string& batId)
{
    RewardedVideo::Show("AimAssistBat", [batId, swap = SwapAfterReveal(batId)] {
        const auto rewards = gamestate()->ExecuteCommand(CommandApi::GrantPreMatchBat{._batID = batId});
        OfferDisplay::Reveal(rewards, gamestate()->Bats().GetCrateVisualKey(batId), swap);
    });
}

RevealCallback MatchSetupScreen::SwapAfterReveal(const std::string& batId)
{
    return {this, [this, batId](const auto& state, const GrantedRewards&) {
                if (state->Bats().GetBatCount(batId) > 0)
                    SwapToBat(batId);
            }};
}

void MatchSetupScreen::SwapToBat(const std::string& batId)
{
    gamestate()->ExecuteCommand(CommandApi::SwapActiveBat{.batId = batId});
    BatButtonSetup();
}

void MatchSetupScreen::ShowNextScreen(const std::string& metagameId)
{
    const Callback<> showMatchMakingScreen{this, [this, metagameId] {
                                               MatchmakingScreen::Show(m_worldIndex, m_matchType, m_isVersusMatch, {},
                                                                       {}, metagameId);
                                           }};
    const Callback<> showMetagameBatScreen = [showMatchMakingScreen] {
        MetagameBatSelectScreen::Show(showMatchMakingScreen);
    };
    const Callback<>& play = metagameId.empty() || Tutorial::IsActive() ? showMatchMakingScreen : showMetagameBatScreen;

    if (gamestate()->Boosts().Enabled())
        BoostSelectScreen::Show(play);
    else
        play();
}
