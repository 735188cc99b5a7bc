#include "client/ui/framework/DialogScreen.h"

#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/store/BankButton.h"

void DialogScreen::OnBackPressed()
{
    MenuSystem::Close(ScreenClass());
}

void DialogScreen::OnOpen()
{
    EventManager::AddListener(this, &DialogScreen::OnDialogClosed);
    BankButton::Hide(false);
}

void DialogScreen::OnRefresh()
{
    GamePopupBase::OnRefresh();
    // It stopped listening if a full screen covered it, and has then missed the end of an answered dialog.
    EventManager::AddListener(this, &DialogScreen::OnDialogClosed);
    CloseIfAnswered();
}

void DialogScreen::OnClose()
{
    HeaderPanelWidget::BackToOriginalOrder();
    m_dialog->SetBackgroundType(GenericPopupDialog::BackgroundType::Default);
    EventManager::RemoveListener(this, &DialogScreen::OnDialogClosed);
}

// Every dialog tells of its end, also one that lay over this.
void DialogScreen::CloseIfAnswered()
{
    if (!m_dialog->IsOpen())
        MenuSystem::Close(ScreenClass());
}
