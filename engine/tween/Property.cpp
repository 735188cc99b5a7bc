/*
 * Gives tweens one way to read and write properties of different classes and types, as a Vector4.
 * A table holds, for each pairing of property and class, a test, a reader and a writer. Find picks
 * the row and the object once, and Read and Write then call straight through them. Where several
 * classes offer the same property, the order of the table decides.
 */
#include "engine/tween/Property.h"

#include "engine/base/Enum.h"
#include "engine/base/Error.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutElement.h"

#include <functional>

namespace engine {

// `read` and `write` cast without a check, so they may only be given an object that `fits` has
// accepted.
struct PropertyAccess::Row {
    Property property;
    bool (*fits)(const Object&);
    Vector4 (*read)(const Object&);
    void (*write)(Object&, Vector4);
};

namespace {

using Row = PropertyAccess::Row;

// clang-format off
Vector4 Pack(bool on) { return {on ? 1.f : 0.f}; }
Vector4 Pack(float number) { return {number}; }
Vector4 Pack(Vector2 v) { return {v.x, v.y}; }
Vector4 Pack(Vector3 v) { return {v.x, v.y, v.z}; }
Vector4 Pack(Color c) { return {c.r, c.g, c.b, c.a}; }

// The type of the value picks the overload, so a property of a new type needs both a Pack and an
// Unpack. Exactly 0.5 is still off.
void Unpack(Vector4 v, bool& on) { on = v.x > 0.5f; }
void Unpack(Vector4 v, float& number) { number = v.x; }
void Unpack(Vector4 v, Vector2& vector) { vector = {v.x, v.y}; }
void Unpack(Vector4 v, Vector3& vector) { vector = {v.x, v.y, v.z}; }
void Unpack(Vector4 v, Color& color) { color = {v.x, v.y, v.z, v.w}; }

// A pointer to member cannot name a part of a field, so the alpha within the colour needs
// functions.
float RendererAlpha(const Renderer& renderer) { return renderer.color.a; }
void SetRendererAlpha(Renderer& renderer, float alpha) { renderer.color.a = alpha; }
// clang-format on

// Get and Set are functions, or Get alone is a public field.
template<class T, auto Get, auto Set = nullptr>
constexpr Row RowOf(Property property)
{
    // Lambdas without captures turn into plain function pointers, which lets the table be
    // constexpr. The dynamic_cast accepts subclasses of T too.
    return {property, [](const Object& object) { return dynamic_cast<const T*>(&object) != nullptr; },
            [](const Object& object) { return Pack(std::invoke(Get, static_cast<const T&>(object))); },
            [](Object& object, Vector4 packed) {
                std::remove_cvref_t<std::invoke_result_t<decltype(Get), T&>> value;
                Unpack(packed, value);
                if constexpr (std::is_null_pointer_v<decltype(Set)>)
                    static_cast<T&>(object).*Get = value;
                else
                    std::invoke(Set, static_cast<T&>(object), value);
            }};
}

// Where an object has several components with a property, the earlier row wins.
constexpr Row kRows[] = {
    RowOf<Transform, &Transform::Position, &Transform::SetPosition>(Property::Position),
    RowOf<Transform, &Transform::LocalPosition, &Transform::SetLocalPosition>(Property::LocalPosition),
    RowOf<Transform, &Transform::EulerAngles, &Transform::SetEulerAngles>(Property::Rotation),
    RowOf<Transform, &Transform::LocalEulerAngles, &Transform::SetLocalEulerAngles>(Property::LocalRotation),
    RowOf<Transform, &Transform::LocalScale, &Transform::SetLocalScale>(Property::Scale),
    RowOf<RectTransform, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition>(
        Property::AnchoredPosition),
    RowOf<RectTransform, &RectTransform::AnchorMin, &RectTransform::SetAnchorMin>(Property::AnchorMin),
    RowOf<RectTransform, &RectTransform::AnchorMax, &RectTransform::SetAnchorMax>(Property::AnchorMax),
    RowOf<RectTransform, &RectTransform::Pivot, &RectTransform::SetPivot>(Property::Pivot),
    RowOf<RectTransform, &RectTransform::SizeDelta, &RectTransform::SetSizeDelta>(Property::SizeDelta),
    RowOf<LayoutElement, &LayoutElement::PreferredSize, &LayoutElement::SetPreferredSize>(Property::PreferredSize),
    RowOf<Graphic, &Graphic::GetColor, &Graphic::SetColor>(Property::Color),
    RowOf<Renderer, &Renderer::color>(Property::Color),
    RowOf<CanvasGroup, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha>(Property::Alpha),
    RowOf<Graphic, &Graphic::Alpha, &Graphic::SetAlpha>(Property::Alpha),
    RowOf<Renderer, RendererAlpha, SetRendererAlpha>(Property::Alpha),
    RowOf<Image, &Image::FillAmount, &Image::SetFillAmount>(Property::Fill),
    RowOf<Camera, &Camera::fieldOfView>(Property::FieldOfView),
    RowOf<SceneObject, &SceneObject::IsActiveSelf, &SceneObject::SetActive>(Property::Active),
};

// Tries the object itself first and then, if it is a scene object, its components in their order.
// From a component that does not fit, the search does not go on to its siblings.
Object* FindFitting(const Row& row, Object& object)
{
    if (row.fits(object))
        return &object;
    if (const auto* sceneObject = dynamic_cast<const SceneObject*>(&object))
        for (Component* component : sceneObject->ComponentList())
            if (row.fits(*component))
                return component;
    return nullptr;
}

} // namespace

std::optional<PropertyAccess> PropertyAccess::Find(Ref<Object> object, Property property)
{
    PropertyAccess access;
    // The rows are the outer loop, so their order beats that of the components: a scene object
    // with a Graphic and a CanvasGroup fades through the group, even if the Graphic is listed
    // first.
    for (const Row& row : kRows) {
        if (row.property != property)
            continue;
        access.m_row = &row;
        access.m_target = FindFitting(row, *object);
        if (access.m_target)
            return access;
    }
    return std::nullopt;
}

PropertyAccess PropertyAccess::Of(Ref<Object> object, Property property)
{
    if (const auto access = Find(object, property))
        return *access;
    throw ArgumentError("\"" + object->Name() + "\" has no " + EnumName(property) + " to animate");
}

Vector4 PropertyAccess::Read() const
{
    return m_row->read(*m_target);
}

void PropertyAccess::Write(const Axes& axes) const
{
    // Free axes are filled with the values of this moment, so that tweens of different axes do not
    // undo each other: Axes::Y(5) over (1, 2, 3) writes (1, 5, 3).
    m_row->write(*m_target, axes.mask == Axes::kAll ? axes.values : axes.Over(Read()));
}

} // namespace engine
