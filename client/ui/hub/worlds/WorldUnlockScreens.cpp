/*
 * Runs the two screens that follow a match: one counts the won trophies up towards a world's
 * threshold, the other celebrates a world that has been reached. The first stores its arguments,
 * and SetupScreen either starts the Present coroutine or leads on at once through
 * AdvanceToNextMenu, which closes it and opens at most one further screen. In both, m_complete
 * holds back the tap until the presentation has ended. Promise keeps a world in the device's
 * preferences for ShowPromised to celebrate later, and showing the celebration clears that entry.
 */
#include "client/audio/MenuAudioEvents.h"
#include "client/backend_kit/Plugin.h"
#include "client/common/Localization.h"
#include "client/rules/competition/GameEventFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/TrophyFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/TestInventoryIcon.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/DynamicImageSlamPresentation.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/widgets/ProgressBar.h"
#include "client/ui/hub/worlds/ModeUnlockedScreen.h"
#include "client/ui/hub/worlds/WorldDetailsScreen.h"
#include "client/ui/hub/worlds/WorldTuning.h"
#include "client/ui/hub/worlds/WorldUnlockProgressionScreen.h"
#include "client/ui/hub/worlds/WorldUnlockedScreen.h"
#include "engine/base/Finally.h"
#include "engine/base/Rounding.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Preferences.h"
#include "engine/render/Particles.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(WorldUnlockProgressionScreen);
REGISTER_CLASS(WorldUnlockedScreen);

namespace {

// Fills the panel with a tile for each card that the world unlocks and hands back their
// transforms. The celebration uses these to grow the tiles; the progression screen ignores them.
std::vector<Ref<Transform>> ShowCardsOfWorld(int worldIndex, ItemPanel& panel)
{
    const auto state = gamestate();
    std::vector<Ref<Transform>> tiles;
    // The callback holds locals by reference and the tiles are returned right after, so this
    // relies on Populate calling it for each card before it returns.
    panel.Populate(state->Cards().BuildCardUnlockListForDivision(worldIndex),
                   [&](const std::string& cardId, Ref<SceneObject> item) {
                       const Ref<TestInventoryIcon> card = item->GetComponentInChildren<TestInventoryIcon>();
                       card->SetCardId(state, cardId);
                       card->Advertise();
                       tiles.push_back(item->GetTransform());
                   });
    return tiles;
}

// The team id in front keeps the promises of several teams on one device apart: team "T1" uses
// "T1_UncelebratedWorld".
std::string KeyOfPromise()
{
    return Plugin::GetTeamId() + "_UncelebratedWorld";
}

} // namespace

void WorldUnlockProgressionScreen::Show(int worldUnlocked, bool modeUnlocked, int64_t oldTrophyCount,
                                        int64_t currentTrophyCount)
{
    const Ref<WorldUnlockProgressionScreen> screen = Open();
    if (!screen)
        return;
    screen->m_worldUnlocked = worldUnlocked;
    screen->m_modeUnlocked = modeUnlocked;
    screen->m_oldTrophyCount = oldTrophyCount;
    screen->m_currentTrophyCount = currentTrophyCount;
    screen->SetupScreen();
}

void WorldUnlockProgressionScreen::SetupScreen()
{
    m_complete = false;
    const GameServer::TrophyFunctions trophies = gamestate()->Trophies();
    // Without a new world the goal is the next one: in world 3 the count runs towards world 4. If
    // the match has reached a world, the current world is already that one, so it is the goal
    // itself.
    const int worldIndex = trophies.GetCurrentWorldIndex() + (m_worldUnlocked == -1 ? 1 : 0);
    // In the last world there is no next one. With 5 worlds the last index is 4, so index 5 gets a
    // threshold of 0 and the check below leads on.
    const bool isWorld = worldIndex < std::ssize(Tuning::worlds()->Worlds);
    m_requiredTrophyCount = isWorld ? trophies.GetWorldUnlockThreshold(worldIndex) : 0;
    // Besides skipping an empty count, this guarantees that Present divides by a gain of at least
    // 1.
    if (m_currentTrophyCount <= m_oldTrophyCount || m_requiredTrophyCount <= 0)
        return AdvanceToNextMenu();

    ShowWorldHeading(worldIndex, m_worldNameText, m_worldIndexText, m_presentation->image);
    ShowCount(m_oldTrophyCount);
    m_tapToContinueText->SetActive(false);
    m_trophyUnlockProgressBarVisual->SetReadyForUpgrade(false);
    m_trophyUnlockProgressSlider->SetProgress(m_oldTrophyCount, m_requiredTrophyCount);
    StartRoutine(Present(worldIndex));
}

Routine WorldUnlockProgressionScreen::Present(int worldIndex)
{
    ShowCardsOfWorld(worldIndex, *m_playersPanel);
    m_presentation->StartTweenPresentation(true);

    const float gained = static_cast<float>(m_currentTrophyCount - m_oldTrophyCount);
    // A threshold of 400 and a gain of 100 give 4; a threshold of 200 and a gain of 400 give 0.5.
    // The slider gets the value as it is, while the running number takes 1 second at most.
    const float timeToAnimateFull = static_cast<float>(m_requiredTrophyCount) / gained;
    const float seconds =
        m_trophyUnlockProgressSlider->AnimateProgress(m_currentTrophyCount, m_requiredTrophyCount, timeToAnimateFull);
    // Fractions are cut off, so a gain of 7.9 still shows as 7 and the number does not run ahead
    // of the tween.
    const auto showGain = [this](float gain) { ShowCount(m_oldTrophyCount + RoundTowardZero(gain)); };
    const Tween counting =
        Tweens::Number(0, gained, std::min(timeToAnimateFull, 1.0f), {this, showGain}).With(Ease::InSine);
    audioEvents()->matchResultsScreen.progressbarRiseLoop.Play();
    // Tells EndRiseSound that the loop is playing, so that OnClose can stop it if this coroutine
    // does not get that far.
    m_isRising = true;
    co_await Seconds{seconds};
    co_await counting;

    EndRiseSound();
    m_complete = true;
    // Short of the threshold the screen waits for a tap. Once it is reached, the screen leads on
    // by itself after a second.
    if (m_currentTrophyCount < m_requiredTrophyCount) {
        m_tapToContinueText->SetActive(true);
        co_return;
    }
    m_trophyUnlockProgressBarVisual->SetReadyForUpgrade(true);
    co_await Seconds{1};
    AdvanceToNextMenu();
}

