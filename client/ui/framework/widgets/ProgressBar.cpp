/*
 * Turns amounts into shares of a maximum and draws them as bar layers, by moving rectangles or by
 * setting sliders. The shared base works out the share and the text, and hands the share to the
 * Fill of the derived class. An animation goes through the same SetProgress at each step, so the
 * progress field follows the bar and gives the next animation its start. What a rectangle bar is
 * given before it wakes is only stored, and is drawn from there later.
 */
#include "client/ui/framework/widgets/ProgressBar.h"

#include "engine/base/Format.h"
#include "engine/base/Rounding.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Localiser.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Masks.h"

REGISTER_CLASS(ProgressWidget);
REGISTER_CLASS(ProgressBar);
REGISTER_CLASS(ProgressSlider);
REGISTER_CLASS(ProgressBarVisual);

void ProgressWidget::MarkFields(Marks<ProgressWidget>& marks)
{
    marks[&ProgressWidget::upgradeDeltaBar].EmptyByDefault();
    marks[&ProgressWidget::maxPotentialBar].EmptyByDefault();
    marks[&ProgressWidget::progressText].EmptyByDefault();
}

void ProgressWidget::SetProgress(float t)
{
    // A NaN is kept out of the field, since the next animation starts from it and would carry it
    // into every step.
    progress = std::isnan(t) ? 0 : t;
    Fill(Layer::Main, progress);
}

void ProgressWidget::SetProgress(int64_t x, int64_t y)
{
    SetProgress(Share(x, y));
    SetProgressText(x, y);
}

void ProgressWidget::SetProgressText(int64_t x, int64_t y)
{
    // The offset changes the text but not the bar: with an offset of 1, 2 of 3 reads 3/4, or 75%,
    // while the bar stands at two thirds.
    SetProgressText(progressTextAsPercent ? Format("{0}%", Share(x + m_offset, y + m_offset) * 100)
                                          : Format("{0}/{1}", x + m_offset, y + m_offset));
}

void ProgressWidget::SetProgressText(std::string_view text)
{
    if (progressText)
        progressText->SetText(text);
}

void ProgressWidget::SetBarImageColour(Color colour)
{
    if (const Ref<Graphic> graphic = bar->GetComponent<Graphic>())
        graphic->SetColor(colour);
}

float ProgressWidget::Share(double x, int64_t y)
{
    // x is a double, so the division keeps its fraction. Without the test, a y of 0 would give an
    // infinity or a NaN.
    return y == 0 ? 0 : static_cast<float>(x / y);
}

ProgressWidget::Animation ProgressWidget::Animate(double start, double delta, int64_t y, float timeToAnimateFull,
                                                  Callback<> onFull, Callback<> onStep)
{
    // The time for a full bar is scaled by the part that is travelled, up to one whole bar. With y
    // at 100 and 2 seconds for a full bar, a delta of 25 takes 0.5 seconds and a delta of 300
    // takes 2.
    const float seconds = Share(std::min<double>(y, std::abs(delta)), y) * timeToAnimateFull;
    // A start of 29.999998 is the 30 that the bar was set to, and the end must be exactly the number asked for.
    const auto count = [](double value) { return RoundTowardZero<int64_t>(value + 1e-3); };
    m_quantity = count(start);

    auto step = [=, this](float way) mutable {
        const double value = start + delta * way;
        SetProgress(Share(value, y));
        // Read before onStep runs, because that callback may change progress.
        const bool isFull = progress >= 1;
        // The bar moves at every step, but the text only when the whole number changes. Comparing
        // y as well rewrites the text for a new maximum even if the number stays the same.
        if (count(value) != m_quantity || y != m_max) {
            // Runs while the text still has the old number, though progress is already the new
            // one. A text set by this callback is overwritten just below.
            onStep();
            m_quantity = count(value);
            m_max = y;
            SetProgressText(m_quantity, y);
        }
        // The exchange leaves an empty callback behind, so later steps that are still full do not
        // report it again.
        if (isFull)
            std::exchange(onFull, nullptr)();
    };
    return {Tweens::Number(0, 1, seconds, {this, step}).With(Ease::InSine), seconds};
}

void ProgressBar::MarkFields(Marks<ProgressBar>& marks)
{
    marks[&ProgressBar::appliedBonusesBar].EmptyByDefault();
}

float ProgressBar::AnimateProgress(int64_t x, int64_t y, float timeToAnimateFull, Callback<> onFullCallback,
                                   Callback<> onProgressStep)
{
    // The stored share is turned back into an amount of this y: 0.25 of 200 starts at 50, and an x
    // of 80 then gives a delta of 30.
    const double start = double{progress} * y;
    return Animate(start, x - start, y, timeToAnimateFull, onFullCallback, onProgressStep).seconds;
}

void ProgressBar::OnWake()
{
    m_mask = FindMask();
    // Without a mask, Fill moves one edge of a bar, which needs anchors at the corners of the
    // parent. Under a mask the bars keep their own layout and are only slid.
    for (const Layer layer : kLayers)
        if (BarOf(layer) && !m_mask)
            ResetBar(*BarOf(layer));
    // Must come after the reset, which would undo a fill, and before SetProgress, whose Fill draws
    // nothing until this is set.
    m_isReset = true;
    SetProgress(progress);
}

Ref<RectTransform> ProgressBar::BarOf(Layer layer) const
{
    // The order must match Layer, whose value is the index.
    return std::array{bar, upgradeDeltaBar, maxPotentialBar, appliedBonusesBar}[static_cast<size_t>(layer)];
}

