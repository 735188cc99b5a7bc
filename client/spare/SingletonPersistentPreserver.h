#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

// Keeps one copy of a template under a name, however often its scene is loaded. The copy ends with it.
class SingletonPersistentPreserver : public Component {
public:
    using Component::Destroy;
    // Does nothing for a name that has no preserver.
    static void Destroy(const std::string& name);
    static void Reload();

    bool dontDestroyOnLoad = true;

private:
    void OnWake() override;
    void OnDestroy() override;

    // The template's own, when it is left empty.
    std::string m_TemplateName;
    Ref<SceneObject> m_Template;
    Ref<SceneObject> m_currentReference;

    BOOST_DESCRIBE_CLASS(SingletonPersistentPreserver, (Component), (dontDestroyOnLoad), (),
                         (m_TemplateName, m_Template))
};
