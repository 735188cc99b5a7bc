#pragma once

#include "client/common/Singleton.h"

class TimerText;
struct BankData;

namespace engine {
class Button;
class Text;
} // namespace engine

// The bank, which stands beside the screens that pay into it.
class BankButton : public Singleton<BankButton> {
public:
    static constexpr bool kNeedsRect = true;

    // It stays hidden while no bank is open. Without a parent it shows where the scene has it, over every screen.
    // It neither slides in nor out, so the duration and `instant` change nothing.
    void Show(Ref<Transform> parent, float slideDuration, bool showValueBubble, bool interactable);
    // Does nothing in a scene without the bank.
    static void Hide(bool instant);
    bool IsShowing() const { return Owner()->IsActiveSelf(); }
    // Where coins fly to.
    Ref<Transform> CoinIcon() const { return m_animationCoinIcon; }

    void OnButtonPressed();

private:
    void OnAwake() override;
    void ShowBadges(const BankData&);
    void CountUp(int balance);
    Routine CountDown();

    Ref<SceneObject> m_enabledBG, m_disabledBG;
    Ref<SceneObject> m_fullBadge;
    Ref<SceneObject> m_valueBadgeContainer, m_valueBubbleContainer;
    Ref<Text> m_valueBadgeText, m_valueBubbleText;
    Ref<Button> m_button;
    Ref<Transform> m_animationCoinIcon;
    Ref<TimerText> m_timerText;

    Ref<SceneObject> m_home;
    std::string m_offerId;

    BOOST_DESCRIBE_CLASS(BankButton, (Singleton<BankButton>), (OnButtonPressed), (),
                         (m_enabledBG, m_disabledBG, m_fullBadge, m_valueBadgeContainer, m_valueBubbleContainer,
                          m_valueBadgeText, m_valueBubbleText, m_button, m_animationCoinIcon, m_timerText))
};
