#include "client/session/UnsavedMatch.h"

#include "engine/core/Engine.h"

#include <utility>

namespace {

std::function<void()> s_save;

const engine::StartupHook kReload{engine::StartupHook::Reset, &UnsavedMatch::Forget};

} // namespace

void UnsavedMatch::Keep(std::function<void()> save)
{
    s_save = std::move(save);
}

void UnsavedMatch::Forget()
{
    s_save = {};
}

void UnsavedMatch::SaveKept()
{
    if (const auto save = std::exchange(s_save, {}))
        save();
    // One that fails although there is room would fail at each boot, and nobody could play.
    Forget();
}
