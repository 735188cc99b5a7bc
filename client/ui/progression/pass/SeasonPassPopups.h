#pragma once

#include "client/ui/framework/GameMenu.h"

class ImageSlamPresentation;
class TimerText;

namespace engine {
class Particles;
}

// Announces a season, and records that it has. Every way out leads to the track.
class SeasonPassStartedPopupScreen : public GamePopup<SeasonPassStartedPopupScreen> {
public:
    void OnBackPressed() override;
    void OnCloseButtonClicked() override { OnBackPressed(); }
    void OnOkButtonClicked() override { OnBackPressed(); }

private:
    void OnOpen() override;
    void OnRefresh() override;
    void SetupScreen();
    Routine CountDown();

    Ref<Transform> m_dialogPanel;
    Ref<Text> m_seasonStartCurrency;
    Ref<TimerText> m_seasonTimer;

    RoutineHandle m_timerRoutine;

    BOOST_DESCRIBE_CLASS(SeasonPassStartedPopupScreen, (GamePopup), (), (),
                         (m_dialogPanel, m_seasonStartCurrency, m_seasonTimer))
};

// Celebrates a pass that was bought, and closes by itself.
class SeasonPassUnlockedPopupScreen : public GamePopup<SeasonPassUnlockedPopupScreen>,
                                      public IHideBackButton,
                                      public IOutlastAbsence {
public:
    void OnBackPressed() override {}

private:
    void OnOpen() override;
    void OnRefresh() override;
    void SetupScreen();
    Routine Present();

    Ref<ImageSlamPresentation> m_presentation;
    Ref<Particles> m_confetti;

    RoutineHandle m_presentationRoutine;

    BOOST_DESCRIBE_CLASS(SeasonPassUnlockedPopupScreen, (GamePopup), (), (), (m_presentation, m_confetti))
};

// Explains what the pass adds to the salary cap.
class SeasonPassSalaryCapInfoPopupScreen : public GamePopup<SeasonPassSalaryCapInfoPopupScreen> {
public:
    void OnBackPressed() override;

private:
    void OnOpen() override;

    Ref<Text> m_salaryCapDescText;

    BOOST_DESCRIBE_CLASS(SeasonPassSalaryCapInfoPopupScreen, (GamePopup), (), (), (m_salaryCapDescText))
};

// Tells a team over its salary cap that the pass's bonus has ended.
class SeasonPassExpiredPopupScreen : public GamePopup<SeasonPassExpiredPopupScreen>, public IHideBackButton {
public:
    // The action runs once, however the popup is left.
    static void Open(const Callback<>& onClose);

    void AdjustTeamPressed() { Close(); }
    void PurchaseSeasonPassPopup();

private:
    void OnOpen() override;
    void OnRefresh() override;
    void OnClose() override;

    Ref<Text> m_temporaryBonusText;
    Ref<SceneObject> m_purchaseSeasonPassPopupButton;

    Callback<> m_closeAction;

    BOOST_DESCRIBE_CLASS(SeasonPassExpiredPopupScreen, (GamePopup), (AdjustTeamPressed, PurchaseSeasonPassPopup), (),
                         (m_temporaryBonusText, m_purchaseSeasonPassPopupButton))
};

// Explains the pass.
class SeasonPassInfoPopupScreen : public GamePopup<SeasonPassInfoPopupScreen> {
    void OnOpen() override;

    // The line about the ads.
    Ref<SceneObject> m_iconContainer;

    BOOST_DESCRIBE_CLASS(SeasonPassInfoPopupScreen, (GamePopup), (), (), (m_iconContainer))
};