// Shows what is still to be counted and what the goal still lacks. Going from 90 to 120 trophies
// with a threshold of 150, it starts with 30 and 60 and ends with an empty text and 30. From the
// threshold on, the second text announces the unlocked world.
void WorldUnlockProgressionScreen::ShowCount(int64_t trophies)
{
    const int64_t toCome = m_currentTrophyCount - trophies;
    m_trophyLeftAmountText->SetText(
        toCome < 1 ? "" : Format(Localization::Get("WORLD_UNLOCK_TROPHIE_COUNT_MESSAGE"), toCome));
    const int64_t missing = m_requiredTrophyCount - trophies;
    m_worldUnlockMessageText->SetText(missing < 1
                                          ? Localization::Get("WORLD_UNLOCKED_MESSAGE_LONG")
                                          : Format(Localization::Get("WORLD_UNLOCK_PROGRESS_NEXT_MESSAGE"), missing));
}

// Both Present and OnClose call this. Exchanging the flag lets only the first call after a start
// stop the loop and play the closing sound.
void WorldUnlockProgressionScreen::EndRiseSound()
{
    if (!std::exchange(m_isRising, false))
        return;
    audioEvents()->matchResultsScreen.progressbarRiseLoop.Stop();
    audioEvents()->matchResultsScreen.progressbarRiseComplete.Play();
}

void WorldUnlockProgressionScreen::OnClose()
{
    EndRiseSound();
    // Another screen that covers it ends the count, so the tap must work when it is back.
    m_complete = true;
    GameMenu::OnClose();
}

void WorldUnlockProgressionScreen::OnTapped()
{
    if (m_complete)
        AdvanceToNextMenu();
}

// The members are still read after Close, so closing must not destroy the screen. A reached world
// goes before an unlocked mode: with both, only the world's screen opens from here.
void WorldUnlockProgressionScreen::AdvanceToNextMenu()
{
    Close();
    if (m_worldUnlocked != -1)
        WorldUnlockedScreen::Show(m_worldUnlocked);
    // A team level of the same match may have announced the modes already.
    else if (m_modeUnlocked && gamestate()->GameEvents().ShouldShowNewEventTypeDialog(ModeUnlockedScreen::modeKey))
        ModeUnlockedScreen::Show();
}

void WorldUnlockedScreen::Show(int worldIndex)
{
    const Ref<WorldUnlockedScreen> screen = Open();
    if (!screen)
        return;
    // Done only once the screen is open. If Open yields none, the promise stays for the next
    // ShowPromised.
    Preferences::Delete(KeyOfPromise());
    screen->StartRoutine(screen->Present(worldIndex));
}

// There is one entry per team, so a later promise replaces an earlier one: after 2 and then 3,
// only world 3 is celebrated.
void WorldUnlockedScreen::Promise(int worldIndex)
{
    Preferences::SetInt(KeyOfPromise(), worldIndex);
}

void WorldUnlockedScreen::ShowPromised()
{
    // Only indices from 1 up count as a promise, so the practice world, index 0, is never
    // celebrated.
    if (const int worldIndex = Preferences::GetInt(KeyOfPromise()); worldIndex > 0)
        Show(worldIndex);
}

Routine WorldUnlockedScreen::Present(int worldIndex)
{
    m_complete = false;
    // Also when it is cut short, so that a tap always leads out.
    const Finally end([&] { m_complete = true; });
    // The index that the heading returns replaces the one passed in, so the cards belong to the
    // world that is named.
    worldIndex = ShowWorldHeading(worldIndex, m_worldNameText, m_worldIndexText, m_presentation->image);
    const std::vector<Ref<Transform>> tiles = ShowCardsOfWorld(worldIndex, *m_playersPanel);
    // The tiles, their panel and the tap hint are shrunk before the first wait, so that they stay
    // out of sight until the tweens below bring them to full scale.
    for (const Ref<Transform> tile : tiles)
        tile->SetLocalScale({});
    m_playerPanel->SetLocalScale({});
    m_tapToContinueText->SetLocalScale({});
    m_presentation->StartTweenPresentation(true);
    co_await Seconds{1};

    audioEvents()->worldUnlockScreen.unlockPresentation.Play();
    m_confetti->Play();
    co_await Seconds{1};

    co_await Tweens::Scale(m_playerPanel, 1, 0.3f);
    // Each tile gets the same delay, not a growing one, so the joined tweens run side by side and
    // the wait does not grow with the number of cards.
    const Sequence players = Tweens::NewSequence();
    for (const Ref<Transform> tile : tiles)
        players.Join(Tweens::Scale(tile, 1, 0.1f).With(Ease::OutBack).Delay(0.1f));
    co_await players;
    co_await Tweens::Scale(m_tapToContinueText, 1, 0.3f).With(Ease::OutBack);
}

void WorldUnlockedScreen::OnTapped()
{
    if (m_complete)
        Close();
}
