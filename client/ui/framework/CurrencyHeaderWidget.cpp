#include "client/ui/framework/CurrencyHeaderWidget.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/events/AppEvents.h"
#include "client/rules/core/Registry.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/EnergyFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/layout/RectTransformExtension.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "engine/base/Format.h"
#include "engine/base/Rounding.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Screen.h"
#include "engine/render/Particles.h"
#include "engine/text/Text.h"
#include "engine/tween/StoredTween.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(CurrencyHeaderWidget);

using namespace GameServer;

namespace {

constexpr int64_t kMostFlyingIcons = 100;
// As long as the sparks of an explosion fly.
constexpr float kExplosionSeconds = 0.6f;

void Play(Ref<Particles> effect)
{
    if (!effect)
        return;
    effect->Owner()->SetActive(true);
    effect->Play();
}

FMODEventWrapper& TallySound(MenuAudioEvents::HubScreen& sounds, CurrencyType currency)
{
    switch (currency) {
    case CurrencyType::Premium:
        return sounds.PremiumTally;
    case CurrencyType::Energy:
        return sounds.EnergyTally;
    case CurrencyType::EventToken:
    case CurrencyType::PremiumToken:
    case CurrencyType::GenericToken:
        return sounds.GachaTokenTally;
    default:
        return sounds.RegularTally;
    }
}

} // namespace

void CurrencyHeaderWidget::MarkFields(Marks<CurrencyHeaderWidget>& marks)
{
    marks[&CurrencyHeaderWidget::m_explosionParticleEffect].EmptyByDefault();
    marks[&CurrencyHeaderWidget::m_incrementParticleEffect].EmptyByDefault();
}

void CurrencyHeaderWidget::OnEnable()
{
    using GameEvents::MenuSystemShowScreenEvent;
    EventManager::AddListener<MenuSystemShowScreenEvent>(this, &CurrencyHeaderWidget::OnShowScreenEventHandler);
    CurrencyFunctions::onCurrencyBalanceChanged.Add(this, &CurrencyHeaderWidget::OnBalanceChanged);
    Initialize();
}

void CurrencyHeaderWidget::OnStart()
{
    if (m_initializeOnStart)
        Initialize();
}

void CurrencyHeaderWidget::OnDisable()
{
    using GameEvents::MenuSystemShowScreenEvent;
    EventManager::RemoveListener<MenuSystemShowScreenEvent>(this, &CurrencyHeaderWidget::OnShowScreenEventHandler);
    CurrencyFunctions::onCurrencyBalanceChanged.Remove(this, &CurrencyHeaderWidget::OnBalanceChanged);
    HideEffects();
}

void CurrencyHeaderWidget::OnShowScreenEventHandler()
{
    Initialize();
}

void CurrencyHeaderWidget::OnBalanceChanged(const std::string& userId, const CurrencyDict&, const CurrencyDict& balance,
                                            const CurrencyDict& change)
{
    if (!m_isDoingPresentation && change.HasCurrency(m_currencyType) &&
        userId == gamestate()->Currency().CurrencyChangeId)
        SetCurrency(balance.ValueOr(m_currencyType, 0));
}

void CurrencyHeaderWidget::Initialize(std::optional<CurrencyType> overrideCurrencyType)
{
    const CurrencyType former = std::exchange(m_currencyType, overrideCurrencyType.value_or(m_currencyType));
    // What was being counted up is of the former one.
    m_isDoingPresentation &= m_currencyType == former;
    if (!Registry::Initialized)
        return;
    if (const Ref<UIVisualTuning> visuals = Tuning::uiVisual(); visuals && visuals->currency.HasCurrency(CurrencyKey()))
        m_currencyImage->SetSprite(visuals->currency.GetCurrencySprite(CurrencyKey()));
    RefreshCurrencyText();
}

void CurrencyHeaderWidget::RefreshCurrencyText()
{
    if (!Registry::Initialized)
        return;
    if (m_currencyType == CurrencyType::Energy)
        m_maxCurrencyAmount = gamestate()->Energy().GetMaxEnergyCount();
    if (!m_isDoingPresentation)
        SetCurrency(Balance());
}

void CurrencyHeaderWidget::SetCurrency(int64_t value)
{
    if (!m_currencyText)
        return;
    // Trophies are a score, and look as in the standings.
    const bool isScore = m_currencyType == CurrencyType::Trophy;
    m_currencyText->SetText(m_currencyType == CurrencyType::Energy ? Format("{0}/{1}", value, m_maxCurrencyAmount)
                                                                   : ToText(value, isScore ? "" : "N0"));
    m_lastCurrencySet = value;
}

void CurrencyHeaderWidget::IncrementCurrency(double change)
{
    m_currencyAmount += change;
    SetCurrency(RoundTowardZero<int64_t>(m_currencyAmount));
    Play(m_incrementParticleEffect);
    if (const Ref<StoredTween> bounce = GetComponent<StoredTween>())
        bounce->Restart();
}

