#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Ref.h"

#include <utility>
#include <vector>

namespace engine {

class RectTransform;

enum class Driven { Nothing = 0, Anchors = 1, X = 2, Y = 4, Width = 8, Height = 16 };
ENGINE_FLAG_SET(Driven)

// A controller's note of the values that it sets. Code may still write them, but only until the next rebuild.
class DrivenValues {
public:
    void Add(Ref<RectTransform> rect, Driven values) { m_entries.emplace_back(rect, values); }
    // The rectangles keep the values that they have.
    void Release() { m_entries.clear(); }
    Driven Of(const RectTransform&) const;

private:
    std::vector<std::pair<Ref<RectTransform>, Driven>> m_entries;
};

} // namespace engine
