#include "client/ui/framework/GenericPopupScreen.h"

#include "client/ui/framework/MenuManager.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(GenericPopupScreen);

void GenericPopupScreen::Show(const std::string& titleText, const std::string& messageText, bool showCloseButton,
                              bool showCancelButton)
{
    DisplayMessageAndShow(titleText, messageText, showCloseButton, showCancelButton);
}

void GenericPopupScreen::DoubleConfirmationDialog(const std::string& titleText, const std::string& messageText,
                                                  const Callback<>& onConfirm, bool showCancelButton)
{
    if (DisplayMessageAndShow(titleText, messageText, true, showCancelButton))
        SetOnConfirmAction(onConfirm);
}

void GenericPopupScreen::OkCancelDialog(const std::string& titleText, const std::string& messageText,
                                        const Callback<>& onConfirm, const Callback<>& onCancel)
{
    if (!DisplayMessageAndShow(titleText, messageText, false, true))
        return;
    SetOnConfirmAction(onConfirm);
    SetOnCancelAction(onCancel);
}

void GenericPopupScreen::DoubleOptionDialog(const std::string& titleText, const std::string& messageText,
                                            const std::string& optionAText, const std::string& optionBText,
                                            const Callback<>& onOptionA, const Callback<>& onOptionB,
                                            bool showCloseButton, const Callback<>& onClose)
{
    if (!DisplayMessageAndShow(titleText, messageText, showCloseButton, true))
        return;
    SetOnCancelButtonBackground(ButtonBackgroundColor::Yellow);
    SetOnCancelButtonText(optionAText);
    SetOnCancelAction(onOptionA);
    SetOnConfirmButtonBackground(ButtonBackgroundColor::Blue);
    SetOnConfirmButtonText(optionBText);
    SetOnConfirmAction(onOptionB);
    SetOnCloseAction(onClose);
}

bool GenericPopupScreen::DisplayMessageAndShow(const std::string& titleText, const std::string& messageText,
                                               bool showCloseButton, bool showCancelButton)
{
    // An answer that has just been given belongs to the old message, and must not close the new one.
    if (IsOpen())
        Dialog()->FinishClosing();
    // Under another popup the old message would come back with the new one's words and answers.
    if (MenuManager::IsInStack(Instance()) && MenuManager::PeekMenuStack() != Instance())
        Close();
    if (!Open())
        return false;
    Dialog()->Show(titleText, messageText, showCloseButton, showCancelButton);
    SetOnConfirmButtonBackground(ButtonBackgroundColor::Yellow);
    SetOnCancelButtonBackground(ButtonBackgroundColor::Blue);
    SetOnCloseAction({});
    return true;
}
