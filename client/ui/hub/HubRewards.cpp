#include "client/ui/hub/HubRewards.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/backend_kit/Plugin.h"
#include "client/rules/core/commands/CollectionCommands.h"
#include "client/rules/core/commands/CrateCommands.h"
#include "client/rules/core/commands/SocialCommands.h"
#include "client/rules/economy/AdFunctions.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/PendingRewardsFunctions.h"
#include "client/rules/economy/SocialFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameNimbusRequests.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKManager.h"
#include "client/session/RewardClaims.h"
#include "client/session/Tuning.h"
#include "client/ui/crates/reveal/CoinRewardPopupScreen.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/crates/reveal/RecoverPickItemPopup.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/LoadingScreen.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/store/ConfirmPurchasePopupScreen.h"
#include "engine/localisation/Translations.h"

using namespace GameServer;

namespace {

using Claim = std::pair<PendingRewardType, const char*>;
using ClaimResult = GameServerManager::GameStateApi::ClaimResult;

constexpr auto kPurchaseMessage = "DIALOG_CURRENCY_REWARD_IAP_TRANSACTION";

// In the order of claiming, each with the message of its currency popup.
constexpr Claim kClaims[] = {
    {PendingRewardType::IAP, kPurchaseMessage},
    {PendingRewardType::DailyReward, kPurchaseMessage},
    {PendingRewardType::Support, "DIALOG_CURRENCY_REWARD_SUPPORT_TRANSACTION"},
    {PendingRewardType::FacebookConnect, "DIALOG_CURRENCY_REWARD_FACEBOOK_CONNECT_TRANSACTION"},
    {PendingRewardType::SocialReward, "DIALOG_CURRENCY_REWARD_COMMUNITY_FOLLOW"},
};

void Reveal(const GrantedRewards& rewards, const std::string& crateKey, const RevealCallback& onClosed)
{
    const Ref<CrateVisualTuning> visuals = Tuning::crateVisual();
    const auto* visual = visuals->OfCrate(crateKey);
    OpenCrateScreen::Show(rewards, visual ? visual : visuals->DefaultRewardVisual(), onClosed,
                          PendingRewardType::NoType);
}

// Not so the ad pass, which is only a flag.
bool HasSomethingToShow(const QSDKManager::Rewards& rewards)
{
    return rewards && (!rewards->Empty() || !rewards->receipt.empty());
}

void Present(const GrantedRewards& rewards, const std::string& messageKey)
{
    if (!rewards.IsOnlyCurrency() || !rewards.receipt.empty())
        return Reveal(rewards, rewards.rewardId, &OpenCrateScreen::RestartHubAfterComplete);
    CoinRewardPopupScreen::Announce(rewards.currency, messageKey);
}

// It presents with the answer itself. A frame later the hub's next chain could already have opened something else.
void AwaitClaim(const std::string& reason, const std::string& pendingRewardId, const PendingReward& source,
                const std::string& messageKey)
{
    RewardClaims::AwaitRewards(reason, [=](const QSDKManager::Rewards& rewards) {
        Analytics::claimPendingReward(pendingRewardId, rewards);
        if (!HasSomethingToShow(rewards))
            return;
        if (source.crateKey.empty())
            Present(*rewards, messageKey);
        else
            Reveal(*rewards, source.crateKey, &OpenCrateScreen::ReturnToHubAfterComplete);
    });
}

void OfferChoice(const std::string& pendingRewardId)
{
    const auto onPick = [=](const std::string&, const ClaimResult& claim) {
        if (claim.rewardSource)
            AwaitClaim("ClaimPendingChoiceReward", pendingRewardId, *claim.rewardSource,
                       "DIALOG_CURRENCY_REWARD_COMMUNITY_FOLLOW");
    };
    const PendingReward choice = gamestate()->PendingRewards().GetPendingRewardData(pendingRewardId).value();
    if (choice.choiceBats.empty())
        RecoverPickItemPopup::ShowCards(pendingRewardId, choice.choiceCards.at(0), onPick);
    else
        RecoverPickItemPopup::ShowBats(pendingRewardId, choice.choiceBats.front(), onPick);
}

void ReportAppRequests()
{
    if (const auto result = gamestate()->ExecuteCommand(CommandApi::ProcessAppRequestMessages{}))
        for (const std::string& instanceId : result->messages)
            if (!instanceId.empty())
                Analytics::AppRequest(instanceId);
}

} // namespace

