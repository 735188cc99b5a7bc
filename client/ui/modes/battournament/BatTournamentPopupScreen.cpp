/*
 * Shows the two bats of a running tournament, the bonuses they earn and the time that is left.
 * Show turns the event's remaining time into an end on the server clock and hands it to Init. Init
 * takes the bats and their bonuses from the rules, fills the table with one
 * BatTournamentBonusEntry for each row, and starts the countdown last. When that reaches zero, the
 * popup for the end of the event follows.
 */
#include "client/ui/modes/battournament/BatTournamentPopupScreen.h"

#include "client/common/Localization.h"
#include "client/rules/competition/BatTournamentFunctions.h"
#include "client/rules/competition/OpScheduler.h"
#include "client/rules/core/ServerTime.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/lineup/BatWidgets.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/DynamicImageSlamPresentation.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/hub/ActiveEvent.h"
#include "client/ui/modes/Tournaments.h"
#include "engine/base/Rounding.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(BatTournamentBonusEntry);
REGISTER_CLASS(BatTournamentPopupScreen);

using namespace GameServer;

void BatTournamentBonusEntry::MarkFields(Marks<BatTournamentBonusEntry>& marks)
{
    // The banner is optional in a row, which is why ShowYouBanner tests for it.
    marks[&BatTournamentBonusEntry::youBanner].EmptyByDefault();
}

void BatTournamentBonusEntry::ShowYouBanner(bool show)
{
    if (youBanner)
        youBanner->SetActive(show);
}

void BatTournamentBonusEntry::SetBatBonus(float bonus1, float bonus2)
{
    // Bonuses are fractions: 0.25 stands for 25 percent. Unlike the range in Init, they are not
    // rounded here.
    bat1->SetText(Format("+{0}%", bonus1 * 100));
    bat2->SetText(Format("+{0}%", bonus2 * 100));
}

void BatTournamentPopupScreen::Show(const std::string& eventKey, const std::string& eventId, OpsTuningType eventType)
{
    // The next event may have begun since the caller looked.
    const OpEventInfo event = ActiveEvent::Any();
    // Both the id and the type must match.
    const bool isRunning = event.modeId == eventId && event.modeType == eventType;
    // An event that is no longer running gets no time, so the end is now: the countdown shows zero
    // on its first tick and the time-up popup follows at once.
    const TimeSpan left = isRunning ? std::max(OpScheduler::GetEventTimeLeft(event), TimeSpan()) : TimeSpan();
    Open()->Init(eventKey, ServerTime::UtcNow() + left);
}

void BatTournamentPopupScreen::Init(const std::string& eventKey, DateTime end)
{
    const BatTournamentFunctions rules = gamestate()->BatTournament();
    // An event without a list of bats counts as an empty list, and so meets the same error as one
    // with too few. Of a longer list only the first two are shown.
    const std::vector<std::string> bats = rules.GetParticipatingBats(eventKey).value_or(std::vector<std::string>());
    if (bats.size() < 2)
        throw Error(Format("The bat tournament '{0}' does not have two bats.", eventKey));

    const auto show = [&](const std::string& bat, Ref<Text> name, Ref<DynamicImage> picture, Ref<Text> bonus) {
        BatDisplay::Show(bat, name, picture);
        // The range is cut to whole percents: 0.125 to 0.3125 reads "12-31%".
        bonus->SetText(Format("{0}-{1}%", RoundTowardZero(rules.GetBatBonusCoinsMin(eventKey, bat) * 100),
                              RoundTowardZero(rules.GetBatBonusCoinsMax(eventKey, bat) * 100)));
    };
    show(bats[0], m_bat1Text, m_bat1Image, m_bat1Bonus);
    show(bats[1], m_bat2Text, m_bat2Image, m_bat2Bonus);
    const std::vector<float> bonuses1 = rules.GetBatBonuses(eventKey, bats[0]);
    const std::vector<float> bonuses2 = rules.GetBatBonuses(eventKey, bats[1]);
    // The shortest of the three lists sets the number of rows, so an index is valid in each. With
    // 5 and 4 bonuses and 6 icons there are 4 rows.
    const size_t rows = std::min({bonuses1.size(), bonuses2.size(), m_bonusIcons.size()});
    m_bonusTable->PopulateCount(static_cast<int>(rows), [&](int index, Ref<SceneObject> row) {
        const Ref<BatTournamentBonusEntry> entry = row->GetComponent<BatTournamentBonusEntry>();
        entry->SetLeagueIcon(m_bonusIcons[index]);
        entry->SetBatBonus(bonuses1[index], bonuses2[index]);
    });
    m_presentation->StartTweenPresentation(true);

    // A countdown from an earlier Init has to stop first, or two would write to the same text and
    // each would end with its own popup.
    m_timeLeft.Stop();
    m_timeLeft = StartRoutine(ShowTimeLeft(end));
}

Routine BatTournamentPopupScreen::ShowTimeLeft(DateTime end)
{
    // The format goes to the timer as the one for its final text. Nothing below runs until zero
    // has been shown.
    co_await Tournaments::CountDown(m_timeLeftText, end, Localization::Get("BAT_TOURNAMENT_ENDS_IN"));
    Tournaments::ShowTimeUp();
}
