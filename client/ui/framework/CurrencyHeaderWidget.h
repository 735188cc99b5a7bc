#pragma once

#include "client/rules/core/CurrencyType.h"
#include "client/session/GameServerManager.h"
#include "engine/math/Vector.h"
#include "engine/tween/Tween.h"

#include <optional>
#include <string>

namespace engine {
class Image;
class Particles;
class Sprite;
class Text;
} // namespace engine

namespace GameServer {
class CurrencyDict;
}

// A counter that follows the player's balance of one currency, except while it presents a change.
class CurrencyHeaderWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Initialize(std::optional<GameServer::CurrencyType> overrideCurrencyType = {});
    void RefreshCurrencyText();
    void SetCurrency(int64_t value);
    void IncrementCurrency(double change);
    void ForceResetToBalance(const GameServer::CurrencyDict& oldBalance);

    // For a gain that is already in the balance: icons fly in from the start, by default the middle of the screen, and
    // it counts up. Empty for a change below 1, like the next.
    Sequence StartPresentCurrencyChange(int64_t change, std::optional<Vector3> startPosition = {});
    // For a fee that is not paid yet.
    Sequence StartPresentForceCurrencyConsumption(int64_t change, Ref<Transform> targetObject);
    // Shows the balance without that gain, until a presentation ends or it is switched off.
    void HoldBack(int64_t change);
    // Also while it holds one back.
    bool IsPresentingGain() const;

    GameServer::CurrencyType GetCurrencyType() const { return m_currencyType; }
    Ref<Sprite> GetCurrencySprite() const;

    static void MarkFields(Marks<CurrencyHeaderWidget>&);

protected:
    // An override calls these.
    void OnEnable() override;
    void OnStart() override;
    void OnDisable() override;
    virtual void OnShowScreenEventHandler();
    virtual void EndFlyIn();

private:
    using CurrencyDict = GameServer::CurrencyDict;

    std::string CurrencyKey() const;
    int64_t Balance() const;
    void OnBalanceChanged(const std::string& userId, const CurrencyDict& previous, const CurrencyDict& balance,
                          const CurrencyDict& change);

    void BeginPresentation(int64_t shownAmount);
    void PlayExplosion(Vector3 position) const;
    void PlayRewardAudioEvent() const;
    void EndPresentation();
    Routine HideEffectsLater();
    void HideEffects();

    Ref<Text> m_currencyText;
    GameServer::CurrencyType m_currencyType = GameServer::CurrencyType::Regular;
    Ref<Image> m_currencyImage;
    Ref<Particles> m_explosionParticleEffect;
    Ref<Particles> m_incrementParticleEffect;
    bool m_useDelay = false;
    // In real seconds.
    float m_delayPresentationHide = 1;
    bool m_initializeOnStart = false;

    int64_t m_lastCurrencySet = 0;
    double m_currencyAmount = 0;
    double m_maxCurrencyAmount = 0;
    bool m_isDoingPresentation = false;
    // The last one to end also ends the presentation.
    int m_gainsInFlight = 0;
    RoutineHandle m_hiding;

    BOOST_DESCRIBE_CLASS(CurrencyHeaderWidget, (Component), (), (),
                         (m_currencyText, m_currencyType, m_currencyImage, m_explosionParticleEffect,
                          m_incrementParticleEffect, m_useDelay, m_delayPresentationHide, m_initializeOnStart))
};
