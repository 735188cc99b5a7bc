#pragma once

#include "client/ui/framework/GameMenu.h"

class DynamicImageSlamPresentation;
class ItemPanel;
class ProgressBarVisual;
class ProgressSlider;

// After a match: counts the trophies won towards the next world, and leads on to what they have unlocked.
class WorldUnlockProgressionScreen : public GameMenu<WorldUnlockProgressionScreen> {
public:
    // `worldUnlocked` is -1 unless the match has reached a world. With nothing to count it leads on at once.
    static void Show(int worldUnlocked, bool modeUnlocked, int64_t oldTrophyCount, int64_t currentTrophyCount);

    void AdvanceToNextMenu();
    void OnTapped();
    // Closing it would skip the announcement that follows.
    void OnBackPressed() override { OnTapped(); }

private:
    void OnClose() override;

    void SetupScreen();
    Routine Present(int worldIndex);
    void ShowCount(int64_t trophies);
    void EndRiseSound();

    Ref<Text> m_worldNameText;
    Ref<Text> m_worldIndexText;
    Ref<Text> m_worldUnlockMessageText;
    Ref<Text> m_trophyLeftAmountText;
    Ref<SceneObject> m_tapToContinueText;
    Ref<ProgressSlider> m_trophyUnlockProgressSlider;
    Ref<ProgressBarVisual> m_trophyUnlockProgressBarVisual;
    Ref<DynamicImageSlamPresentation> m_presentation;
    Ref<ItemPanel> m_playersPanel;

    int m_worldUnlocked = -1;
    bool m_modeUnlocked = false;
    int64_t m_oldTrophyCount = 0;
    int64_t m_currentTrophyCount = 0;
    int64_t m_requiredTrophyCount = 0;
    bool m_isRising = false;
    bool m_complete = false;

    BOOST_DESCRIBE_CLASS(WorldUnlockProgressionScreen, (GameMenu), (OnTapped), (),
                         (m_worldNameText, m_worldIndexText, m_worldUnlockMessageText, m_trophyLeftAmountText,
                          m_tapToContinueText, m_trophyUnlockProgressSlider, m_trophyUnlockProgressBarVisual,
                          m_presentation, m_playersPanel))
};
