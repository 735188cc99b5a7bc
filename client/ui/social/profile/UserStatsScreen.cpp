/*
 * Shows the profile and match statistics of one team, the player's own or another's. The static
 * Show methods store the team's id and then run SetupScreen, which shows a known team at once and
 * downloads the others first. Both ways meet in ShowTeam, which sets m_gameState, the source for
 * identity, statistics and the invitation. The club comes by a path of its own and may arrive
 * before or after the profile. Answers are compared with the id now on show, because the same
 * screen can be led to another team while a request is under way.
 */
#include "client/ui/social/profile/UserStatsScreen.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/backend_kit/Plugin.h"
#include "client/common/Localization.h"
#include "client/rules/competition/IMatchFunctions.h"
#include "client/rules/competition/TeamInfoFunctions.h"
#include "client/rules/core/state/MatchmakeResultData.h"
#include "client/rules/economy/AchievementFunctions.h"
#include "client/rules/economy/CosmeticsFunctions.h"
#include "client/rules/economy/SeasonPassFunctions.h"
#include "client/rules/economy/SocialFunctions.h"
#include "client/rules/economy/TrophyFunctions.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/services/logins/FacebookManager.h"
#include "client/session/GameNimbusRequests.h"
#include "client/session/GameStateApi.h"
#include "client/session/OpponentStateApi.h"
#include "client/session/QSDKLocalCache.h"
#include "client/ui/collection/cosmetics/CustomizationScreen.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/LoadingScreen.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/widgets/PipWidget.h"
#include "client/ui/hub/SettingsScreen.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/progression/quests/AchievementsScreen.h"
#include "client/ui/social/clubs/ClubDisplay.h"
#include "client/ui/social/clubs/ClubEntries.h"
#include "client/ui/social/clubs/ClubManagement.h"
#include "client/ui/social/profile/PlayerNameWidget.h"
#include "client/ui/social/profile/ProfilePicture.h"
#include "client/ui/social/profile/ProfilePictureSelectScreen.h"
#include "engine/controls/DropDown.h"
#include "engine/controls/ScrollView.h"
#include "engine/core/RegisterClass.h"
#include "engine/data/JsonMapping.h"
#include "engine/render/Sprite.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

using namespace GameServer;

REGISTER_CLASS(UserStatItem);
REGISTER_CLASS(UserStatsScreen);

namespace {

std::string ScoreText(IMatchFunctions::Scores scores)
{
    return Format("{0}-{1}", scores.first, scores.second);
}

// A tie means that there is no margin to show, as with 0-0: it gives "-", while 7 and 3 give
// "7-3".
std::string MarginText(IMatchFunctions::Scores scores)
{
    return scores.first == scores.second ? "-" : ScoreText(scores);
}

// Each with the term of its label.
std::vector<std::pair<const char*, std::string>> StatsOf(const IMatchFunctions& match)
{
    // Without games the share is 0 and nothing is divided. With 3 wins in 8 games it is 300 / 8 =
    // 37.5, shown with two decimals as "37.50%".
    const int games = match.GamesPlayed();
    const float winPercentage = games > 0 ? static_cast<float>(match.Wins()) * 100 / static_cast<float>(games) : 0;
    const MatchStats::BatterStats batters = match.GetBattersStatRowSum();
    return {
        {"USER_STAT_TOTAL_GAMES_PLAYED", ToText(games)},
        {"USER_STAT_TOTAL_WINS", ToText(match.Wins())},
        {"USER_STAT_WINNING_PERCENT", ToText(winPercentage, "0.00") + "%"},
        {"USER_STAT_LONGEST_WIN_STREAK", ToText(match.GetLongestWinStreak())},
        {"USER_STAT_MOST_RUNS_FOR_IN_AN_INNING", ToText(match.GetMostPointsForInATurn())},
        {"USER_STAT_MOST_RUNS_AGAINST_IN_AN_INNING", ToText(match.GetMostPointsAgainstInATurn())},
        {"USER_STAT_MOST_RUNS_FOR_IN_A_GAME", ToText(match.GetMostPointsForInAMatch())},
        {"USER_STAT_MOST_RUNS_AGAINST_IN_A_GAME", ToText(match.GetMostPointsAgainstInAMatch())},
        {"USER_STAT_HIGHEST_SCORING_GAME", ScoreText(match.GetMostTotalPointsInAMatch())},
        {"USER_STAT_BIGGEST_WIN", MarginText(match.GetBestScoreDifferential())},
        {"USER_STAT_WORST_LOSS", MarginText(match.GetWorstScoreDifferential())},
        {"USER_STAT_BATTING_AVERAGE", ToText(batters.BattingAverage(), ".000")},
        {"USER_STAT_SINGLES", ToText(batters.SinglesCount())},
        {"USER_STAT_DOUBLES", ToText(batters.DoublesCount())},
        {"USER_STAT_TRIPLES", ToText(batters.TriplesCount())},
        {"USER_STAT_HOME_RUNS", ToText(batters.HomerunsCount())},
        {"USER_STAT_GRAND_SLAMS", ToText(batters.GrandSlams())},
        {"USER_STAT_STRIKE_OUTS", ToText(batters.StrikeOuts())},
        {"USER_STAT_RUNS_SCORED", ToText(batters.RunsScored())},
        {"USER_STAT_RUNS_AGAINST", ToText(match.GetPitchersStatRowSum().RunsAllowed())},
    };
}

void TellOfMissingTeam()
{
    GenericPopupScreen::Show("PLAYER_INFO_NOT_FOUND_TITLE", "PLAYER_INFO_NOT_FOUND_DESC", false, false);
}

} // namespace

