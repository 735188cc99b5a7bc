#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "engine/tween/Tween.h"

class DynamicImage;

namespace engine {
class Text;
}

// A drawer at the screen's edge with what one side wears. Its parent is what slides, by the drawer's width.
class EquipmentHudTab : public Component {
public:
    static constexpr bool kNeedsRect = true;

    struct Slot {
        Ref<SceneObject> panel;
        Ref<Text> description;
        Ref<DynamicImage> sprite;

        BOOST_DESCRIBE_CLASS(Slot, (), (panel, description, sprite), (), ())
    };

    void Setup(int playerIndex);
    void TabPressed();
    void SlideOut();
    void SlideIn();

    Ref<Transform> tabArrow;
    // Helmet, glove, shoes, jersey.
    std::vector<Slot> slots;
    Ref<SceneObject> nothingPanel;

private:
    void OnWake() override;

    void Slide(float x, Ease, float arrowAngle);

    float m_initialX = 0;
    int m_playerIndex = 0;
    bool m_isOut = false;
    Tween m_slide;

    BOOST_DESCRIBE_CLASS(EquipmentHudTab, (Component), (tabArrow, slots, nothingPanel, TabPressed), (), ())
};
