#pragma once

#include "client/Prelude.h"
#include "engine/controls/Handlers.h"
#include "engine/core/RectTransform.h"
#include "engine/data/Marks.h"

#include <memory>
#include <optional>
#include <vector>

namespace engine {
class ScrollView;
}

// A long list inside a scroll view. It keeps views only for the lines that show and a few more, and hands each to the
// item that comes into range: item i is always shown by view i modulo their number. They are made in the next update.
//
//     list->Populate(entries, [this](int index, const Entry& entry, Ref<SceneObject> row) { ... });
class DynamicScrollView : public Component, public DragHandler {
public:
    static constexpr bool kNeedsRect = true;
    template<class T>
    using ItemFunc = std::type_identity_t<Callback<int, const T&, Ref<SceneObject>>>;

    // The functions are called as long as the list shows, so they must not capture locals by reference.
    template<class T>
    void Populate(std::vector<T> items, ItemFunc<T> fillItemFunc, ItemFunc<T> unFillItemFunc = {})
    {
        const auto kept = std::make_shared<const std::vector<T>>(std::move(items));
        const auto withItem = [&](const ItemFunc<T>& function) {
            return [kept, function](int index, Ref<SceneObject> view) { function(index, kept->at(index), view); };
        };
        OnFill = withItem(fillItemFunc);
        if (unFillItemFunc || m_unFillHoldsItems)
            UnFill = withItem(unFillItemFunc);
        m_unFillHoldsItems = static_cast<bool>(unFillItemFunc);
        InitData(static_cast<int>(kept->size()));
    }

    // Starts anew, at the first item.
    void InitData(int count);
    // Without UnFill.
    void ClearAllChildren();

    // The item's top left corner comes to the middle, or as near as the ends allow. A drag ends the glide.
    void ScrollToIndex(int index);
    bool IsGliding() const { return m_lerpTarget.has_value(); }
    void SnapToIndex(int index);
    void PreservePosition();
    void RecoverPosition();

    Vector2 ItemSize();

    void OnPotentialDrag(const PointerEvent&) override;
    void OnBeginDrag(const PointerEvent&) override;
    void OnDrag(const PointerEvent&) override;
    void OnEndDrag(const PointerEvent&) override;

    static void MarkFields(Marks<DynamicScrollView>&);

    // With the item's index and its view. UnFill comes before a view goes to another item.
    Callback<int, Ref<SceneObject>> OnFill;
    Callback<int, Ref<SceneObject>> UnFill;
    // Its first child is the template, unless one is named. The list's own object when left out.
    Ref<SceneObject> itemsParent;
    float topPadding = 0;
    float bottomPadding = 0;
    float leftPadding = 0;
    float rightPadding = 0;
    Vector2 spacing;
    // Of a vertical and of a horizontal list.
    int itemsInARow = 1;
    int itemsInAColumn = 1;
    int extraLinesForBothSide = 2;
    // In place of the template's size.
    bool forceSetWidth = false;
    float overrideWidth = 0;
    bool forceSetHeight = false;
    float overrideHeight = 0;

private:
    struct Slot {
        Ref<SceneObject> view;
        int index;
    };

    void OnWake() override;
    void OnUpdate() override;
    void OnLateUpdate() override;

    Ref<ScrollView> Scroll();
    Ref<RectTransform> Content();
    Ref<SceneObject> Template();
    void PassDrag(void (DragHandler::*handle)(const PointerEvent&), const PointerEvent&);

    // Lines follow each other along the axis that scrolls: 1 in a vertical list, else 0.
    int Along();
    int PerLine();
    float LinePitch();
    float GetFullSize(int count);
    // Of its top left corner, to the right and down.
    Vector2 OffsetOf(int index);
    Vector2 CentredPosition(int index);

    void CreateViewsAsRequired();
    int TargetPosition();
    void Recycle();
    void Fill(Ref<SceneObject> view, int index);

    Ref<SceneObject> m_template;
    Ref<ScrollView> m_scroll;
    Ref<RectTransform> m_content;
    std::vector<Slot> m_slots;
    // The first item of the window that was last laid out.
    int m_previousPosition = -1;
    int m_count = 0;
    // One that Populate has set knows only the items of that call.
    bool m_unFillHoldsItems = false;
    std::optional<Vector2> m_lerpTarget;
    Vector2 m_lastPreservePosition;

    BOOST_DESCRIBE_CLASS(DynamicScrollView, (Component),
                         (itemsParent, topPadding, bottomPadding, leftPadding, rightPadding, spacing, itemsInARow,
                          itemsInAColumn, extraLinesForBothSide, forceSetWidth, overrideWidth, forceSetHeight,
                          overrideHeight),
                         (), (m_template))
};
