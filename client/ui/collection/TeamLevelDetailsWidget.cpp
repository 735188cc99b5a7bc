#include "client/ui/collection/TeamLevelDetailsWidget.h"

#include "client/common/Localization.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/rules/core/tuning/RankTuningData.h"
#include "client/rules/core/tuning/TuningData.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/PendingRewardsFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/RewardClaims.h"
#include "client/session/Tuning.h"
#include "client/ui/crates/packs/CardPackDetailsPopupScreen.h"
#include "client/ui/crates/reveal/CoinRewardPopupScreen.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/framework/CurrencyHeaderWidget.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/visuals/ItemVisuals.h"
#include "engine/base/Format.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Screen.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(TeamLevelDetailsWidget);

using namespace GameServer;

namespace {

// Of the screen. That far to both sides of its middle an entry is centred, and that near to an edge it is smallest.
constexpr float kBand = 0.2f;

const CrateVisualTuning::RewardVisual* VisualOf(const std::string& crateKey)
{
    return crateKey.empty() ? nullptr : Tuning::crateVisual()->OfCrate(crateKey);
}

// The track is redrawn when it comes back on top.
void Present(const GrantedRewards& rewards, const std::string& crateKey)
{
    if (!crateKey.empty())
        return OpenCrateScreen::Show(rewards, VisualOf(crateKey), {}, PendingReward::Type::NoType);
    for (const auto& [currency, amount] : rewards.currency)
        CoinRewardPopupScreen::Show(amount, HeaderPanelWidget::GetCurrencyWidget(currency),
                                    "DIALOG_CURRENCY_REWARD_IAP_TRANSACTION");
}

} // namespace

void TeamLevelDetailsWidget::Populate(std::shared_ptr<GameServerManager::GameStateApi> gamestate, int level)
{
    m_gamestate = std::move(gamestate);
    m_levelIndex = level;
    const CardFunctions cards = m_gamestate->Cards();
    m_levelUpReward = cards.GetCrateRewardForTeamLevel(level);
    m_xpRequired = cards.GetTeamXPRequirementForLevel(level);
    m_isCentered = false;

    const bool isReached = cards.GetTeamLevel() >= level;
    const bool isPending = IsRewardPending();
    levelReachedDisplay->SetActive(isReached);
    rewardClaimedDisplay->SetActive(isReached && !isPending);
    rewardButton->SetEnabled(!isReached || isPending);
    claimRewardButton->SetActive(isPending);
    levelText->SetText(ToText(level));
    xpRequiredText->SetText(Format("{0} <sprite name=CurrencyXP>", m_xpRequired));
    ShowGains();
    ShowRewardImage();
}

std::string TeamLevelDetailsWidget::PendingRewardId() const
{
    return CardFunctions::GetXPPendingRewardId(m_levelIndex, m_levelUpReward);
}

bool TeamLevelDetailsWidget::IsRewardPending() const
{
    return m_gamestate->PendingRewards().HasPendingRewardsByTypeAndRewardId(PendingRewardId(), PendingReward::Type::XP);
}

void TeamLevelDetailsWidget::ShowGains()
{
    const CardFunctions cards = m_gamestate->Cards();
    const auto& shown = *GameServerManager::Tuning()->rank->TeamLevel->TeamLevelScreenDisplay;
    // Answers whether the level changes it.
    const auto write = [&](Ref<Text> before, Ref<Text> after, std::string_view format,
                           int (CardFunctions::*amountAt)(int) const) {
        const int old = (cards.*amountAt)(m_levelIndex - 1);
        const int now = (cards.*amountAt)(m_levelIndex);
        before->SetText(Format(format, old));
        after->SetText(Format(format, now));
        return old != now;
    };

    const bool capGoesByLevel = shown.SalaryCap && !m_gamestate->Game().UseStadiumSalaryCap();
    salaryCapDisplay->SetActive(capGoesByLevel);
    if (capGoesByLevel)
        write(oldSalaryCap, newSalaryCap, "${0}", &CardFunctions::GetSalaryCap);
    fielderCountDisplay->SetActive(
        write(oldFielderCount, newFielderCount, "x{0}", &CardFunctions::GetFielderCountFromTeamLevel) &&
        shown.FielderCount);
    energyDisplay->SetActive(write(oldEnergyCount, newEnergyCount, "{0}", &CardFunctions::GetEnergyFromTeamLevel) &&
                             shown.Energy);
}

void TeamLevelDetailsWidget::ShowRewardImage()
{
    const CrateVisualTuning::RewardVisual* visual = VisualOf(m_levelUpReward);
    rewardImage->Owner()->SetActive(visual != nullptr);
    if (visual)
        rewardImage->SetSpriteName(Localization::Get(visual->spriteAssetLoc));
}

void TeamLevelDetailsWidget::OnUpdate()
{
    const Vector3 position = GetTransform()->Position();
    const float place = isVertical ? position.y / static_cast<float>(Screen::Height())
                                   : position.x / static_cast<float>(Screen::Width());
    const float beyondBand = std::abs(place - 0.5f) - kBand;
    const float scale = Lerp(1, minContainerScale, Clamp01(beyondBand / (0.5f - 2 * kBand)));
    m_isCentered = beyondBand <= 0;
    scalingContainer->SetLocalScale({scale, scale, scale});
}

float TeamLevelDetailsWidget::DoLevelUpSlamAnim()
{
    constexpr float kSeconds = 0.35f;
    claimRewardButton->SetActive(IsRewardPending());
    for (const Ref<SceneObject>& part : {levelReachedDisplay, claimRewardButton})
        Tweens::Scale(part->GetTransform(), 0, kSeconds).From().With(Ease::OutBounce);
    return kSeconds;
}

void TeamLevelDetailsWidget::OnClickRewardItem()
{
    CardPackDetailsPopupScreen::Show(m_levelUpReward);
}

void TeamLevelDetailsWidget::OnClaimRewardItem()
{
    const std::string pendingId = PendingRewardId();
    const std::optional<PendingReward> source = m_gamestate->ClaimPendingReward(pendingId).rewardSource;
    // No post would bring anything.
    if (!source)
        return Populate(m_gamestate, m_levelIndex);

    RewardClaims::AwaitRewards("ClaimPendingReward",
                               [=](const std::optional<GrantedRewards>& rewards) {
                                   Analytics::claimPendingReward(pendingId, rewards);
                                   if (rewards)
                                       Present(*rewards, source->crateKey);
                               },
                               {});
}
