#pragma once

#include "client/ui/framework/GameMenu.h"

// Asks for a rating in the store, and whoever declines that for feedback.
class RatingsPopupScreen : public GamePopup<RatingsPopupScreen> {
public:
    static constexpr std::string_view PREF_KEY_FOR_RATING = "ALREADY_PROVIDE_GAME_RATINGS";
    static constexpr std::string_view PREF_KEY_FOR_VERSION_WHEN_RATING = "VERSION_WHEN_PROVIDE_GAME_RATINGS";

    // Never again after a rating, and not in this version after both were declined.
    static bool ShouldShow();
    // For the hub after a won match. It asks at every tenth win until it should no longer show.
    static void AttemptShow(int wins);

    void OnRatingYesBtnClicked();
    void OnRatingNoBtnClicked() { ShowPage(provideFeedbackDialog); }
    void OnFeedbackYesBtnClicked();
    void OnFeedbackNoBtnClicked();

    Ref<SceneObject> considerRatingDialog;
    Ref<SceneObject> provideFeedbackDialog;

private:
    void OnOpen() override;
    void ShowPage(Ref<SceneObject>);

    BOOST_DESCRIBE_CLASS(RatingsPopupScreen, (GamePopup<RatingsPopupScreen>),
                         (considerRatingDialog, provideFeedbackDialog, OnRatingYesBtnClicked, OnRatingNoBtnClicked,
                          OnFeedbackYesBtnClicked, OnFeedbackNoBtnClicked),
                         (), ())
};
