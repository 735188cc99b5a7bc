#include "client/ui/framework/GenericPopupDialog.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/session/Tuning.h"
#include "engine/core/RegisterClass.h"
#include "engine/localisation/Translations.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(GenericPopupDialog);

namespace {

constexpr float kGrowSeconds = 0.15f;
constexpr float kShrinkSeconds = 0.1f;
constexpr float kMessageMargins = 48;
// A message that needs more than this gets smaller type instead.
constexpr float kMostAddedHeight = 900;

void Write(Ref<Text> text, const std::string& termOrText)
{
    text->SetText(Translations::Find(termOrText).value_or(termOrText));
}

} // namespace

void GenericPopupDialog::OnLoaded()
{
    if (m_backgroundImage)
        m_backgroundImageColor = m_backgroundImage->GetColor();
}

void GenericPopupDialog::Show(const std::string& titleText, const std::string& messageText, bool showCloseButton,
                              bool showCancelButton)
{
    FinishClosing();
    Reset();
    m_titleContainer->SetActive(!titleText.empty());
    Write(m_title, titleText);
    SetMessageText(messageText);
    m_closeButton->SetActive(showCloseButton);
    if (m_cancelButton)
        m_cancelButton->SetActive(showCancelButton);

    m_isOpen = true;
    RestartScaling(kGrowSeconds).From().With(Ease::OutBack);
    if (const Ref<MenuAudioEvents> sounds = Tuning::menuAudio(); sounds && sounds->music.countdownLoop.IsPlaying())
        sounds->music.countdownLoop.Stop();
}

void GenericPopupDialog::Reset()
{
    OnConfirmAction = {};
    OnCancelAction = {};
    SetBgImageColorOverride(m_backgroundImageColor);
    SetTextColorOverride(m_defaultText);
    SetOnConfirmButtonText("GENERIC_POPUP_CONFIRM_BUTTON");
    SetOnCancelButtonText("INBOX_MESSAGE_CANCEL");
}

void GenericPopupDialog::SetMessageText(const std::string& text)
{
    m_message->Owner()->SetActive(!text.empty());
    Write(m_message, text);
    FitPanelToMessage();
}

void GenericPopupDialog::FitPanelToMessage()
{
    const float authoredRoom = m_message->GetRectTransform()->GetRect().size.y - m_addedHeight;
    const float added =
        std::clamp(m_message->PreferredSize().y + kMessageMargins - authoredRoom, 0.0f, kMostAddedHeight);
    m_dialogPanel->SetSizeDelta(m_dialogPanel->SizeDelta() + Vector2(0, added - m_addedHeight));
    m_addedHeight = added;
}

void GenericPopupDialog::SetOnCancelAction(const Callback<>& action)
{
    OnCancelAction = action;
    if (m_closeButton->IsActiveSelf() && !OnCloseAction)
        OnCloseAction = action;
}

void GenericPopupDialog::SetOnConfirmButtonText(const std::string& label)
{
    if (m_confirmButtonText && !label.empty())
        Write(m_confirmButtonText, label);
}

void GenericPopupDialog::SetOnCancelButtonText(const std::string& label)
{
    if (m_cancelButtonText && !label.empty())
        Write(m_cancelButtonText, label);
}

void GenericPopupDialog::SetOnConfirmButtonBackground(ButtonBackgroundColor color)
{
    Paint(*m_confirmButton, color);
}

void GenericPopupDialog::SetOnCancelButtonBackground(ButtonBackgroundColor color)
{
    if (m_cancelButton)
        Paint(*m_cancelButton, color);
}

void GenericPopupDialog::Paint(const SceneObject& button, ButtonBackgroundColor color) const
{
    const bool isYellow = color == ButtonBackgroundColor::Yellow;
    button.GetComponent<Graphic>()->SetColor(isYellow ? m_yellowButtonColor : m_blueButtonColor);
}

void GenericPopupDialog::SetBgImageColorOverride(Color color)
{
    m_backgroundImage->SetColor(color);
}

void GenericPopupDialog::SetTextColorOverride(Color color)
{
    m_message->SetColor(color);
}

void GenericPopupDialog::SetBackgroundType(BackgroundType type)
{
    m_chainBG->SetActive(type == BackgroundType::Default);
    m_darkBG->SetActive(type == BackgroundType::Black);
}

Vector3 GenericPopupDialog::GetBackgroundPosition() const
{
    return m_backgroundImage->GetTransform()->Position();
}

void GenericPopupDialog::Answer(const Callback<>& action)
{
    // A second tap would buy twice, or answer the next question unseen.
    if (!std::exchange(m_isOpen, false))
        return;
    m_answer = action;
    RestartScaling(kShrinkSeconds).OnComplete(this, &GenericPopupDialog::FinishClosing);
}

void GenericPopupDialog::FinishClosing()
{
    const std::optional<Callback<>> answer = std::exchange(m_answer, {});
    if (!answer)
        return;
    m_scaling.Kill();
    m_dialogPanel->SetLocalScale({});
    EventManager::Raise(CloseEvent());
    (*answer)();
}

// From full size to nothing, and in real time, because errors are also told while a match is paused.
Tween GenericPopupDialog::RestartScaling(float seconds)
{
    m_scaling.Kill();
    m_dialogPanel->SetLocalScale({1, 1, 1});
    m_scaling = Tweens::Scale(m_dialogPanel, 0, seconds).Unscaled();
    return m_scaling;
}
