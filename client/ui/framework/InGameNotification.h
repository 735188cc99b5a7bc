#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "engine/tween/Tween.h"

#include <deque>
#include <string>

namespace engine {
class Text;
}

// A bubble that slides in and out again, with one message after another.
class InGameNotification : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // Does nothing in a scene without one.
    static void TryNotify(const std::string& text);
    void Notify(const std::string& text);

private:
    void OnWake() override;
    void OnUpdate() override;

    Ref<RectTransform> m_bubble;
    Ref<Text> m_label;
    Ref<RectTransform> m_showLocation;
    Ref<RectTransform> m_hideLocation;

    Tween m_sequence;
    std::deque<std::string> m_messages;

    BOOST_DESCRIBE_CLASS(InGameNotification, (Component), (), (), (m_bubble, m_label, m_showLocation, m_hideLocation))
};
