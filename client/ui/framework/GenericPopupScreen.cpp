#include "client/ui/framework/GenericPopupScreen.h"

#include "client/common/NotYetBuilt.h"
#include "engine/core/Engine.h"

#include <utility>

namespace {

std::optional<GenericPopupScreen::Content> s_content;
bool s_hasScreens = true;

void Reload()
{
    s_content.reset();
    s_hasScreens = true;
}

const StartupHook kReload{StartupHook::Reset, &Reload};

} // namespace

void GenericPopupScreen::Show(const std::string& titleText, const std::string& messageText, bool showCloseButton,
                              bool showCancelButton)
{
    NotYetBuilt("GenericPopupScreen.Show");
    if (s_hasScreens)
        s_content = Content{titleText, messageText, showCloseButton, showCancelButton};
}

bool GenericPopupScreen::IsOpen()
{
    return s_content.has_value();
}

void GenericPopupScreen::SetOnConfirmAction(Callback<> action)
{
    s_content.value().onConfirm = std::move(action);
}

void GenericPopupScreen::SetOnConfirmButtonText(const std::string& label)
{
    if (!label.empty())
        s_content.value().confirmText = label;
}

std::optional<GenericPopupScreen::Content> GenericPopupScreen::TakeContent()
{
    return std::exchange(s_content, {});
}

void GenericPopupScreen::SetHasScreens(bool hasScreens)
{
    s_hasScreens = hasScreens;
}
