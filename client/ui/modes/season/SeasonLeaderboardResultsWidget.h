#pragma once

#include "client/rules/competition/SeasonLeaderboardFunctions.h"
#include "client/ui/framework/GameMenuWidget.h"
#include "engine/core/RectTransform.h"
#include "engine/data/Marks.h"

namespace engine {
class PageSnap;
}

class DynamicScrollView;
class ItemPanel;
class LoadingAnimation;
class SeasonTournamentLeaderboardEntry;

// The standings of one round, or a window of them, with the lines of promotion and demotion. Its template has either a
// panel or a recycling list, and both markers or neither.
class SeasonLeaderboardResultsWidget : public GameMenuWidget {
public:
    using Leaderboard = GameServer::SeasonLeaderboardFunctions::SeasonLeaderboardData;

    void Populate(Leaderboard, const std::string& tournamentTuningKey);
    // The same, once the teams that lend the rows their faces have been fetched.
    Routine PopulateRoutine(Leaderboard, std::string tournamentTuningKey);
    void AttemptScrollToUser();

    // The rows stay as they are until each is set again.
    void OverrideLeaderboad(Leaderboard leaderboard) { m_leaderboard = std::move(leaderboard); }
    void SetData(int entryIndex, Ref<SeasonTournamentLeaderboardEntry> row);
    // Of a panel, in the order of its filling.
    Ref<SeasonTournamentLeaderboardEntry> GetLeaderboardEntry(int index) const;

    static void MarkFields(Marks<SeasonLeaderboardResultsWidget>&);

private:
    // A team's index, or a marker in its place.
    struct Line {
        int entryIndex = -1;
        Ref<RectTransform> marker;
    };

    void PlanLines();
    int PositionOf(int rank) const;
    void FillPanel();
    void DynamicLoad(int index, Ref<SceneObject> row);
    void DynamicUnload(int index, Ref<SceneObject> row);
    Routine ScrollToUser();
    void InspectCardPack(const std::string& packId);

    Ref<ItemPanel> m_itemPanel;
    Ref<DynamicScrollView> m_dynamicScroll;
    // Around a panel of which each row is a page.
    Ref<PageSnap> m_scrollSnap;
    Ref<RectTransform> m_promotionEntry, m_demotionEntry;
    Ref<LoadingAnimation> m_loadingAnimation;

    Leaderboard m_leaderboard;
    std::string m_tournamentKey;
    std::vector<Line> m_lines;
    RoutineHandle m_scrolling;
    bool m_canScrollToUser = true;

    BOOST_DESCRIBE_CLASS(SeasonLeaderboardResultsWidget, (GameMenuWidget), (), (),
                         (m_itemPanel, m_dynamicScroll, m_scrollSnap, m_promotionEntry, m_demotionEntry,
                          m_loadingAnimation))
};

// Gives a row of a column room around its first child: as much as its layout element was authored with.
class LeaderboardEntryHighlight : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // Takes the room away, and lets it grow back for the player's row.
    void Present(bool isHighlighted);

private:
    std::optional<Vector2> m_dimensions;

    BOOST_DESCRIBE_CLASS(LeaderboardEntryHighlight, (Component), (), (), ())
};
