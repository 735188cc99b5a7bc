#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

class Pitcher;

namespace engine {
class SpriteRenderer;
class TextRenderer;
} // namespace engine

// Shows the chosen pitch on the field.
class BattersEye : public Component {
public:
    // From now on it follows that pitcher's pitch. That of a distant person is known only when he winds up.
    void SetPitcher(Ref<Pitcher>, bool isDistant = false);
    void SetIcon();
    // Stamps the pitch down, and then sets `presentationComplete`.
    void PresentPitchSelection();
    void ClearSprite();

    Ref<SpriteRenderer> sr;
    Ref<SpriteRenderer> srBg;
    Ref<TextRenderer> pitchName;
    bool muteSound = false;
    float stampStartSize = 2;
    float stampDownTime = 0.5f;
    float stampDownSize = 0.45f;
    float stampReboundTime = 0.25f;
    float stampFinishedSize = 0.5f;
    float stampWaitTime = 0.5f;
    bool presentationComplete = false;

private:
    void ShowIcon();

    Ref<Pitcher> m_pitcher;

    BOOST_DESCRIBE_CLASS(BattersEye, (Component),
                         (sr, srBg, pitchName, muteSound, stampStartSize, stampDownTime, stampDownSize,
                          stampReboundTime, stampFinishedSize, stampWaitTime),
                         (), ())
};
