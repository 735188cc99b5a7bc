/*
 * Fills a list with copies of one template and uses the copies again for the next filling. A
 * filling makes the pool if there is none, takes back what was spawned, then hands one active item
 * per index to the callback, and settles layout and scroll last. Copies are spawned in the order
 * they were made, which is their order as siblings until Swap moves them.
 */
#include "client/ui/framework/lists/ItemPanel.h"

#include "client/ui/framework/lists/ScrollHelpers.h"
#include "engine/assets/Instantiate.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/core/RegisterClass.h"
#include "engine/ui/LayoutGroup.h"

REGISTER_CLASS(ItemPanel);

SimplePool::SimplePool(Ref<SceneObject> itemTemplate, Ref<SceneObject> parent, bool deactivateItems)
    : m_deactivateItems(deactivateItems)
    , m_itemTemplate(itemTemplate)
    , m_parent(parent)
{}

Ref<SceneObject> SimplePool::AddItem()
{
    const Ref<SceneObject> item = Instantiate(m_itemTemplate, m_parent);
    ReturnItem(item);
    return item;
}

void SimplePool::PreAllocate(int size)
{
    for (int i = 0; i < size; ++i)
        AddItem();
    // Copies 0, 1, 2 were pushed in that order and the top is last, so without this copy 2 would
    // be spawned first.
    std::ranges::reverse(m_pooledItems);
}

Ref<SceneObject> SimplePool::SpawnItem()
{
    // A screen may have destroyed the parent's children.
    std::erase(m_pooledItems, nullptr);
    if (m_pooledItems.empty())
        AddItem();
    m_spawnedItems.push_back(m_pooledItems.back());
    m_pooledItems.pop_back();
    return m_spawnedItems.back();
}

void SimplePool::ReturnAllItems()
{
    // Returned last to first: 0, 1, 2 go back as 2, 1, 0, which leaves 0 on top for the next
    // filling.
    const std::vector<Ref<SceneObject>> spawned = std::exchange(m_spawnedItems, {});
    std::for_each(spawned.rbegin(), spawned.rend(), [&](Ref<SceneObject> item) { ReturnItem(item); });
}

void SimplePool::ReturnItem(Ref<SceneObject> item)
{
    if (m_deactivateItems && item)
        item->SetActive(false);
    m_pooledItems.push_back(item);
}

Ref<SceneObject> SimplePool::GetItemAt(int index) const
{
    return index >= 0 && index < SpawnItemsCount() ? m_spawnedItems[index] : nullptr;
}

void ItemPanel::MarkFields(Marks<ItemPanel>& marks)
{
    marks[&ItemPanel::itemsParent].EmptyByDefault();
    marks[&ItemPanel::fittedPanel].EmptyByDefault();
    marks[&ItemPanel::m_resetScroll].EmptyByDefault();
}

void ItemPanel::OnWake()
{
    if (m_template || ItemsParent()->ChildCount() > 0)
        GetTemplate();
    // Read before FitPanel can shrink the panel, since this is the height it is capped at.
    if (fittedPanel)
        m_mostHeight = fittedPanel->Size().y;
}

Ref<SceneObject> ItemPanel::GetTemplate()
{
    if (!m_template) {
        m_templateSetInAsset = false;
        m_template = ItemsParent()->Child(0);
    }
    if (m_template->GetScene())
        m_template->SetActive(false);
    return m_template;
}

void ItemPanel::PreAllocatePool(int size)
{
    if (m_pool)
        return;
    // DeactivateItems and the parent are read once, here, so later changes do not reach the pool.
    // GetTemplate must run before the warning, which depends on where the template came from.
    m_pool.emplace(GetTemplate(), ItemsParent(), DeactivateItems);
    WarnOfExtraItems();
    m_pool->PreAllocate(size);
}

void ItemPanel::WarnOfExtraItems()
{
    const auto extra = std::ranges::count_if(ItemsParent()->ChildList(), &SceneObject::IsActiveSelf);
    if (extra == 0 || m_templateSetInAsset)
        return;
    const Ref<SceneObject> above = Owner()->Parent();
    Log::Warning(Format("Remove {0} extra items '{1}' from itemPool {2}/{3}!", extra, m_template->Name(),
                        above ? above->Name() : "", Name()),
                 this);
}

void ItemPanel::PopulateCount(int count, const AddItem& addItemFunc, bool reverse)
{
    PopulateCount(0, count, addItemFunc, reverse);
}

void ItemPanel::PopulateCount(int start, int end, const AddItem& addItemFunc, bool reverse)
{
    PreAllocatePool(end - start);
    ClearChildren();
    for (int index = start; index < end; ++index) {
        const Ref<SceneObject> item = m_pool->SpawnItem();
        item->SetActive(true);
        // From 2 to 5 the indexes are 2, 3, 4, or 2, 1, 0 when reversed. GetSpawnedItemAtIndex
        // counts from 0 in either case.
        addItemFunc(reverse ? end - 1 - index : index, item);
    }
    SetItemParentPosition();
}

void ItemPanel::PopulateAllAvailable(const AddItem& itemFunc)
{
    if (m_pool && m_pool->SpawnItemsCount() > 0)
        PopulateCount(m_pool->SpawnItemsCount(), itemFunc);
}

void ItemPanel::ClearChildren()
{
    if (m_pool)
        m_pool->ReturnAllItems();
}

void ItemPanel::SetItemParentPosition()
{
    const Ref<RectTransform> parent = ItemsParent()->GetRectTransform();
    // Layout goes first because the size read below may depend on it. A vertical SizeDelta of 400
    // then puts the parent at -200.
    if (ItemsParent()->GetComponent<LayoutGroup>())
        Layout::RebuildNow(parent);
    if (RepositionParent)
        parent->SetAnchoredPosition({parent->AnchoredPosition().x, -parent->SizeDelta().y / 2});
    if (m_resetScroll)
        m_resetScroll->ResetPosition();
}

void ItemPanel::FitPanel() const
{
    const Ref<RectTransform> items = ItemsParent()->GetRectTransform();
    Layout::RebuildNow(items);
    // A panel of 600 around a list of 500 leaves a frame of 100. Items 300 high then give 400, and
    // items 700 high are capped at an authored 600. The frame stays the same for the next call
    // only if the list stretches with the panel.
    const float frame = fittedPanel->Size().y - GetRectTransform()->Size().y;
    fittedPanel->SetSize(Axis::Vertical, std::min(items->Size().y * items->LocalScale().y + frame, m_mostHeight));
}

Ref<SceneObject> ItemPanel::GetSpawnedItemAtIndex(int index) const
{
    return m_pool ? m_pool->GetItemAt(index) : nullptr;
}

void ItemPanel::Swap(Ref<RectTransform> a, Ref<RectTransform> b)
{
    if (a->Owner()->Parent() == b->Owner()->Parent())
        Swap(a, b->Owner()->SiblingIndex());
}

void ItemPanel::Swap(Ref<RectTransform> a, int indexB)
{
    // Found before any index changes. In p, a, q, b, moving a to 3 gives p, q, b, a, and then b to
    // 1 gives p, b, q, a.
    const Ref<Transform> b = ItemsParent()->Child(indexB)->GetTransform();
    const int indexA = a->Owner()->SiblingIndex();
    const Vector3 positionA = a->LocalPosition();
    a->Owner()->SetSiblingIndex(indexB);
    b->Owner()->SetSiblingIndex(indexA);
    a->SetLocalPosition(b->LocalPosition());
    b->SetLocalPosition(positionA);
}
