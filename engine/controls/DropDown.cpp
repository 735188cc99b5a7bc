#include "engine/controls/DropDown.h"

#include "engine/assets/Templates.h"
#include "engine/controls/Button.h"
#include "engine/controls/ClosesOnBack.h"
#include "engine/controls/ScrollView.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Sprite.h"
#include "engine/text/Text.h"
#include "engine/ui/Box.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

#include <algorithm>
#include <utility>

namespace engine {

REGISTER_CLASS(DropDown);

namespace {

constexpr int kListSortOrder = 30000;
constexpr float kMargin = 12;
constexpr float kTextMargin = 28;
// From the control to its list.
constexpr float kGap = 14;
constexpr auto kView =
    R"({"name": "View", "at": "Fill", "Box": {"radius": 28, "outline": 6, "shadow": 10}, "StencilMask": {}})";
constexpr RectTransform::Values kWholeParent{.anchorMin = {0, 0}, .anchorMax = {1, 1}, .sizeDelta = {}};
constexpr RectTransform::Values kBeyondAnyScreen{.sizeDelta = {1e5f, 1e5f}};

Ref<SceneObject> AddChild(Ref<SceneObject> parent, std::string name, const RectTransform::Values& values)
{
    const Ref<SceneObject> child = SceneObject::Create(std::move(name), parent, TransformKind::Rect);
    child->GetRectTransform()->SetValues(values);
    return child;
}

bool HasRow(const DropDownOption& option)
{
    return !option.text.empty() || option.image;
}

// As wide as the parent, with its own `pivot` at the parent's height `anchor`.
RectTransform::Values Strip(float anchor, float pivot, float height, float offset = 0)
{
    return {{0, anchor}, {1, anchor}, {0.5f, pivot}, {0, offset}, {0, height}};
}

} // namespace

void DropDown::SetOptions(std::vector<DropDownOption> options)
{
    m_options = std::move(options);
    Close();
    SetValueQuietly(m_value);
}

void DropDown::SetValue(int value)
{
    const int old = m_value;
    SetValueQuietly(value);
    if (m_value != old)
        onValueChanged(m_value);
}

void DropDown::SetValueQuietly(int value)
{
    m_value = m_options.empty() ? 0 : Clamp(value, 0, static_cast<int>(m_options.size()) - 1);
    const DropDownOption chosen = m_options.empty() ? DropDownOption{} : m_options[m_value];
    if (m_captionText)
        m_captionText->SetText(chosen.text);
    if (m_captionImage)
        m_captionImage->SetSprite(chosen.image);
}

void DropDown::OnPointerClick(const PointerEvent&)
{
    Open();
    if (IsOpen())
        onTap();
}

void DropDown::Open()
{
    const int count = static_cast<int>(std::ranges::count_if(m_options, HasRow));
    if (m_list || count == 0 || !CanBeUsed())
        return;
    const float height = m_rowHeight * std::min(count, m_mostRows);
    const RectTransform& own = *GetRectTransform();
    const bool fitsBelow = LocalToScreen(own, own.GetRect().min - Vector2{0, height}).y >= 0;
    m_list = AddChild(Owner(), "List", fitsBelow ? Strip(0, 1, height, -kGap) : Strip(1, 0, height, kGap));
    m_list->AddComponent<Canvas>()->SetSortOrder(kListSortOrder);
    m_list->AddComponent<ClosesOnBack>()->onBack.Add(this, &DropDown::Close);

    const Ref<SceneObject> blocker = AddChild(m_list, "Blocker", kBeyondAnyScreen);
    blocker->AddComponent<TouchArea>();
    blocker->AddComponent<Button>()->onClick.Add(this, &DropDown::Close);

    const Ref<SceneObject> view = Instantiate(Templates::Parse(kView), m_list);
    const Ref<Box> frame = view->GetComponent<Box>();
    frame->SetColor(m_listColor);
    if (const Ref<Box> own = GetComponent<Box>())
        frame->SetOutlineColor(own->OutlineColor());
    const Ref<SceneObject> rows = AddChild(view, "Options", Strip(1, 1, m_rowHeight * count));
    for (int i = 0; i < std::ssize(m_options); ++i)
        if (HasRow(m_options[i]))
            AddRow(rows, i);
    const Ref<ScrollView> scroll = view->AddComponent<ScrollView>();
    scroll->content = rows->GetRectTransform();
    scroll->horizontal = false;
    scroll->ends = ScrollEnds::Clamped;
    if (const Ref<SceneObject> chosen = rows->FindChild(std::to_string(m_value)))
        scroll->content->SetAnchoredPosition(scroll->PositionToCenter(*chosen->GetRectTransform()));
}

void DropDown::AddRow(Ref<SceneObject> rows, int index)
{
    const DropDownOption& option = m_options[index];
    const float top = -m_rowHeight * rows->ChildCount();
    const Ref<SceneObject> row = AddChild(rows, std::to_string(index), Strip(1, 1, m_rowHeight, top));
    const Ref<Graphic> background = row->AddComponent<Graphic>();
    background->SetColor(index == m_value ? Lerp(m_listColor, Colors::kGray, 0.3f) : m_listColor);
    const Ref<Button> button = row->AddComponent<Button>();
    button->SetTargetGraphic(background);
    button->onClick.Add(this, [this, index] {
        onTap();
        Close();
        SetValue(index);
    });

    if (option.image) {
        const Vector2 size{m_rowHeight - 2 * kMargin, m_rowHeight - 2 * kMargin};
        const Ref<Image> image =
            AddChild(row, "Image", {{0, 0.5f}, {0, 0.5f}, {0, 0.5f}, {kMargin, 0}, size})->AddComponent<Image>();
        image->SetSprite(option.image);
        image->SetKeepAspect(true);
    }

    const Ref<Text> label = AddChild(row, "Text", kWholeParent)->AddComponent<Text>();
    label->GetRectTransform()->SetOffsets({option.image ? m_rowHeight : kTextMargin, 0}, {-kMargin, 0});
    if (m_captionText)
        label->CopyStyleFrom(*m_captionText);
    label->SetText(option.text);
}

void DropDown::Close()
{
    if (const Ref<SceneObject> list = std::exchange(m_list, nullptr))
        list->Destroy();
}

void DropDown::OnEnable()
{
    Control::OnEnable();
    SetValueQuietly(m_value);
}

void DropDown::OnDisable()
{
    Control::OnDisable();
    Close();
}

} // namespace engine
