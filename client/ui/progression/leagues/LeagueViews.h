#pragma once

#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/DynamicImageSlamPresentation.h"
#include "client/ui/framework/GameMenu.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/visuals/ProfileVisuals.h"
#include "engine/controls/PageSnap.h"
#include "engine/render/Particles.h"

// What the leagues of teams and those of clubs show alike. Each has a template of its name to build on.

// A league and its perks.
class LeagueCard : public Component {
public:
    static constexpr bool kNeedsRect = true;

    virtual void SetData(int leagueIndex, bool showUserBanner) = 0;

protected:
    void ShowLeague(const LeagueVisualTuning::Data&, bool showUserBanner, bool leadsHigher);
    void ShowPerks(bool hasPerks, const std::string& description);

private:
    Ref<Text> m_leagueNameText;
    Ref<Text> m_perkHeaderText;
    Ref<DynamicImage> m_leagueIcon;
    Ref<Graphic> m_leagueBanner;
    Ref<SceneObject> m_youBanner;
    Ref<SceneObject> m_directionIcon;
    Ref<SceneObject> m_hasPerksDisplay;
    Ref<SceneObject> m_noPerksDisplay;

    BOOST_DESCRIBE_CLASS(LeagueCard, (Component), (), (),
                         (m_leagueNameText, m_perkHeaderText, m_leagueIcon, m_leagueBanner, m_youBanner,
                          m_directionIcon, m_hasPerksDisplay, m_noPerksDisplay))
};

// The ladder of leagues, the highest first. It scrolls down to the player's.
class LeagueDetailsPopup : public GamePopupBase {
protected:
    virtual void SetupScreen() = 0;
    void ShowLadder(int leagueCount, int userLeagueIndex);

private:
    void OnOpen() override;
    void OnRefresh() override;
    Routine ScrollToPage(int page);

    Ref<Graphic> m_dimmerPanel;
    Ref<Transform> m_dialogPanel;
    Ref<ItemPanel> m_leaguePanel;
    Ref<PageSnap> m_scrollSnap;

    BOOST_DESCRIBE_CLASS(LeagueDetailsPopup, (GamePopupBase), (), (),
                         (m_dimmerPanel, m_dialogPanel, m_leaguePanel, m_scrollSnap))
};

// Where the last week has led: up, down or nowhere.
class LeagueChangeScreen : public GameMenuBase {
public:
    void OnTapped();

protected:
    void Present(int leagueChange, int newLeagueIndex, const LeagueVisualTuning::Data&);
    // At a tap, once all has been presented.
    virtual void Continue() = 0;

private:
    Routine PresentWorld(int leagueChange, int newLeagueIndex, LeagueVisualTuning::Data);

    Ref<Text> m_leagueChangeTitle;
    Ref<Text> m_leagueChangeMessage;
    Ref<Transform> m_tapToContinueText;
    Ref<LeagueCard> m_leagueWidget;
    Ref<Transform> m_modeInfoPanel;
    Ref<DynamicImageSlamPresentation> m_presentation;
    Ref<Particles> m_confetti;

    bool m_complete = false;

    BOOST_DESCRIBE_CLASS(LeagueChangeScreen, (GameMenuBase), (OnTapped), (),
                         (m_leagueChangeTitle, m_leagueChangeMessage, m_tapToContinueText, m_leagueWidget,
                          m_modeInfoPanel, m_presentation, m_confetti))
};
