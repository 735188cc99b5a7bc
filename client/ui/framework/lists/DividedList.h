#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

#include <optional>

class DynamicScrollView;

// A ranking whose promotion and demotion lines each take a row of their own. Rows and entries both count from 0.
struct DividedRows {
    int Count() const { return entries + promotionRow.has_value() + demotionRow.has_value(); }
    // None for the row of a line.
    std::optional<int> EntryAt(int row) const;
    int RowOf(int entry) const;

    int entries = 0;
    // Never the same row.
    std::optional<int> promotionRow;
    std::optional<int> demotionRow;
};

// Shows such a ranking in a recycling list. In its template, which has the same name, the model of the entries is the
// one child of "content".
class DividedList : public Component {
public:
    static constexpr bool kNeedsRect = true;
    using EntryFunc = Callback<int /*entry*/, Ref<SceneObject>>;

    void Populate(const DividedRows&, const EntryFunc& fill, const EntryFunc& unFill = {});
    void Clear();

    // It scrolls by rows.
    Ref<DynamicScrollView> dynamicScroll;
    Ref<RectTransform> promotionEntry;
    Ref<RectTransform> demotionEntry;

private:
    BOOST_DESCRIBE_CLASS(DividedList, (Component), (dynamicScroll, promotionEntry, demotionEntry), (), ())
};
