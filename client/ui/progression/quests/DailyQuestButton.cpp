/*
 * Drives two menu buttons for quests. The first works out whether any quests are available, shows
 * a badge and a first-day look to match, and on a click opens the quest screen or says how many
 * matches unlock it. The second shows itself only while the game's setting for daily challenges is
 * on.
 */
#include "client/ui/progression/quests/DailyQuestButton.h"

#include "client/common/Localization.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/rules/economy/DailyQuestsFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/widgets/PipWidget.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/progression/quests/DailyQuestScreen.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"
#include "engine/ui/Graphic.h"

REGISTER_CLASS(DailyQuestButton);
REGISTER_CLASS(DailyChallengesButtonWidget);

void DailyQuestButton::UpdateDisplay()
{
    const GameServer::DailyQuestsFunctions quests = gamestate()->DailyQuests();
    const bool hasDay1Goals = quests.IsFirstTimeQuestAvailable();
    // One kind of quest is enough to unlock. OnClick relies on this stored result, so
    // UpdateDisplay has to run first and again whenever the quests change.
    m_isUnlocked = hasDay1Goals || quests.IsDailyQuestAvailable() || quests.IsWeeklyQuestAvailable();
    // While locked the badge gets 0, whatever rewards are counted.
    m_badge->Setup(m_isUnlocked ? quests.GetAvailableRewardsCount() : 0);
    m_day1GoalsContainer->SetActive(hasDay1Goals);
    m_buttonImage->SetColor(hasDay1Goals ? m_day1Backing : m_defaultBacking);
}

void DailyQuestButton::OnClick()
{
    if (m_isUnlocked) {
        CalloutScreen::Hide();
        return DailyQuestScreen::Show();
    }
    const int matches = gamestate()->DailyQuests().GetMatchesRequiredForDailyQuestScreen();
    const std::string text = Localization::Get("QUESTS_UNLOCK_CRITERIA_MATCHES");
    // With 3 matches "[gp] match[s]" would become "3 matchs", so the wording has to suit a plain
    // "s"; 1 drops it.
    GenericPopupScreen::Show("GENERIC_INFO",
                             Replace(Replace(text, "[gp]", std::to_string(matches)), "[s]", matches < 2 ? "" : "s"),
                             true, false);
}

void DailyChallengesButtonWidget::OnOpen()
{
    Owner()->SetActive(gamestate()->Game().EnableDailyChallenges());
}

void DailyChallengesButtonWidget::OnClick()
{
    GenericPopupScreen::Show("Work in Progress", "Functionality not available", true, false);
}
