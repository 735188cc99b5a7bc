/*
 * Runs the emote wheel and the bubbles in which chosen emotes appear. A click on a slot shows the
 * emote in bubble 0, sends it to a connected peer, closes the wheel and starts the cooldown. The
 * wheel is guarded by two things, a flag that is down while it moves and a cooldown counted in
 * OnUpdate; ForceHide bypasses both. Each bubble runs its own timed routine, and a new emote
 * replaces the one on show.
 */
#include "client/match/presentation/hud/EmotePanel.h"

#include "client/common/Localization.h"
#include "client/pvp/session/PvpClient.h"
#include "client/rules/economy/EmotesFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/PanelMotion.h"
#include "client/ui/framework/visuals/ProfileVisuals.h"
#include "engine/base/Lists.h"
#include "engine/controls/Button.h"
#include "engine/core/RectTransform.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/CanvasGroup.h"

REGISTER_CLASS(EmoteDisplay);
REGISTER_CLASS(EmotePresentation);
REGISTER_CLASS(EmotePanel);

namespace {

GameServer::EmoteData EmoteOf(const std::string& emoteId)
{
    const auto emote = gamestate()->Emotes().GetEmote(emoteId);
    if (!emote)
        throw LookupError("There is no emote \"" + emoteId + "\".");
    return *emote;
}

} // namespace

void EmoteDisplay::Setup(const std::string& emoteId)
{
    const GameServer::EmoteData emote = EmoteOf(emoteId);
    // An emote without a visual key is a text. Both parts are switched below each time, because a
    // display is reused for emotes of either kind.
    const bool isText = emote.VisualKey.empty();
    if (isText)
        emoteText->SetText(Localization::Get(emote.TextLoc));
    else
        emoteImage->SetSpriteName(Tuning::emoteVisual()->GetEmoteSpriteName(emote.VisualKey));
    emoteText->Owner()->SetActive(isText);
    emoteImage->Owner()->SetActive(!isText);
}

void EmotePresentation::Show(const std::string& emoteId)
{
    // Comes before the check for an active HUD, so an unknown emote throws even while the bubble
    // is hidden.
    emote->Setup(emoteId);
    // A peer who has skipped the first score grid may emote before this side's HUD is up.
    if (!Owner()->IsActiveInHierarchy())
        return;
    Tuning::emoteVisual()->GetEmoteAudioEvent(emoteId).Play();
    // Ends the routine of the previous emote, which would otherwise fade out the new one on its
    // own schedule.
    Hide();
    StartRoutine(Present());
}

Routine EmotePresentation::Present()
{
    constexpr float kFade = 0.25f;
    constexpr float kLag = 0.15f;
    PanelMotion::Punch(background->GetTransform(), 1.1f, kFade);
    Tweens::Fade(background, 0.8f, kFade);
    // The emote follows its bubble by 0.15 seconds, so it is fully in after 0.4.
    PanelMotion::Punch(emote->GetTransform(), 1.1f, kFade).Delay(kLag);
    Tweens::Fade(emote->group, 1, kFade).Delay(kLag);
    co_await Seconds{2};

    Tweens::Fade(background, 0, kFade).Delay(kLag);
    PanelMotion::Punch(emote->GetTransform(), 0.9f, kFade);
    Tweens::Fade(emote->group, 0, kFade).Delay(kLag);
    // The fades are over after 0.4 seconds, well before the reset that ends them for good.
    co_await Seconds{1};
    Reset();
}

void EmotePresentation::Hide()
{
    StopAllRoutines();
    Reset();
}

// Hiding ends the routine that would have faded it out.
void EmotePresentation::OnDisable()
{
    if (background && emote)
        Reset();
}

void EmotePresentation::Reset()
{
    // Tweens are killed by object, which covers both the scaling and the fading. This comes first,
    // so that none overwrites the resting values.
    for (const Ref<SceneObject>& part : {background->Owner(), emote->Owner()}) {
        Tweens::KillAllOnObject(part);
        part->GetTransform()->SetLocalScale({1, 1, 1});
    }
    background->SetAlpha(0);
    emote->group->SetAlpha(0);
}

