/*
 * Places children one after another along one axis and aligns each by itself across it. Measure
 * adds up the wishes of the children and hands the sum to the base as the wish of the group. Place
 * gathers the wishes afresh, because sizes may have changed since, and turns them into cells.
 * PlaceInCell then either stretches a child to its cell or aligns it within.
 */
#include "engine/ui/LineLayout.h"

#include "engine/core/RegisterClass.h"

#include <algorithm>

namespace engine {

REGISTER_CLASS(LineLayout);
REGISTER_CLASS(RowLayout);
REGISTER_CLASS(ColumnLayout);

void LineLayout::SetControls(Axis axis, bool controls)
{
    SetAndMarkLayout(axis == Axis::Horizontal ? m_controlWidth : m_controlHeight, controls);
}

void LineLayout::SetExpands(Axis axis, bool expands)
{
    SetAndMarkLayout(axis == Axis::Horizontal ? m_expandWidth : m_expandHeight, expands);
}

void LineLayout::Measure(Axis axis)
{
    LayoutGroup::Measure(axis);
    const SizeWish total = Total(axis, Items(axis));
    const float padding = GetPadding().Sum(axis);
    // The flexible part is a weight and not a length, so it takes no padding.
    SetWish(axis, {total.minimum + padding, total.preferred + padding, total.flexible});
}

void LineLayout::Place(Axis axis)
{
    if (axis == m_along)
        PlaceAlong(Items(axis));
    else
        PlaceAcross(axis, Items(axis));
}

std::vector<LineLayout::Item> LineLayout::Items(Axis axis) const
{
    std::vector<Item> items;
    items.reserve(LaidOutChildren().size());
    for (const Ref<RectTransform>& child : LaidOutChildren()) {
        if (!child)
            continue;
        const float own = child->Size()[IndexOf(axis)];
        // A child that is not controlled asks for exactly the size it has: 40 becomes a minimum
        // and a preferred size of 40.
        SizeWish wish = Controls(axis) ? Layout::WishOf(*child->Owner(), axis) : SizeWish{own, own, 0};
        if (Expands(axis))
            wish.flexible = std::max(wish.flexible, 1.f);
        items.push_back({child, wish});
    }
    return items;
}

// With the spacing, without the padding.
SizeWish LineLayout::Total(Axis axis, const std::vector<Item>& items) const
{
    const bool along = axis == m_along;
    // Three items with a spacing of 5 have gaps of 10. The test for an empty list matters, because
    // the size is unsigned and 0 - 1 would wrap round to a huge number.
    const float gaps = along && !items.empty() ? m_spacing * (items.size() - 1) : 0;
    SizeWish total{gaps, gaps, 0};
    // Along the line the wishes add up; across it the largest one counts.
    for (const Item& item : items)
        for (const auto part : {&SizeWish::minimum, &SizeWish::preferred, &SizeWish::flexible})
            total.*part = along ? total.*part + item.wish.*part : std::max(total.*part, item.wish.*part);
    return total;
}

void LineLayout::PlaceAlong(const std::vector<Item>& items)
{
    const float room = InnerSize(m_along);
    const SizeWish total = Total(m_along, items);
    // Between the two totals all items grow by the same fraction. Minimums of 20 and 20 with
    // preferred sizes of 60 and 40, without spacing, give 0.5 in a room of 70, and so cells of 40
    // and 30.
    const float growth = InverseLerp(total.minimum, total.preferred, room);
    // In a room of 130 the same items leave 30 to share, which weights of 1 and 2 split into 10
    // and 20.
    const float shared = total.flexible > 0 ? std::max(room - total.preferred, 0.f) : 0;

    // When room is shared the content fills the group and the alignment has no effect. It counts
    // when nothing is flexible, or when the minimums exceed the room.
    float offset = StartOffset(m_along, Clamp(room, total.minimum, total.preferred) + shared);
    for (const Item& item : items) {
        const float share = shared > 0 ? shared * item.wish.flexible / total.flexible : 0;
        const float cell = Lerp(item.wish.minimum, item.wish.preferred, growth) + share;
        PlaceInCell(item, m_along, offset, cell);
        offset += cell + m_spacing;
    }
}

void LineLayout::PlaceAcross(Axis axis, const std::vector<Item>& items)
{
    const float room = std::max(InnerSize(axis), 0.f);
    for (const Item& item : items) {
        // A flexible child fills the room; another gets its preferred size, cut to the room.
        const float cell = item.wish.flexible > 0 ? room : std::min(item.wish.preferred, room);
        PlaceInCell(item, axis, StartOffset(axis, cell), cell);
    }
}

void LineLayout::PlaceInCell(const Item& item, Axis axis, float offset, float cellSize)
{
    // The items were gathered before the first was placed, so a child may be gone by its turn.
    if (!item.child)
        return;
    // A child that keeps its size is aligned in its cell: 40 in a cell of 100, centred, moves on
    // by (100 - 40) * 0.5 = 30.
    if (Controls(axis))
        PlaceChild(*item.child, axis, offset, cellSize);
    else
        PlaceChild(*item.child, axis, offset + (cellSize - item.wish.preferred) * AlignmentFraction(axis));
}

} // namespace engine
