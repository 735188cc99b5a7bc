#include "client/ui/progression/pass/SeasonPassHubWidget.h"

#include "client/common/NotYetBuilt.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/economy/SeasonPassFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/widgets/PipWidget.h"
#include "client/ui/framework/widgets/ProgressBar.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(SeasonPassHubWidget);

void SeasonPassHubWidget::Setup()
{
    NotYetBuilt("SeasonPassHubWidget's season art and lock");
    const auto pass = gamestate()->SeasonPass();
    Owner()->SetActive(pass.IsEnabled(GameServer::ServerTime::UtcNow()));
    const auto progress = pass.GetProgress();
    if (!progress)
        return;
    if (progress->NextTarget < 0)
        m_progressSlider->SetProgress(1.f);
    else
        m_progressSlider->SetProgress(progress->Current - progress->PrevTarget,
                                      progress->NextTarget - progress->PrevTarget);
    m_sliderNextGoal->SetText(
        std::to_string(std::min<size_t>(progress->CurrentLevel + 1, progress->FreeRewards.size())));
    m_availableRewardsPip->Setup(pass.GetAvailableRewardsCount());
}
