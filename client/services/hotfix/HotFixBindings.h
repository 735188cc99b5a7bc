#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "platform/interpreter/Interpreter.h"

// Gives a hot-fix its way to the game:
//
//     Log(value), LogWarning(value), LogError(value)     with the stack trace
//     FromJson(text), ToJson(value)
//     Vector2(x, y), Vector3(x, y, z), Quaternion(x, y, z, w)
//     CallStatic("Class", "Operation", ...)
//     object:AddComponent("Type"), object:GetComponent("Type")     a type of the hot-fix, or a registered class
//     object.name, object.position, object.rotation, component.gameObject
//     component.field, component:Operation(...)          what its class describes
void InitializeHotFix(platform::Interpreter&);

// Hosts an instance of a hot-fix's type on a scene object. The instance knows that object as `self.gameObject`, and its
// methods with the names of the hooks below are called as those.
class HotFixBehaviourAdaptor final : public Component {
public:
    void Link(std::shared_ptr<platform::Interpreter>, const platform::ScriptObject& type);

    const platform::ScriptObject& Type() const { return m_type; }
    const platform::ScriptObject& Instance() const { return m_instance; }

private:
    void OnWake() override;
    void OnEnable() override { Call("OnEnable"); }
    void OnStart() override { Call("OnStart"); }
    void OnFixedStep() override { Call("OnFixedStep"); }
    void OnUpdate() override { Call("OnUpdate"); }
    void OnLateUpdate() override { Call("OnLateUpdate"); }
    void OnDisable() override { Call("OnDisable"); }
    void OnDestroy() override { Call("OnDestroy"); }
    void Call(const std::string& hook);

    std::shared_ptr<platform::Interpreter> m_interpreter;
    platform::ScriptObject m_type;
    platform::ScriptObject m_instance;
    bool m_hasWoken = false;

    BOOST_DESCRIBE_CLASS(HotFixBehaviourAdaptor, (Component), (), (), ())
};

namespace HotFixUtility {

// The first whose instance has exactly that type.
Ref<HotFixBehaviourAdaptor> GetComponent(const SceneObject&, const platform::ScriptObject& type);

} // namespace HotFixUtility
