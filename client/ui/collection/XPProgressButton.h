#pragma once

#include "client/session/GameServerManager.h"
#include "engine/data/Marks.h"
#include "engine/math/Vector.h"

namespace engine {
class Text;
}

namespace GameServer {
class CurrencyDict;
}

class PipWidget;
class ProgressBarVisual;
class ProgressSlider;

// The team's level and its way to the next one.
class XPBar : public Component {
public:
    static constexpr bool kNeedsRect = true;
    using GameState = std::shared_ptr<GameServerManager::GameStateApi>;

    struct Values {
        static Values Of(const GameState&);

        // The totals with which the next level and this one begin.
        int64_t target = 0;
        int64_t xp = 0;
        int level = 0;
        int64_t previous = 0;
    };

    static void MarkFields(Marks<XPBar>&);

    Ref<ProgressSlider> xpProgressBar;
    Ref<Text> xpGainedText;
    Ref<Text> levelText;
    Ref<ProgressBarVisual> levelUpHighlight;

protected:
    struct Style {
        std::string_view gainFormat;
        // Of the text's flight. From a source it begins to fade halfway.
        float seconds;
        float fullBarSeconds;
    };

    void Show(const Values&);
    // The bar stops at the next level. It changes nothing in the rules.
    void AnimateGain(const Values& before, int xpAdded, Ref<Transform> source, const Style&);

private:
    void OnWake() override;

    void FloatGainText(Ref<Transform> source, float seconds);
    void ShowLevelUp(int level);

    Vector2 m_textStartingPos;

    BOOST_DESCRIBE_CLASS(XPBar, (Component), (xpProgressBar, xpGainedText, levelText, levelUpHighlight), (), ())
};

// The bar of the header. It follows the balance, counts the unclaimed rewards, and opens the track of levels.
class XPProgressButton : public XPBar {
public:
    static void MarkFields(Marks<XPProgressButton>&);

    void UpdateXPDisplay();
    void UpdatePip();
    void OnClick();

    // For a screen that animates the XP itself. It then stays detached until it is next enabled.
    void SubscribeToBalanceChange();
    void UnsubscribeToBalanceChange();

    // The source may be empty.
    void DoXPAddedAnimation(const GameState&, int xpAdded, Ref<Transform> animateFromPos);
    void DoXPAddedAnimation(const Values& before, int xpAdded, Ref<Transform> animateFromPos);

    Ref<PipWidget> viewScreenPip;

private:
    using Balance = const GameServer::CurrencyDict&;

    void OnEnable() override;
    void OnDisable() override;

    void OnCurrencyBalanceChanged(const std::string& changeId, Balance previous, Balance now, Balance change);

    GameState m_gamestate;
    bool m_isSubscribed = false;

    BOOST_DESCRIBE_CLASS(XPProgressButton, (XPBar), (viewScreenPip, OnClick), (), ())
};
