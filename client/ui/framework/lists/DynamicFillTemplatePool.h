#pragma once

#include "client/Prelude.h"
#include "engine/core/RectTransform.h"
#include "engine/data/Marks.h"

#include <any>
#include <deque>
#include <map>
#include <vector>

// A cheap placeholder in a list, which is filled only while it is near the opening of the mask above it.
class DynamicLoadScrollViewItem : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Fill(bool force) { Fill(force, IsOverlapped()); }
    void Fill(bool force, bool isOverlapped);
    void DoUnFill();
    bool IsOverlapped();
    // Of its children.
    void SetActive(bool);
    Ref<RectTransform> MaskTrans();

    // World units by which the opening is widened. The left one counts on the right, and the right one on the left.
    float leftSpacing = 100;
    float rightSpacing = 100;
    float topSpacing = 100;
    float bottomSpacing = 100;
    Callback<DynamicLoadScrollViewItem&> OnFill;
    Callback<DynamicLoadScrollViewItem&> UnFill;

private:
    void OnUpdate() override;
    void OnDisable() override { DoUnFill(); }

    Ref<RectTransform> m_maskTrans;
    bool m_filled = false;
    bool m_active = false;
    // Out of sight it stays filled, and only hides its children.
    bool m_persistent = false;

    BOOST_DESCRIBE_CLASS(DynamicLoadScrollViewItem, (Component), (leftSpacing, rightSpacing, topSpacing, bottomSpacing),
                         (), (m_persistent))
};

// Beside a placeholder: what it stands for, and the view that it has borrowed to show that.
class DynamicFillTemplatePoolItem : public Component {
public:
    const std::any& Data() const { return m_data; }
    // A borrowed view is filled anew in the next update.
    void SetData(std::any);
    // OnFill with a view, else UnFill.
    void Trigger();

    static void MarkFields(Marks<DynamicFillTemplatePoolItem>&);

    // The view is of the pool's template at the index, or else of its own.
    bool presetTemplates = true;
    int template_index = 0;
    Ref<SceneObject> ownTemplate;
    Ref<SceneObject> instantiated_template;
    Callback<const std::any&, Ref<SceneObject>> OnFill;
    Callback<const std::any&> UnFill;

private:
    void OnUpdate() override;

    std::any m_data;
    bool m_hasNewData = false;

    BOOST_DESCRIBE_CLASS(DynamicFillTemplatePoolItem, (Component), (presetTemplates, template_index, ownTemplate), (),
                         ())
};

// Lends heavy views to placeholders, the longest idle first.
//
//     pool->Bind(placeholder, {this, [this, card](Ref<SceneObject> view) { ... }});
class DynamicFillTemplatePool : public Component {
public:
    // The usual wiring: the placeholder borrows a view while it shows, and has it filled each time. It gets the two
    // components that it needs for that.
    Ref<DynamicFillTemplatePoolItem> Bind(Ref<SceneObject> placeholder, Callback<Ref<SceneObject>> fill,
                                          int templateIndex = 0);

    void RequestTemplate(DynamicLoadScrollViewItem&);
    void ReleaseTemplate(DynamicLoadScrollViewItem&);

    std::vector<Ref<SceneObject>> templateList;

private:
    Ref<SceneObject> TemplateOf(const DynamicFillTemplatePoolItem&) const;

    // By the instance id of their template.
    std::map<int32_t, std::deque<Ref<SceneObject>>> m_idle;
    // The instance id of the template of each view, by the view's.
    std::map<int32_t, int32_t> m_origins;

    BOOST_DESCRIBE_CLASS(DynamicFillTemplatePool, (Component), (templateList), (), ())
};
