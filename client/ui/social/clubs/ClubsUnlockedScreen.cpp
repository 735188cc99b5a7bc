#include "client/ui/social/clubs/ClubsUnlockedScreen.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/rules/economy/ClubFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/DynamicImageSlamPresentation.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "engine/base/Finally.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Particles.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(ClubsUnlockedScreen);

void ClubsUnlockedScreen::Show()
{
    const Ref<ClubsUnlockedScreen> screen = Open();
    if (!screen)
        return;
    HeaderPanelWidget::Instance()->ForceShowBackButton(false);
    const int64_t reward = gamestate()->Clubs().GetFirstJoinReward();
    screen->m_headerTitle->SetText(Localization::Get("CLUBS_UNLOCKED_SCREEN_TITLE"));
    screen->m_joinOfferText->SetText(Format(Localization::Get("CLUB_UNLOCK_JOIN_OFFER"), reward));
    screen->m_joinOfferText->Owner()->SetActive(reward > 0);
    screen->StopAllRoutines();
    screen->StartRoutine(screen->Present());
}

void ClubsUnlockedScreen::SetOnCloseCallback(const Callback<>& callback)
{
    if (Instance())
        Instance()->m_onCloseCallback = callback;
}

void ClubsUnlockedScreen::OnRefresh()
{
    GameMenu::OnRefresh();
    HeaderPanelWidget::Instance()->ForceShowBackButton(false);
}

Routine ClubsUnlockedScreen::Present()
{
    m_complete = false;
    // Also when another screen cuts it short: the tap is the only way out.
    const Finally end([&] { m_complete = true; });
    m_tapToContinueText->SetLocalScale({});
    m_presentation->Owner()->SetActive(false);
    co_await NextFrame{};
    m_presentation->Owner()->SetActive(true);
    m_presentation->StartTweenPresentation(true);
    co_await Seconds{0.3f};
    audioEvents()->gamemodeunlock.clubsUnlocked.Play();
    co_await Seconds{0.5f};
    m_confetti->Play();
    co_await Seconds{1};
    co_await Tweens::Scale(m_tapToContinueText, 1, 0.3f).With(Ease::OutBack);
}

void ClubsUnlockedScreen::OnTapped()
{
    if (!m_complete)
        return;
    const Callback<> onClose = std::exchange(m_onCloseCallback, {});
    Close();
    onClose();
}
