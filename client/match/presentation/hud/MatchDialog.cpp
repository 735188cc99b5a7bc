#include "client/match/presentation/hud/MatchDialog.h"

#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/PanelMotion.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Input.h"
#include "engine/text/Text.h"

REGISTER_CLASS(MatchDialog);

void MatchDialog::Open(const std::string& title, const std::string& message, const Label& yesLabel,
                       const Label& noLabel, OnClose onClose)
{
    Close();
    titleText->SetText(title);
    messageText->SetText(message);
    yesButton->SetActive(yesLabel.has_value());
    yesButtonText->SetText(yesLabel.value_or(""));
    noButton->SetActive(noLabel.has_value());
    noButtonText->SetText(noLabel.value_or(""));

    m_onClose = onClose;
    m_isOpen = true;
    modalRoot->SetActive(true);
    PanelMotion::PopIn(dialogPanel);
}

void MatchDialog::OnUpdate()
{
    if (m_isOpen && Input::TakePress(Key::Escape))
        Close();
}

void MatchDialog::Close(std::optional<Response> response)
{
    if (!std::exchange(m_isOpen, false))
        return;
    PanelMotion::PopOut(dialogPanel).OnComplete(this, [this] { modalRoot->SetActive(false); });
    std::exchange(m_onClose, nullptr)(response);
}
