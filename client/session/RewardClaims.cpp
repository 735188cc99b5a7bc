#include "client/session/RewardClaims.h"

#include "client/common/BehaviourExtensions.h"
#include "client/rules/core/commands/RewardCommands.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKManager.h"
#include "client/session/Tuning.h"
#include "client/session/UnsavedMatch.h"
#include "client/startup/BootFlow.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/framework/CurrencyHeaderWidget.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/LoadingScreen.h"
#include "engine/controls/EventSystem.h"
#include "engine/localisation/Translations.h"

using namespace GameServer;

namespace {

// Their own screens count these up.
constexpr std::string_view kNotInTheHeader[] = {"WeeklyQuestPoint", "DailyQuestPoint", "SeasonTicket"};

// Opens the reveal, with no handler for its close. False when Tuning::crateVisual has no visuals under the key.
bool ShowCrate(const std::optional<GrantedRewards>& rewards, const std::string& visualKey, PendingReward::Type source)
{
    const OpenCrateScreen::RewardVisual* visual = Tuning::crateVisual()->GetRewardVisuals(visualKey);
    if (visual)
        OpenCrateScreen::Show(rewards, visual, {}, source);
    return visual != nullptr;
}

// It lies over what was claimed.
std::optional<Vector3> ClaimedAt()
{
    const Ref<EventSystem> events = EventSystem::Current();
    const std::optional<Vector2> tap = events ? events->LastTap() : std::nullopt;
    return tap ? std::optional(WithZ(*tap)) : std::nullopt;
}

void PresentInHeader(const std::string& currencyKey, int64_t amount)
{
    const Ref<CurrencyHeaderWidget> counter = HeaderPanelWidget::GetCurrencyWidget(currencyKey);
    if (!counter || !counter->IsActiveAndEnabled())
        return;
    // Else the new balance would show for the one frame before it is counted up.
    counter->HoldBack(amount);
    BehaviourExtensions::Yield(counter, [=, from = ClaimedAt()] { counter->StartPresentCurrencyChange(amount, from); });
}

} // namespace

void RewardClaims::ShowNetworkError()
{
    const ErrorDialog dialog{Translations::Text("NETWORK_ERROR_DIALOG_TITLE"),
                             Translations::Text("NETWORK_ERROR_DIALOG_MESSAGE"), &BootFlow::StartReboot};
    dialog.Show();
}

void RewardClaims::AwaitRewards(const std::string& reason,
                                const Callback<const std::optional<GrantedRewards>&>& onGranted,
                                const Callback<>& onEnd)
{
    LoadingScreen::Show(Translations::Text("HUB_SCREEN_CLAIM_SUPPORT_ITEMS"), false);
    QSDKManager::WaitForPendingCrateOpenResult(
        reason, [=](bool success, const std::optional<GrantedRewards>& rewards, const std::string&) {
            const bool isReloaded = TryRead([] { GameServerManager::LoadGameState(false, false); });
            LoadingScreen::Hide();
            if (success && isReloaded)
                Guard([&] { onGranted(rewards); });
            else
                ShowNetworkError();
            onEnd();
        });
}

Routine RewardClaims::AwaitGrant(std::string reason, std::optional<GrantedRewards>& rewards)
{
    const auto reply = std::make_shared<std::optional<std::optional<GrantedRewards>>>();
    AwaitRewards(reason, [reply](const std::optional<GrantedRewards>& granted) { reply->emplace(granted); });
    co_await Until([&] { return reply->has_value(); });
    rewards = **reply;
}

void RewardClaims::AwaitPackagedRewards(const std::string& reason, bool opaqueBackground,
                                        const Callback<const std::vector<GrantedRewards>&>& onGranted,
                                        const Callback<const std::vector<std::optional<GrantedRewards>>&>& onAnswer)
{
    LoadingScreen::Show(Translations::Text("HUB_SCREEN_CLAIM_SUPPORT_ITEMS"), opaqueBackground);
    QSDKManager::WaitForPackagedRewards(
        reason, [=](bool success, const std::vector<QSDKManager::Rewards>& answer, const std::string&) {
            LoadingScreen::Hide();
            onAnswer(answer);
            const bool isReloaded = TryRead([] { GameServerManager::LoadGameState(false, false); });
            if (!success || !isReloaded)
                return ShowNetworkError();
            UnsavedMatch::Forget();
            std::vector<GrantedRewards> rewards;
            for (const QSDKManager::Rewards& reward : answer)
                if (reward)
                    rewards.push_back(*reward);
            onGranted(rewards);
        });
}

void RewardClaims::ConfirmSeen(GrantedRewards& rewards)
{
    if (const std::string receipt = std::exchange(rewards.receipt, ""); !receipt.empty())
        gamestate()->ExecuteCommand(CommandApi::ConfirmSeenReward{.receipt = receipt});
}

std::string RewardClaims::CrateVisualKey(const PendingReward& source, const CrateFunctions& crates)
{
    if (!source.crateVisualKeyOverride.empty() && !source.currency.HasCurrency(CurrencyType::GenericToken))
        return source.crateVisualKeyOverride;
    return source.crateKey.empty() ? "" : crates.GetCrateIconAssetId(source.crateKey);
}

std::optional<std::pair<std::string, int64_t>> RewardClaims::HeaderChange(const GrantedRewards& reward)
{
    if (reward.totalCardCount != 0 || reward.currency.size() != 1)
        return std::nullopt;
    const auto& [key, amount] = *reward.currency.begin();
    if (std::ranges::count(kNotInTheHeader, key) > 0)
        return std::nullopt;
    return std::pair(key, amount);
}

Routine GameServerManager::ClaimReward(std::string pendingRewardId, std::shared_ptr<GameStateApi> gamestate,
                                       std::string rewardClaimType, std::string id, RewardCallback rewardCallback)
{
    const std::optional<PendingReward> source = gamestate->ClaimPendingReward(pendingRewardId).rewardSource;
    if (!source) {
        Log::Warning(Format("The reward '{0}' of {1} {2} cannot be claimed.", pendingRewardId, rewardClaimType, id));
        co_return;
    }

    // The answer may come after the screen that runs this routine is gone, so it takes copies.
    const auto answered = std::make_shared<bool>(false);
    const auto present = [=](const std::optional<GrantedRewards>& rewards) {
        Analytics::claimPendingReward(pendingRewardId, rewards);
        ProcessRewards(gamestate, rewards, source, rewardClaimType, id, rewardCallback);
    };
    RewardClaims::AwaitRewards("ClaimPendingReward", present, [answered] { *answered = true; });
    co_await Until([&] { return *answered; });
}

void GameServerManager::ProcessRewards(const std::shared_ptr<GameStateApi>& gamestate,
                                       const std::optional<GrantedRewards>& reward,
                                       const std::optional<PendingReward>& rewardSource, std::string_view,
                                       std::string_view, const RewardCallback& rewardCallback, std::string_view)
{
    const std::string visualKey = rewardSource ? RewardClaims::CrateVisualKey(*rewardSource, gamestate->Crates()) : "";
    const bool isRevealed = !visualKey.empty() && ShowCrate(reward, visualKey, rewardSource->type);
    if (!reward)
        return;
    if (const auto change = RewardClaims::HeaderChange(*reward); change && !isRevealed)
        PresentInHeader(change->first, change->second);
    rewardCallback(*reward);
}
