/*
 * Shows the icon and name of the pitcher's current pitch and refreshes them when his events fire.
 * SetPitcher has to come first, since the other steps read the pitch through it. The icon's alpha
 * doubles as state: while it is zero, the next SetIcon counts as a new appearance and may play the
 * sound.
 */
#include "client/match/presentation/hud/BattersEye.h"

#include "client/audio/GameplayAudioEvents.h"
#include "client/match/engine/ball/PitchData.h"
#include "client/match/engine/players/Pitcher.h"
#include "client/session/Tuning.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"
#include "engine/core/Transform.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/TextRenderer.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(BattersEye);

namespace {

constexpr Color kNameColor{1, 0.9215686f, 0.01568628f, 1};
constexpr Color kUnseen = Colors::kWhite.WithAlpha(0);

} // namespace

void BattersEye::SetPitcher(Ref<Pitcher> pitcher, bool isDistant)
{
    m_pitcher = pitcher;
    pitcher->OnWindUp.Add(this, &BattersEye::SetIcon);
    sr->color = kUnseen;
    if (isDistant)
        return;
    pitcher->OnResetBall.Add(this, &BattersEye::SetIcon);
    SetIcon();
}

void BattersEye::SetIcon()
{
    // Tested before ShowIcon makes the icon opaque. A refresh while it is visible, or still
    // fading, stays silent.
    if (!muteSound && sr->color.a <= 0)
        Tuning::gameplayAudioEvents()->abilityBattersEye.Play();
    ShowIcon();
    pitchName->SetText(ToUpper(m_pitcher->GetCurrentPitchData()->pitchName()));
}

void BattersEye::ShowIcon()
{
    // The fade after the last pitch may still be running.
    Tweens::KillAll(sr);
    Tweens::KillAll(srBg);
    Tweens::KillAll(pitchName);
    sr->sprite = m_pitcher->GetCurrentPitchData()->icon;
    sr->color = Colors::kWhite;
    srBg->color = Colors::kWhite.WithAlpha(0.5f);
    pitchName->color = kNameColor;
}

void BattersEye::PresentPitchSelection()
{
    presentationComplete = false;
    // ShowIcon rather than SetIcon, so that the picture and name are in place without the ability
    // sound.
    if (m_pitcher->GetPitches().size() == 1)
        ShowIcon();

    const Ref<Transform> icon = sr->GetTransform();
    // Hidden again even after ShowIcon, so that the stamp fades in from nothing.
    sr->color = kUnseen;
    icon->SetLocalScale({stampStartSize, stampStartSize, stampStartSize});
    Tweens::Recolor(sr, Colors::kWhite, stampDownTime);
    // With the default values the icon shrinks from 2 to 0.45 in 0.5 seconds, rebounds to 0.5 in
    // 0.25 and rests for 0.5, so the flag is set after 1.25 seconds.
    Tweens::NewSequence()
        .Append(Tweens::Scale(icon, stampDownSize, stampDownTime).With(Ease::InCubic))
        .Call(this, [] { Tuning::gameplayAudioEvents()->pitchSelect.Play(); })
        .Append(Tweens::Scale(icon, stampFinishedSize, stampReboundTime).With(Ease::OutCubic))
        .Wait(stampWaitTime)
        .OnComplete(this, [this] { presentationComplete = true; });
}

void BattersEye::ClearSprite()
{
    Tweens::Recolor(sr, kUnseen, 1);
    Tweens::Recolor(srBg, kUnseen, 1);
    Tweens::Recolor(pitchName, Colors::kYellow.WithAlpha(0), 1);
}
