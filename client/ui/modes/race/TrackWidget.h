#pragma once

#include "client/rules/core/state/TeamLeaderboardData.h"
#include "client/rules/core/tuning/MetagameTuningData.h"
#include "engine/core/Component.h"
#include "engine/data/Marks.h"

#include <span>

namespace engine {
class CanvasGroup;
class Graphic;
class ScrollView;
class Text;
} // namespace engine

class DynamicImage;
class ProfilePicture;

// The race's reward tiers, of which 0 is the best.
namespace RaceTiers {

using Threshold = GameServer::MetagameTuningData::MetagameThreshold;
using Teams = std::span<const GameServer::MetagameLeaderboardEntry>;

// In the order of the tiers, which is the reverse of the tuning's.
std::vector<Threshold> Thresholds(std::string_view metagameId);
// The number of teams in this tier and above it.
int RankBound(const Threshold&);
// The teams of each tier, out of a league in the order of rank.
std::vector<Teams> Divide(Teams league, std::span<const Threshold>);

} // namespace RaceTiers

class TrackPlayerIcon : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void SetupPlayer(const GameServer::MetagameLeaderboardEntry&, bool isPopup, bool isPlayer);
    void SetRankText(int newRank);
    int CurrentRank() const { return m_currentRank; }

    static void MarkFields(Marks<TrackPlayerIcon>&);

private:
    Ref<ProfilePicture> m_avatar;
    Ref<Graphic> m_borderImage;
    Ref<SceneObject> m_youText;
    Ref<Text> m_rankText;
    Ref<CanvasGroup> m_challengeCompleteOverlay;
    int m_currentRank = 0;

    BOOST_DESCRIBE_CLASS(TrackPlayerIcon, (Component), (), (),
                         (m_avatar, m_borderImage, m_youText, m_rankText, m_challengeCompleteOverlay))
};

// The teams of one tier, spread along a track with the best next to the tier's badge.
class TrackWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;
    static void MarkFields(Marks<TrackWidget>&);

    void SetupTrack(RaceTiers::Teams entries, int trackIndex, int playerRank, bool isPopup);
    // The player alone, at the back.
    void SetupNoDataTrack();

private:
    Ref<TrackPlayerIcon> AddIcon(float place, float size) const;
    void MakeRoom(int iconCount, float placeToShow) const;

    Ref<SceneObject> m_iconTemplate;
    Ref<DynamicImage> m_tierBadgeImage;
    Ref<Graphic> m_trackBackground;
    Ref<RectTransform> m_iconsContainer;
    // With one, a crowded track grows longer than its window.
    Ref<ScrollView> m_scroll;

    BOOST_DESCRIBE_CLASS(TrackWidget, (Component), (), (),
                         (m_iconTemplate, m_tierBadgeImage, m_trackBackground, m_iconsContainer, m_scroll))
};
