#include "client/ui/framework/ErrorPopupScreen.h"

#include "client/common/BuildConfig.h"
#include "client/common/ClipboardExtension.h"
#include "client/ui/framework/MenuManager.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Markup.h"
#include "engine/text/Text.h"

REGISTER_CLASS(ErrorPopupScreen);

namespace {

constexpr float kCheckSeconds = 0.1f;

std::string TitleOf(LogType type)
{
    return type == LogType::Exception ? "Exception" : type == LogType::Assert ? "Assert" : "Error";
}

void ShowUnlessBlank(Text& label, const std::string& text)
{
    label.Owner()->SetActive(!Trim(text).empty());
    label.SetText(EscapeMarkup(text));
}

} // namespace

void ErrorPopupScreen::Show(const std::string& titleText, const std::string& messageText)
{
    if (Instance() && BuildConfig::IsDevBuild())
        Instance()->m_pendingErrors.push_back({titleText, messageText});
}

void ErrorPopupScreen::InitializeSingleton()
{
    GamePopup::InitializeSingleton();
    if (!BuildConfig::IsDevBuild())
        return;
    Log::OnEntry().Add(this, &ErrorPopupScreen::OnLogEntry);
    CallRepeatedly(0, kCheckSeconds, [this] { ShowNextError(); });
}

void ErrorPopupScreen::OnLogEntry(const LogEntry& entry)
{
    if (!entry.IsError())
        return;
    const std::string title = TitleOf(entry.type);
    if (entry.type == LogType::Exception || m_softErrors.insert(title + entry.text + entry.trace).second)
        Show(title, entry.text + "\n" + entry.trace);
}

void ErrorPopupScreen::ShowNextError()
{
    if (m_pendingErrors.empty() || MenuManager::IsActive(this))
        return;
    const ErrorContent error = std::move(m_pendingErrors.front());
    m_pendingErrors.pop_front();
    Open();
    ShowUnlessBlank(*m_title, error.titleText);
    ShowUnlessBlank(*m_message, error.messageText);
    ClipboardExtension::CopyToClipboard(error.messageText);
}
