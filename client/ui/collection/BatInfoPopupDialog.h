#pragma once

#include "client/Prelude.h"
#include "engine/base/DateTime.h"
#include "engine/core/Component.h"

class DynamicImage;
class ItemPanel;

namespace engine {
class Image;
class Text;
} // namespace engine

// The name of its sprite.
std::string BatIconOf(const std::string& batId);

// One stat of a bat. It hides itself for a bat that lacks it.
class BatStatWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void SetData(const std::string& batId, const std::string& statId);

    Ref<Image> statImage;
    Ref<Text> statTitle;
    Ref<Text> statDescription;

private:
    BOOST_DESCRIBE_CLASS(BatStatWidget, (Component), (statImage, statTitle, statDescription), (), ())
};

// What a bat does. So far without its bonuses in the events.
class BatInfoPopupDialog : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Show(const std::string& batId, DateTime eventTime, const std::string& eventKey);
    void Hide() { Owner()->SetActive(false); }

    Ref<Transform> dialogPanel;
    Ref<Text> titleText;
    Ref<DynamicImage> batImage;
    Ref<ItemPanel> statInfoList;
    Ref<SceneObject> noBonusesDisplayContainer;

private:
    BOOST_DESCRIBE_CLASS(BatInfoPopupDialog, (Component),
                         (dialogPanel, titleText, batImage, statInfoList, noBonusesDisplayContainer), (), ())
};
