#pragma once

#include "client/Prelude.h"
#include "engine/base/Event.h"

#include <optional>
#include <string>

// The shared message and confirmation dialog. So far it draws nothing, and only keeps what it was asked to show.
class GenericPopupScreen {
public:
    struct Content {
        std::string title;
        std::string message;
        bool showsCloseButton = false;
        bool showsCancelButton = false;
        std::string confirmText;
        Callback<> onConfirm;
    };

    // Replaces what it shows. The setters come right after it.
    static void Show(const std::string& titleText, const std::string& messageText, bool showCloseButton,
                     bool showCancelButton);
    static bool IsOpen();
    static void SetOnConfirmAction(Callback<>);
    // An empty label changes nothing.
    static void SetOnConfirmButtonText(const std::string& label);

    // Closes it, and hands over what it held.
    static std::optional<Content> TakeContent();
    // Stands for the screen stack, without which it does not open.
    static void SetHasScreens(bool);
};
