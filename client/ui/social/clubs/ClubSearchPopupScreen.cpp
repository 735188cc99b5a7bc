/*
 * Edits a draft of the club search and hands it to a callback on OK. Populate copies the name and
 * filters in force into the draft and the controls. Name, league and country write to the draft as
 * they change, while the three toggles are read when OK is pressed. Closing by other means leaves
 * the search in force as it was.
 */
#include "client/ui/social/clubs/ClubSearchPopupScreen.h"

#include "client/rules/economy/ClubFunctions.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/PanelMotion.h"
#include "client/ui/framework/widgets/TabSystem.h"
#include "client/ui/framework/widgets/Toggles.h"
#include "client/ui/social/clubs/ClubDisplay.h"
#include "client/ui/social/clubs/ClubFormParts.h"
#include "engine/core/RegisterClass.h"

using namespace GameServer;

REGISTER_CLASS(ClubSearchPopupScreen);

void ClubSearchPopupScreen::Show(const OnSearchComplete& callback)
{
    if (const Ref<ClubSearchPopupScreen> screen = Open())
        screen->m_clubSearchCB = callback;
}

void ClubSearchPopupScreen::OnOpen()
{
    GamePopup::OnOpen();
    Populate();
    PanelMotion::PopIn(m_dialogPanel);
}

void ClubSearchPopupScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    Populate();
}

void ClubSearchPopupScreen::OnClose()
{
    GamePopup::OnClose();
    // Lets go of the asker, so OnOkButtonClicked has to call it before closing.
    m_clubSearchCB = {};
}

// Runs on refresh as well as on opening, so edits that were not confirmed are replaced by the
// search in force.
void ClubSearchPopupScreen::Populate()
{
    m_selectCountryDialog->Hide();
    m_filters = SearchClanStateData::param;

    m_clubName->Setup(ClubFunctions::MaxNameCharacterLimit, {this, &ClubSearchPopupScreen::SetName});
    SetName(SearchClanStateData::searchString);
    m_fullClubsToggle->SetInitialState(m_filters.IncludeFullClubs != 0);
    m_inviteOnlyToggle->SetInitialState(m_filters.IncludeInviteOnly != 0);
    m_dontQualifyToggle->SetInitialState(m_filters.IncludeDontQualify != 0);
    ClubDisplay::OfferLeagues(*m_playerLeagueSelectTab, m_filters.MinLeague,
                              {this, [this](int64_t league) { m_filters.MinLeague = league; }});
    // An empty location is turned into the key that ClubDisplay gives for it, so the flag and the
    // draft agree.
    SetCountry(m_filters.Location.empty() ? ClubDisplay::Country("") : m_filters.Location);
}

void ClubSearchPopupScreen::SetName(const std::string& name)
{
    m_searchClubName = name;
    // Writes the name back to the field, whether it came from there or from Populate.
    m_clubName->Show(name);
}

void ClubSearchPopupScreen::OnSelectCountryButton()
{
    m_selectCountryDialog->Show(m_filters.Location, {this, &ClubSearchPopupScreen::SetCountry});
}

void ClubSearchPopupScreen::SetCountry(const std::string& key)
{
    m_filters.Location = key;
    ClubDisplay::ShowFlag(*m_selectedCountryImage, key);
}

void ClubSearchPopupScreen::OnOkButtonClicked()
{
    m_filters.IncludeFullClubs = m_fullClubsToggle->IsOn();
    m_filters.IncludeInviteOnly = m_inviteOnlyToggle->IsOn();
    m_filters.IncludeDontQualify = m_dontQualifyToggle->IsOn();
    m_clubSearchCB(m_searchClubName, m_filters);
    Close();
}
