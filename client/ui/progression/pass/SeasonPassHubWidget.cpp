#include "client/ui/progression/pass/SeasonPassHubWidget.h"

#include "client/common/Localization.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/economy/DailyQuestsFunctions.h"
#include "client/rules/economy/SeasonPassFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/framework/visuals/ThemeVisuals.h"
#include "client/ui/framework/widgets/OverrideShader.h"
#include "client/ui/framework/widgets/PipWidget.h"
#include "client/ui/framework/widgets/ProgressBar.h"
#include "client/ui/progression/pass/SeasonPassPopups.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(SeasonThemeWidget);
REGISTER_CLASS(SeasonPassHubWidget);

using namespace GameServer;

void SeasonThemeWidget::MarkFields(Marks<SeasonThemeWidget>& marks)
{
    marks[&SeasonThemeWidget::m_background].EmptyByDefault();
    marks[&SeasonThemeWidget::m_border].EmptyByDefault();
    marks[&SeasonThemeWidget::m_banner].EmptyByDefault();
}

void SeasonThemeWidget::OnRefresh()
{
    const auto theme = Tuning::GetSeasonPassVisualTuning(gamestate()->SeasonPass().GetActiveVisualKey());
    if (!theme)
        return;
    for (const auto& [image, sprite] : {std::pair(m_background, theme->EventBackground),
                                        {m_border, theme->EventBorders},
                                        {m_banner, theme->EventBanner},
                                        {m_mascotImage, theme->MascotImage}})
        if (image)
            image->SetSpriteName(sprite);
    m_seasonHeader->SetText(Format(Localization::Get("SEASON_PASS_SEASON_TITLE"), Localization::Get(theme->NameLoc)));
}

void SeasonPassHubWidget::Setup()
{
    const SeasonPassFunctions pass = gamestate()->SeasonPass();
    const bool isShown =
        pass.IsEnabled(ServerTime::UtcNow()) || MenuManager::PeekMenuStack().As<SeasonPassStartedPopupScreen>();
    Owner()->SetActive(isShown);
    if (!isShown)
        return;

    ShowLock(pass.GetMatchesRequiredForSeasonPassScreen());
    const auto progress = pass.GetProgress();
    const bool hasTiers = progress && !progress->FreeRewards.empty();
    GetComponent<Button>()->SetInteractable(hasTiers);
    m_progressSlider->Owner()->SetActive(hasTiers);
    if (!hasTiers)
        return m_availableRewardsPip->Setup(0);

    if (progress->NextTarget < 0) {
        m_progressSlider->SetProgress(1.f);
        m_progressSlider->SetProgressText("");
    } else {
        m_progressSlider->SetProgress(progress->Current - progress->PrevTarget,
                                      progress->NextTarget - progress->PrevTarget);
    }
    m_sliderNextGoal->SetText(
        std::to_string(std::min<size_t>(progress->CurrentLevel + 1, progress->FreeRewards.size())));
    // At the end of the track the challenges are out of reach.
    const int challenges =
        pass.HasCompletedAllProgress() ? 0 : gamestate()->DailyQuests().GetAvailableSeasonPassQuestRewardTotal();
    m_availableRewardsPip->Setup(pass.GetAvailableRewardsCount() + challenges);
}

void SeasonPassHubWidget::ShowLock(int matchesRequired)
{
    m_overrideShader->ApplyOverride(matchesRequired > 0);
    m_lockedDisplay->SetActive(matchesRequired > 0);
    const std::string text = Localization::Get("GAMEMODE_UNLOCK_CRITERIA_MATCHES");
    m_lockedText->SetText(
        Replace(Replace(text, "[gp]", std::to_string(matchesRequired)), "[s]", matchesRequired == 1 ? "" : "S"));
}