Ref<RectTransform> ProgressBar::FindMask() const
{
    Ref<Component> mask = Owner()->GetComponentInChildren<RectClip>();
    if (!mask)
        mask = Owner()->GetComponentInChildren<StencilMask>();
    return mask ? mask->GetRectTransform() : nullptr;
}

void ProgressBar::ResetBar(RectTransform& rect) const
{
    // Measured first, because moving the anchors can change the size. A bar 200 wide with an inset
    // of 0.05 gets 10 free on either side.
    const Vector2 inset = barInset * rect.Size();
    rect.SetAnchorMin({0, 0});
    rect.SetAnchorMax({1, 1});
    rect.SetOffsets(inset, -inset);
}

void ProgressBar::Fill(Layer layer, float share)
{
    // Stored ahead of the checks, so that a fill which cannot be drawn yet is made up for by a
    // later Refill.
    m_shares[static_cast<size_t>(layer)] = share;
    const Ref<RectTransform> rect = BarOf(layer);
    if (!rect || !m_isReset)
        return;

    const float t = Clamp01(share);
    if (m_mask) {
        // At a share of 0.25 under a mask 200 wide, 150 is hidden: the bar goes to -150, or to 150
        // from right to left.
        const float hidden = (1 - t) * m_mask->Size().x;
        return rect->SetAnchoredPosition({rightToLeft ? hidden : -hidden, rect->AnchoredPosition().y});
    }
    // The gap is the free space at the bar's far end and shrinks as t grows. It is a positive
    // offset from the left edge, or a negative one from the right.
    const float gap = Lerp(background->Size().x - barInset.x, barInset.x, t);
    if (rightToLeft)
        rect->SetOffsetMin({gap, rect->OffsetMin().y});
    else
        rect->SetOffsetMax({-gap, rect->OffsetMax().y});
}

void ProgressBar::Refill()
{
    for (const Layer layer : kLayers)
        Fill(layer, m_shares[static_cast<size_t>(layer)]);
}

void ProgressSlider::MarkFields(Marks<ProgressSlider>& marks)
{
    marks[&ProgressSlider::mainSlider].EmptyByDefault();
    marks[&ProgressSlider::upgradeDeltaSlider].EmptyByDefault();
    marks[&ProgressSlider::maxPotentialSlider].EmptyByDefault();
}

float ProgressSlider::AnimateProgress(int64_t x, int64_t y, float timeToAnimateFull, Callback<> onFullCallback,
                                      Callback<ProgressSlider&> onProgressStep)
{
    // An earlier tween would go on writing progress against the new one.
    ClearAnimations();
    const double now = double{progress} * y;
    // With the bar at 50 of 100, an x of 80 runs from 50 to 80, while an x of -20 drops back to 30
    // and runs up to 50.
    const double start = x < 0 ? now + x : now;
    const double end = x < 0 ? now : x;
    const Animation animation = Animate(start, end - start, y, timeToAnimateFull, onFullCallback,
                                        [this, onProgressStep] { onProgressStep(*this); });
    m_currentAnimation = animation.tween;
    return animation.seconds;
}

void ProgressSlider::AnimateProgressText(float punchScale, float time)
{
    if (!progressText)
        return;
    // A punch that is cut short leaves the text at an odd scale, so the scale is put back to 1
    // before the next one starts from it.
    Tweens::KillAll(progressText->GetTransform());
    progressText->GetTransform()->SetLocalScale({1, 1, 1});
    Tweens::PunchScale(progressText->GetTransform(), punchScale, time);
}

void ProgressSlider::ClearAnimations()
{
    m_currentAnimation.Kill();
    if (!progressText)
        return;
    Tweens::KillAll(progressText->GetTransform());
    progressText->GetTransform()->SetLocalScale({1, 1, 1});
}

void ProgressSlider::SetProgressTerm(std::string_view locId)
{
    if (const Ref<Localiser> localiser = progressText ? progressText->GetComponent<Localiser>() : nullptr)
        localiser->SetTerm(locId);
}

void ProgressSlider::OnWake()
{
    ClearAnimations();
    if (!mainSlider) {
        mainSlider = Owner()->GetOrAddComponent<Slider>();
        mainSlider->SetInteractable(false);
        // An enabled one would keep the taps and drags that are meant for the tile or list around it.
        mainSlider->SetEnabled(false);
        // The direction first, or the bar would also be shortened along the wrong axis.
        mainSlider->SetDirection(direction);
        mainSlider->SetFill(bar);
    }
    // Earlier calls may have found no slider to fill, but they kept progress, so the main layer is
    // filled from it now.
    SetProgress(progress);
}

void ProgressSlider::Fill(Layer layer, float share)
{
    // AppliedBonuses has no slider here, and at would throw for it.
    if (const Ref<Slider> slider =
            std::array{mainSlider, upgradeDeltaSlider, maxPotentialSlider}.at(static_cast<size_t>(layer)))
        slider->SetValue(Clamp01(share));
}

void ProgressBarVisual::MarkFields(Marks<ProgressBarVisual>& marks)
{
    marks[&ProgressBarVisual::barHighlight].EmptyByDefault();
}

void ProgressBarVisual::SetReadyForUpgrade(bool isReady)
{
    bar->SetColor(isReady ? ready : notReady);
    if (barHighlight)
        barHighlight->Owner()->SetActive(isReady);
}
