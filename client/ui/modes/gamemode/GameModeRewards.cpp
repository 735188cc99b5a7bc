#include "client/ui/modes/gamemode/GameModeRewards.h"

#include "client/audio/GameplayAudioEvents.h"
#include "client/common/Localization.h"
#include "client/match/presentation/modes/GameModeData.h"
#include "client/rules/competition/GameModeFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/crates/packs/CardPackDetailsPopupScreen.h"
#include "client/ui/framework/DynamicImage.h"
#include "engine/base/Format.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(GameModeRewardContainer);
REGISTER_CLASS(GameModeRewardProgress);

const CrateVisualTuning::RewardVisual& VisualOfReward(const std::string& crateId)
{
    const CrateVisualTuning& visuals = *Tuning::crateVisual();
    const CrateVisualTuning::RewardVisual* visual = visuals.GetRewardVisuals(crateId);
    if (!visual)
        visual = visuals.OfCrate(crateId);
    return visual ? *visual : *visuals.DefaultRewardVisual();
}

void GameModeRewardContainer::Present(const GameModeData& mode, int thresholdIndex)
{
    m_crateId = mode.GetThresholdReward(thresholdIndex);
    const CrateVisualTuning::RewardVisual& visual = VisualOfReward(m_crateId);
    ShowInfo(true, false);
    SetClaimed(gamestate()->GameModes().HasClaimedRewardIndex(mode.gameModeId, thresholdIndex));
    SetPoints(mode.GetThresholdScore(thresholdIndex));
    SetPackImage(Localization::Get(visual.spriteSmallLoc));
    packName->SetText(Localization::Get(visual.NameLoc));

    Tuning::gameplayAudioEvents()->pennantPrizeBanner.Play();
    Tweens::KillAll(GetTransform());
    GetTransform()->SetLocalScale({});
    Tweens::Scale(GetTransform(), 1, 0.5f).With(Ease::OutElastic);
}

void GameModeRewardContainer::ShowInfo(bool show, bool claimed)
{
    backgroundImage->Owner()->SetActive(show);
    claimedTick->SetActive(claimed);
}

void GameModeRewardContainer::SetPackImage(const std::string& spriteName)
{
    packImage->Owner()->SetActive(!spriteName.empty());
    packImage->SetSpriteName(spriteName);
}

void GameModeRewardContainer::SetPoints(std::optional<int> value)
{
    points->Owner()->SetActive(value.has_value());
    if (value)
        points->SetText(Format(Localization::Get("PENNANT_RACE_REWARD_POINTS_LABEL"), ToText(*value, "#,##0")));
}

void GameModeRewardContainer::SetClaimed(bool claimed)
{
    claimedTick->SetActive(claimed);
    backgroundImage->SetColor(claimed ? claimedColor : unclaimedColor);
    backerImage->SetColor(claimed ? claimedBackerColor : unclaimedBackerColor);
}

void GameModeRewardContainer::OnClick()
{
    OnClickDelegate();
    CardPackDetailsPopupScreen::Show(m_crateId);
}

void GameModeRewardProgress::MarkFields(Marks<GameModeRewardProgress>& marks)
{
    marks[&GameModeRewardProgress::ProgressText].EmptyByDefault();
    marks[&GameModeRewardProgress::ProgressBubble].EmptyByDefault();
    marks[&GameModeRewardProgress::Goal].EmptyByDefault();
    marks[&GameModeRewardProgress::Reward].EmptyByDefault();
    marks[&GameModeRewardProgress::Completed].EmptyByDefault();
}

bool GameModeRewardProgress::Initialize(int minPoints, int maxPoints, int score, const std::string& rewardId,
                                        bool completed)
{
    const float share =
        InverseLerp(static_cast<float>(minPoints), static_cast<float>(maxPoints), static_cast<float>(score));
    const bool isFull = share >= 1;
    ProgressBar->SetAnchorMax(Vertical ? Vector2{1, share} : Vector2{share, 1});
    ProgressBar->Owner()->SetActive(share > 0);
    if (ProgressText)
        ProgressText->SetText(ToText(score, "N0"));
    if (Goal)
        Goal->SetText(ToText(maxPoints, "N0"));
    if (ProgressBubble)
        ProgressBubble->SetActive(share > 0 && !isFull);
    if (Reward && !IsBlank(rewardId))
        Reward->SetSpriteName(Localization::Get(VisualOfReward(rewardId).spriteSmallLoc));
    if (Completed) {
        Reward->Owner()->Parent()->SetActive(!isFull && !completed);
        Completed->SetActive(isFull || completed);
    }
    return isFull;
}
