#include "client/ui/modes/boss/ClanBossHuntScreen.h"

#include "client/common/Localization.h"
#include "client/match/engine/PreMatchData.h"
#include "client/pvp/matchmaking/VireoManager.h"
#include "client/rules/competition/BossHuntFunctions.h"
#include "client/rules/core/ParamExtensions.h"
#include "client/rules/core/state/ClubStateData.h"
#include "client/rules/economy/ClubFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/LoadingScreen.h"
#include "client/ui/framework/currency/CurrencyText.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/texts/FormattedIntText.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/framework/visuals/ProfileVisuals.h"
#include "client/ui/framework/widgets/PipWidget.h"
#include "client/ui/modes/boss/BossHuntEntry.h"
#include "client/ui/modes/boss/BossHuntProgressBar.h"
#include "client/ui/modes/boss/ClanBossHuntPopups.h"
#include "client/ui/store/videos/BoostVideoOfferButton.h"
#include "engine/base/Lists.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/PlainText.h"
#include "engine/text/Text.h"

REGISTER_CLASS(ClanBossHuntScreen);

using namespace GameServer;

namespace {

constexpr auto kBroadcastId = "clan_boss_hunt";

// The row of somebody who has left the club is hidden.
void FillRow(Ref<SceneObject> row, const std::string& teamId, const std::function<std::string(std::string)>& textOf)
{
    const ClubMemberData* member = ClubStateData::Instance ? ClubStateData::Instance->Members.Find(teamId) : nullptr;
    row->SetActive(member != nullptr);
    if (member)
        row->GetComponent<Text>()->SetText(textOf(PlainText(member->Name)));
}

float FractionOf(double percent)
{
    return static_cast<float>(percent) / 100;
}

} // namespace

void ClanBossHuntScreen::OnOpen()
{
    TakeState({});
    BossHuntScreenBase::OnOpen();
    // Later requests go on behind the figures that are already there.
    m_hasShownLoadingScreen = true;
    LoadingScreen::Show(Localization::Get("LEADERBOARD_ENTRY_LOADING"), false);
}

void ClanBossHuntScreen::OnClose()
{
    BossHuntScreenBase::OnClose();
    VireoManager::Instance()->RemoveVireoBroadcastListener(kBroadcastId,
                                                           {this, &ClanBossHuntScreen::ClanBossHuntUpdate});
}

void ClanBossHuntScreen::SetupScreen()
{
    const VireoManager::BroadcastListener listener{this, &ClanBossHuntScreen::ClanBossHuntUpdate};
    VireoManager::Instance()->RemoveVireoBroadcastListener(kBroadcastId, listener);
    VireoManager::Instance()->AddVireoBroadcastListener(kBroadcastId, listener);
    if (!std::exchange(m_isRequesting, true))
        GameNimbusRequests::GetClanBossHuntState({this, &ClanBossHuntScreen::OnStateAnswer});
    BossHuntScreenBase::SetupScreen();
}

void ClanBossHuntScreen::OnStateAnswer(const std::optional<ClubHunt::State>& state)
{
    // Closing the loading screen refreshes this one, which must not ask again.
    if (std::exchange(m_hasShownLoadingScreen, false))
        LoadingScreen::Hide();
    m_isRequesting = false;
    OnNewClanBossHuntState(state);
}

void ClanBossHuntScreen::ClanBossHuntUpdate(const Param& payload)
{
    OnNewClanBossHuntState(ParamExtensions::As<ClubHunt::State>(payload));
}

void ClanBossHuntScreen::OnNewClanBossHuntState(const std::optional<ClubHunt::State>& state)
{
    if (!Owner()->IsActiveInHierarchy())
        return;
    TakeState(state);
    RefreshBoss();
}

// Without a state of this event, the club has not begun.
void ClanBossHuntScreen::TakeState(const std::optional<ClubHunt::State>& state)
{
    if (state && state->EventKey == Current().key)
        m_hunt = {*state, Hunt().GetClanDifficultyKeyForDivision(state->EventKey, state->LeagueDivision)};
    else
        m_hunt = {{.LeagueDivision = std::atoi(BossHuntScreenBase::Difficulty().c_str()), .EventKey = Current().key},
                  BossHuntScreenBase::Difficulty()};
}

