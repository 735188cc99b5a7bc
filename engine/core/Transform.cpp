#include "engine/core/Transform.h"

#include "engine/core/RegisterClass.h"

namespace engine {

REGISTER_CLASS(Transform);

namespace {

// Under a parent of scale 0 every local scale looks the same, so the old one stays.
float LocalScaleFor(float world, float parent, float old)
{
    return parent == 0 ? old : world / parent;
}

} // namespace

void Transform::SetLocalPosition(Vector3 position)
{
    m_localPosition = position;
    ForgetWorldMatrix();
}

void Transform::SetLocalRotation(Quaternion rotation)
{
    m_localRotation = rotation;
    ForgetWorldMatrix();
}

void Transform::SetLocalScale(Vector3 scale)
{
    m_localScale = scale;
    ForgetWorldMatrix();
}

Quaternion Transform::Rotation() const
{
    const Transform* parent = ParentTransform();
    return parent ? parent->Rotation() * m_localRotation : m_localRotation;
}

Vector3 Transform::WorldScale() const
{
    const Transform* parent = ParentTransform();
    return parent ? parent->WorldScale() * m_localScale : m_localScale;
}

void Transform::SetPosition(Vector3 position)
{
    const Transform* parent = ParentTransform();
    SetLocalPosition(parent ? parent->PointToLocal(position) : position);
}

void Transform::SetRotation(Quaternion rotation)
{
    const Transform* parent = ParentTransform();
    SetLocalRotation(parent ? parent->Rotation().Inverse() * rotation : rotation);
}

void Transform::SetForward(Vector3 direction)
{
    if (direction.LengthSquared() > 0)
        SetRotation(Quaternion::LookAlong(direction, {0, 1, 0}));
}

const Matrix& Transform::LocalToWorld() const
{
    if (!m_knowsWorldMatrix) {
        const Transform* parent = ParentTransform();
        const Matrix local = Matrix::From(m_localPosition, m_localRotation, m_localScale);
        m_localToWorld = parent ? parent->LocalToWorld() * local : local;
        m_knowsWorldMatrix = true;
    }
    return m_localToWorld;
}

void Transform::CopyFrom(const Transform& other)
{
    m_localRotation = other.m_localRotation;
    m_localScale = other.m_localScale;
    SetLocalPosition(other.m_localPosition);
}

Transform* Transform::ParentTransform() const
{
    const SceneObject* parent = m_owner->m_parent;
    return parent ? static_cast<Transform*>(parent->m_components.front()) : nullptr;
}

void Transform::LetChildrenFollow()
{
    // By index, because the notice of a child's new size may add or move children.
    for (const auto* children : {&m_owner->m_children.present, &m_owner->m_children.leaving})
        for (size_t i = 0; i < children->size(); ++i)
            (*children)[i]->GetTransform()->FollowParent();
}

void Transform::ChangeParent(Placement placement, const std::function<void()>& relink)
{
    if (placement == Placement::KeepLocal) {
        relink();
        ForgetWorldMatrix();
        return FollowParent();
    }

    const Vector3 position = Position();
    const Quaternion rotation = Rotation();
    const Vector3 scale = WorldScale();
    ChangeParent(Placement::KeepLocal, relink);

    const Vector3 above = ParentTransform() ? ParentTransform()->WorldScale() : Vector3{1, 1, 1};
    SetLocalScale({LocalScaleFor(scale.x, above.x, m_localScale.x), LocalScaleFor(scale.y, above.y, m_localScale.y),
                   LocalScaleFor(scale.z, above.z, m_localScale.z)});
    SetRotation(rotation);
    SetPosition(position);
}

void Transform::ForgetWorldMatrix()
{
    // A child cannot know its matrix while its parent does not.
    if (!m_knowsWorldMatrix)
        return;
    m_knowsWorldMatrix = false;
    for (const auto* children : {&m_owner->m_children.present, &m_owner->m_children.leaving})
        for (const SceneObject* child : *children)
            static_cast<Transform*>(child->m_components.front())->ForgetWorldMatrix();
}

// An object cannot be without its transform, so they go together.
void Transform::OnMarked()
{
    m_owner->Destroy();
}

} // namespace engine
