#pragma once

#include "client/rules/core/state/ClubStateData.h"
#include "client/ui/framework/GameMenu.h"
#include "client/ui/framework/GameMenuWidget.h"

class ClubCreateLogoDialog;
class ClubLogoWidget;
class ClubSelectCountryDialog;
class ClubTextField;
class CurrencyText;
class DynamicImage;
class TabSelectOptionsWidget;

// The form that founds a club or edits the player's own. Its two dialogs belong to the screen, which they cover.
class ClubCreateClubWidget : public GameMenuWidget {
public:
    // Without a club it founds one. The club's record takes an edit over only when the backend has.
    void Show(std::shared_ptr<GameServer::ClubStateData>, const Callback<>& editCB);

    void OnSelectCountryButton();
    void OnCreateLogoButton();
    void OnClickCreate();

private:
    void OnOpen() override { HideDialogs(); }
    void OnRefresh() override { HideDialogs(); }
    void OnUpdate() override;

    void SetupScreen();
    void OfferPrivacyLevels();
    void HideDialogs();
    void SetCountry(const std::string&);
    void OnLogoCreated(const GameServer::ClubEmblem&);

    void AttemptToSetClubName(const std::string& typed);
    void AttemptToSetClubDescription(const std::string& typed);
    // The action runs only for a name that the club may have. Any other gets its message.
    void ApproveName(const std::string& name, std::string_view waitingTerm, const Callback<>& onAccepted);

    void OfferCreation();
    void ConfirmCreation();
    void CreateClub();
    void DoubleConfirmEditClub();

    Ref<ClubTextField> m_clubName;
    Ref<ClubTextField> m_clubDescription;
    Ref<TabSelectOptionsWidget> m_privacySelectTab;
    Ref<TabSelectOptionsWidget> m_playerLeagueSelectTab;
    Ref<CurrencyText> m_costText;
    Ref<SceneObject> m_createNewButton;
    Ref<SceneObject> m_acceptEditButton;
    Ref<ClubCreateLogoDialog> m_createLogoDialog;
    Ref<ClubLogoWidget> m_createLogoWidget;
    Ref<ClubSelectCountryDialog> m_selectCountryDialog;
    Ref<DynamicImage> m_selectedCountryImage;

    std::shared_ptr<GameServer::ClubStateData> m_editedClubData;
    Callback<> m_onEditCompleteCallback;
    GameServer::ClubBasicAttribute m_selected;

    BOOST_DESCRIBE_CLASS(ClubCreateClubWidget, (GameMenuWidget),
                         (OnSelectCountryButton, OnCreateLogoButton, OnClickCreate), (),
                         (m_clubName, m_clubDescription, m_privacySelectTab, m_playerLeagueSelectTab, m_costText,
                          m_createNewButton, m_acceptEditButton, m_createLogoDialog, m_createLogoWidget,
                          m_selectCountryDialog, m_selectedCountryImage))
};

class ClubEditPopupScreen : public GamePopup<ClubEditPopupScreen> {
public:
    static void Show(std::shared_ptr<GameServer::ClubStateData>);

private:
    Ref<ClubCreateClubWidget> m_editClubWidget;

    BOOST_DESCRIBE_CLASS(ClubEditPopupScreen, (GamePopup), (), (), (m_editClubWidget))
};
