#pragma once

#include "client/ui/framework/GameMenu.h"

class DynamicImageSlamPresentation;

namespace engine {
class Particles;
}

// Announces that the clubs are open to the player. Only a tap after the presentation closes it.
class ClubsUnlockedScreen : public GameMenu<ClubsUnlockedScreen> {
public:
    static void Show();
    // It runs once. Does nothing while the screen does not exist.
    static void SetOnCloseCallback(const Callback<>&);

    void OnTapped();
    void OnBackPressed() override {}

private:
    void OnRefresh() override;

    Routine Present();

    Ref<Text> m_headerTitle;
    Ref<Text> m_joinOfferText;
    Ref<Transform> m_tapToContinueText;
    Ref<DynamicImageSlamPresentation> m_presentation;
    Ref<Particles> m_confetti;

    bool m_complete = false;
    Callback<> m_onCloseCallback;

    BOOST_DESCRIBE_CLASS(ClubsUnlockedScreen, (GameMenu), (OnTapped), (),
                         (m_headerTitle, m_joinOfferText, m_tapToContinueText, m_presentation, m_confetti))
};
