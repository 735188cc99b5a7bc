/*
 * Declares the popup that collects a club search. It holds the search as a draft of its own, apart
 * from the shared search state, and reports it once through the callback given to Show. The
 * country is chosen in a dialog that belongs to the popup.
 */
#pragma once

#include "client/rules/core/state/SearchClanStateData.h"
#include "client/ui/framework/GameMenu.h"

class ClubSelectCountryDialog;
class ClubTextField;
class DynamicImage;
class OffOnToggle;
class TabSelectOptionsWidget;

// Asks for the name and the filters of a search. It begins with those of the search that is in force.
class ClubSearchPopupScreen : public GamePopup<ClubSearchPopupScreen> {
public:
    using OnSearchComplete =
        Callback<const std::string& /*clubName*/, const GameServer::SearchClanStateData::SearchParam&>;

    // The callback is kept until the popup closes. It is not called when the player leaves without
    // OK.
    static void Show(const OnSearchComplete&);

    void OnSelectCountryButton();
    void OnOkButtonClicked() override;

private:
    void OnOpen() override;
    void OnRefresh() override;
    void OnClose() override;

    void Populate();
    void SetName(const std::string&);
    void SetCountry(const std::string&);

    Ref<Transform> m_dialogPanel;
    Ref<ClubTextField> m_clubName;
    Ref<TabSelectOptionsWidget> m_playerLeagueSelectTab;
    Ref<OffOnToggle> m_fullClubsToggle;
    Ref<OffOnToggle> m_inviteOnlyToggle;
    Ref<OffOnToggle> m_dontQualifyToggle;
    Ref<ClubSelectCountryDialog> m_selectCountryDialog;
    Ref<DynamicImage> m_selectedCountryImage;

    OnSearchComplete m_clubSearchCB;
    std::string m_searchClubName;
    // The toggles' three fields here stay as they were on opening until OK is pressed; the league
    // and the location follow each choice.
    GameServer::SearchClanStateData::SearchParam m_filters;

    BOOST_DESCRIBE_CLASS(ClubSearchPopupScreen, (GamePopup), (OnSelectCountryButton), (),
                         (m_dialogPanel, m_clubName, m_playerLeagueSelectTab, m_fullClubsToggle, m_inviteOnlyToggle,
                          m_dontQualifyToggle, m_selectCountryDialog, m_selectedCountryImage))
};
