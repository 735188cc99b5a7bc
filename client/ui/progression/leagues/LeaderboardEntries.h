#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

class LeaderboardClubInfoWidget;
class PlayerNameWidget;
class ProfilePicture;

namespace engine {
class Graphic;
class Image;
class Particles;
class Text;
template<class T>
class Marks;
} // namespace engine

namespace GameServer {
struct GlobalTeamLeaderboardEntry;
struct TeamLeaderboardEntry;
} // namespace GameServer

// What the rows of all boards of teams share: the template LeaderboardRow. A tap opens the team's profile.
class LeaderboardRow : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void OnEntryClicked();

protected:
    void ShowTeam(const GameServer::TeamLeaderboardEntry&, bool isUser);

    Ref<Graphic> m_rankBg;
    Ref<LeaderboardClubInfoWidget> m_clubLogoInfo;

private:
    Ref<PlayerNameWidget> m_nameText;
    Ref<Text> m_scoreText;
    Ref<Text> m_rankText;
    Ref<ProfilePicture> m_playerAvatar;
    Ref<Graphic> m_entryBg;
    Ref<Graphic> m_scoreBg;

    bool m_isUser = false;
    std::string m_userTeamId;
    std::string m_userClubId;

    BOOST_DESCRIBE_CLASS(LeaderboardRow, (Component), (OnEntryClicked), (m_rankBg, m_clubLogoInfo),
                         (m_nameText, m_scoreText, m_rankText, m_playerAvatar, m_entryBg, m_scoreBg))
};

// With the crate that its rank earns in the player's weekly league: the template WeeklyLeaderboardRow.
class WeeklyLeaderboardEntry : public LeaderboardRow {
public:
    void SetData(const GameServer::TeamLeaderboardEntry&, bool isUser);
    void OnRewardClicked();
    void PlayVFXEffect();

    static void MarkFields(Marks<WeeklyLeaderboardEntry>&);

private:
    Ref<Image> m_rewardImage;
    // Shown where a rank earns nothing.
    Ref<SceneObject> m_noRewardImage;
    Ref<Particles> m_vfxEffect;

    std::string m_rewardId;

    BOOST_DESCRIBE_CLASS(WeeklyLeaderboardEntry, (LeaderboardRow), (OnRewardClicked), (),
                         (m_rewardImage, m_noRewardImage, m_vfxEffect))
};

class GlobalTeamLeaderboardEntry : public LeaderboardRow {
public:
    // The first three places in the list have a medal's colour.
    void SetData(const GameServer::GlobalTeamLeaderboardEntry&, bool isUser, int index);

private:
    BOOST_DESCRIBE_CLASS(GlobalTeamLeaderboardEntry, (LeaderboardRow), (), (), ())
};
