#pragma once

#include "client/ui/framework/GameMenu.h"
#include "client/ui/modes/boss/ClubHunt.h"

class BossHuntProgressBarWidget;
class ItemPanel;
class PlayerNameWidget;
class ProfilePicture;

namespace GameServer {
struct ClubMemberData;
}

// One boss of the series. Its button claims the player's next reward, whichever boss that is of.
class BossHuntPreviousRewardPanel : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Setup(const ClubHunt&, int index);
    void OnClaimPressed();

    Ref<Text> labelText, matchRequirementText;
    Ref<BossHuntProgressBarWidget> progressWidget;
    Ref<Button> claimButton;

private:
    BOOST_DESCRIBE_CLASS(BossHuntPreviousRewardPanel, (Component),
                         (labelText, matchRequirementText, progressWidget, claimButton, OnClaimPressed), (), ())
};

class ClanBossHuntPreviousRewardsScreen : public GamePopup<ClanBossHuntPreviousRewardsScreen> {
public:
    static void Show(const ClubHunt&);

private:
    void OnRefresh() override;
    void Setup();
    Routine CloseWhenOver();

    Ref<ItemPanel> m_rewardList;
    ClubHunt m_hunt;
    RoutineHandle m_closing;

    BOOST_DESCRIBE_CLASS(ClanBossHuntPreviousRewardsScreen, (GamePopup), (), (), (m_rewardList))
};

class TopContributionEntry : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // The first has rank 0.
    void Setup(int rank, const std::string& teamId, const GameServer::ClubMemberData&, int64_t contribution);

    Ref<ProfilePicture> profilePicture;
    Ref<PlayerNameWidget> playerName;
    Ref<Text> contributionText, rankText;
    Ref<Graphic> background;
    Color ownColor, otherColor;

private:
    BOOST_DESCRIBE_CLASS(TopContributionEntry, (Component),
                         (profilePicture, playerName, contributionText, rankText, background, ownColor, otherColor), (),
                         ())
};

// Every member of the club, by the damage done.
class ClanBossHuntTopContributionsScreen : public GamePopup<ClanBossHuntTopContributionsScreen> {
public:
    static void Show(const ClubHunt&);

private:
    Ref<ItemPanel> m_contributionsItemPanel;

    BOOST_DESCRIBE_CLASS(ClanBossHuntTopContributionsScreen, (GamePopup), (), (), (m_contributionsItemPanel))
};
