#include "client/ui/framework/lists/DynamicFillTemplatePool.h"

#include "client/ui/framework/layout/RectTransformExtension.h"
#include "engine/assets/Instantiate.h"
#include "engine/base/Lists.h"
#include "engine/core/RegisterClass.h"
#include "engine/ui/Masks.h"

REGISTER_CLASS(DynamicLoadScrollViewItem);
REGISTER_CLASS(DynamicFillTemplatePoolItem);
REGISTER_CLASS(DynamicFillTemplatePool);

using RectTransformExtension::GetWorldSpaceRect;

void DynamicLoadScrollViewItem::OnUpdate()
{
    if (IsOverlapped())
        Fill(false, true);
    else if (m_persistent)
        SetActive(false);
    else
        DoUnFill();
}

void DynamicLoadScrollViewItem::Fill(bool force, bool isOverlapped)
{
    if (force || !m_filled) {
        OnFill(*this);
        m_filled = m_active = true;
    }
    SetActive(isOverlapped);
}

void DynamicLoadScrollViewItem::DoUnFill()
{
    if (!m_filled)
        return;
    UnFill(*this);
    m_filled = m_active = false;
}

void DynamicLoadScrollViewItem::SetActive(bool value)
{
    if (std::exchange(m_active, value) == value)
        return;
    for (const Ref<SceneObject>& child : Owner()->Children())
        child->SetActive(value);
}

bool DynamicLoadScrollViewItem::IsOverlapped()
{
    const Rect opening = GetWorldSpaceRect(MaskTrans());
    const Rect widened = Rect::FromMinMax(opening.min - Vector2{rightSpacing, bottomSpacing},
                                          opening.Max() + Vector2{leftSpacing, topSpacing});
    return widened.Overlaps(GetWorldSpaceRect(GetRectTransform()));
}

Ref<RectTransform> DynamicLoadScrollViewItem::MaskTrans()
{
    if (m_maskTrans)
        return m_maskTrans;
    Ref<Component> mask = Owner()->GetComponentInParents<StencilMask>(Inactive::Include);
    if (!mask)
        mask = Owner()->GetComponentInParents<RectClip>(Inactive::Include);
    return m_maskTrans = mask->GetRectTransform();
}

void DynamicFillTemplatePoolItem::MarkFields(Marks<DynamicFillTemplatePoolItem>& marks)
{
    marks[&DynamicFillTemplatePoolItem::ownTemplate].Key("template").EmptyByDefault();
}

void DynamicFillTemplatePoolItem::SetData(std::any data)
{
    m_data = std::move(data);
    m_hasNewData = true;
}

void DynamicFillTemplatePoolItem::Trigger()
{
    m_hasNewData = false;
    if (instantiated_template)
        OnFill(m_data, instantiated_template);
    else
        UnFill(m_data);
}

void DynamicFillTemplatePoolItem::OnUpdate()
{
    if (m_hasNewData)
        Trigger();
}

Ref<DynamicFillTemplatePoolItem> DynamicFillTemplatePool::Bind(Ref<SceneObject> placeholder,
                                                               Callback<Ref<SceneObject>> fill, int templateIndex)
{
    const auto item = placeholder->GetOrAddComponent<DynamicLoadScrollViewItem>();
    item->DoUnFill();
    item->OnFill = {this, &DynamicFillTemplatePool::RequestTemplate};
    item->UnFill = {this, &DynamicFillTemplatePool::ReleaseTemplate};

    const auto entry = placeholder->GetOrAddComponent<DynamicFillTemplatePoolItem>();
    entry->presetTemplates = true;
    entry->template_index = templateIndex;
    entry->OnFill = [fill](const std::any&, Ref<SceneObject> view) { fill(view); };
    return entry;
}

Ref<SceneObject> DynamicFillTemplatePool::TemplateOf(const DynamicFillTemplatePoolItem& entry) const
{
    return entry.presetTemplates ? At(templateList, entry.template_index) : entry.ownTemplate;
}

void DynamicFillTemplatePool::RequestTemplate(DynamicLoadScrollViewItem& item)
{
    // A forced filling must not leave the last view behind.
    const auto entry = item.GetComponent<DynamicFillTemplatePoolItem>();
    if (entry->instantiated_template)
        ReleaseTemplate(item);

    const Ref<SceneObject> model = TemplateOf(*entry);
    std::deque<Ref<SceneObject>>& idle = m_idle[model->InstanceId()];
    // An idle view ends with the placeholder that had it last.
    std::erase_if(idle, [](const Ref<SceneObject>& view) { return !view || view->IsBeingDestroyed(); });
    if (idle.empty())
        idle.push_back(Instantiate(model, item.Owner()));
    const Ref<SceneObject> view = idle.front();
    idle.pop_front();
    m_origins[view->InstanceId()] = model->InstanceId();

    // The placeholder shows and hides all its children, so none of them may be an idle view.
    for (const auto& [origin, views] : m_idle)
        for (const Ref<SceneObject>& other : views)
            if (other && other->Parent() == item.Owner())
                other->SetParent(Owner(), Placement::KeepLocal);

    view->SetParent(item.Owner(), Placement::KeepLocal);
    const Ref<RectTransform> rect = view->GetRectTransform();
    rect->SetLocalScale({1, 1, 1});
    rect->SetValues({.anchorMin{0, 0}, .anchorMax{1, 1}, .pivot = rect->Pivot(), .sizeDelta{}});
    view->SetActive(true);
    entry->instantiated_template = view;
    entry->Trigger();
}

void DynamicFillTemplatePool::ReleaseTemplate(DynamicLoadScrollViewItem& item)
{
    const auto entry = item.GetComponent<DynamicFillTemplatePoolItem>();
    if (!entry)
        return;
    if (const Ref<SceneObject> view = std::exchange(entry->instantiated_template, nullptr)) {
        m_idle[m_origins.extract(view->InstanceId()).mapped()].push_back(view);
        view->SetActive(false);
    }
    entry->Trigger();
}
