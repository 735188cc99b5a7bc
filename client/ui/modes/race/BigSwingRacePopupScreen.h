#pragma once

#include "client/ui/framework/GameMenu.h"

class BatCardWidget;
class DynamicImage;
class ITierChallengeBlock;
class TabSystem;
class TimerText;
class TrackWidget;

// The pot, the ranking and the challenges. It shows only while the player stands in a race that runs.
class BigSwingRacePopupDialog : public Component {
public:
    void Show(bool forceUpdate);
    void OnInfoButtonPressed();
    void ForceRefresh();

private:
    void OnWake() override;

    void OnTabSwitched(int tabIndex, int previousTabIndex);
    void ShowRanking() const;
    void ShowTierChallenges() const;
    Routine CloseAt(DateTime end);

    Ref<TabSystem> m_tabSystem;
    Ref<TimerText> m_timerText;
    Ref<Text> m_coinPotText;
    Ref<Text> m_famePotText;
    // The top tier's first.
    std::vector<Ref<TrackWidget>> m_tracks;
    Ref<ITierChallengeBlock> m_tierChallengeTemplate;
    Ref<ITierChallengeBlock> m_tierChallengeGroupTemplate;
    Ref<SceneObject> m_contentTransform;

    std::string m_metagameId;
    RoutineHandle m_timeLeftRoutine;

    BOOST_DESCRIBE_CLASS(BigSwingRacePopupDialog, (Component), (OnInfoButtonPressed, ForceRefresh), (),
                         (m_tabSystem, m_timerText, m_coinPotText, m_famePotText, m_tracks, m_tierChallengeTemplate,
                          m_tierChallengeGroupTemplate, m_contentTransform))
};

class BigSwingRacePopupScreen : public GamePopup<BigSwingRacePopupScreen> {
public:
    static void Show() { Open()->m_dialog->Show(false); }

private:
    void OnRefresh() override;

    Ref<BigSwingRacePopupDialog> m_dialog;

    BOOST_DESCRIBE_CLASS(BigSwingRacePopupScreen, (GamePopup), (), (), (m_dialog))
};

// What a tier takes and what it pays.
class TierInfo : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // It hides for a tier that the race does not have.
    void Setup(const std::string& metagameId, int tier);

private:
    Ref<DynamicImage> m_tierIcon;
    Ref<Text> m_percentileText;
    Ref<Text> m_descriptionText;

    BOOST_DESCRIBE_CLASS(TierInfo, (Component), (), (), (m_tierIcon, m_percentileText, m_descriptionText))
};

// Two pages: the tiers, then the bats.
class BigSwingRaceRulesPopupDialog : public Component {
public:
    void Show();
    void OnOkButtonClicked();

private:
    void ShowBats(const std::string& metagameId) const;
    void SetPage(int page);

    Ref<Text> m_okButtonText;
    std::vector<Ref<TierInfo>> m_tierInfos;
    // These three have the default bat first. The parent of a card is its row.
    std::vector<Ref<BatCardWidget>> m_batCardWidgets;
    std::vector<Ref<Text>> m_winBonusTexts;
    std::vector<Ref<Text>> m_lossBonusTexts;
    std::vector<Ref<SceneObject>> m_pages;
    std::vector<Ref<Graphic>> m_pageIndicators;
    Color m_selectedPage{0, 0, 0, 1};
    Color m_nonSelectedPage{0, 0, 0, 0.3f};

    int m_currentPage = 0;

    BOOST_DESCRIBE_CLASS(BigSwingRaceRulesPopupDialog, (Component), (OnOkButtonClicked), (),
                         (m_okButtonText, m_tierInfos, m_batCardWidgets, m_winBonusTexts, m_lossBonusTexts, m_pages,
                          m_pageIndicators, m_selectedPage, m_nonSelectedPage))
};

class BigSwingRaceRulesPopupScreen : public GamePopup<BigSwingRaceRulesPopupScreen> {
public:
    static void Show(bool showCloseButton);

private:
    Ref<BigSwingRaceRulesPopupDialog> m_rulesPopupDialog;

    BOOST_DESCRIBE_CLASS(BigSwingRaceRulesPopupScreen, (GamePopup), (), (), (m_rulesPopupDialog))
};
