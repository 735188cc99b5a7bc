/*
 * Compares the list of things in the last picture with that of the new one and answers with the
 * areas where they differ, after which the new list becomes the last.
 */
#include "engine/display/Changes.h"

#include <algorithm>
#include <numeric>
#include <span>

namespace engine {

namespace {

// Each area goes through all draw calls, so beyond this number one that holds them all is cheaper.
constexpr size_t kMostAreas = 8;

Rect Around(const Rect& a, const Rect& b)
{
    return Rect::FromMinMax(Min(a.min, b.min), Max(a.Max(), b.Max()));
}

void Merge(std::vector<Rect>& areas, Rect area)
{
    const auto isInTheWay = [&](const Rect& other) { return other.Overlaps(area); };
    // The grown area may reach others that it missed before, so the search starts again until
    // nothing overlaps.
    for (auto other = std::ranges::find_if(areas, isInTheWay); other != areas.end();
         other = std::ranges::find_if(areas, isInTheWay)) {
        area = Around(area, *other);
        areas.erase(other);
    }
    areas.push_back(area);
}

} // namespace

std::vector<Rect> Changes::TakeAreas()
{
    std::span<const Thing> before = m_shown;
    std::span<const Thing> after = m_next;
    // Equal things at both ends are set aside, so one inserted between others costs only its own
    // place: A B C against A X B C leaves X.
    const auto alike = static_cast<size_t>(std::ranges::mismatch(before, after).in1 - before.begin());
    before = before.subspan(alike);
    after = after.subspan(alike);
    while (!before.empty() && !after.empty() && before.back() == after.back()) {
        before = before.first(before.size() - 1);
        after = after.first(after.size() - 1);
    }

    std::vector<Rect> areas;
    // Only lists of equal length can be compared in pairs; otherwise all that remains counts as
    // changed.
    const bool arePairs = before.size() == after.size();
    for (size_t i = 0; i < std::max(before.size(), after.size()); ++i) {
        if (arePairs && before[i] == after[i])
            continue;
        if (i < before.size())
            Merge(areas, before[i].bounds);
        if (i < after.size())
            Merge(areas, after[i].bounds);
    }
    if (areas.size() > kMostAreas)
        areas = {std::accumulate(areas.begin(), areas.end(), areas.front(), Around)};
    std::swap(m_shown, m_next);
    m_next.clear();
    return areas;
}

} // namespace engine