void ClanBossHuntScreen::UpdateBoss()
{
    const int count = m_hunt.BossCount();
    const int shown = std::min(m_hunt.GetCurrentBossIndex(), count - 1);
    m_startButton->Owner()->SetActive(m_hunt.GetCurrentBossHealth() > 0);
    m_rewardProgress->Setup(Current().key, Current().id, true, shown);
    m_rewardProgress->SetProgress(m_hunt.GetCurrentBossHealth(), m_hunt.BossHealth(), true);
    m_mascotCountText->SetText(Format(Localization::Get("MASCOT_COUNT_LABEL"), shown + 1, count));
    m_rewardsPip->Setup(SharesRewards() ? m_hunt.ClaimableRewards() : 0);
    UpdateContributions();
}

void ClanBossHuntScreen::UpdateContributions()
{
    const auto& record = m_hunt.state.ContributionRecord;
    const int rows = std::min(static_cast<int>(record.size()), m_contributionsToList);
    m_noContributionsText->Owner()->SetActive(rows == 0);
    m_recentContributionsGroup->PopulateCount(rows, [&](int index, Ref<SceneObject> row) {
        const auto& entry = record[record.size() - 1 - index];
        FillRow(row, entry.UserId, [&](const std::string& name) {
            return Format(Localization::Get("CLAN_BOSS_HUNT_RECENT_CONTRIBUTION_FORMAT"), name, entry.Contribution);
        });
    });

    std::vector<std::string> best = m_hunt.state.Contributors.Keys();
    SortBy(best, [&](const std::string& teamId) { return -m_hunt.DamageBy(teamId); });
    m_topContributionsGroup->PopulateCount(
        std::min(rows, static_cast<int>(best.size())), [&](int index, Ref<SceneObject> row) {
            FillRow(row, best[index], [&](const std::string& name) {
                return Format(Localization::Get("CLAN_BOSS_HUNT_TOP_CONTRIBUTION_FORMAT"),
                              LocalizationUtility::GetPositionText(index + 1), name, m_hunt.DamageBy(best[index]));
            });
        });
}

void ClanBossHuntScreen::DescribeBoss(PreMatchData& match) const
{
    const ClanBossHuntTuning tuning = Hunt().GetClanBossHuntTuning(Current().key, m_hunt.difficulty).value();
    const std::string league =
        gamestate()->Clubs().GetLeagueClientAssetId(static_cast<int>(m_hunt.state.LeagueDivision));
    match.opsEventId = Current().id;
    match.bossHuntInfo.totalBossHealth = m_hunt.BossHealth();
    match.bossHuntInfo.currentBossHealth = m_hunt.GetCurrentBossHealth();
    match.bossHuntInfo.clanBossInfo = {
        .currentBossIndex = m_hunt.GetCurrentBossIndex(),
        .clanLeague = Tuning::clubLeagueVisual()->GetData(league).Name,
        .damageIncreasePerHealthBarPercent = FractionOf(Hunt().GetClanBossHuntDamageIncreasePerHealthBarPercent()),
        .healthHighlightPercent = FractionOf(tuning.HealthHighlightPercent),
        .healthHighlightPercentIncreasePerBar = FractionOf(tuning.HealthHighlightPercentIncreasePerBar)};
}

// Who has left the club once has taken what there was.
bool ClanBossHuntScreen::SharesRewards() const
{
    return ClubHunt::IsWithOriginalClub() && !Hunt().GetHasLeftOriginalClan();
}

void ClanBossHuntScreen::PreviousRewardsButtonPressed()
{
    if (SharesRewards())
        return ClanBossHuntPreviousRewardsScreen::Show(m_hunt);
    GenericPopupScreen::Show("CLAN_BOSS_HUNT_POPUP_ALREADY_CLAIMED_TITLE",
                             "CLAN_BOSS_HUNT_POPUP_ALREADY_CLAIMED_MESSAGE", false, false);
}

void ClanBossHuntScreen::ContributionsPanelPressed()
{
    ClanBossHuntTopContributionsScreen::Show(m_hunt);
}

void ClanBossHuntScreen::OnClickShowRules()
{
    ClanBossHuntRulesPopupScreen::Show(Current().key, Current().id, Current().type, false);
}