void UserStatItem::SetStatItem(const std::string& key, const std::string& value)
{
    m_nameText->SetText(key);
    m_valueText->SetText(value);
}

void UserStatItem::SetShowRow(bool show)
{
    // Touches the background alone, so a row without it still shows its name and value.
    m_rowBg->SetActive(show);
}

void UserStatsScreen::MarkFields(Marks<UserStatsScreen>& marks)
{
    marks[&UserStatsScreen::m_defaultDropdownOptionSprite].EmptyByDefault();
}

void UserStatsScreen::Show()
{
    Show(Plugin::GetTeamId());
}

void UserStatsScreen::Show(const std::string& userId, std::shared_ptr<ClubStateData> club)
{
    const Ref<UserStatsScreen> screen = Open();
    if (!screen)
        return;
    // The id and the flag have to be set before SetupScreen, which chooses between showing and
    // downloading by them. A club passed for the player's own team is dropped, because ShowClub
    // takes that one from ClubStateData::Instance.
    screen->m_userTeamId = userId;
    screen->m_isLocalPlayer = userId == Plugin::GetTeamId();
    screen->m_currentClubData = screen->m_isLocalPlayer ? nullptr : std::move(club);
    screen->SetupScreen();
}

void UserStatsScreen::Show(const std::string& userId, const std::string& userClubId)
{
    // The screen opens without waiting for the club, whose data is asked for below and added when
    // it comes. The player's own team and an empty club id need no request.
    Show(userId);
    const Ref<UserStatsScreen> screen = Instance();
    if (!screen || screen->m_isLocalPlayer || userClubId.empty())
        return;
    const auto onScreenRenew = [screen, userId](const std::shared_ptr<ClubStateData>& club) {
        // By now the screen may show another team, whose club must not be replaced by this late
        // answer.
        if (screen->m_userTeamId != userId)
            return;
        screen->m_currentClubData = club;
        // May run while the profile is still loading: ShowClub reads the id and the club data but
        // not m_gameState.
        screen->ShowClub();
    };
    const std::vector<Param> ids{userClubId, userId};
    QSDKLocalCache::ManualQSDKRequest<ClubStateData>({screen.Get(), onScreenRenew}, "GetClanState", ids, "GetClanState",
                                                     ids, 0);
}

