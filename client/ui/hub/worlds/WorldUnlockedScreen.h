#pragma once

#include "client/ui/framework/GameMenu.h"

class DynamicImageSlamPresentation;
class ItemPanel;

namespace engine {
class Particles;
}

// Celebrates a new world and its cards, until a tap after the end.
class WorldUnlockedScreen : public GameMenu<WorldUnlockedScreen> {
public:
    static void Show(int worldIndex);
    // A match has reached that world. The hub shows it if nothing else does, also after the game was closed.
    static void Promise(int worldIndex);
    static void ShowPromised();

    void OnTapped();

private:
    Routine Present(int worldIndex);

    Ref<Text> m_worldNameText;
    Ref<Text> m_worldIndexText;
    Ref<Transform> m_tapToContinueText;
    Ref<DynamicImageSlamPresentation> m_presentation;
    Ref<Particles> m_confetti;
    Ref<ItemPanel> m_playersPanel;
    Ref<Transform> m_playerPanel;

    bool m_complete = false;

    BOOST_DESCRIBE_CLASS(WorldUnlockedScreen, (GameMenu), (OnTapped), (),
                         (m_worldNameText, m_worldIndexText, m_tapToContinueText, m_presentation, m_confetti,
                          m_playersPanel, m_playerPanel))
};
