/*
 * Plays the face-off in timed steps: the banners slide together, then the centre piece pops up and
 * the two cards move to their pivots. The exit sends the banners back out but leaves the cards
 * alone. The lists run in parallel by side, with card1 at index 0 and card2 at index 1.
 */
#include "client/match/presentation/hud/CardVersusHud.h"

#include "client/audio/GameplayAudioEvents.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/PanelMotion.h"
#include "engine/core/RectTransform.h"
#include "engine/core/RegisterClass.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(CardVersusHud);

namespace {

constexpr float kSlideSeconds = 0.2f;

}

void CardVersusHud::ForceHide()
{
    vsContainer->Owner()->SetActive(false);
    for (size_t side = 0; side < banners.size(); ++side) {
        // A slide still running would pull the banner away again from the position set next.
        Tweens::KillAll(banners[side]);
        banners[side]->SetPosition(outAnchors.at(side)->Position());
    }
}

Routine CardVersusHud::I_DoVsPresentation(Ref<RectTransform> card1, Ref<RectTransform> card2)
{
    ForceHide();
    for (const Ref<Transform>& banner : banners)
        Tweens::Move(banner, vsContainer->Position(), kSlideSeconds);
    // As long as the slide, so the centre piece appears just as the banners meet on it.
    co_await Seconds{kSlideSeconds};

    vsContainer->Owner()->SetActive(true);
    PanelMotion::Punch(vsContainer, 0.2f, 0.5f);
    Tweens::Move(card1, cardPivots.at(0)->Position(), kSlideSeconds);
    Tweens::Move(card2, cardPivots.at(1)->Position(), kSlideSeconds);
    Tuning::gameplayAudioEvents()->cardsUp.Play();
}

Routine CardVersusHud::I_DoExitVsPresentation()
{
    Tweens::Scale(vsContainer, 0, kSlideSeconds);
    for (size_t side = 0; side < banners.size(); ++side)
        Tweens::Move(banners[side], outAnchors.at(side)->Position(), kSlideSeconds);
    co_await Seconds{kSlideSeconds};
    // Switched off only after the wait, or the shrinking would not be seen.
    vsContainer->Owner()->SetActive(false);
}