void UserStatsScreen::ShowForRow(bool isUser, const std::string& userId, const std::string& userClubId)
{
    constexpr float kSearchSeconds = 2;
    audioEvents()->buttonMed.Play();
    if (isUser)
        return Show();
    // An empty or "<client generated>" id has no profile behind it, so nothing is requested. The
    // loading screen gets the search time of two seconds and the message about the missing team
    // instead.
    if (!userId.empty() && userId != "<client generated>")
        return Show(userId, userClubId);
    LoadingScreen::Show(Localization::Get("SEARCHING_FOR_PLAYER_INFO"), kSearchSeconds, &TellOfMissingTeam, false);
}

void UserStatsScreen::SetupScreen()
{
    HeaderPanelWidget::SetUserInfoWidgetVisible(false);
    CalloutScreen::Hide();
    // The old GrowIn is stopped before its tween is completed, or it could go on to its callouts.
    // Completing the tween brings the root back to full size; a new one started from a half-grown
    // root would take that size as its end.
    StopAllRoutines();
    Tweens::CompleteAll(m_controlRoot);
    StartRoutine(GrowIn());

    const TeamInfoFunctions::Team known = TeamInfoFunctions::GetTeamData(m_userTeamId);
    // Another team's data may be known only in part, so it has to hold player info with currency
    // before it is shown without a download. The player's own team never needs one.
    if (m_isLocalPlayer || (known && known->playerInfo && known->playerInfo->GetCurrency()))
        ShowTeam();
    else
        DownloadProfile();
}

Routine UserStatsScreen::GrowIn()
{
    co_await Tweens::Scale(m_controlRoot, 0, 0.3f).From().With(Ease::OutBack);
    // Waits for the growth to end, so that a callout finds its button at its final place and size.
    CheckForCallouts();
}

void UserStatsScreen::DownloadProfile()
{
    // Cleared so that OnProfile can tell by it whether ShowTeam has run for this team.
    m_gameState = nullptr;
    m_teamDisplay->SetActive(false);
    m_loadingTeamDisplay->SetActive(true);
    // The id is copied at the time of the request, as m_userTeamId may have changed when the
    // answer comes.
    const auto onProfile = [this, teamId = m_userTeamId](bool success, const Json& answer) {
        // The player may have left, or gone on to another team.
        if (teamId == m_userTeamId && MenuManager::IsActive(this))
            OnProfile(success, answer);
    };
    GameNimbusRequests::GetTeamProfile(m_userTeamId, {this, onProfile});
}

void UserStatsScreen::OnProfile(bool success, const Json& answer)
{
    // Stores the answer among the known teams first, because ShowTeam looks the team up by its id.
    // An answer that leaves the team out shows nothing.
    const auto show = [&] {
        const auto result = ReadJson<MatchmakeResultData>(answer, Dialect::Plain);
        TeamInfoFunctions::UpdateLeaderboardTeamInfo(result);
        if (std::ranges::any_of(result.Matches, [&](const auto& team) { return team && team->id == m_userTeamId; }))
            ShowTeam();
    };
    // Three things must hold: the request succeeded, the answer could be read, and ShowTeam has
    // set m_gameState. A readable answer without this team fails the last one and ends in the
    // message below.
    if (success && TryRead(show) && m_gameState)
        return;
    Log::Info("Team Profile id [" + m_userTeamId + "] failed to download team profile");
    Close();
    TellOfMissingTeam();
}

void UserStatsScreen::ShowTeam()
{
    // Comes before the other steps, since ShowIdentity and UpdateButtons read m_gameState.
    if (m_isLocalPlayer)
        m_gameState = gamestate();
    else
        m_gameState = gamestate()->GetGameStateApiFromTeamId(m_userTeamId);
    m_loadingTeamDisplay->SetActive(false);
    m_teamDisplay->SetActive(true);
    ShowIdentity();
    ShowClub();
    UpdateButtons();
    ShowBadges();

    const auto match = m_gameState->I_Match();
    m_trophyCountText->SetText(ToText(m_gameState->I_Trophies()->GetTrophyCount()));
    m_totalWinningsText->SetText(ToText(match->GetTotalCoinsWon()));
    const auto stats = StatsOf(*match);
    m_statsPanel->PopulateCount(static_cast<int>(stats.size()), [&](int index, Ref<SceneObject> row) {
        const Ref<UserStatItem> item = row->GetComponent<UserStatItem>();
        item->SetStatItem(Localization::Get(stats[index].first), stats[index].second);
        // Gives rows 0, 2, 4 and so on a background, which makes the stripes.
        item->SetShowRow(index % 2 == 0);
    });
    // Stops a swipe made on the former team's list, which would otherwise carry the new one away
    // from its start.
    m_scrollRect->velocity = {};
    m_scrollRect->content->SetAnchoredPosition({});
}

