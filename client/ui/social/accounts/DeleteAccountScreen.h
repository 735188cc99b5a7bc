#pragma once

#include "client/ui/framework/GameMenu.h"

#include <filesystem>

// Asks twice, has the backend delete the account, and then wipes the device's copy and quits.
class DeleteAccountScreen : public GameMenu<DeleteAccountScreen> {
public:
    // With all that is in it. Raises a FileError for a folder that is not the game's own.
    static void DeleteDir(const std::filesystem::path&);

    void OnFirstPromptConfirmPressed();
    void OnSecondPromptConfirmPressed();
    void CloseScreen() { Close(); }

private:
    void OnOpen() override;
    void OnRefresh() override;

    void ShowPrompt(Ref<SceneObject> prompt);
    void AccountDeletionFinished(bool success);
    void WipeAndQuit();

    Ref<SceneObject> m_firstPrompt;
    Ref<SceneObject> m_secondPrompt;

    bool m_isWipeDue = false;

    BOOST_DESCRIBE_CLASS(DeleteAccountScreen, (GameMenu),
                         (OnFirstPromptConfirmPressed, OnSecondPromptConfirmPressed, CloseScreen), (),
                         (m_firstPrompt, m_secondPrompt))
};
