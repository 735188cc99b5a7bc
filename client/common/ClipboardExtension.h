#pragma once

#include "client/Prelude.h"
#include "engine/device/Application.h"

namespace ClipboardExtension {

inline void CopyToClipboard(const std::string& text)
{
    Application::SetClipboardText(text);
}

} // namespace ClipboardExtension