void UserStatsScreen::ShowIdentity()
{
    const auto user = m_gameState->I_User();
    m_playerNameText->SetName(user->GetName(), m_gameState->I_SeasonPass()->HasPurchasedSeasonPass());
    ClubDisplay::ShowPicture(*m_playerAvatar,
                             {.Name = user->GetName(),
                              .ProfilePicture = user->GetProfilePicture().second,
                              .PortraitFrame = user->GetProfilePortrait(),
                              .fbid = m_gameState->I_Social()->GetFacebookId()},
                             m_isLocalPlayer);
}

void UserStatsScreen::ShowClub()
{
    const auto own = ClubStateData::Instance;
    // A club that was fetched for this team comes first, then the player's own club if the team
    // belongs to it. With neither, the logo is set up with null and the position is hidden.
    const auto club = m_currentClubData ? m_currentClubData : own && own->isInClub(m_userTeamId) ? own : nullptr;
    m_clubLogoInfo->Setup(club);
    m_clubPositionText->Owner()->SetActive(club != nullptr);
    if (club)
        m_clubPositionText->SetText(
            Format(Localization::Get("CLUB_POSITION_TEXT"), ClubDisplay::RankText(club->GetRankAsInt(m_userTeamId))));
}

void UserStatsScreen::UpdateButtons()
{
    const auto club = ClubStateData::Instance;
    // Asks about the team on show, but always in the player's own club. Without a club both flags
    // are false.
    const bool inClub = club && club->isInClub(m_userTeamId);
    const bool isBanned = club && club->IsPlayerBanned(m_userTeamId);
    m_openToFacebookButton->SetInteractable(m_isLocalPlayer && !FacebookManager::IsLoggedIn());
    m_changeNameButton->Owner()->SetActive(m_isLocalPlayer);
    m_ownButtons->SetActive(m_isLocalPlayer);

    m_clubInviteButton->Owner()->SetActive(!m_isLocalPlayer && !inClub);
    // For a team outside the club the button stays visible even when it cannot be used, as when
    // the player has no club. A ban makes it usable without asking CanInvitePlayer, and its text
    // then offers to lift the ban.
    m_clubInviteButton->SetInteractable(
        isBanned || (club && club->CanInvitePlayer(m_userTeamId, m_gameState->WeeklyLeagueIndex())));
    m_clubInviteButtonText->SetText(Localization::Get(isBanned ? "CLUB_UNBAN_TEXT" : "CLUB_INVITE_TEXT"));

    m_clubManageOptions->Owner()->SetActive(!m_isLocalPlayer && inClub);
    // inClub can be true only with a club, so the pointer is set where it is dereferenced.
    if (!m_isLocalPlayer && inClub)
        OfferManagement(*club);
}

