/*
 * Divides a ranked league into reward tiers and draws one tier as icons along a track. Divide
 * hands out views into the league rather than copies, so the league's storage must outlive the
 * tiers. SetupTrack clears the old icons, places new ones by their order within the tier, then
 * sets the badge and background. The no-data track goes the same way with no entries and adds a
 * single icon afterwards.
 */
#include "client/ui/modes/race/TrackWidget.h"

#include "client/rules/competition/MetagameFunctions.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/layout/RectTransformExtension.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "client/ui/social/profile/ProfilePicture.h"
#include "engine/assets/Instantiate.h"
#include "engine/base/Rounding.h"
#include "engine/controls/ScrollView.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/ui/CanvasGroup.h"

REGISTER_CLASS(TrackPlayerIcon);
REGISTER_CLASS(TrackWidget);

using namespace GameServer;

namespace {

constexpr float kPopupIconHeight = 85;
constexpr float kPopupIconHeightPlayer = 90;
constexpr float kWidgetIconHeight = 40;
constexpr float kLeastIconSpacing = 98;
// Closer, they would lie on top of each other.
constexpr float kWidgetIconSpacing = 45;
constexpr float kNoDataPlace = 0.9f;
// Tiers count from 0, so this is the fifth, and the small tier icons need an entry for it.
constexpr int kNoDataTier = 4;

const auto& Looks()
{
    return Tuning::uiVisual()->BigSwingRace.TrackWidget;
}

} // namespace

std::vector<RaceTiers::Threshold> RaceTiers::Thresholds(std::string_view metagameId)
{
    const auto state = gamestate();
    const std::vector<Threshold> stored = state->Metagame().GetRewardThresholds(metagameId);
    return {stored.rbegin(), stored.rend()};
}

// A Percent of 0.25 gives 25. The bound is a rank and does not depend on how many teams the league
// has.
int RaceTiers::RankBound(const Threshold& threshold)
{
    // In 32 bits: in 64, one per cent falls short of 1.
    return RoundDown(threshold.Percent * 100.f);
}

std::vector<RaceTiers::Teams> RaceTiers::Divide(Teams league, std::span<const Threshold> thresholds)
{
    std::vector<Teams> tiers;
    int first = 0;
    for (const Threshold& threshold : thresholds) {
        // The clamp keeps tiers from overlapping or running past the league. With 30 teams and
        // bounds of 10, 25, 50 and 100, the tiers hold 10, 15, 5 and 0 teams. Empty tiers stay in
        // the list so that its indices match the thresholds; teams beyond the last bound belong to
        // no tier.
        const int end = Clamp(RankBound(threshold), first, static_cast<int>(league.size()));
        tiers.push_back(league.subspan(first, end - first));
        first = end;
    }
    return tiers;
}

void TrackPlayerIcon::MarkFields(Marks<TrackPlayerIcon>& marks)
{
    marks[&TrackPlayerIcon::m_challengeCompleteOverlay].EmptyByDefault();
}

void TrackPlayerIcon::SetupPlayer(const MetagameLeaderboardEntry& entryData, bool isPopup, bool isPlayer)
{
    m_youText->SetActive(isPlayer);
    m_borderImage->SetColor(isPlayer ? Looks().PlayerBorder : Looks().DefaultBorder);
    m_rankText->Owner()->SetActive(isPopup);
    m_currentRank = static_cast<int>(entryData.rank);
    SetRankText(m_currentRank);
    if (m_challengeCompleteOverlay)
        m_challengeCompleteOverlay->SetAlpha(0);

    // Without their frames, which would hide the border.
    const auto state = gamestate();
    // The player's own picture comes from the user's state, not from the entry, so it also works
    // with the empty entry of the no-data track.
    if (isPlayer) {
        const auto [type, name] = state->User().GetProfilePicture();
        return m_avatar->Setup(type, name, {});
    }
    const TeamMetaData team = entryData.team_metadata.value_or(TeamMetaData());
    m_avatar->OpponentSetup(state, team.Social_facebook, team.Name, team.ProfilePicture, {});
}

void TrackPlayerIcon::SetRankText(int newRank)
{
    m_rankText->SetText(ToText(newRank));
}

