#pragma once

#include "client/rules/core/state/ClubStateData.h"
#include "client/ui/framework/GameMenu.h"
#include "engine/tween/Tween.h"

class ClubLeaderboardEntry;
class ClubLeaderboardSnapshotWidget;
class ItemPanel;
class ProfilePicture;

class ClubMemberContributionEntry : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void SetData(const GameServer::ClubMemberData&, int64_t medals, bool isUser);
    int64_t GetContribution() const { return m_medalCount; }

private:
    Ref<Text> m_medalText;
    Ref<ProfilePicture> m_playerAvatar;

    int64_t m_medalCount = 0;

    BOOST_DESCRIBE_CLASS(ClubMemberContributionEntry, (Component), (), (), (m_medalText, m_playerAvatar))
};

// The medals that the members have earned since the player last looked, flying into the club's row of the standings.
class ClubContributionUpdatePopupScreen : public GamePopup<ClubContributionUpdatePopupScreen> {
public:
    // By member id.
    using Contributions = vtDictionary<std::string, int64_t>;

    // Answers whether it shows. If not, the callback comes at once.
    static bool AttemptShow(const Contributions&, int64_t totalNewContributions,
                            const Callback<>& onCloseCallback = {});

private:
    void OnClose() override;

    void Setup(const Contributions&);
    Routine DoPresentation();
    void FlyMedals(const ClubMemberContributionEntry& from, Ref<ClubLeaderboardEntry> to);

    Ref<ClubLeaderboardSnapshotWidget> m_clubLeaderboardResults;
    Ref<ItemPanel> m_contributors;
    Ref<SceneObject> m_presentationOverlay;

    std::vector<Ref<ClubMemberContributionEntry>> m_memberContributionItems;
    std::vector<Tween> m_flights;
    Callback<> m_onCloseCallback;

    BOOST_DESCRIBE_CLASS(ClubContributionUpdatePopupScreen, (GamePopup), (), (),
                         (m_clubLeaderboardResults, m_contributors, m_presentationOverlay))
};
