#pragma once

#include "client/Prelude.h"
#include "engine/controls/Slider.h"
#include "engine/data/Marks.h"
#include "engine/tween/Tween.h"

#include <string_view>

namespace engine {
class Graphic;
class Text;
} // namespace engine

// What a ProgressBar and a ProgressSlider share. Of a maximum of 0, every bar is empty.
class ProgressWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void SetProgress(float t);
    // With the text.
    void SetProgress(int64_t x, int64_t y);
    void SetProgressText(int64_t x, int64_t y);
    void SetProgressText(std::string_view);
    void SetBarUpgradeDelta(int64_t x, int64_t y) { Fill(Layer::UpgradeDelta, Share(x, y)); }
    void SetMaxPotentialBar(int64_t x, int64_t y) { Fill(Layer::MaxPotential, Share(x, y)); }
    // Is added to both numbers of the text.
    void SetOffset(int64_t offset) { m_offset = offset; }
    void SetBarImageColour(Color);

    static void MarkFields(Marks<ProgressWidget>&);

    Ref<RectTransform> bar;
    Ref<RectTransform> upgradeDeltaBar;
    Ref<RectTransform> maxPotentialBar;
    Ref<Text> progressText;
    bool progressTextAsPercent = false;
    float progress = 0.25f;

protected:
    enum class Layer { Main, UpgradeDelta, MaxPotential, AppliedBonuses };

    struct Animation {
        Tween tween;
        float seconds;
    };

    static float Share(double x, int64_t y);
    // The share may lie beyond 0 … 1.
    virtual void Fill(Layer, float share) = 0;
    Animation Animate(double start, double delta, int64_t y, float timeToAnimateFull, Callback<> onFull,
                      Callback<> onStep);

private:
    int64_t m_quantity = 0;
    int64_t m_max = 0;
    int64_t m_offset = 0;

    BOOST_DESCRIBE_CLASS(ProgressWidget, (Component),
                         (bar, upgradeDeltaBar, maxPotentialBar, progressText, progressTextAsPercent, progress), (), ())
};

// Shortens its bars against the background, or slides them under a mask if it has one.
class ProgressBar : public ProgressWidget {
public:
    void SetAppliedBonusesBar(int64_t x, int64_t y) { Fill(Layer::AppliedBonuses, Share(x, y)); }
    // Answers its seconds. An earlier one runs on. A step is a change of the counted number.
    float AnimateProgress(int64_t x, int64_t y, float timeToAnimateFull, Callback<> onFullCallback = {},
                          Callback<> onProgressStep = {});

    static void MarkFields(Marks<ProgressBar>&);

    Ref<RectTransform> appliedBonusesBar;
    Ref<RectTransform> background;
    bool rightToLeft = false;
    // Fractions of a bar's size.
    Vector2 barInset{0.05f, 0.05f};

private:
    static constexpr Layer kLayers[] = {Layer::Main, Layer::UpgradeDelta, Layer::MaxPotential, Layer::AppliedBonuses};

    void OnWake() override;
    void OnEnable() override { Refill(); }
    void OnRectResized() override { Refill(); }

    Ref<RectTransform> BarOf(Layer) const;
    Ref<RectTransform> FindMask() const;
    void ResetBar(RectTransform&) const;
    void Fill(Layer, float share) override;
    void Refill();

    Ref<RectTransform> m_mask;
    // Kept because a layout gives the widget its width only after a screen has filled it.
    std::array<float, std::size(kLayers)> m_shares{};
    bool m_isReset = false;

    BOOST_DESCRIBE_CLASS(ProgressBar, (ProgressWidget), (appliedBonusesBar, background, rightToLeft, barInset), (), ())
};

// Leaves the filling to sliders. Without a main slider it takes the one on its own object.
class ProgressSlider : public ProgressWidget {
public:
    float GetCurrentProgress() const { return progress; }
    // Answers its seconds, and ends an earlier one. A negative x counts up the last -x units to where the bar is.
    float AnimateProgress(int64_t x, int64_t y, float timeToAnimateFull, Callback<> onFullCallback = {},
                          Callback<ProgressSlider&> onProgressStep = {});
    void AnimateProgressText(float punchScale, float time);
    void ClearAnimations();
    void SetProgressTerm(std::string_view locId);

    static void MarkFields(Marks<ProgressSlider>&);

    Ref<Slider> mainSlider;
    Ref<Slider> upgradeDeltaSlider;
    Ref<Slider> maxPotentialSlider;
    SliderDirection direction = SliderDirection::LeftToRight;

private:
    void OnWake() override;

    void Fill(Layer, float share) override;

    Tween m_currentAnimation;

    BOOST_DESCRIBE_CLASS(ProgressSlider, (ProgressWidget),
                         (mainSlider, upgradeDeltaSlider, maxPotentialSlider, direction), (), ())
};

// The look of a bar whose card can be upgraded.
class ProgressBarVisual : public Component {
public:
    void SetReadyForUpgrade(bool isReady);

    static void MarkFields(Marks<ProgressBarVisual>&);

    Ref<Graphic> bar;
    Ref<Graphic> barHighlight;
    Color ready = Colors::kGreen;
    Color notReady = Colors::kBlue;

private:
    BOOST_DESCRIBE_CLASS(ProgressBarVisual, (Component), (bar, barHighlight, ready, notReady), (), ())
};