void TrackWidget::MarkFields(Marks<TrackWidget>& marks)
{
    marks[&TrackWidget::m_scroll].EmptyByDefault();
}

void TrackWidget::SetupTrack(RaceTiers::Teams entries, int trackIndex, int playerRank, bool isPopup)
{
    RectTransformExtension::DestroyChildren(m_iconsContainer->Owner());
    const auto count = static_cast<int>(entries.size());
    // At least 1, as a container narrower than one spacing would otherwise lead to a division by
    // zero below.
    const int mostIcons = std::max(RoundDown(m_iconsContainer->Size().x / kWidgetIconSpacing), 1);
    // Rounded up so that the regular icons fit. A width of 300 has room for 6, so 20 teams give a
    // step of 4 and icons at 0, 4, 8, 12 and 16. Without entries the step is 0, but then the loop
    // with its modulo never runs.
    const int step = isPopup ? 1 : (count + mostIcons - 1) / mostIcons;
    Ref<RectTransform> ownIcon;
    // From the back, so that the better ones lie on top.
    for (int k = count - 1; k >= 0; --k) {
        // The player's icon is drawn even when the step would skip it.
        const bool isPlayer = entries[k].rank == playerRank;
        if (!isPlayer && k % step != 0)
            continue;
        const float size = !isPopup ? kWidgetIconHeight : isPlayer ? kPopupIconHeightPlayer : kPopupIconHeight;
        // Three teams stand at 0.25, 0.5 and 0.75, so no icon is centred on an end of the track.
        const Ref<TrackPlayerIcon> icon = AddIcon(static_cast<float>(k + 1) / static_cast<float>(count + 1), size);
        icon->SetupPlayer(entries[k], isPopup, isPlayer);
        if (isPlayer)
            ownIcon = icon->GetRectTransform();
    }
    // Moved last among its siblings so that better-ranked neighbours do not cover it.
    if (ownIcon)
        ownIcon->Owner()->MoveToLast();
    // Without the player in this tier, the track shows its start, where the best teams are.
    if (m_scroll)
        MakeRoom(count, ownIcon ? ownIcon->AnchorMin().x : 0);

    m_tierBadgeImage->SetSpriteName((isPopup ? Looks().LargeTierIcons : Looks().SmallTierIcons).at(trackIndex));
    m_trackBackground->SetColor(isPopup && ownIcon ? Looks().SmallTrackGreen : Looks().SmallTrackGrey);
}

void TrackWidget::SetupNoDataTrack()
{
    SetupTrack({}, kNoDataTier, 0, false);
    // Has to follow SetupTrack, which destroys all icons in the container.
    AddIcon(kNoDataPlace, kWidgetIconHeight)->SetupPlayer({}, false, true);
}

Ref<TrackPlayerIcon> TrackWidget::AddIcon(float place, float size) const
{
    const Ref<SceneObject> icon = Instantiate(m_iconTemplate, m_iconsContainer->Owner());
    // Equal anchors give the icon a fixed size and tie its place to a share of the container's
    // length, so it moves along when MakeRoom changes that length later.
    icon->GetRectTransform()->SetValues(
        {.anchorMin = {place, 0.5f}, .anchorMax = {place, 0.5f}, .sizeDelta = {size, size}});
    return icon->GetComponent<TrackPlayerIcon>();
}

void TrackWidget::MakeRoom(int iconCount, float placeToShow) const
{
    const float window = m_scroll->GetRectTransform()->Size().x;
    // Icons divide the length into one part more than their number, which keeps neighbours at
    // least the least spacing apart. With 9 icons and a window of 500, the length is 980.
    const float length = std::max(window, static_cast<float>(iconCount + 1) * kLeastIconSpacing);
    m_iconsContainer->SetSize(Axis::Horizontal, length);
    // Centres the place in the window without showing anything beyond the ends. In that example,
    // place 0.5 shifts the container by -240, while 0.9 would ask for -632 and is held at -480. A
    // track as long as its window stays at 0.
    m_iconsContainer->SetAnchoredPosition({-Clamp(placeToShow * length - window / 2, 0.f, length - window), 0});
}
