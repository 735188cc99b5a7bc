/*
 * Binds a button to one boost and keeps its look in step with whether it can be used. That takes
 * two flags: one set by the caller through SetInteractable, the other by Setup from the rules and
 * cleared when a boost is activated. Whatever changes either flag must end in UpdateLook. Events
 * are heard only while the component is enabled.
 */
#include "client/match/presentation/hud/BoostHUD.h"

#include "client/audio/GameplayAudioEvents.h"
#include "client/match/engine/MatchEvents.h"
#include "client/match/engine/cards/BoostTuning.h"
#include "client/rules/economy/BoostFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/widgets/OverrideShader.h"
#include "engine/base/Format.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(BoostHUD);

void BoostHUD::OnEnable()
{
    EventManager::AddListener(this, &BoostHUD::OnBoostActivated);
}

void BoostHUD::OnDisable()
{
    EventManager::RemoveListener(this, &BoostHUD::OnBoostActivated);
}

void BoostHUD::Setup(const std::string& boostID, int inning)
{
    const BoostData* boost = Tuning::boostTuning()->TryGetValue(boostID);
    // Thrown before a member changes, so a failed Setup leaves the previous boost in place.
    if (!boost)
        throw LookupError("There is no boost \"" + boostID + "\".");
    m_ability = boost->Ability;
    m_boostIcon->SetSprite(m_ability->abilityIcon);

    const GameServer::BoostFunctions boosts = gamestate()->Boosts();
    m_canUse = boosts.CanUseBoost(boostID, inning);
    // A boost that cannot be used in this inning reads x0, whatever the maximum is.
    ShowUses(m_canUse ? boosts.MaxUsesPerInning() : 0);
    Tweens::Scale(GetTransform(), 1, 0.125f);
}

void BoostHUD::SetInteractable(bool interactable)
{
    m_interactable = interactable;
    UpdateLook();
}

void BoostHUD::OnBoostPressed()
{
    if (CanUseBoost())
        EventManager::Raise(GameEvents::Match::BoostActivateEvent(0, m_ability));
}

void BoostHUD::OnBoostActivated(const GameEvents::Match::BoostActivatedEvent&)
{
    // Cleared before ShowUses, which redraws from this flag. It stays false until the next Setup
    // asks the rules again.
    m_canUse = false;
    ShowUses(0);
    Tuning::gameplayAudioEvents()->boosterButtonUse.Play();
}

void BoostHUD::ShowUses(int uses)
{
    m_usesAvailableText->SetText(Format("x{0}", uses));
    UpdateLook();
}

void BoostHUD::UpdateLook()
{
    m_overrideShader->ApplyOverride(!CanUseBoost());
    m_canvasGroup->SetAlpha(CanUseBoost() ? ENABLED_ALPHA : DISABLED_ALPHA);
}
