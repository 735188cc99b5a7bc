#include "client/ui/store/videos/AdBonusCrateScreen.h"

#include "client/rules/core/commands/CrateCommands.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/RewardClaims.h"
#include "client/session/Tuning.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/framework/DynamicImageSlamPresentation.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/framework/visuals/ItemVisuals.h"
#include "client/ui/store/videos/RewardedVideo.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(AdBonusCrateScreen);

using namespace GameServer;

void AdBonusCrateScreen::Show(RevealCallback onScreenClosed, GameState gameState, GrantedRewards result)
{
    Open()->SetupScreen({std::move(onScreenClosed), std::move(gameState), std::move(result)});
}

void AdBonusCrateScreen::SetupScreen(Flow flow)
{
    m_flow = std::move(flow);
    const CrateFunctions crates = gamestate()->Crates();
    const std::string key = crates.GetAdBonusCrateKey();
    const std::string visualId = key.empty() ? "AdBonus" : crates.GetCrateIconAssetId(key);
    m_presentation->SetSprite(Tuning::crateVisual()->GetRewardVisuals(visualId)->spriteAssetLoc);
    m_presentation->StartTweenPresentation(true);
}

void AdBonusCrateScreen::OnCancelButtonClosed()
{
    const Flow flow = std::exchange(m_flow, {});
    Close();
    flow.onScreenClosed(flow.gamestate, flow.result);
}

void AdBonusCrateScreen::OnWatchAdButtonClicked()
{
    if (!gamestate()->Crates().IsAdBonusCrateAvailable())
        return OnCancelButtonClosed();
    RewardedVideo::Show("OpenAdBonusCrate", &OpenBonusCrate);
}

void AdBonusCrateScreen::OpenBonusCrate()
{
    // A video may report its end so late that the player has declined meanwhile, and the flow has gone on.
    Flow flow;
    if (MenuManager::IsActive(Instance())) {
        flow = std::exchange(Instance()->m_flow, {});
        Close();
    }
    gamestate()->ExecuteCommand(CommandApi::Crates::OpenAdBonusCrate{.bonusAdWatched = true});
    const auto onAnswer = [flow](const std::optional<GrantedRewards>& bonus) {
        if (bonus)
            Reveal(flow, *bonus);
        else
            flow.onScreenClosed(flow.gamestate, flow.result);
        Analytics::adBonusCardsReward(bonus);
    };
    RewardClaims::AwaitRewards("OpenAdBonusCrate", onAnswer, &RewardedVideo::ReportWatched);
}

void AdBonusCrateScreen::Reveal(const Flow& flow, const GrantedRewards& bonus)
{
    Analytics::OpenCrate("adbonus_" + ToLower(gamestate()->Crates().GetAdBonusCrateSourceKeyword()), bonus.rewardId,
                         bonus.rewardId, bonus);
    const auto goOnWithBoth = [flow](const GameState& gameState, const GrantedRewards& revealed) {
        flow.onScreenClosed(gameState, flow.result + revealed);
    };
    OpenCrateScreen::Show(bonus, Tuning::crateVisual()->GetRewardVisuals("AdBonus"), goOnWithBoth,
                          PendingReward::Type::NoType);
}
