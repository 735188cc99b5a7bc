#pragma once

#include "engine/core/Component.h"

#include <functional>
#include <map>
#include <string>
#include <utility>

namespace engine {

// Words that tests collect to compare an order of events at a glance.
class Trace {
public:
    void Add(const std::string& word) { m_text += (m_text.empty() ? "" : " ") + word; }
    std::string Take() { return std::exchange(m_text, {}); }

private:
    std::string m_text;
};

// Writes "<object>.<hook>" for each hook, then does what the test has set for that hook.
class Probe : public Component {
public:
    explicit Probe(Trace& trace)
        : m_trace(trace)
    {}

    static Ref<Probe> On(Ref<SceneObject> object, Trace& trace) { return object->AddComponent<Probe>(trace); }

    std::map<std::string, std::function<void()>> during;

private:
    void Note(const std::string& hook)
    {
        m_trace.Add(Name() + "." + hook);
        if (during.contains(hook))
            during[hook]();
    }

    void OnWake() override { Note("wake"); }
    void OnEnable() override { Note("enable"); }
    void OnStart() override { Note("start"); }
    void OnUpdate() override { Note("update"); }
    void OnLateUpdate() override { Note("late"); }
    void OnDisable() override { Note("disable"); }
    void OnDestroy() override { Note("destroy"); }
    void OnPause(bool paused) override { Note(paused ? "pause" : "resume"); }
    void OnQuit() override { Note("quit"); }

    Trace& m_trace;
};

} // namespace engine
