/*
 * Fills in the announcement that clubs are unlocked and then presents it with its sound. The offer
 * for joining a first club shows just when there is a reward to name.
 */
#include "client/ui/social/clubs/ClubsUnlockedScreen.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/rules/economy/ClubFunctions.h"
#include "client/session/GameStateApi.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(ClubsUnlockedScreen);

void ClubsUnlockedScreen::Show()
{
    const Ref<ClubsUnlockedScreen> screen = Open();
    if (!screen)
        return;
    const int64_t reward = gamestate()->Clubs().GetFirstJoinReward();
    screen->m_headerTitle->SetText(Localization::Get("CLUBS_UNLOCKED_SCREEN_TITLE"));
    screen->m_joinOfferText->SetText(Format(Localization::Get("CLUB_UNLOCK_JOIN_OFFER"), reward));
    // A reward of 0 or less hides the line, though its text has been set.
    screen->m_joinOfferText->Owner()->SetActive(reward > 0);
    screen->Present(audioEvents()->gamemodeunlock.clubsUnlocked);
}