void CurrencyHeaderWidget::ForceResetToBalance(const CurrencyDict& oldBalance)
{
    Initialize();
    SetCurrency(oldBalance.ValueOr(m_currencyType, 0));
}

Ref<Sprite> CurrencyHeaderWidget::GetCurrencySprite() const
{
    return m_currencyImage->GetSprite();
}

std::string CurrencyHeaderWidget::CurrencyKey() const
{
    return std::string(EnumName(m_currencyType));
}

int64_t CurrencyHeaderWidget::Balance() const
{
    return gamestate()->Currency().GetBalance(CurrencyKey());
}

Sequence CurrencyHeaderWidget::StartPresentCurrencyChange(int64_t change, std::optional<Vector3> startPosition)
{
    Initialize();
    if (change < 1)
        return Tweens::NewSequence();
    HoldBack(change);

    const Vector3 start = startPosition.value_or(WithZ(Screen::Size() / 2));
    const int64_t copies = std::min(change, kMostFlyingIcons);
    const auto begin = [this, start] {
        PlayExplosion(start);
        PlayRewardAudioEvent();
    };
    const auto arrive = [=, this, type = m_currencyType, share = static_cast<double>(change) / copies] {
        if (m_isDoingPresentation && m_currencyType == type)
            IncrementCurrency(share);
    };
    ++m_gainsInFlight;
    // When its last icon arrives, or when it is killed, which may also come after that.
    const auto end = [this, isOver = std::make_shared<bool>()] {
        if (!std::exchange(*isOver, true) && --m_gainsInFlight == 0)
            EndFlyIn();
    };
    // The copies fly on the canvas, because the counter bounces.
    const RectTransformExtension::Burst burst{.startPosition = start,
                                              .count = copies,
                                              .onItemReachedTarget = {this, arrive},
                                              .onAnimationComplete = {this, end},
                                              .parent = Canvas::Above(*Owner())->Owner()};
    const Sequence flyIn = Tweens::NewSequence().Call(this, begin);
    flyIn.Append(RectTransformExtension::TweenExplodeAndSeek(m_currencyImage->GetTransform(), burst).OnKill(this, end));
    return flyIn;
}

Sequence CurrencyHeaderWidget::StartPresentForceCurrencyConsumption(int64_t change, Ref<Transform>)
{
    Initialize();
    if (change < 1)
        return Tweens::NewSequence();
    BeginPresentation(m_lastCurrencySet);
    PlayExplosion(m_currencyImage->GetTransform()->Position());
    return Tweens::NewSequence()
        .Call(this, [this, rest = m_lastCurrencySet - change] { SetCurrency(rest); })
        .Wait(kExplosionSeconds)
        .Call(this, &CurrencyHeaderWidget::EndPresentation);
}

void CurrencyHeaderWidget::HoldBack(int64_t change)
{
    if (change <= 0)
        return;
    // What is told of late may be spent already, and an earlier gain may still be counted up.
    const int64_t rest = std::max<int64_t>(Balance() - change, 0);
    BeginPresentation(m_isDoingPresentation ? std::min(rest, m_lastCurrencySet) : rest);
}

bool CurrencyHeaderWidget::IsPresentingGain() const
{
    return m_isDoingPresentation && !m_hiding.IsRunning() && IsActiveAndEnabled();
}

void CurrencyHeaderWidget::BeginPresentation(int64_t shownAmount)
{
    m_hiding.Stop();
    m_isDoingPresentation = true;
    m_currencyAmount = static_cast<double>(shownAmount);
    SetCurrency(shownAmount);
}

void CurrencyHeaderWidget::PlayExplosion(Vector3 position) const
{
    if (m_explosionParticleEffect)
        m_explosionParticleEffect->GetTransform()->SetPosition(position);
    Play(m_explosionParticleEffect);
}

void CurrencyHeaderWidget::PlayRewardAudioEvent() const
{
    if (const Ref<MenuAudioEvents> sounds = Tuning::menuAudio())
        TallySound(sounds->hubScreen, m_currencyType).Play();
}

// The balance is read again, because it may have changed while the icons flew.
void CurrencyHeaderWidget::EndFlyIn()
{
    if (Registry::Initialized)
        SetCurrency(Balance());
    EndPresentation();
}

void CurrencyHeaderWidget::EndPresentation()
{
    if (m_useDelay && IsActiveAndEnabled())
        m_hiding = StartRoutine(HideEffectsLater());
    else
        HideEffects();
}

Routine CurrencyHeaderWidget::HideEffectsLater()
{
    co_await RealSeconds{m_delayPresentationHide};
    HideEffects();
}

void CurrencyHeaderWidget::HideEffects()
{
    for (const Ref<Particles>& effect : {m_explosionParticleEffect, m_incrementParticleEffect})
        if (effect)
            effect->Owner()->SetActive(false);
    m_isDoingPresentation = false;
}
