#pragma once

#include "client/Prelude.h"
#include "engine/base/Event.h"
#include "engine/core/Component.h"
#include "engine/core/TimeStop.h"

class MatchCamera;
class OffOnToggle;

namespace engine {
class Text;
}

// The switches of a running match, and its forfeit. A match against an opponent goes on behind it.
class MatchOptionsMenu : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // False when an event mode ends the match in its own way.
    using OnForfeitDelegate = Callback<bool /*standardForfeit*/>;

    // Without one, the match can no longer be forfeited.
    void Open(OnForfeitDelegate onForfeitConfirmed);
    void Close();
    bool IsOpen() const { return m_isOpen; }

    void OnCloseButtonPressed() { Close(); }
    void ToggleConfirmationPanel() { ShowPage(!m_confirmPanelOpen); }
    // Closing the menu is left to the match.
    void OnForfeitButtonPressed();

    Ref<SceneObject> modalRoot;
    // The panel, which scales in and out.
    Ref<RectTransform> rectTransform;
    Ref<SceneObject> settingsPanel, confirmationPanel, confirmPanelLose, confirmPanelNoLose;
    Ref<OffOnToggle> musicToggle, soundFxToggle, vibrationToggle, cameraToggle;
    Ref<SceneObject> forfeitButton, coinsTransform, trophiesTransform;
    Ref<Text> lossText, coinsCountText, trophiesCountText;
    Ref<MatchCamera> matchCamera;

private:
    void OnWake() override;
    void OnUpdate() override;

    void ShowSettings();
    void ShowStake();
    void ShowPage(bool confirmation);
    void OnCameraToggleValueChanged(bool isOn);

    bool m_isOpen = false;
    int64_t m_openedInFrame = 0;
    bool m_confirmPanelOpen = false;
    bool m_standardForfeit = true;
    OnForfeitDelegate m_onForfeitConfirmed;
    std::optional<TimeStop> m_timeStop;

    BOOST_DESCRIBE_CLASS(MatchOptionsMenu, (Component),
                         (modalRoot, rectTransform, settingsPanel, confirmationPanel, confirmPanelLose,
                          confirmPanelNoLose, musicToggle, soundFxToggle, vibrationToggle, cameraToggle, forfeitButton,
                          coinsTransform, trophiesTransform, lossText, coinsCountText, trophiesCountText, matchCamera,
                          OnCloseButtonPressed, ToggleConfirmationPanel, OnForfeitButtonPressed),
                         (), ())
};
