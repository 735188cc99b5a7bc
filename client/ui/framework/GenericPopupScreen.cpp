#include "client/ui/framework/GenericPopupScreen.h"

#include "client/common/NotYetBuilt.h"
#include "engine/core/Engine.h"

#include <utility>

namespace {

std::optional<GenericPopupScreen::Content> s_content;

const StartupHook kReload{StartupHook::Reset, [] { s_content.reset(); }};

} // namespace

void GenericPopupScreen::Show(const std::string& titleText, const std::string& messageText, bool showCloseButton,
                              bool showCancelButton)
{
    NotYetBuilt("GenericPopupScreen.Show");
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
