#include "client/ui/progression/leagues/WeeklyLeagueScreens.h"

#include "client/common/Localization.h"
#include "client/rules/core/state/LeaderboardStateData.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/progression/leagues/League.h"
#include "client/ui/progression/leagues/WeeklyLeagueCardBonusWidget.h"
#include "client/ui/social/inbox/MessageRewardScreen.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

using namespace GameServer;

REGISTER_CLASS(WeeklyLeagueEntry);
REGISTER_CLASS(WeeklyLeaderboardLeagueDetailsPopupScreen);
REGISTER_CLASS(WeeklyTournamentLeagueChangeScreen);

void WeeklyLeagueEntry::SetData(int leagueIndex, bool showUserBanner)
{
    ShowLeague(League::Weekly.Visual(leagueIndex), showUserBanner, leagueIndex < League::Weekly.Count() - 1);
    const int percentage =
        WeeklyLeagueCardBonusWidget::Percentage(gamestate()->Crates().GetLeagueCardBonus(leagueIndex));
    m_perkIncreaseText->SetText(Format("+{0}%", percentage));
    ShowPerks(percentage > 0, Localization::Get(percentage > 0 ? "LEAGUE_PERKS_DESCRIPTION_TEXT" : "NO_PERKS_TEXT"));
}

void WeeklyLeaderboardLeagueDetailsPopupScreen::SetupScreen()
{
    ShowLadder(League::Weekly.Count(), TeamLeaderboardStateData::GetCurrentLeagueIndex());
}

void WeeklyTournamentLeagueChangeScreen::Show(const LeaderboardMessageData& rewardMessage)
{
    const League::Board prev = League::Weekly.Prev();
    if (!prev || prev->eventId != rewardMessage.Payload.Parameters.EventId)
        return;
    const Ref<WeeklyTournamentLeagueChangeScreen> screen = Open();
    if (!screen)
        return;
    screen->m_rewardMessage = rewardMessage;
    const int league = TeamLeaderboardStateData::GetCurrentLeagueIndex();
    screen->Present(league - static_cast<int>(prev->MyTeam->division), league, League::Weekly.Visual(league));
}

void WeeklyTournamentLeagueChangeScreen::Continue()
{
    const LeaderboardMessageData message = m_rewardMessage;
    Close();
    if (!message.Payload.Parameters.Rewards.Contains("crateKey"))
        MessageRewardScreen::Consume(message);
    else if (!MessageRewardScreen::IsMessageRewardGrantedLocally(message.MsgId))
        MessageRewardScreen::Show(message);
}
