#pragma once

#include "client/Prelude.h"
#include "engine/base/Event.h"
#include "engine/core/Component.h"
#include "engine/data/Marks.h"
#include "engine/tween/Tween.h"

namespace engine {
class Text;
}

// Says whose turn it is, and for whom the match is waiting. Shown, its panel's anchored x is 0.
class OpponentAtBatPopup : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void ShowOpponentAtBat();
    // The match calls these in every frame of a wait.
    void AssertLocalConnectionAlert() { AssertConnectionAlert(true); }
    void AssertConnectionAlert(bool localConnectionIsAtFault);
    void RetractConnectionAlert() { m_connectionAlert = false; }
    void SetOpponentNameText(const std::string& name) { m_opponentNameText = name; }

    Ref<Text> nameText;
    Ref<Text> descriptionText;
    Ref<RectTransform> containerTransform;
    std::string PlayerNameText;

private:
    void OnWake() override { SetPopupPosition(OutX()); }

    void ShowAlert();
    // False, and nothing is queued, while the panel is in use.
    bool TryPopup(const std::string& name, std::string_view descriptionTerm, Routine whileHolding,
                  Callback<> onComplete = {});
    Routine Popup(Routine whileHolding, Callback<> onComplete);
    Routine WhileAlerted(bool blamesLocal);
    float OutX() const;
    void SetPopupPosition(float x);

    std::string m_opponentNameText;
    bool m_inUse = false;
    bool m_connectionAlert = false;
    bool m_localConnectionAtFault = false;

    BOOST_DESCRIBE_CLASS(OpponentAtBatPopup, (Component), (nameText, descriptionText, containerTransform), (), ())
};

// Announces who bats and who pitches. Shown, both plates' anchored x is 0.
class MatchSwapSidesBannerPopup : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Setup(const std::string& playerName, const std::string& opponentName, bool playerBatFirst);
    void ShowSwapSides(bool playerAtBat, bool isFirstTurn);
    void UpdateState(bool playerBatting);
    void ForceOut();

    Ref<RectTransform> playerContainerTransform, opponentContainerTransform;
    // Their heights are those of the two rows.
    Ref<Transform> battingTransform, pitchingTransform;
    Ref<Transform> glow, spinner;
    Ref<Text> playerNameText, opponentNameText, playerSideText, opponentSideText;

private:
    void OnWake() override { ForceOut(); }

    Routine SwapSides(bool playerAtBat, bool isFirstTurn);
    Routine ChangeRows(bool playerAtBat, float speed);
    void MoveToRows(bool playerAtBat, float seconds);
    // Each plate goes that far towards its own edge of the screen.
    void SlidePlates(float distance, float seconds);
    void StretchSideTexts(float scale, float seconds);
    float OutDistance() const;

    BOOST_DESCRIBE_CLASS(MatchSwapSidesBannerPopup, (Component),
                         (playerContainerTransform, opponentContainerTransform, battingTransform, pitchingTransform,
                          glow, spinner, playerNameText, opponentNameText, playerSideText, opponentSideText),
                         (), ())
};

// Slides in with two titles, stays a while and slides out.
class MatchBannerPopup : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // An empty title keeps the last one.
    void ShowBanner(const std::string& title1Text, const std::string& title2Text, float showDuration);
    void ForceOut();

    static void MarkFields(Marks<MatchBannerPopup>&);

    Ref<Transform> inTransform, outTransform;
    Ref<Text> title1, title2;
    Ref<Transform> banner;
    Ref<Transform> glow;

private:
    Routine Present(float showDuration);

    RoutineHandle m_showBannerRoutine;

    BOOST_DESCRIBE_CLASS(MatchBannerPopup, (Component), (inTransform, outTransform, title1, title2, banner, glow), (),
                         ())
};
