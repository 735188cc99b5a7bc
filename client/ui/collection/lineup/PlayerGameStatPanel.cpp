/*
 * Fills the career table of one card. SetCardId chooses pitching or batting figures by the card's
 * field position, gathers them as pairs of stat id and number, and lets the item panel make one
 * row for each pair. The label and the number format are looked up in PlayerStatPresentation under
 * the same id, so the lists here decide only which stats appear and in what order.
 */
#include "client/ui/collection/lineup/PlayerGameStatPanel.h"

#include "client/common/Localization.h"
#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/competition/MatchStats.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/PlayerStatPresentation.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "engine/base/Format.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(PlayerGameStatRow);
REGISTER_CLASS(PlayerGameStatPanel);

using GameServer::MatchStats;

namespace {

// One line of the table before it becomes text. Counts and averages share one float, and the
// format found later decides how the number looks; whole numbers stay exact up to 16,777,216.
struct StatRowItem {
    StatRowItem(const char* id, double number)
        : textbibleId(id)
        , value(static_cast<float>(number))
    {}

    // Only the pointer is kept, so the id must outlive the item. The string literals used below
    // do.
    const char* textbibleId;
    float value;
};

std::vector<StatRowItem> PitcherRows(const MatchStats::PitcherStats& stats)
{
    // The order here is the order of the rows on screen.
    return {
        StatRowItem("PLAYER_STAT_WINS", stats.Wins()),
        StatRowItem("PLAYER_STAT_LOSSES", stats.Losses()),
        StatRowItem("PLAYER_STAT_PITCHER_WIN_PCT", stats.WinPct()),
        StatRowItem("PLAYER_STAT_PITCHES", stats.PitchCount()),
        StatRowItem("PLAYER_STAT_INNINGS_PITCHED", stats.InningsPitchCount()),
        StatRowItem("PLAYER_STAT_PITCHER_STRIKEOUTS", stats.StrikeOuts()),
        StatRowItem("PLAYER_STAT_HR_ALLOWED", stats.HomeRunsAllowed()),
        StatRowItem("PLAYER_STAT_RUNS_ALLOWED", stats.RunsAllowed()),
        StatRowItem("PLAYER_STAT_RUNS_PER_GAME", stats.RunsPerGame()),
    };
}

std::vector<StatRowItem> BatterRows(const MatchStats::BatterStats& stats)
{
    // Strikeouts have a different id here than for pitchers, so the two can carry their own label
    // and format.
    return {
        StatRowItem("PLAYER_STAT_ATBATS", stats.AtBatCount()),
        StatRowItem("PLAYER_STAT_BATTER_HITS", stats.Hits()),
        StatRowItem("PLAYER_STAT_BATTING_AVG", stats.BattingAverage()),
        StatRowItem("PLAYER_STAT_RUNS_SCORED", stats.RunsScored()),
        StatRowItem("PLAYER_STAT_1B", stats.SinglesCount()),
        StatRowItem("PLAYER_STAT_2B", stats.DoublesCount()),
        StatRowItem("PLAYER_STAT_3B", stats.TriplesCount()),
        StatRowItem("PLAYER_STAT_HR", stats.HomerunsCount()),
        StatRowItem("PLAYER_STAT_RBI", stats.RBI()),
        StatRowItem("PLAYER_STAT_BATTER_STRIKEOUTS", stats.StrikeOuts()),
    };
}

} // namespace

void PlayerGameStatRow::MarkFields(Marks<PlayerGameStatRow>& marks)
{
    // A row may do without a label or a background, and the setters test for both. The value text
    // is not marked and is used without a test.
    marks[&PlayerGameStatRow::labelText].EmptyByDefault();
    marks[&PlayerGameStatRow::rowBg].EmptyByDefault();
}

void PlayerGameStatRow::SetData(const std::string& label, const std::string& value)
{
    if (labelText)
        labelText->SetText(label);
    valueText->SetText(value);
}

void PlayerGameStatRow::SetRowActive(bool isActive)
{
    if (rowBg)
        rowBg->SetEnabled(isActive);
}

void PlayerGameStatRow::SetRowColour(Color color)
{
    if (rowBg)
        rowBg->SetColor(color);
}

void PlayerGameStatPanel::SetCardId(const std::string& cardId)
{
    const auto state = gamestate();
    const bool isPitcher = state->Cards().GetCardFieldPosition(cardId) == GameServer::CardFieldPosition::Pitcher;
    // Only the chosen branch runs, so a pitcher's batting figures are not asked for, nor a
    // batter's pitching figures.
    const std::vector<StatRowItem> rows = isPitcher ? PitcherRows(state->Match().GetPitcherStatRow(cardId))
                                                    : BatterRows(state->Match().GetBatterStatRow(cardId));
    // The lambda refers to the local rows, so the items have to be filled before SetCardId
    // returns.
    statsPanel->PopulateCount(static_cast<int>(rows.size()), [&](int index, Ref<SceneObject> item) {
        const auto& entry = statPres->Get(rows[index].textbibleId);
        const auto row = item->GetComponent<PlayerGameStatRow>();
        row->SetData(Localization::Get(entry.id), ToText(rows[index].value, entry.format));
        // Stripes the table: the background shows on rows 0, 2, 4 and so on, which makes five of
        // the nine pitching rows and five of the ten batting rows. The others are switched off
        // explicitly, so a reused item cannot keep an old stripe.
        row->SetRowActive(index % 2 == 0);
    });
}
