#pragma once

#include "client/ui/framework/GameMenu.h"
#include "client/ui/framework/GenericPopupDialog.h"

// The base of a screen around one dialog, which closes with its answer. It leaves the bars as they are, so
// its opening and closing take the place of the base's.
class DialogScreen : public GamePopupBase {
public:
    // Also when it is the only screen. No action runs.
    void OnBackPressed() override;

protected:
    void OnOpen() override;
    void OnRefresh() override;
    void OnClose() override;

    Ref<GenericPopupDialog> m_dialog;

private:
    void OnDialogClosed(const GenericPopupDialog::CloseEvent&) { CloseIfAnswered(); }
    void CloseIfAnswered();

    BOOST_DESCRIBE_CLASS(DialogScreen, (GamePopupBase), (), (m_dialog), ())
};
