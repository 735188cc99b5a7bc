#pragma once

#include "client/rules/core/state/ClubStateData.h"
#include "client/session/GameNimbusRequests.h"
#include "client/ui/framework/GameMenu.h"

class ClubLogoWidget;
class DynamicImage;
class DynamicImageSlamPresentation;
class ItemPanel;

namespace engine {
class PageSnap;
class Particles;
} // namespace engine

// A league and what it adds to its clubs' packs: the template ClubLeagueCard.
class ClubLeagueEntry : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void SetData(int leagueIndex, bool showUserBanner);

private:
    Ref<Text> m_leagueNameText;
    Ref<Text> m_perkHeaderText;
    Ref<DynamicImage> m_leagueIcon;
    Ref<Graphic> m_leagueBanner;
    Ref<SceneObject> m_youBanner;
    Ref<SceneObject> m_directionIcon;
    Ref<SceneObject> m_hasPerksDisplay;
    Ref<SceneObject> m_noPerksDisplay;
    Ref<ItemPanel> m_perkCardsItems;

    BOOST_DESCRIBE_CLASS(ClubLeagueEntry, (Component), (), (),
                         (m_leagueNameText, m_perkHeaderText, m_leagueIcon, m_leagueBanner, m_youBanner,
                          m_directionIcon, m_hasPerksDisplay, m_noPerksDisplay, m_perkCardsItems))
};

// The winner of the top league in one week.
class ReigningChampionEntry : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void SetData(const GameNimbusRequests::TopClanInfo&);

private:
    Ref<Text> m_clanName;
    Ref<Text> m_seasonNumber;
    Ref<Text> m_medalNumber;
    Ref<ClubLogoWidget> m_clubEmblem;

    BOOST_DESCRIBE_CLASS(ReigningChampionEntry, (Component), (), (),
                         (m_clanName, m_seasonNumber, m_medalNumber, m_clubEmblem))
};

// The ladder of leagues, the highest first, and the last champion.
class ClubLeagueDetailsPopupScreen : public GamePopup<ClubLeagueDetailsPopupScreen> {
public:
    void OnClickChampions();

private:
    void OnOpen() override;
    void OnRefresh() override;

    void SetupScreen();
    void OnChampion(bool success, const std::optional<GameNimbusRequests::TopClanInfo>&);
    Routine ScrollToPage(int page);

    Ref<Graphic> m_dimmerPanel;
    Ref<Transform> m_dialogPanel;
    Ref<ItemPanel> m_leaguePanel;
    Ref<PageSnap> m_scrollSnap;
    Ref<SceneObject> m_hallOfFameContainer;
    Ref<ReigningChampionEntry> m_winner;

    std::optional<GameNimbusRequests::TopClanInfo> m_previousReigningChampion;

    BOOST_DESCRIBE_CLASS(ClubLeagueDetailsPopupScreen, (GamePopup), (OnClickChampions), (),
                         (m_dimmerPanel, m_dialogPanel, m_leaguePanel, m_scrollSnap, m_hallOfFameContainer, m_winner))
};

// The champions of the last weeks, the latest first.
class ReigningChampionsPopupScreen : public GamePopup<ReigningChampionsPopupScreen> {
private:
    void OnOpen() override;
    void OnRefresh() override;

    void SetupScreen();
    void OnChampions(bool success, const std::vector<std::optional<GameNimbusRequests::TopClanInfo>>&);
    void ShowChampions();

    Ref<ItemPanel> m_championsPanel;
    int m_maxReigningChampionsToDisplay = 10;

    std::vector<GameNimbusRequests::TopClanInfo> m_topClans;

    BOOST_DESCRIBE_CLASS(ReigningChampionsPopupScreen, (GamePopup), (), (),
                         (m_championsPanel, m_maxReigningChampionsToDisplay))
};

// Where the club's last week has taken it. After a promotion it leads on to the new pennant.
class ClubLeagueChangeScreen : public GameMenu<ClubLeagueChangeScreen> {
public:
    // The club may be null.
    static void Show(int leagueChange, int newLeagueIndex, const std::shared_ptr<GameServer::ClubStateData>& userData);

    void OnTapped();

private:
    Routine Present(int leagueChange, int newLeagueIndex);

    Ref<Text> m_leagueChangeTitle;
    Ref<Text> m_leagueChangeMessage;
    Ref<Transform> m_tapToContinueText;
    Ref<ClubLeagueEntry> m_leagueWidget;
    Ref<Transform> m_modeInfoPanel;
    Ref<DynamicImageSlamPresentation> m_presentation;
    Ref<Particles> m_confetti;

    std::optional<GameServer::PennantData> m_newPennant;
    bool m_complete = false;

    BOOST_DESCRIBE_CLASS(ClubLeagueChangeScreen, (GameMenu), (OnTapped), (),
                         (m_leagueChangeTitle, m_leagueChangeMessage, m_tapToContinueText, m_leagueWidget,
                          m_modeInfoPanel, m_presentation, m_confetti))
};
