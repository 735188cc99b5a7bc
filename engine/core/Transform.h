#pragma once

#include "engine/core/Component.h"
#include "engine/math/Matrix.h"
#include "engine/math/Quaternion.h"
#include "engine/math/Vector.h"

#include <functional>

namespace engine {

// Where an object is. +x is right, +y is up and +z is up the field; angles are in degrees.
class Transform : public Component {
public:
    Vector3 LocalPosition() const { return m_localPosition; }
    Quaternion LocalRotation() const { return m_localRotation; }
    Vector3 LocalEulerAngles() const { return m_localRotation.ToEuler(); }
    Vector3 LocalScale() const { return m_localScale; }
    virtual void SetLocalPosition(Vector3);
    void SetLocalRotation(Quaternion);
    void SetLocalEulerAngles(Vector3 angles) { SetLocalRotation(Quaternion::FromEuler(angles)); }
    void SetLocalScale(Vector3);

    Vector3 Position() const { return LocalToWorld().Translation(); }
    Quaternion Rotation() const;
    Vector3 EulerAngles() const { return Rotation().ToEuler(); }
    // The product of the scales up the tree: exact unless a turned child lies under an unevenly scaled parent.
    Vector3 WorldScale() const;
    void SetPosition(Vector3);
    void SetRotation(Quaternion);
    void SetEulerAngles(Vector3 angles) { SetRotation(Quaternion::FromEuler(angles)); }

    Vector3 Forward() const { return Rotation() * Vector3{0, 0, 1}; }
    Vector3 Up() const { return Rotation() * Vector3{0, 1, 0}; }
    Vector3 Right() const { return Rotation() * Vector3{1, 0, 0}; }
    void SetForward(Vector3);
    void LookAt(Vector3 worldPoint) { SetForward(worldPoint - Position()); }

    const Matrix& LocalToWorld() const;
    Vector3 PointToWorld(Vector3 local) const { return LocalToWorld().Point(local); }
    Vector3 PointToLocal(Vector3 world) const { return LocalToWorld().Inverse().Point(world); }

    // Takes over the other's local values.
    virtual void CopyFrom(const Transform&);

protected:
    Transform* ParentTransform() const;
    void LetChildrenFollow();

private:
    friend class SceneObject;

    void ChangeParent(Placement, const std::function<void()>& relink);
    // The parent is another one, or its rectangle is.
    virtual void FollowParent() {}
    void ForgetWorldMatrix();
    void OnMarked() override;
    void Dismantle() override {}

    Vector3 m_localPosition;
    Quaternion m_localRotation;
    Vector3 m_localScale{1, 1, 1};
    mutable Matrix m_localToWorld;
    mutable bool m_knowsWorldMatrix = false;

    BOOST_DESCRIBE_CLASS(Transform, (Component), (), (), ())
};

} // namespace engine
