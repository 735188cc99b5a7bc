#pragma once

#include "client/Prelude.h"
#include "client/ui/framework/GameMenu.h"

namespace engine {
class Text;
}

// On the root of every tip's template.
class LoadingTipContent : public Component {
public:
    void SetContent(std::string_view text);

    Ref<Text> description;

    BOOST_DESCRIBE_CLASS(LoadingTipContent, (Component), (description), (), ())
};

// One tip of LoadingScreenTuning, on demand.
class LoadingTipPopupScreen : public GamePopup<LoadingTipPopupScreen> {
public:
    static void Show(std::string_view loadingTipTemplateName);
    static void Show(int tipIndex);

    Ref<RectTransform> tipContentParent;

protected:
    void OnClose() override;

private:
    Routine SetupScreen(int tipIndex);
    void RemoveTip();

    Ref<SceneObject> m_loadingScreenInstance;

    BOOST_DESCRIBE_CLASS(LoadingTipPopupScreen, (GamePopup<LoadingTipPopupScreen>), (tipContentParent), (), ())
};

// Makes the button on its object open a tip.
class LoadingTipInfoButton : public Component {
public:
    static constexpr auto kMainField = "loadingTip";

    // The name of the tip's template.
    std::string loadingTip;

private:
    void OnStart() override;

    BOOST_DESCRIBE_CLASS(LoadingTipInfoButton, (Component), (loadingTip), (), ())
};
