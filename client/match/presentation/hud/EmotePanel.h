#pragma once

#include "client/Prelude.h"
#include "client/ui/framework/GameMenuWidget.h"
#include "engine/base/Event.h"

class DynamicImage;

namespace engine {
class CanvasGroup;
class Graphic;
class Text;
} // namespace engine

// An emote's picture or its text. It is a slot of the wheel, or what a bubble holds.
class EmoteDisplay : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // Throws a LookupError for an emote that is unknown.
    void Setup(const std::string& emoteId);

    Ref<DynamicImage> emoteImage;
    Ref<Text> emoteText;
    // Fades all of it, and lets it take touches.
    Ref<CanvasGroup> group;

private:
    BOOST_DESCRIBE_CLASS(EmoteDisplay, (Component), (emoteImage, emoteText, group), (), ())
};

// One side's speech bubble.
class EmotePresentation : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // For three seconds, or until the next one.
    void Show(const std::string& emoteId);
    void Hide();

    Ref<Graphic> background;
    Ref<EmoteDisplay> emote;

private:
    void OnWake() override { Hide(); }
    void OnDisable() override;

    Routine Present();
    void Reset();

    BOOST_DESCRIBE_CLASS(EmotePresentation, (Component), (background, emote), (), ())
};

// The emote wheel and both players' bubbles.
class EmotePanel : public GameMenuWidget {
public:
    void ShowToggleButton(bool show);
    // Neither does anything while the wheel is moving or an emote is cooling down.
    void Toggle();
    void TryToggleOff();
    void ForceHide();
    void OnEmotoClicked(int index);
    // Throws a LookupError for a key that is unknown, before anything is shown or raised.
    void PresenteEmote(int playerIndex, const std::string& emoteKey);
    void HideEmote(int playerIndex) { emotesPresentation.at(playerIndex)->Hide(); }

    std::vector<Ref<EmoteDisplay>> emotes;
    Ref<RectTransform> background;
    std::vector<Ref<EmotePresentation>> emotesPresentation;
    Ref<SceneObject> toggleButton;
    Ref<SceneObject> closeButton;
    float expandedHeight = 0;

    Event<int, const std::string&> OnEmoteShown;

private:
    void OnWake() override { ForceHide(); }
    void OnUpdate() override;

    void FillSlots();
    void Animate(bool open);

    bool m_isOn = false;
    bool m_canToggle = true;
    float m_emoteCooldownRemaining = 0;

    BOOST_DESCRIBE_CLASS(EmotePanel, (GameMenuWidget),
                         (emotes, background, emotesPresentation, toggleButton, closeButton, expandedHeight, Toggle,
                          OnEmotoClicked),
                         (), ())
};