void EmotePanel::OnUpdate()
{
    m_emoteCooldownRemaining -= Clock::FrameTime();
    const Ref<Button> button = toggleButton->GetComponent<Button>();
    // The button is touched only when its state changes. The cooldown may run on below zero, which
    // still counts as ready.
    if (const bool isReady = m_emoteCooldownRemaining <= 0; isReady != button->IsInteractable())
        button->SetInteractable(isReady);
}

void EmotePanel::ShowToggleButton(bool show)
{
    toggleButton->SetActive(show);
    // Without its button the wheel could not be toggled shut, so it closes at once, even in
    // mid-move or during a cooldown.
    if (!show && m_isOn)
        ForceHide();
}

void EmotePanel::Toggle()
{
    if (m_canToggle && m_emoteCooldownRemaining <= 0)
        Animate(!m_isOn);
}

void EmotePanel::TryToggleOff()
{
    if (m_isOn)
        Toggle();
}

void EmotePanel::ForceHide()
{
    m_isOn = false;
    // The flag is normally raised when the resizing completes. That tween is killed below, so the
    // flag is restored here, or the wheel could stay locked.
    m_canToggle = true;
    closeButton->SetActive(false);
    Tweens::KillAll(background);
    background->SetSize(Axis::Vertical, 0);
    for (const Ref<EmoteDisplay>& slot : emotes) {
        Tweens::KillAllOnObject(slot->Owner());
        slot->group->SetTakesTouches(false);
        slot->group->SetAlpha(0);
    }
}

void EmotePanel::FillSlots()
{
    const std::vector<std::string> active = gamestate()->Emotes().GetActiveEmotes();
    for (size_t i = 0; i < emotes.size(); ++i) {
        // With six slots and four active emotes the last two slots are hidden; active emotes
        // beyond the number of slots are left out.
        emotes[i]->Owner()->SetActive(i < active.size());
        if (i < active.size())
            emotes[i]->Setup(active[i]);
    }
}

void EmotePanel::Animate(bool open)
{
    FillSlots();
    m_isOn = open;
    // Down for the 0.5 seconds of the resizing, which outlasts the 0.3 seconds of the slots.
    m_canToggle = false;
    closeButton->SetActive(open);
    Tweens::SizeDelta(background, Axes::Y(open ? expandedHeight : 0), 0.5f).OnComplete(this, [this] {
        m_canToggle = true;
    });
    for (const Ref<EmoteDisplay>& slot : emotes) {
        // No touches while a slot moves. They come back when its punch ends, and only if the wheel
        // was opening.
        slot->group->SetTakesTouches(false);
        Tweens::Fade(slot->group, open ? 1 : 0, 0.3f);
        PanelMotion::Punch(slot->GetTransform(), open ? 1.1f : 0.9f, 0.3f, 1).OnComplete(this, [slot, open] {
            slot->group->SetTakesTouches(open);
        });
    }
}

void EmotePanel::OnEmotoClicked(int index)
{
    const std::vector<std::string> active = gamestate()->Emotes().GetActiveEmotes();
    // Refers into the local list above, which must therefore live until the last use of the key.
    const std::string& emoteKey = At(active, index);
    if (!m_canToggle)
        return;

    // Comes first because it throws for an unknown emote: nothing is then sent and no cooldown
    // starts.
    PresenteEmote(0, emoteKey);
    if (const Ref<PvpClient> link = PvpClient::Instance(); link && link->ClientStatus() == ClientStatus::Connected)
        link->SendEmote(emoteKey);
    // A text has no sprite.
    Analytics::SendEmote(Tuning::emoteVisual()->TryGetEmoteSpriteName(emoteKey).value_or(emoteKey));
    // Must precede the new cooldown, since Toggle refuses while one is running and the wheel would
    // stay open.
    Toggle();
    m_emoteCooldownRemaining = static_cast<float>(gamestate()->Emotes().GetEmoteCooldown());
}

void EmotePanel::PresenteEmote(int playerIndex, const std::string& emoteKey)
{
    emotesPresentation.at(playerIndex)->Show(emoteKey);
    // Raised even if the bubble was inactive and Show returned without presenting anything.
    OnEmoteShown(playerIndex, emoteKey);
}
