#pragma once

#include "client/ui/framework/GameMenuWidget.h"

#include <string>

// Gives the DynamicImage on its object the picture that the events' theme has for a category.
class ThemedPanel : public GameMenuWidget {
public:
    // The empty text is no theme.
    void Setup(std::string activeTheme);

    std::string ThemeCategory;

private:
    void OnOpen() override { Setup(m_theme); }
    void OnRefresh() override { Setup(m_theme); }

    bool m_disableObjectOnNoTheme = false;
    std::string m_theme;

    BOOST_DESCRIBE_CLASS(ThemedPanel, (GameMenuWidget), (ThemeCategory), (), (m_disableObjectOnNoTheme))
};

// Keeps a copy of the template that the events' theme has for a category as its child.
class ThemedTemplateSpawner : public Component {
public:
    void Setup();

    std::string ThemeCategory;

private:
    void OnStart() override { Setup(); }

    void Spawn(Ref<SceneObject> model);

    Ref<SceneObject> m_spawnedChild;
    Ref<SceneObject> m_currentTemplate;

    BOOST_DESCRIBE_CLASS(ThemedTemplateSpawner, (Component), (ThemeCategory), (), ())
};
