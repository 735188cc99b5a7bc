#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "engine/core/Engine.h"
#include "engine/core/Scene.h"

namespace Vantor {

void LogSingletonIsGone(const std::type_info&);
Ref<SceneObject> CreateSingletonObject(const std::type_info&);

// The base of a component T that is found in the scenes, or made, when it is first asked for.
template<class T>
class Singleton : public Component {
public:
    // Empty once the game quits or any T is destroyed, so that clean-up code does not bring it back.
    static Ref<T> Instance()
    {
        // A template's static member exists only if something names it.
        static_cast<void>(&kReload);
        if (s_shuttingDown) {
            LogSingletonIsGone(typeid(T));
            return {};
        }
        if (!s_instance)
            s_instance = Scenes::FindComponent<T>();
        if (!s_instance)
            s_instance = CreateSingletonObject(typeid(T))->template AddComponent<T>();
        return s_instance;
    }

protected:
    // An override calls these.
    void OnQuit() override { s_shuttingDown = true; }
    void OnDestroy() override { s_shuttingDown = true; }

    static void Reload()
    {
        s_instance = nullptr;
        s_shuttingDown = false;
    }

private:
    static inline Ref<T> s_instance;
    static inline bool s_shuttingDown = false;
    static inline const StartupHook kReload{StartupHook::Reset, &Singleton::Reload};

    BOOST_DESCRIBE_CLASS(Singleton, (Component), (), (), ())
};

} // namespace Vantor
