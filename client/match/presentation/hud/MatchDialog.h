#pragma once

#include "client/Prelude.h"
#include "engine/base/Event.h"
#include "engine/core/Component.h"

class DynamicImage;

namespace engine {
class Text;
}

// The modal dialog of a match. Each opening gets one answer.
class MatchDialog : public Component {
public:
    static constexpr bool kNeedsRect = true;

    enum class Response { Yes, No };
    // None when it was closed without an answer, as by the back key.
    using OnClose = Callback<std::optional<Response>>;
    // None leaves the button out.
    using Label = std::optional<std::string>;

    // One that is still open closes first, without an answer.
    void Open(const std::string& title, const std::string& message, const Label& yesLabel, const Label& noLabel,
              OnClose onClose);
    void OpenMonolog(const std::string& title, const std::string& message, OnClose onClose)
    {
        Open(title, message, {}, {}, onClose);
    }
    void OpenYesDialog(const std::string& title, const std::string& message, const std::string& yesLabel,
                       OnClose onClose)
    {
        Open(title, message, yesLabel, {}, onClose);
    }
    void OpenYesNoDialog(const std::string& title, const std::string& message, const std::string& yesLabel,
                         const std::string& noLabel, OnClose onClose)
    {
        Open(title, message, yesLabel, noLabel, onClose);
    }
    void RespondYes() { Close(Response::Yes); }
    void RespondNo() { Close(Response::No); }
    // Does nothing unless it is open.
    void Close(std::optional<Response> = {});
    bool IsOpen() const { return m_isOpen; }

    Ref<SceneObject> modalRoot;
    Ref<Transform> dialogPanel;
    Ref<DynamicImage> face;
    Ref<Text> titleText, messageText, yesButtonText, noButtonText;
    Ref<SceneObject> yesButton, noButton;

private:
    void OnUpdate() override;

    bool m_isOpen = false;
    OnClose m_onClose;

    BOOST_DESCRIBE_CLASS(MatchDialog, (Component),
                         (modalRoot, dialogPanel, face, titleText, messageText, yesButtonText, noButtonText, yesButton,
                          noButton, RespondYes, RespondNo),
                         (), ())
};
