#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "engine/core/Engine.h"

// The base of a component T that exists once. The first to wake is the instance; a later one destroys its object.
template<class T>
class Singleton : public Component {
public:
    // Empty before the first wakes and after it is destroyed.
    static Ref<T> Instance() { return s_instance; }
    static bool s_InstanceExists() { return static_cast<bool>(s_instance); }

    // Called ahead of OnAwake.
    static inline Event<> InstanceSet;

protected:
    // Runs for the instance only.
    virtual void OnAwake() {}

    void OnWake() override
    {
        // A template's static member exists only if something names it.
        static_cast<void>(&kReload);
        if (s_instance)
            return Owner()->Destroy();
        s_instance = static_cast<T*>(this);
        InstanceSet();
        OnAwake();
    }

    // Also runs for the later copies. An override calls it.
    void OnDestroy() override
    {
        if (IsInstance())
            s_instance = nullptr;
    }

    bool IsInstance() const { return s_instance.GetHandle() == GetHandle(); }

    static void Reload()
    {
        s_instance = nullptr;
        InstanceSet.Clear();
    }

    static inline Ref<T> s_instance;

private:
    static inline const StartupHook kReload{StartupHook::Reset, &Singleton::Reload};

    BOOST_DESCRIBE_CLASS(Singleton, (Component), (), (), ())
};

// A single instance that survives scene loads. It belongs on a root object.
template<class T>
class PersistentSingleton : public Singleton<T> {
protected:
    void OnWake() override
    {
        Singleton<T>::OnWake();
        if (this->IsInstance())
            this->Owner()->KeepAcrossScenes();
    }

    BOOST_DESCRIBE_CLASS(PersistentSingleton, (Singleton<T>), (), (), ())
};
