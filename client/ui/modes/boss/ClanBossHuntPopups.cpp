#include "client/ui/modes/boss/ClanBossHuntPopups.h"

#include "client/backend_kit/Plugin.h"
#include "client/common/Localization.h"
#include "client/rules/competition/BossHuntFunctions.h"
#include "client/rules/core/commands/EventCommands.h"
#include "client/rules/core/state/ClubStateData.h"
#include "client/session/GameStateApi.h"
#include "client/session/RewardClaims.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/modes/EventEntry.h"
#include "client/ui/modes/boss/BossHuntProgressBar.h"
#include "client/ui/social/profile/PlayerNameWidget.h"
#include "client/ui/social/profile/ProfilePicture.h"
#include "engine/base/Lists.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(BossHuntPreviousRewardPanel);
REGISTER_CLASS(ClanBossHuntPreviousRewardsScreen);
REGISTER_CLASS(TopContributionEntry);
REGISTER_CLASS(ClanBossHuntTopContributionsScreen);

using namespace GameServer;

void BossHuntPreviousRewardPanel::Setup(const ClubHunt& hunt, int index)
{
    const BossHuntFunctions rules = gamestate()->BossHunt();
    const int health = hunt.HealthOf(index);
    std::string label = Format(Localization::Get("CLAN_BOSS_HUNT_MASCOT_LABEL"), index + 1);
    if (health < hunt.BossHealth())
        label += ": " + Localization::Get(health == 0 ? "BOSS_HUNT_WIN_TEXT_2_TEXT" : "ROUND_IN_PROGRESS_TEXT");
    labelText->SetText(label);
    progressWidget->Setup(hunt.state.EventKey, rules.GetParticipatingHuntId(true), true, index);
    progressWidget->SetProgress(health, hunt.BossHealth(), true);

    claimButton->Owner()->SetActive(hunt.HasPlayedEnough());
    claimButton->SetInteractable(hunt.RewardsWaiting(index) > 0);
    matchRequirementText->Owner()->SetActive(!hunt.HasPlayedEnough());
    matchRequirementText->SetText(EventEntry::WithCount(Localization::Get("CLAN_BOSS_HUNT_CRITERIA_MATCHES"), "[gp]",
                                                        static_cast<int>(rules.GetMinimumContributionAmount())));
}

void BossHuntPreviousRewardPanel::OnClaimPressed()
{
    gamestate()->ExecuteCommand(CommandApi::ClaimClanBossHuntNextReward{});
    RewardClaims::AwaitRewards("ClaimBossHuntNextReward", [](const std::optional<GrantedRewards>& reward) {
        // Without a callback, the reveal would end as it does on the hub.
        const auto backToTheList = [](const OpenCrateScreen::GameState&, const GrantedRewards&) {};
        if (reward)
            OpenCrateScreen::Show(reward, backToTheList, PendingReward::Type::NoType);
        else
            GenericPopupScreen::Show("BOSS_HUNT_REFUSED_TITLE", "BOSS_HUNT_REFUSED_MESSAGE", false, false);
    });
}

void ClanBossHuntPreviousRewardsScreen::Show(const ClubHunt& hunt)
{
    const Ref<ClanBossHuntPreviousRewardsScreen> screen = Open();
    screen->m_hunt = hunt;
    screen->Setup();
}

// A claim may have changed any row.
void ClanBossHuntPreviousRewardsScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    Setup();
}

void ClanBossHuntPreviousRewardsScreen::Setup()
{
    m_rewardList->PopulateCount(m_hunt.BossCount(), [this](int index, Ref<SceneObject> row) {
        row->GetComponent<BossHuntPreviousRewardPanel>()->Setup(m_hunt, index);
    });
    if (!m_closing.IsRunning())
        m_closing = StartRoutine(CloseWhenOver());
}

Routine ClanBossHuntPreviousRewardsScreen::CloseWhenOver()
{
    while (m_hunt.IsRunning())
        co_await Seconds{1};
    Close();
}

void TopContributionEntry::Setup(int rank, const std::string& teamId, const ClubMemberData& member,
                                 int64_t contribution)
{
    background->SetColor(teamId == Plugin::GetTeamId() ? ownColor : otherColor);
    playerName->SetName(member.Name, false);
    contributionText->SetText(ToText(contribution, "N0"));
    rankText->SetText(std::to_string(rank + 1));
    profilePicture->OpponentSetup(gamestate(), member.fbid, member.Name, member.ProfilePicture, member.PortraitFrame);
}

void ClanBossHuntTopContributionsScreen::Show(const ClubHunt& hunt)
{
    const Ref<ItemPanel> list = Open()->m_contributionsItemPanel;
    if (!ClubStateData::Instance)
        return list->ClearChildren();

    const auto& members = ClubStateData::Instance->Members;
    std::vector<std::string> order = members.Keys();
    SortBy(order, [&](const std::string& id) {
        return std::tuple(-hunt.DamageBy(id), -members.At(id).Rank, members.At(id).Name);
    });
    list->PopulateCount(static_cast<int>(order.size()), [&](int rank, Ref<SceneObject> row) {
        const std::string& id = order[rank];
        row->GetComponent<TopContributionEntry>()->Setup(rank, id, members.At(id), hunt.DamageBy(id));
    });
}