void UserStatsScreen::OfferManagement(const ClubStateData& club)
{
    const auto options = ClubManagement::OptionsFor(club, Plugin::GetTeamId(), m_userTeamId);
    std::vector<DropDownOption> entries;
    for (const ClubManagement::Option option : options)
        entries.push_back({Localization::Get(ClubManagement::TitleOf(option)), m_defaultDropdownOptionSprite});
    // It rests on a blank entry, so that picking any other is a change.
    const int blank = static_cast<int>(entries.size());
    // Added last, so the indexes before it match those in options: with two options these are 0
    // and 1, and the blank one is 2.
    entries.emplace_back();
    m_clubManageOptions->SetOptions(std::move(entries));
    m_clubManageOptions->SetValueQuietly(blank);
    // Without options the blank entry is all there is, so the control is shown but cannot be used.
    m_clubManageOptions->SetInteractable(!options.empty());

    // This runs again for each member shown. Without the clearing, handlers would pile up and ask
    // about earlier teams as well.
    m_clubManageOptions->onValueChanged.Clear();
    // Options, id and name are captured by value, because the handler runs long after this method
    // has returned.
    m_clubManageOptions->onValueChanged.Add(
        this, [this, options, blank, teamId = m_userTeamId, name = m_playerNameText->GetName()](int index) {
            // Back to the blank entry before asking, so the same option can be picked again after
            // a refusal. Set quietly, so that this does not call the handler once more.
            m_clubManageOptions->SetValueQuietly(blank);
            if (index < blank)
                ClubManagement::Ask(options[index], teamId, name, &Close);
        });
}

// Counts for the player at the device through gamestate(), not for the team on show, so it does
// not need m_gameState and can run while a profile loads.
void UserStatsScreen::ShowBadges()
{
    const UserFunctions user = gamestate()->User();
    // A name that was never changed counts as one more: two new portraits and the first name give
    // 3.
    m_changeNamePip->Setup(user.GetNewPortraitsCount() + (user.HasChangedName() ? 0 : 1));
    // Stays at 0 until enough matches are played, even if achievements could be claimed already.
    m_achievementPip->Setup(CalloutManager::HasEnoughMatchesForAchievements()
                                ? gamestate()->Achievements().GetUnclaimedAchievementsCount()
                                : 0);
    m_customizePip->Setup(gamestate()->Cosmetics().GetAllNewCount());
}

// Shows one callout at most. The hint about the name goes before the one about achievements, and
// on another team's profile whatever is showing is hidden.
void UserStatsScreen::CheckForCallouts()
{
    // Who came for something else, or to leave again, taps beside the frame.
    if (m_isLocalPlayer && CalloutManager::ChangedNameCheck())
        CalloutScreen::ShowHighlight(CalloutLocation::Of(m_changeNameButton)->Owner()->GetRectTransform(), 0,
                                     CalloutScreen::kTapToDismiss);
    else if (m_isLocalPlayer && CalloutManager::AchievementCheck())
        CalloutScreen::Show(CalloutItemOrientation::TOP_RIGHT, CalloutLocation::Of(m_achievementButton), "Achievements",
                            0.5f);
    else
        CalloutScreen::Hide();
}

void UserStatsScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    HeaderPanelWidget::SetUserInfoWidgetVisible(false);
    // The player's name and picture can change on a screen opened from here. For another team
    // m_gameState may still be null during the download, and ShowIdentity would dereference it.
    if (m_isLocalPlayer)
        ShowIdentity();
    ShowBadges();
    CheckForCallouts();
}

void UserStatsScreen::OnClose()
{
    GamePopup::OnClose();
    // The callout is a screen of its own and would stay, pointing at a button that is gone.
    CalloutScreen::Hide();
}

void UserStatsScreen::OnClickPlayerName()
{
    // The way to a new name leads through the choice of pictures, which is why the badge on this
    // button adds new portraits and the unchanged name together.
    ProfilePictureSelectScreen::Show();
}

void UserStatsScreen::OnClickCustomizeScreen()
{
    CustomizationScreen::Show(CosmeticType::Emotes);
}

void UserStatsScreen::OnAchievementButtonClicked()
{
    AchievementsScreen::Show();
}

void UserStatsScreen::OnClickSettingsScreen()
{
    SettingsScreen::Show();
}

void UserStatsScreen::OnSendClubInviteButtonClicked()
{
    // Needs m_gameState, which is set before UpdateButtons offers the button. The league index is
    // read the same way as for CanInvitePlayer there.
    ClubManagement::AskToInvite(m_userTeamId, m_gameState->WeeklyLeagueIndex(), &Close);
}
