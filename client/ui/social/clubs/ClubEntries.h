#pragma once

#include "client/rules/core/state/ClubStateData.h"
#include "engine/core/Component.h"

class ClubLogoWidget;
class DynamicImage;
class DynamicScrollView;
class PennantClubBadge;
class ProfilePicture;

namespace engine {
class Button;
class Graphic;
class Text;
} // namespace engine

// What the rows of the search and of the league share. A tap opens the club.
class ClubRow : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void UpdateMedalCount(int64_t medals);
    int64_t GetMedalCount() const { return m_medalCount; }
    void OnClick();

protected:
    void ShowClub(std::shared_ptr<GameServer::ClubStateData>, bool isUser);

private:
    Ref<Text> m_nameText;
    Ref<Text> m_membersText;
    Ref<Text> m_medalText;
    Ref<ClubLogoWidget> m_logoIcon;
    Ref<Graphic> m_entryBg;
    Ref<Graphic> m_medalBg;

    std::shared_ptr<GameServer::ClubStateData> m_clubData;
    int64_t m_medalCount = 0;

    BOOST_DESCRIBE_CLASS(ClubRow, (Component), (OnClick), (),
                         (m_nameText, m_membersText, m_medalText, m_logoIcon, m_entryBg, m_medalBg))
};

class ClubEntry : public ClubRow {
public:
    void SetData(const std::shared_ptr<GameServer::ClubStateData>&, bool isUser);

private:
    Ref<DynamicImage> m_leagueIcon;

    BOOST_DESCRIBE_CLASS(ClubEntry, (ClubRow), (), (), (m_leagueIcon))
};

class ClubLeaderboardEntry : public ClubRow {
public:
    // A club that is moving up shows the pennant that it would win in that division.
    void SetData(const std::shared_ptr<GameServer::ClubStateData>&, bool isUser, int index, bool movingUp,
                 int globalDivision);
    Ref<Transform> GetMedalElementTransform() const { return m_medalImage; }

private:
    Ref<Text> m_rankText;
    Ref<Graphic> m_rankBg;
    Ref<Transform> m_medalImage;
    Ref<PennantClubBadge> m_pennant;

    BOOST_DESCRIBE_CLASS(ClubLeaderboardEntry, (ClubRow), (), (), (m_rankText, m_rankBg, m_medalImage, m_pennant))
};

// A tap opens the member's profile.
class ClubMemberEntry : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // In the order of the club's record. A list without members is hidden.
    static void Populate(DynamicScrollView&, const std::shared_ptr<GameServer::ClubStateData>&);

    void SetData(const std::string& teamId, std::shared_ptr<GameServer::ClubStateData>,
                 const GameServer::ClubMemberData&, bool isUser);
    void OnClick();

private:
    Ref<Text> m_nameText;
    Ref<Text> m_medalText;
    Ref<Text> m_clubPositionText;
    Ref<ProfilePicture> m_playerAvatar;
    Ref<Graphic> m_entryBg;
    Ref<Graphic> m_medalBg;

    std::string m_teamId;
    std::shared_ptr<GameServer::ClubStateData> m_clubData;

    BOOST_DESCRIBE_CLASS(ClubMemberEntry, (Component), (OnClick), (),
                         (m_nameText, m_medalText, m_clubPositionText, m_playerAvatar, m_entryBg, m_medalBg))
};

// The small emblem and name of a team's club, which a tap opens: the template ClubInfo.
class LeaderboardClubInfoWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // Either may be of a team without a club.
    void Setup(const std::shared_ptr<GameServer::ClubStateData>&);
    void Setup(const std::string& clubId, const std::optional<GameServer::ClubAttribute>&);
    void OnClubClicked();

private:
    Ref<ClubLogoWidget> m_clubLogo;
    Ref<Text> m_clubName;
    Ref<Button> m_clubButton;

    std::shared_ptr<GameServer::ClubStateData> m_clubData;

    BOOST_DESCRIBE_CLASS(LeaderboardClubInfoWidget, (Component), (OnClubClicked), (),
                         (m_clubLogo, m_clubName, m_clubButton))
};
