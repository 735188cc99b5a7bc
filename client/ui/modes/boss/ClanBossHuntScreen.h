#pragma once

#include "client/backend_kit/Param.h"
#include "client/ui/modes/boss/BossHuntScreen.h"
#include "client/ui/modes/boss/ClubHunt.h"

class ItemPanel;
class PipWidget;

// The club fights a series of bosses together. How far it has come is asked of the backend, which also pushes news.
class ClanBossHuntScreen : public BossHuntMenuOf<ClanBossHuntScreen, BossHuntScreenBase, true> {
public:
    void OnClickShowRules() override;
    void PreviousRewardsButtonPressed();
    void ContributionsPanelPressed();

private:
    void OnOpen() override;
    void OnClose() override;
    void SetupScreen() override;
    void ClanBossHuntUpdate(const Param& payload);
    void OnStateAnswer(const std::optional<ClubHunt::State>&);
    void OnNewClanBossHuntState(const std::optional<ClubHunt::State>&);
    void TakeState(const std::optional<ClubHunt::State>&);

    std::string Difficulty() const override { return m_hunt.difficulty; }
    void UpdateBoss() override;
    void UpdateContributions();
    bool SharesRewards() const;
    void DescribeBoss(PreMatchData&) const override;

    Ref<ItemPanel> m_recentContributionsGroup, m_topContributionsGroup;
    Ref<Text> m_mascotCountText, m_noContributionsText;
    Ref<PipWidget> m_rewardsPip;
    int m_contributionsToList = 3;

    ClubHunt m_hunt;
    bool m_isRequesting = false;
    bool m_hasShownLoadingScreen = false;

    BOOST_DESCRIBE_CLASS(ClanBossHuntScreen, (BossHuntScreenBase),
                         (PreviousRewardsButtonPressed, ContributionsPanelPressed), (),
                         (m_recentContributionsGroup, m_topContributionsGroup, m_mascotCountText, m_noContributionsText,
                          m_rewardsPip, m_contributionsToList))
};
