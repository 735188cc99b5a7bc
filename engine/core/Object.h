#pragma once

#include "engine/base/Ref.h"

#include <boost/describe/class.hpp>

#include <memory>
#include <string>

namespace engine {

// What the engine owns: scene objects, components and assets. References to one are empty from its destruction on, but
// its memory lasts to the end of the frame, so code that destroys its own object runs on safely.
class Object : public Tracked {
public:
    virtual const std::string& Name() const = 0;
    // With its namespace, as in "Vantor.CommonConfig".
    const std::string& ClassName() const;

    // Unlike Ref::As, a derived class does not count.
    template<class T>
    bool IsExactly() const
    {
        return typeid(*this) == typeid(T);
    }

    // Marks it; the frame carries it out after the late updates. Until then references to it hold.
    void Destroy();
    void DestroyAfter(float gameSeconds);
    // The hooks run inside the call.
    void DestroyNow();
    // Whether it is marked, or what it belongs to is.
    virtual bool IsBeingDestroyed() const { return m_marked; }

    // Runs on every load and copy, after the authored values have arrived and before anyone reads them.
    virtual void OnLoaded() {}
    // Runs before a tool writes the fields out.
    virtual void OnBeforeSave() {}

    // Only kept.
    int flags = 0;

protected:
    bool IsMarked() const { return m_marked; }

private:
    friend class LifeCycle;

    virtual void OnMarked() {}
    // Ends the object at once; LifeCycle::Bury is its last step.
    virtual void Dismantle() = 0;

    bool m_marked = false;
};

// Data with a name and no place in a scene: loaded from a file or made at run time, and kept until it is destroyed.
class Asset : public Object {
public:
    const std::string& Name() const override { return m_name; }
    void SetName(std::string name) { m_name = std::move(name); }

    // Gives a new asset to the engine.
    static void Keep(std::unique_ptr<Asset>);

protected:
    virtual void OnDestroy() {}

private:
    void Dismantle() override;

    std::string m_name;
    bool m_closed = false;

    BOOST_DESCRIBE_CLASS(Asset, (), (), (), ())
};

template<std::derived_from<Asset> T, class... Args>
Ref<T> CreateAsset(Args&&... args)
{
    auto asset = std::make_unique<T>(std::forward<Args>(args)...);
    const Ref<T> reference = asset.get();
    Asset::Keep(std::move(asset));
    return reference;
}

} // namespace engine
