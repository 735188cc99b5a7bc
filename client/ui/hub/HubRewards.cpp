#include "client/audio/MenuAudioEvents.h"
#include "client/backend_kit/Plugin.h"
#include "client/common/CoroutineManager.h"
#include "client/rules/core/commands/CollectionCommands.h"
#include "client/rules/core/commands/CrateCommands.h"
#include "client/rules/core/commands/SocialCommands.h"
#include "client/rules/economy/AdFunctions.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/PendingRewardsFunctions.h"
#include "client/rules/economy/SocialFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/BootFlow.h"
#include "client/session/GameNimbusRequests.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKManager.h"
#include "client/session/RewardClaims.h"
#include "client/session/Tuning.h"
#include "client/ui/crates/CoinRewardPopupScreen.h"
#include "client/ui/crates/OpenCrateScreen.h"
#include "client/ui/crates/RecoverPickItemPopup.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/LoadingScreen.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/store/ConfirmPurchasePopupScreen.h"
#include "engine/localisation/Translations.h"

using namespace GameServer;

namespace {

using GameState = std::shared_ptr<GameServerManager::GameStateApi>;
using ClaimResult = GameServerManager::GameStateApi::ClaimResult;

constexpr auto kPurchaseMessage = "DIALOG_CURRENCY_REWARD_IAP_TRANSACTION";

// In the order of claiming, each with the message of its currency popup.
constexpr std::pair<PendingRewardType, const char*> kClaims[] = {
    {PendingRewardType::IAP, kPurchaseMessage},
    {PendingRewardType::DailyReward, kPurchaseMessage},
    {PendingRewardType::Support, "DIALOG_CURRENCY_REWARD_SUPPORT_TRANSACTION"},
    {PendingRewardType::FacebookConnect, "DIALOG_CURRENCY_REWARD_FACEBOOK_CONNECT_TRANSACTION"},
    {PendingRewardType::SocialReward, "DIALOG_CURRENCY_REWARD_COMMUNITY_FOLLOW"},
    {PendingRewardType::ChoiceReward, "DIALOG_CURRENCY_REWARD_COMMUNITY_FOLLOW"},
};

GameState Player()
{
    return GameServerManager::GetGameStateApi();
}

Routine AwaitPick(std::string pendingRewardId, ClaimResult& claim)
{
    const auto pick = std::make_shared<std::optional<ClaimResult>>();
    const RecoverPickItemPopup::OnPickRewardCallback onPick = [pick](const std::string&, const ClaimResult& result) {
        *pick = result;
    };
    const PendingReward choice = Player()->PendingRewards().GetPendingRewardData(pendingRewardId).value();
    if (choice.choiceBats.empty())
        RecoverPickItemPopup::ShowCards(pendingRewardId, choice.choiceCards.at(0), onPick);
    else
        RecoverPickItemPopup::ShowBats(pendingRewardId, choice.choiceBats.front(), onPick);
    co_await Until([&] { return pick->has_value(); });
    claim = **pick;
}

Routine RestartMenuSystemAfter(Sequence presentation)
{
    co_await presentation;
    // The player may have moved on while the coins flew.
    if (MenuManager::GetTopMenu().As<HubScreen>())
        BootFlow::RestartMenuSystem();
}

void OnCollectedSupportItems(const GameState&, const GrantedRewards& rewards)
{
    CoroutineManager::StartCoroutine(RestartMenuSystemAfter(OpenCrateScreen::ShowCurrencyPresentation(rewards)));
}

void Reveal(const GrantedRewards& rewards, const std::string& crateKey, const RevealCallback& onClosed)
{
    const Ref<CrateVisualTuning> visuals = Tuning::crateVisual();
    const auto* visual = visuals->GetRewardVisuals(Player()->Crates().GetCrateIconAssetId(crateKey));
    OpenCrateScreen::Show(rewards, visual ? visual : visuals->GetRewardVisuals("Free"), onClosed,
                          PendingRewardType::NoType);
}

void Present(const GrantedRewards& rewards, const std::string& messageKey)
{
    if (!rewards.IsOnlyCurrency())
        return Reveal(rewards, rewards.rewardId, &OnCollectedSupportItems);
    for (const auto& [key, amount] : rewards.currency)
        CoinRewardPopupScreen::Show(ParseEnum<CurrencyType>(key), amount, messageKey);
}

void ReportAppRequests()
{
    if (const auto result = Player()->ExecuteCommand(CommandApi::ProcessAppRequestMessages{}))
        for (const std::string& instanceId : result->messages)
            if (!instanceId.empty())
                Analytics::AppRequest(instanceId);
}

} // namespace

void HubScreen::StartClaiming(Routine check)
{
    m_claiming.Stop();
    m_claiming = StartRoutine(std::move(check));
}

Routine HubScreen::PendingCratesCheck()
{
    if (!Player()->Crates().HasPendingCrates())
        co_return;
    Player()->ExecuteCommand(CommandApi::Crates::ActuallyOpenPendingCrates{});
    QSDKManager::Rewards rewards;
    co_await RewardClaims::AwaitGrant("ActuallyOpenPendingCrates", rewards);
    if (rewards && !rewards->Empty())
        Present(*rewards, kPurchaseMessage);
}

// It ends with its first presentation, whose closing starts the chain, and so this, again.
Routine HubScreen::PendingRewardsCheck(bool checkForSupportIfFail)
{
    for (const auto& [type, messageKey] : kClaims) {
        const std::vector<std::string> ids = Player()->PendingRewards().GetPendingRewardsByType(type);
        if (ids.empty())
            continue;
        const bool isChoice = type == PendingRewardType::ChoiceReward;
        ClaimResult claim;
        if (isChoice)
            co_await AwaitPick(ids.front(), claim);
        else
            claim = Player()->ClaimPendingReward(ids.front());
        if (!claim.rewardSource)
            continue;

        QSDKManager::Rewards rewards;
        const std::string reason = isChoice ? "ClaimPendingChoiceReward" : "ClaimPendingReward";
        co_await RewardClaims::AwaitGrant(reason, rewards);
        Analytics::claimPendingReward(ids.front(), rewards);
        if (!rewards)
            continue;
        if (claim.rewardSource->crateKey.empty())
            Present(*rewards, messageKey);
        else
            Reveal(*rewards, claim.rewardSource->crateKey, &OpenCrateScreen::ReturnToHubAfterComplete);
        co_return;
    }
    if (checkForSupportIfFail)
        CheckForSupportItems();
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
    if (Player()->Social().HasAppRequestMessages())
        ReportAppRequests();
    Player()->ExecuteCommand(CommandApi::ConsumeSupportItems{});
    StartClaiming(PendingRewardsCheck(false));
}

void HubScreen::PurchaseAdPass()
{
    audioEvents()->buttonMed.Play();
    const auto onPurchased = [this](const PendingReward::IAPResult& purchase) {
        StartClaiming(ClaimAdPass(purchase.pendingRewardId));
    };
    ConfirmPurchasePopupScreen::Show(Player()->IAPs().GetIAPProduct(Player()->Ads().AdPassOfferID()), {},
                                     {this, onPurchased});
}

Routine HubScreen::ClaimAdPass(std::string pendingRewardId)
{
    if (!Player()->ClaimPendingReward(pendingRewardId).rewardSource)
        co_return;
    QSDKManager::Rewards rewards;
    co_await RewardClaims::AwaitGrant("ClaimPendingReward", rewards);
    m_adPassButton->SetActive(false);
    audioEvents()->hubScreen.iapSuccessconfetti.Play();
}
