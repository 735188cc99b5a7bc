#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "engine/data/Marks.h"

#include <functional>
#include <optional>
#include <vector>

class ScrollResetToTop;

// Copies of one template. After ReturnAllItems they are handed out again in the same order.
class SimplePool {
public:
    SimplePool(Ref<SceneObject> itemTemplate, Ref<SceneObject> parent, bool deactivateItems);

    // A new copy is the parent's last child.
    Ref<SceneObject> AddItem();
    void PreAllocate(int size);
    Ref<SceneObject> SpawnItem();
    void ReturnAllItems();

    int SpawnItemsCount() const { return static_cast<int>(m_spawnedItems.size()); }
    // In the order of spawning. Empty when there is none.
    Ref<SceneObject> GetItemAt(int index) const;

private:
    void ReturnItem(Ref<SceneObject>);

    // Stacks, with their tops last.
    std::vector<Ref<SceneObject>> m_pooledItems;
    std::vector<Ref<SceneObject>> m_spawnedItems;
    bool m_deactivateItems;
    Ref<SceneObject> m_itemTemplate;
    Ref<SceneObject> m_parent;
};

// A short list: one copy of its template for each item, used again by the next filling.
//
//     rewards->Populate(amounts, [&](const auto& amount, Ref<SceneObject> row) { ... });
class ItemPanel : public Component {
public:
    static constexpr bool kNeedsRect = true;
    using AddItem = std::function<void(int index, Ref<SceneObject> item)>;

    // A list, or a map with its pairs.
    template<class Items, class AddItemFunc>
    void Populate(const Items& items, const AddItemFunc& addItemFunc)
    {
        auto next = std::begin(items);
        PopulateCount(static_cast<int>(std::size(items)), [&](int, Ref<SceneObject> item) {
            addItemFunc(*next, item);
            ++next;
        });
    }

    // Reversed, the indexes count down to 0 whatever the start is.
    void PopulateCount(int count, const AddItem&, bool reverse = false);
    void PopulateCount(int start, int end, const AddItem&, bool reverse = false);
    void PopulateAllAvailable(const AddItem& itemFunc);
    void ClearChildren();
    // Only ahead of the first filling does it do anything.
    void PreAllocatePool(int size);

    Ref<SceneObject> GetSpawnedItemAtIndex(int index) const;
    Ref<SceneObject> GetTemplate();
    Ref<SceneObject> ItemsParent() const { return itemsParent ? itemsParent : Owner(); }
    // Makes the fitted panel only as high as the items need, up to its authored height. Call it while the list shows.
    void FitPanel() const;

    // Exchanges their places among their siblings and on the screen.
    void Swap(Ref<RectTransform> a, Ref<RectTransform> b);
    void Swap(Ref<RectTransform> a, int indexB);

    static void MarkFields(Marks<ItemPanel>&);

    // Off, the items that a filling does not need stay as they were.
    bool DeactivateItems = true;
    bool RepositionParent = false;
    // Its own object when left out.
    Ref<SceneObject> itemsParent;
    // Holds this list and what frames it.
    Ref<RectTransform> fittedPanel;

private:
    void OnWake() override;

    void WarnOfExtraItems();
    void SetItemParentPosition();

    // The first child of the items' parent when left out.
    Ref<SceneObject> m_template;
    Ref<ScrollResetToTop> m_resetScroll;
    bool m_templateSetInAsset = true;
    std::optional<SimplePool> m_pool;
    float m_mostHeight = 0;

    BOOST_DESCRIBE_CLASS(ItemPanel, (Component), (DeactivateItems, RepositionParent, itemsParent, fittedPanel), (),
                         (m_template, m_resetScroll))
};
