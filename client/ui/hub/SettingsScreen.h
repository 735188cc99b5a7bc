#pragma once

#include "client/ui/framework/GameMenu.h"

class GenericPopupDialog;
class OffOnToggle;

namespace engine {
class DropDown;
}

// Chooses the language. A change is confirmed in the new one, and then ends the run, since the language decides which
// bundles are loaded.
class LanguageSettingsWidget : public Component {
public:
    void Init();

private:
    static int index();
    static std::string getTrans(std::string_view term, int languageIndex);

    void OnDropDownValueChanged(int newIndex);
    void OnConfirmValueChange();
    void OnCancelValueChange();

    Ref<DropDown> m_dropDown;
    Ref<GenericPopupDialog> m_popup;

    BOOST_DESCRIBE_CLASS(LanguageSettingsWidget, (Component), (), (), (m_dropDown, m_popup))
};

// What the player sets on this device, the team's private code, and the ways to the account and to help.
class SettingsScreen : public GamePopup<SettingsScreen> {
public:
    void OnClickCopyPrivateCode();
    void OnClickPrivacyButton();
    void OnClickTermsButton();
    void OnClickAccountsButton();
    void OnClickNewsButton() {}
    void OnClickContactUS();

private:
    void OnFirstOpen() override;
    void OnOpen() override;
    void OnCameraAngleValueChanged(bool isHigh);

    Ref<OffOnToggle> m_musicToggle;
    Ref<OffOnToggle> m_soundFxToggle;
    Ref<OffOnToggle> m_vibrationToggle;
    Ref<OffOnToggle> m_profanityToggle;
    Ref<OffOnToggle> m_cameraToggle;
    Ref<Text> m_teamPrivateCodeText;
    Ref<Text> m_copyText;
    Ref<Text> m_changelistText;
    Ref<LanguageSettingsWidget> m_languageWidget;

    BOOST_DESCRIBE_CLASS(SettingsScreen, (GamePopup),
                         (OnClickCopyPrivateCode, OnClickPrivacyButton, OnClickTermsButton, OnClickAccountsButton,
                          OnClickNewsButton, OnClickContactUS),
                         (),
                         (m_musicToggle, m_soundFxToggle, m_vibrationToggle, m_profanityToggle, m_cameraToggle,
                          m_teamPrivateCodeText, m_copyText, m_changelistText, m_languageWidget))
};
