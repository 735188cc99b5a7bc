/*
 * Arranges children in a grid or in wrapping rows, and caps the size of a single object. Layout
 * runs per axis, measuring first and placing afterwards. Heights here depend on how many children
 * fit side by side, so the width has to be settled before the vertical pass. Grid and flow both
 * derive their lines anew from the current children and sizes instead of storing them.
 */
#include "client/ui/framework/layout/LayoutGroups.h"

#include "engine/base/Rounding.h"
#include "engine/core/RegisterClass.h"
#include "engine/math/Scalar.h"

REGISTER_CLASS(vtGridLayoutGroup);
REGISTER_CLASS(FlowLayout);
REGISTER_CLASS(RectSizeLimiter);

namespace {

constexpr int kUnbounded = std::numeric_limits<int>::max();

int LinesFor(int count, int perLine)
{
    // Rounds up without adding to count, which cannot overflow even with kUnbounded per line. 7
    // children at 3 per line give 6 / 3 + 1 = 3 lines.
    return count == 0 ? 0 : (count - 1) / perLine + 1;
}

} // namespace

int vtGridLayoutGroup::CellsAlong(Axis axis) const
{
    if (m_constraint != Constraint::Flexible) {
        // True for columns along the horizontal and for rows along the vertical; the other
        // direction follows from the number of children.
        const bool isFixed = (m_constraint == Constraint::FixedColumnCount) == (axis == Axis::Horizontal);
        return isFixed ? ConstraintCount() : LinesFor(ChildCount(), ConstraintCount());
    }
    const int i = IndexOf(axis);
    const float pitch = m_cellSize[i] + m_spacing[i];
    // One spacing is added because n cells have n - 1 gaps: cells of 100 with gaps of 10 in 320
    // give 330 / 110 = 3. The small extra absorbs float rounding, and the minimum of 1 keeps later
    // divisions by it valid.
    return pitch <= 0 ? kUnbounded : std::max(RoundDown((InnerSize(axis) + m_spacing[i] + 0.001f) / pitch), 1);
}

float vtGridLayoutGroup::LengthOf(int cells, Axis axis) const
{
    // 3 cells of 100 with gaps of 10 take 3 * 110 - 10 = 320.
    return ((m_cellSize + m_spacing) * cells - m_spacing)[IndexOf(axis)];
}

void vtGridLayoutGroup::Measure(Axis axis)
{
    LayoutGroup::Measure(axis);
    const auto wish = [&](int least, int preferred) {
        const float padding = GetPadding().Sum(axis);
        SetWish(axis, {padding + LengthOf(least, axis), padding + LengthOf(preferred, axis)});
    };
    if (m_constraint != Constraint::Flexible)
        return wish(CellsAlong(axis), CellsAlong(axis));
    // Prefers a roughly square grid: 7 children ask for 3 columns, but can do with 1.
    if (axis == Axis::Horizontal)
        return wish(1, RoundUp(std::sqrt(ChildCount())));
    // Uses the width already given, so least and preferred height are the same.
    const int rows = LinesFor(ChildCount(), CellsAlong(Axis::Horizontal));
    wish(rows, rows);
}

// Which column a child is in can depend on the height, so the first pass only gives the children their width.
void vtGridLayoutGroup::Place(Axis axis)
{
    if (axis == Axis::Vertical)
        return PlaceCells();
    for (const Ref<RectTransform>& child : LaidOutChildren())
        child->SetSize(axis, m_cellSize.x);
}

void vtGridLayoutGroup::PlaceCells()
{
    if (ChildCount() == 0)
        return;
    const Axis lineAxis = m_startAxis == StartAxis::Horizontal ? Axis::Horizontal : Axis::Vertical;
    const int perLine = CellsAlong(lineAxis);

    for (const Axis axis : {Axis::Horizontal, Axis::Vertical}) {
        const int i = IndexOf(axis);
        // Counts only cells in use, so 2 children in a row with room for 4 are aligned as a block
        // of 2.
        const int cells = std::min(CellsAlong(axis), axis == lineAxis ? ChildCount() : LinesFor(ChildCount(), perLine));
        const float start = StartOffset(axis, LengthOf(cells, axis));
        // The corners are numbered so that bit 0 is the right side and bit 1 the bottom.
        const bool runsBackward = static_cast<int>(m_startCorner) >> i & 1;
        for (int index = 0; index < ChildCount(); ++index) {
            const int cell = axis == lineAxis ? index % perLine : index / perLine;
            // Running backward, the first of 3 cells takes the last slot, 2.
            const float offset = (m_cellSize + m_spacing)[i] * (runsBackward ? cells - 1 - cell : cell);
            PlaceChild(*LaidOutChildren()[index], axis, start + offset, m_cellSize[i]);
        }
    }
}

std::vector<FlowLayout::Row> FlowLayout::Rows() const
{
    // A width that was worked out from anchors may fall short by a rounding.
    const float room = InnerSize(Axis::Horizontal) + 0.5f;
    std::vector<Row> rows;
    for (const Ref<RectTransform>& child : LaidOutChildren()) {
        const Vector2 size = child->Size();
        // The first child starts a row however wide it is. The negative start width cancels the
        // gap before it. With room for 300 and gaps of 10, widths 120 and 150 reach 280, and a
        // third of 80 would need 370 and wraps.
        if (rows.empty() || rows.back().size.x + spacing.x + size.x > room)
            rows.push_back({.size{-spacing.x, 0}});
        Row& row = rows.back();
        row.children.push_back(child);
        row.size = {row.size.x + spacing.x + size.x, std::max(row.size.y, size.y)};
    }
    return rows;
}

float FlowLayout::HeightOf(const std::vector<Row>& rows) const
{
    float height = -spacing.y;
    for (const Row& row : rows)
        height += spacing.y + row.size.y;
    // Without rows the sum is just the negative gap, which must not become a height.
    return std::max(height, 0.0f);
}

void FlowLayout::Measure(Axis axis)
{
    LayoutGroup::Measure(axis);
    // The width wish stays as the base class has set it.
    if (axis == Axis::Horizontal)
        return;
    const float height = HeightOf(Rows()) + GetPadding().Sum(axis);
    SetWish(axis, {height, height});
}

void FlowLayout::Place(Axis axis)
{
    const std::vector<Row> rows = Rows();
    float top = StartOffset(Axis::Vertical, HeightOf(rows));
    for (const Row& row : rows) {
        // Each row is aligned by its own width, while the block of rows is aligned as a whole.
        float left = StartOffset(Axis::Horizontal, row.size.x);
        for (const Ref<RectTransform>& child : row.children) {
            PlaceChild(*child, axis, axis == Axis::Horizontal ? left : top);
            left += child->Size().x + spacing.x;
        }
        top += row.size.y + spacing.y;
    }
}

void RectSizeLimiter::OnStart()
{
    // Read once, so later changes of the parent do not move the limit. The object must have a
    // parent.
    m_parentSize = Owner()->Parent()->GetRectTransform()->Size();
    MarkLayout();
}

void RectSizeLimiter::Place(Axis axis)
{
    const int i = IndexOf(axis);
    const bool isRelative = axis == Axis::Horizontal ? m_widthRelativeToParent : m_heightRelativeToParent;
    // A relative limit may be negative: -40 in a parent of 500 caps at 460.
    const float limit = m_maxSize[i] + (isRelative ? m_parentSize[i] : 0);
    if (limit > 0 && GetRectTransform()->Size()[i] > limit)
        GetRectTransform()->SetSize(axis, limit);
}
