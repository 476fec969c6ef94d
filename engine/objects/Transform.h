#pragma once
#include "engine/objects/Component.h"

namespace Engine {
// Where an object is, and its place in the tree. Metres; x right, y up, z away from the camera; angles in degrees.
class Transform : public Component {
public:
    Transform* Parent() const; // none at the top
    Transform* Root() const;
    int ChildCount() const;
    Transform* Child(int index) const;
    Transform* Find(string_view path) const; // a direct child, or "a/b"
    void SetParent(Transform* parent, bool keepWorld = true);
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void SetFirstSibling() { SetSiblingIndex(0); }
    void SetLastSibling() { SetSiblingIndex(1 << 30); }
    bool IsAtOrBelow(const Transform& other) const;

    Vec3 LocalPosition() const;
    Vec3 LocalEuler() const { return EulerFromQuat(localRotation); } // each 0 to 360
    Vec3 LocalScale() const { return localScale; }
    Quat LocalRotation() const { return localRotation; }
    virtual void SetLocalPosition(Vec3 place);
    void SetLocalEuler(Vec3 degrees) { SetLocalRotation(QuatFromEuler(degrees)); }
    void SetLocalScale(Vec3 scale);
    void SetLocalRotation(Quat rotation);

    Vec3 Position() const;
    Vec3 Euler() const { return EulerFromQuat(Rotation()); }
    Vec3 Scale() const;
    Quat Rotation() const;
    void SetPosition(Vec3 place);
    void SetEuler(Vec3 degrees) { SetRotation(QuatFromEuler(degrees)); }
    void SetRotation(Quat rotation);
    void Rotate(Vec3 ownDegrees) { SetLocalRotation(localRotation * QuatFromEuler(ownDegrees)); }
    void LookAt(Vec3 point); // up stays up

    Vec3 Right() const { return Rotation() * Vec3(1, 0, 0); }
    Vec3 Up() const { return Rotation() * Vec3(0, 1, 0); }
    Vec3 Forward() const { return Rotation() * Vec3(0, 0, 1); }
    Vec3 ToWorld(Vec3 local) const { return Vec3(LocalToWorld() * Vec4(local, 1)); }
    Vec3 ToLocal(Vec3 world) const; // the own place when something above has scale 0
    const Mat4& LocalToWorld() const;
    unsigned Version() const; // another number whenever this or something above it has moved

    static void Describe(TypeBuilder<Transform>& type);

protected:
    void Moved() const;             // this and all below are reckoned anew at the next question
    virtual void Arrange() const {} // a rectangle derives its local place from the one above
    mutable Vec3 localPosition{0};
    float unit = 1; // how long its units are in those above it: on a canvas they are shorter than metres

private:
    friend class SceneObject;
    void Refresh() const;
    Quat localRotation{1, 0, 0, 0};
    Vec3 localScale{1};
    mutable Mat4 world{1};
    mutable unsigned version = 0;
    mutable bool stale = true;
};
} // namespace Engine
