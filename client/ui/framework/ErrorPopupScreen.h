#pragma once

#include "client/ui/framework/GameMenu.h"

#include <deque>
#include <set>
#include <string>

namespace engine {
struct LogEntry;
}

// The overlay on which development builds show logged and reported errors, one after another. It waits in the master
// scene, switched off.
class ErrorPopupScreen : public GamePopup<ErrorPopupScreen> {
public:
    // Players never see it.
    static void Show(const std::string& titleText, const std::string& messageText);

    void InitializeSingleton() override;
    void OnBackPressed() override { Close(); }

private:
    struct ErrorContent {
        std::string titleText;
        std::string messageText;
    };

    void OnLogEntry(const LogEntry&);
    void ShowNextError();

    Ref<Text> m_title;
    Ref<Text> m_message;

    std::deque<ErrorContent> m_pendingErrors;
    // Those that have been shown, and will not be again.
    std::set<std::string> m_softErrors;

    BOOST_DESCRIBE_CLASS(ErrorPopupScreen, (GamePopup), (), (), (m_title, m_message))
};
