#include "client/ui/framework/LoadingScreen.h"

#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(LoadingScreen);

void LoadingScreen::Show(const std::string& title, bool opaqueBackground)
{
    const Ref<LoadingScreen> screen = Open();
    if (!screen)
        return;
    screen->m_titleText->SetText(title);
    screen->m_opacityImage->SetAlpha(opaqueBackground ? 1 : screen->m_defaultBackgroundOpacity);
}

void LoadingScreen::Show(const std::string& title, float duration, const Callback<>& callback, bool opaqueBackground)
{
    Show(title, opaqueBackground);
    const auto finish = [callback] {
        Hide();
        callback();
    };
    // A screen that comes late and covers this one does not end the wait.
    if (const Ref<LoadingScreen> screen = Instance())
        screen->m_timer = screen->CallLater(duration, finish);
}

void LoadingScreen::Hide()
{
    if (const Ref<LoadingScreen> screen = Instance())
        screen->CancelCall(screen->m_timer);
    CloseIfOpen();
}

bool LoadingScreen::IsShowing()
{
    return Instance() && Instance()->Owner()->IsActiveSelf();
}
