#include "client/ui/collection/cosmetics/EmoteSelectPanel.h"

#include "client/audio/SoundBehaviours.h"
#include "client/common/Localization.h"
#include "client/match/presentation/hud/EmotePanel.h"
#include "client/rules/core/commands/EmotesCommands.h"
#include "client/rules/economy/EmotesFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "engine/assets/Instantiate.h"
#include "engine/base/Finally.h"
#include "engine/base/Lists.h"
#include "engine/controls/Button.h"
#include "engine/core/RectTransform.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(SelectedEmoteItem);
REGISTER_CLASS(EmoteSelectPanel);

using namespace GameServer;

namespace {

constexpr float kEmoteFlightSeconds = 0.4f;

std::string TermOf(const std::string& emoteId)
{
    return gamestate()->Emotes().GetEmote(emoteId).value().TextLoc;
}

} // namespace

void SelectedEmoteItem::ShowActive(bool doShow)
{
    checkmark->SetActive(doShow);
    activeLabel->SetActive(doShow);
}

void EmoteSelectPanel::Setup()
{
    m_activeEmotes = gamestate()->Emotes().GetActiveEmotes();
    m_newEmotes = gamestate()->Emotes().GetNewEmotes();
    PopulateActiveEmotes();
    PopulateOwnedEmotes();
    RefreshSwap();
}

void EmoteSelectPanel::RefreshSwap()
{
    swapEmotePanel->SetActive(false);
    m_emoteToSwapId.clear();
}

Routine EmoteSelectPanel::SetViewedNewEmotes()
{
    co_await NextFrame{};
    if (!m_newEmotes.empty())
        gamestate()->ExecuteCommand(CommandApi::EmotesCommands::SetViewedNewEmotes{});
}

void EmoteSelectPanel::PopulateActiveEmotes()
{
    currentEmotesPanel->PopulateCount(static_cast<int>(m_activeEmotes.size()), [this](int slot, Ref<SceneObject> item) {
        const Ref<EmoteDisplay> display = item->GetComponentInChildren<EmoteDisplay>(Inactive::Include);
        display->Setup(m_activeEmotes[slot]);
        item->SetName(Format("slot{0}", slot));
        ClickSoundBehaviour::OnTap(item->GetTransform(),
                                   {this, [this, slot, display] { StartRoutine(ActiveEmotePressed(slot, display)); }});
    });
}

void EmoteSelectPanel::PopulateOwnedEmotes()
{
    ownedEmotesPanel->Populate(gamestate()->Emotes().GetOwnedEmotes(), [this](const auto& id, Ref<SceneObject> item) {
        const bool isActive = IndexOf(m_activeEmotes, id) >= 0;
        item->GetComponentInChildren<EmoteDisplay>(Inactive::Include)->Setup(id);
        const Ref<SelectedEmoteItem> marks = item->GetComponent<SelectedEmoteItem>();
        marks->nameText->SetText(Localization::Get(TermOf(id)));
        marks->ShowNew(IndexOf(m_newEmotes, id) >= 0);
        marks->ShowActive(isActive);
        item->GetComponent<Button>()->SetInteractable(!isActive);
        ClickSoundBehaviour::OnTap(marks, {this, [this, id, marks] { OwnedEmoteButtonPressed(id, *marks); }});
    });
}

void EmoteSelectPanel::OwnedEmoteButtonPressed(const std::string& emoteId, SelectedEmoteItem& marks)
{
    RemoveFirst(m_newEmotes, emoteId);
    marks.ShowNew(false);
    ShowSwapPopup(emoteId);
}

void EmoteSelectPanel::ShowSwapPopup(const std::string& emoteId)
{
    m_emoteToSwapId = emoteId;
    swapEmotePanel->SetActive(true);
    emoteToSwap->Setup(emoteId);
    swapNameText->SetText(Localization::Get(TermOf(emoteId)));
    swapDescriptionText->SetText(Localization::Get(TermOf(emoteId) + "_DESCRIPTION"));
}

Routine EmoteSelectPanel::ActiveEmotePressed(int slot, Ref<EmoteDisplay> display)
{
    const std::string emoteId = m_emoteToSwapId;
    if (emoteId.empty() || m_isSwappingEmoteAnimation)
        co_return;
    co_await FlyTo(display->Owner()->GetRectTransform());
    // The player can cancel while it flies.
    if (m_emoteToSwapId != emoteId)
        co_return;
    SetActiveEmote(slot, emoteId);
    display->Setup(emoteId);
    RefreshSwap();
    PopulateOwnedEmotes();
}

Routine EmoteSelectPanel::FlyTo(Ref<RectTransform> slot)
{
    const Ref<SceneObject> original = emoteToSwap->Owner();
    const Ref<SceneObject> copy = Instantiate(original, Owner());
    copy->GetTransform()->SetPosition(original->GetTransform()->Position());
    original->SetActive(false);
    m_isSwappingEmoteAnimation = true;
    const Finally land([&] {
        m_isSwappingEmoteAnimation = false;
        if (!copy || !original)
            return;
        copy->Destroy();
        original->SetActive(true);
    });
    Tweens::SizeDelta(copy->GetRectTransform(), slot->SizeDelta(), kEmoteFlightSeconds);
    co_await Tweens::Move(copy->GetTransform(), slot->Position(), kEmoteFlightSeconds);
}

void EmoteSelectPanel::SetActiveEmote(int index, const std::string& emoteId)
{
    gamestate()->ExecuteCommand(CommandApi::EmotesCommands::SetActiveEmote{.emote = emoteId, .index = index});
    At(m_activeEmotes, index) = emoteId;
}
