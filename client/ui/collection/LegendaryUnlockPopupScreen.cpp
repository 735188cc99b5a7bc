#include "client/ui/collection/LegendaryUnlockPopupScreen.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/rules/core/commands/CollectionCommands.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/CardDetailsWidget.h"
#include "client/ui/framework/DynamicImageSlamPresentation.h"
#include "client/ui/framework/PanelMotion.h"
#include "client/ui/hub/worlds/WorldDetailsScreen.h"
#include "client/ui/hub/worlds/WorldTuning.h"
#include "engine/base/Finally.h"
#include "engine/base/Lists.h"
#include "engine/base/Strings.h"
#include "engine/controls/ScrollView.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(LegendaryUnlockPopupScreen);

using PanelMotion::PopIn;

void LegendaryUnlockPopupScreen::Show(const std::string& cardId)
{
    if (const Ref<LegendaryUnlockPopupScreen> popup = Open())
        popup->ShowPresentation(cardId);
}

void LegendaryUnlockPopupScreen::ShowPresentation(std::string cardId)
{
    m_cardId = std::move(cardId);
    audioEvents()->presentation.StingGeneric.Play();

    const int world = gamestate()->Cards().GetCardDivision(m_cardId);
    worldsPanel->CreateWorld(gamestate(), world);
    worldsPanel->Refresh();
    cardDetails->SetupWidget(m_cardId);
    // It is here to be admired, although nobody has found it yet.
    cardDetails->SetLockedState(false, true);

    const std::string name = Translations::Text(CardTuning::GetCardName(m_cardId));
    const std::string stadium = At(Tuning::worlds()->Worlds, world).Name();
    descriptionText->SetText(
        Replace(Replace(Localization::Get("NEW_LEGENDARY_TEXT"), "[name]", name), "[stadium]", stadium));

    StopAllRoutines();
    StartRoutine(Presentation());
}

Routine LegendaryUnlockPopupScreen::Presentation()
{
    // Also a presentation that is cut short lets the player go.
    const Finally release([this] { SetAnimating(false); });
    SetAnimating(true);
    legendaryPresentationDisplay->SetActive(false);
    particleBurstEffect->Owner()->SetActive(false);

    co_await UnveilInWorld();

    legendaryPresentationDisplay->SetActive(true);
    audioEvents()->presentation.CardAvailableSting.Play();
    PopIn(cardDetails->GetTransform());
    co_await slamPresentation->StartTweenPresentation(true);
}

void LegendaryUnlockPopupScreen::SetAnimating(bool isAnimating)
{
    m_isAnimating = isAnimating;
    if (tapArea)
        tapArea->Owner()->SetActive(!isAnimating);
}

Routine LegendaryUnlockPopupScreen::UnveilInWorld()
{
    const Ref<WorldPanelCardItem> item = worldsPanel->GetCardItem(m_cardId);
    if (!item)
        co_return;
    const Ref<RectTransform> place = item->GetRectTransform();
    item->SetComingSoonDisplay(true);
    if (const Ref<ScrollView> list = item->Owner()->GetComponentInParents<ScrollView>())
        list->content->SetAnchoredPosition(list->PositionToCenter(*place));
    PopIn(worldsPanel->GetTransform());
    co_await Seconds{0.5f};

    audioEvents()->presentation.DrumrollGeneric.Play();
    co_await Tweens::ShakePosition(place, 10, 0.75f, 30, Fading::None);
    co_await Tweens::ShakePosition(place, 20, 0.75f, 50, Fading::None);

    item->SetComingSoonDisplay(false);
    audioEvents()->presentation.UnlockGeneric.Play();
    co_await PopIn(place);

    Burst(place->Position());
    co_await Seconds{1};
}

void LegendaryUnlockPopupScreen::Burst(Vector3 position)
{
    const Ref<Transform> burst = particleBurstEffect->GetTransform();
    particleBurstEffect->Owner()->SetActive(true);
    particleBurstEffect->SetAlpha(1);
    burst->SetPosition(position);
    burst->SetLocalScale({});
    Tweens::Scale(burst, 1.3f, 2).With(Ease::OutExpo);
    Tweens::Fade(particleBurstEffect, 0, 0.5f).Delay(0.5f);
}

void LegendaryUnlockPopupScreen::OnBackPressed()
{
    if (m_isAnimating)
        return;
    gamestate()->ExecuteCommand(GameServer::CommandApi::ViewedNewCardDisplay{.cardId = m_cardId});
    Close();
}