void HubScreen::PendingCratesCheck()
{
    if (!gamestate()->Crates().HasPendingCrates())
        return;
    gamestate()->ExecuteCommand(CommandApi::Crates::ActuallyOpenPendingCrates{});
    RewardClaims::AwaitRewards("ActuallyOpenPendingCrates", [](const QSDKManager::Rewards& rewards) {
        if (HasSomethingToShow(rewards))
            Present(*rewards, kPurchaseMessage);
    });
}

// One at a time: the end of each starts the chain, and so this, again.
bool ClaimFirstPendingReward(PendingRewardType type)
{
    const std::vector<std::string> ids = gamestate()->PendingRewards().GetPendingRewardsByType(type);
    if (ids.empty())
        return false;
    const char* messageKey = std::ranges::find(kClaims, type, &Claim::first)->second;
    const auto source = gamestate()->ClaimPendingReward(ids.front()).rewardSource;
    if (source)
        AwaitClaim("ClaimPendingReward", ids.front(), *source, messageKey);
    return source.has_value();
}

void HubScreen::PendingRewardsCheck(bool checkForSupportIfFail)
{
    for (const Claim& claim : kClaims)
        if (ClaimFirstPendingReward(claim.first))
            return;
    if (!OfferNextChoice() && checkForSupportIfFail)
        CheckForSupportItems();
}

// Closing the popup is an arrival too, so one that the player puts off would come back at once.
bool HubScreen::OfferNextChoice()
{
    for (const std::string& id :
         gamestate()->PendingRewards().GetPendingRewardsByType(PendingRewardType::ChoiceReward)) {
        if (!m_offeredChoices.insert(id).second)
            continue;
        OfferChoice(id);
        return true;
    }
    return false;
}

void HubScreen::CheckForSupportItems()
{
    GameNimbusRequests::CheckForSupportItems({this, &HubScreen::OnCheckForSupportItems});
}

void HubScreen::OnCheckForSupportItems(bool success, bool hasItems, bool hasUpdates)
{
    // It must not replace a question that is being asked. The next arrival checks again.
    if (!success || MenuManager::GetTopMenu() != this)
        return;
    if (hasItems) {
        GenericPopupScreen::Show("REWARDS", "SUPPORT_ITEMS_REWARD_MESSAGE", false, false);
        GenericPopupScreen::SetOnConfirmAction({this, &HubScreen::ClaimSupportItems});
    } else if (hasUpdates) {
        ClaimSupportItems();
    }
}

void HubScreen::ClaimSupportItems()
{
    LoadingScreen::Show(Translations::Text("HUB_SCREEN_CLAIM_SUPPORT_ITEMS"), false);
    Plugin::CallQSDKFunction("CommandGetSupportItems");
    const auto onPosted = [this](bool success, const JSONNode&, const std::string&) {
        LoadingScreen::Hide();
        OnClaimSupportItems(success);
    };
    QSDKManager::ForcePostBulkCommands("GetSupportItems", {this, onPosted});
}

void HubScreen::OnClaimSupportItems(bool success)
{
    if (!success)
        return;
    GameServerManager::LoadGameState(false, true);
    if (gamestate()->Social().HasAppRequestMessages())
        ReportAppRequests();
    gamestate()->ExecuteCommand(CommandApi::ConsumeSupportItems{});
    PendingRewardsCheck(false);
}

void HubScreen::PurchaseAdPass()
{
    audioEvents()->buttonMed.Play();
    const auto onPurchased = [this](const std::string&, const PendingReward::IAPResult& purchase, Vector3) {
        ClaimAdPass(purchase.pendingRewardId);
    };
    ConfirmPurchasePopupScreen::ShowIAP(gamestate()->IAPs().GetIAPProduct(gamestate()->Ads().AdPassOfferID()), {});
    ConfirmPurchasePopupScreen::SetSuccessIAPCallback({this, onPurchased});
}

void HubScreen::ClaimAdPass(const std::string& pendingRewardId)
{
    const auto onGranted = [this](const QSDKManager::Rewards&) {
        m_adPassButton->SetActive(false);
        audioEvents()->hubScreen.iapSuccessconfetti.Play();
    };
    if (gamestate()->ClaimPendingReward(pendingRewardId).rewardSource)
        RewardClaims::AwaitRewards("ClaimPendingReward", {this, onGranted});
}
