#include "client/ui/hub/SettingsScreen.h"

#include "client/audio/AudioSettings.h"
#include "client/common/BuildConfig.h"
#include "client/common/ClipboardExtension.h"
#include "client/common/Localization.h"
#include "client/match/engine/camera/MatchCamera.h"
#include "client/rules/core/commands/CalloutStateCommands.h"
#include "client/services/HelpShiftManager.h"
#include "client/session/GameManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKManager.h"
#include "client/startup/BootManager.h"
#include "client/ui/framework/GenericPopupDialog.h"
#include "client/ui/framework/widgets/Toggles.h"
#include "client/ui/social/accounts/AccountsPopupScreen.h"
#include "client/ui/social/chat/ChatInterface.h"
#include "client/ui/store/BankButton.h"
#include "engine/controls/DropDown.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Preferences.h"
#include "engine/localisation/Translations.h"
#include "engine/text/Text.h"

REGISTER_CLASS(LanguageSettingsWidget);
REGISTER_CLASS(SettingsScreen);

namespace {

std::string PrivateCode()
{
    return QSDKManager::GetTeamDocValue("PrivateCode").value_or("");
}

void Bind(OffOnToggle& toggle, BoolSetting& setting)
{
    toggle.onValueChange.Add([&setting](bool isOn) { setting.Set(isOn); });
}

} // namespace

void LanguageSettingsWidget::Init()
{
    m_popup->Owner()->SetActive(false);
    std::vector<DropDownOption> options;
    for (const std::string& language : Translations::Languages())
        options.push_back({Translations::FindIn(language, "LANGUAGE_LABEL_CODE").value_or(language)});
    m_dropDown->SetOptions(std::move(options));
    m_dropDown->SetValueQuietly(index());
    m_dropDown->onValueChanged.Clear();
    m_dropDown->onValueChanged.Add(this, &LanguageSettingsWidget::OnDropDownValueChanged);
}

int LanguageSettingsWidget::index()
{
    const std::vector<std::string> languages = Translations::Languages();
    const auto current = std::ranges::find(languages, Translations::CurrentLanguage());
    return current == languages.end() ? 0 : static_cast<int>(current - languages.begin());
}

std::string LanguageSettingsWidget::getTrans(std::string_view term, int languageIndex)
{
    return Translations::FindIn(Translations::Languages().at(languageIndex), term).value_or(Translations::Text(term));
}

void LanguageSettingsWidget::OnDropDownValueChanged(int newIndex)
{
    m_popup->Owner()->SetActive(true);
    m_popup->Show(getTrans("GENERIC_INFO", newIndex), getTrans("LANGUAGE_CHANGE_CONFIRMATION", newIndex), true, false);
    m_popup->SetOnConfirmButtonText(getTrans("GENERIC_POPUP_CONFIRM_BUTTON", newIndex));
    m_popup->SetOnConfirmAction({this, &LanguageSettingsWidget::OnConfirmValueChange});
    m_popup->SetOnCancelAction({this, &LanguageSettingsWidget::OnCancelValueChange});
}

void LanguageSettingsWidget::OnConfirmValueChange()
{
    Translations::SetCurrentLanguage(Translations::Languages().at(m_dropDown->Value()));
    QSDKManager::SetCurrentLanguage(Translations::CurrentLanguageCode());
    BootManager::ForceShutdown();
}

void LanguageSettingsWidget::OnCancelValueChange()
{
    m_popup->Owner()->SetActive(false);
    m_dropDown->SetValueQuietly(index());
}

void SettingsScreen::OnFirstOpen()
{
    GamePopup::OnFirstOpen();
    Bind(*m_musicToggle, AudioSettings::Music);
    Bind(*m_soundFxToggle, AudioSettings::SoundFx);
    Bind(*m_vibrationToggle, AudioSettings::Vibration);
    Bind(*m_profanityToggle, ChatInterface::ProfanityFilter);
    m_cameraToggle->onValueChange.Add(this, &SettingsScreen::OnCameraAngleValueChanged);
}

void SettingsScreen::OnOpen()
{
    GamePopup::OnOpen();
    BankButton::Hide(false);
    m_musicToggle->SetInitialState(AudioSettings::Music.IsEnabled());
    m_soundFxToggle->SetInitialState(AudioSettings::SoundFx.IsEnabled());
    m_vibrationToggle->SetInitialState(AudioSettings::Vibration.IsEnabled());
    m_profanityToggle->SetInitialState(ChatInterface::ProfanityFilter.IsEnabled());
    m_cameraToggle->SetInitialState(Preferences::GetBool(MatchCamera::kAnchorPreference));
    m_teamPrivateCodeText->SetText(PrivateCode());
    m_copyText->SetText(Localization::Get("SETTINGS_COPY"));
    m_changelistText->SetText(BuildConfig::P4ChangeList());
    m_languageWidget->Init();
}

void SettingsScreen::OnCameraAngleValueChanged(bool isHigh)
{
    // A switch also reports the state that it starts with.
    if (isHigh == Preferences::GetBool(MatchCamera::kAnchorPreference))
        return;
    gamestate()->ExecuteCommand(GameServer::CommandApi::CalloutState::ToggledCameraAngle{});
    Preferences::SetBool(MatchCamera::kAnchorPreference, isHigh);
}

void SettingsScreen::OnClickCopyPrivateCode()
{
    ClipboardExtension::CopyToClipboard(PrivateCode());
    m_copyText->SetText(Localization::Get("SETTINGS_COPIED"));
}

void SettingsScreen::OnClickPrivacyButton()
{
    Application::OpenAddress(GameManager::Instance()->PrivacyURL);
}

void SettingsScreen::OnClickTermsButton()
{
    Application::OpenAddress(GameManager::Instance()->TermsOfUseURL);
}

void SettingsScreen::OnClickAccountsButton()
{
    AccountsPopupScreen::Show();
}

void SettingsScreen::OnClickContactUS()
{
    HelpShiftManager::ShowFAQ();
}
