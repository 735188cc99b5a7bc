#pragma once

#include "client/ui/framework/DialogScreen.h"

// The one message and confirmation dialog of the game. It has left the stack when an action runs, so an action may ask
// the next question. The back key closes it and runs none.
class GenericPopupScreen : public MenuOf<GenericPopupScreen, DialogScreen> {
public:
    using ButtonBackgroundColor = GenericPopupDialog::ButtonBackgroundColor;
    using BackgroundType = GenericPopupDialog::BackgroundType;

    // Each of these replaces what it shows, and does nothing in a scene without a screen stack. Texts may be terms.
    static void Show(const std::string& titleText, const std::string& messageText, bool showCloseButton,
                     bool showCancelButton);
    static void DoubleConfirmationDialog(const std::string& titleText, const std::string& messageText,
                                         const Callback<>& onConfirm, bool showCancelButton);
    static void OkCancelDialog(const std::string& titleText, const std::string& messageText,
                               const Callback<>& onConfirm, const Callback<>& onCancel);
    // Option A is the yellow button on the left.
    static void DoubleOptionDialog(const std::string& titleText, const std::string& messageText,
                                   const std::string& optionAText, const std::string& optionBText,
                                   const Callback<>& onOptionA, const Callback<>& onOptionB, bool showCloseButton,
                                   const Callback<>& onClose);
    // Answers whether there was a stack to show it on.
    static bool DisplayMessageAndShow(const std::string& titleText, const std::string& messageText,
                                      bool showCloseButton, bool showCancelButton);

    // Whether it has been made, and so stays true after a close. The rest throw unless it is.
    static bool IsOpen() { return Instance() && Dialog(); }
    static Ref<GenericPopupDialog> Dialog() { return Instance()->m_dialog; }

    // These come right after a showing.
    static void SetMessageText(const std::string& text) { Dialog()->SetMessageText(text); }
    static void SetOnConfirmAction(const Callback<>& action) { Dialog()->SetOnConfirmAction(action); }
    static void SetOnCancelAction(const Callback<>& action) { Dialog()->SetOnCancelAction(action); }
    static void SetOnCloseAction(const Callback<>& action) { Dialog()->SetOnCloseAction(action); }
    static void SetOnConfirmButtonText(const std::string& label) { Dialog()->SetOnConfirmButtonText(label); }
    static void SetOnCancelButtonText(const std::string& label) { Dialog()->SetOnCancelButtonText(label); }
    static void SetOnConfirmButtonBackground(ButtonBackgroundColor c) { Dialog()->SetOnConfirmButtonBackground(c); }
    static void SetOnCancelButtonBackground(ButtonBackgroundColor c) { Dialog()->SetOnCancelButtonBackground(c); }
    static void SetBgImageColorOverride(Color color) { Dialog()->SetBgImageColorOverride(color); }
    static void SetTextColorOverride(Color color) { Dialog()->SetTextColorOverride(color); }
    static void SetBackgroundType(BackgroundType type) { Dialog()->SetBackgroundType(type); }
    static Vector3 GetBackgroundPosition() { return Dialog()->GetBackgroundPosition(); }

private:
    BOOST_DESCRIBE_CLASS(GenericPopupScreen, (DialogScreen), (), (), ())
};
