#include "client/ui/framework/LoadingScreen.h"

#include "client/common/NotYetBuilt.h"
#include "engine/core/Engine.h"

namespace {

bool s_isShowing = false;

const StartupHook kReload{StartupHook::Reset, &LoadingScreen::Hide};

} // namespace

void LoadingScreen::Show(const std::string&, bool)
{
    NotYetBuilt("LoadingScreen.Show");
    s_isShowing = true;
}

void LoadingScreen::Hide()
{
    s_isShowing = false;
}

bool LoadingScreen::IsShowing()
{
    return s_isShowing;
}
