#pragma once

#include "client/rules/core/state/ClubStateData.h"
#include "client/session/GameNimbusRequests.h"
#include "client/ui/progression/leagues/LeagueViews.h"

class ClubLogoWidget;

// A league and what it adds to its clubs' packs: the template ClubLeagueCard.
class ClubLeagueEntry : public LeagueCard {
public:
    void SetData(int leagueIndex, bool showUserBanner) override;

private:
    Ref<ItemPanel> m_perkCardsItems;

    BOOST_DESCRIBE_CLASS(ClubLeagueEntry, (LeagueCard), (), (), (m_perkCardsItems))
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

// With the last champion.
class ClubLeagueDetailsPopupScreen : public MenuOf<ClubLeagueDetailsPopupScreen, LeagueDetailsPopup> {
public:
    void OnClickChampions();

private:
    void SetupScreen() override;
    void OnChampion(bool success, const std::optional<GameNimbusRequests::TopClanInfo>&);

    Ref<SceneObject> m_hallOfFameContainer;
    Ref<ReigningChampionEntry> m_winner;

    std::optional<GameNimbusRequests::TopClanInfo> m_previousReigningChampion;

    BOOST_DESCRIBE_CLASS(ClubLeagueDetailsPopupScreen, (LeagueDetailsPopup), (OnClickChampions), (),
                         (m_hallOfFameContainer, m_winner))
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

// The standings of the top league, for the clubs that are not in it yet.
class TopLeagueLeaderboardScreen : public GameMenu<TopLeagueLeaderboardScreen> {
    BOOST_DESCRIBE_CLASS(TopLeagueLeaderboardScreen, (GameMenu), (), (), ())
};

// Where the club's last week has taken it. After a promotion it leads on to the new pennant.
class ClubLeagueChangeScreen : public MenuOf<ClubLeagueChangeScreen, LeagueChangeScreen> {
public:
    // The club may be null.
    static void Show(int leagueChange, int newLeagueIndex, const std::shared_ptr<GameServer::ClubStateData>& userData);

private:
    void Continue() override;

    std::optional<GameServer::PennantData> m_newPennant;

    BOOST_DESCRIBE_CLASS(ClubLeagueChangeScreen, (LeagueChangeScreen), (), (), ())
};
