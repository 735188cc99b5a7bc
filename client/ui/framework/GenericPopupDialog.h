#pragma once

#include "client/common/EventManager.h"
#include "engine/core/Component.h"
#include "engine/math/Color.h"
#include "engine/math/Vector.h"
#include "engine/tween/Tween.h"

#include <optional>

namespace engine {
class Graphic;
class Text;
} // namespace engine

// A message with up to three buttons, which takes one answer for each showing. Every text may be a term. A screen that
// embeds the template of this name switches it on and off itself; all others use GenericPopupScreen.
class GenericPopupDialog : public Component {
public:
    static constexpr bool kNeedsRect = true;

    enum class ButtonBackgroundColor { Blue, Yellow };
    enum class BackgroundType { Default, Black };

    // Some dialog has finished closing. The action of its answer runs next.
    struct CloseEvent : EventManager::BaseEvent {};

    // Resets labels, colours and all actions but that of the close button, so the setters come after it.
    void Show(const std::string& titleText, const std::string& messageText, bool showCloseButton,
              bool showCancelButton);
    // From Show until an answer is given.
    bool IsOpen() const { return m_isOpen; }

    void SetMessageText(const std::string&);
    void SetOnConfirmAction(const Callback<>& action) { OnConfirmAction = action; }
    // A close button that has no action takes this one too.
    void SetOnCancelAction(const Callback<>&);
    void SetOnCloseAction(const Callback<>& action) { OnCloseAction = action; }
    // An empty label changes nothing.
    void SetOnConfirmButtonText(const std::string& label);
    void SetOnCancelButtonText(const std::string& label);
    void SetOnConfirmButtonBackground(ButtonBackgroundColor);
    void SetOnCancelButtonBackground(ButtonBackgroundColor);
    void SetBgImageColorOverride(Color);
    void SetTextColorOverride(Color);
    void SetBackgroundType(BackgroundType);
    Vector3 GetBackgroundPosition() const;

    // The answers. Each acts when the panel has shrunk away.
    void Confirm() { Answer(OnConfirmAction); }
    void Cancel() { Answer(OnCancelAction); }
    void Close() { Answer(OnCloseAction); }
    // If it is shrinking, acts on the answer now.
    void FinishClosing();

    void OnLoaded() override;

    Callback<> OnConfirmAction;
    Callback<> OnCancelAction;
    Callback<> OnCloseAction;

private:
    void Reset();
    void FitPanelToMessage();
    void Paint(const SceneObject& button, ButtonBackgroundColor) const;
    void Answer(const Callback<>& action);
    Tween RestartScaling(float seconds);

    Ref<RectTransform> m_dialogPanel;
    Ref<SceneObject> m_chainBG;
    Ref<SceneObject> m_darkBG;
    Ref<Text> m_title;
    Ref<Text> m_message;
    Ref<Text> m_confirmButtonText;
    Ref<Text> m_cancelButtonText;
    Ref<Graphic> m_backgroundImage;
    Ref<SceneObject> m_titleContainer;
    Ref<SceneObject> m_closeButton;
    Ref<SceneObject> m_confirmButton;
    Ref<SceneObject> m_cancelButton;
    Color m_blueButtonColor;
    Color m_yellowButtonColor;
    Color m_defaultText = Colors::kWhite;

    Color m_backgroundImageColor;
    float m_addedHeight = 0;
    bool m_isOpen = false;
    Tween m_scaling;
    // While it shrinks.
    std::optional<Callback<>> m_answer;

    BOOST_DESCRIBE_CLASS(GenericPopupDialog, (Component), (Confirm, Cancel, Close), (),
                         (m_dialogPanel, m_chainBG, m_darkBG, m_title, m_message, m_confirmButtonText,
                          m_cancelButtonText, m_backgroundImage, m_titleContainer, m_closeButton, m_confirmButton,
                          m_cancelButton, m_blueButtonColor, m_yellowButtonColor, m_defaultText))
};
