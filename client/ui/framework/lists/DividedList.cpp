#include "client/ui/framework/lists/DividedList.h"

#include "client/ui/framework/lists/DynamicScrollView.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(DividedList);

namespace {

void PutInPlaceOf(RectTransform& line, const SceneObject& view)
{
    line.Owner()->SetParent(view.Parent());
    line.Owner()->MoveToLast();
    line.SetLocalScale({1, 1, 1});
    line.SetValues(view.GetRectTransform()->GetValues());
    line.Owner()->SetActive(true);
}

} // namespace

std::optional<int> DividedRows::EntryAt(int row) const
{
    if (row == promotionRow || row == demotionRow)
        return std::nullopt;
    return row - (promotionRow.value_or(row) < row) - (demotionRow.value_or(row) < row);
}

int DividedRows::RowOf(int entry) const
{
    int row = entry;
    while (EntryAt(row) != entry)
        ++row;
    return row;
}

void DividedList::Populate(const DividedRows& rows, const EntryFunc& fill, const EntryFunc& unFill)
{
    Clear();
    dynamicScroll->OnFill = {this, [this, rows, fill](int row, Ref<SceneObject> view) {
                                 const std::optional<int> entry = rows.EntryAt(row);
                                 view->SetActive(entry.has_value());
                                 if (entry)
                                     return fill(*entry, view);
                                 PutInPlaceOf(row == rows.promotionRow ? *promotionEntry : *demotionEntry, *view);
                             }};
    dynamicScroll->UnFill = [rows, unFill](int row, Ref<SceneObject> view) {
        if (const std::optional<int> entry = rows.EntryAt(row))
            unFill(*entry, view);
    };
    dynamicScroll->InitData(rows.Count());
}

void DividedList::Clear()
{
    dynamicScroll->ClearAllChildren();
    promotionEntry->Owner()->SetActive(false);
    demotionEntry->Owner()->SetActive(false);
}
